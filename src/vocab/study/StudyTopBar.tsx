import type { LucideIcon } from 'lucide-react-native';
import Info from 'lucide-react-native/icons/info';
import List from 'lucide-react-native/icons/list';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';

import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { TopBar, type TopBarAction, type TopBarProps } from '@/ui/TopBar';

export type StudyTopBarProps = Pick<TopBarProps, 'title' | 'variant'> & {
  /** What is about a word is left out while there is none. */
  onOpenDetail?: () => void;
  onOpenWordList?: () => void;
  onCorrect?: () => void;
  /** What only this way of study has. */
  ownAction?: { label: string; icon: LucideIcon; onPress: () => void };
};

/** The bar above a lesson that is studied word by word. */
export function StudyTopBar({
  title,
  variant,
  onOpenDetail,
  onOpenWordList,
  onCorrect,
  ownAction,
}: StudyTopBarProps) {
  const describe = (label: string, glyph: LucideIcon, onPress?: () => void): TopBarAction => ({
    key: label,
    label,
    icon: <Icon glyph={glyph} size={20} color={variant === 'dark' ? colors.foam : undefined} />,
    onPress,
  });
  return (
    <TopBar
      title={title}
      variant={variant}
      actions={[
        describe('查看详情', Info, onOpenDetail),
        ...(ownAction ? [describe(ownAction.label, ownAction.icon, ownAction.onPress)] : []),
        describe('查看本课单词', List, onOpenWordList),
        describe('纠错', TriangleAlert, onCorrect),
      ]}
    />
  );
}
