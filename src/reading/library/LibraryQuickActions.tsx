import Bookmark from 'lucide-react-native/icons/bookmark';
import Clock from 'lucide-react-native/icons/clock';
import { useAppRouter } from '@/platform/router';
import { colors } from '@/ui/designTokens';
import { HeaderQuickActions } from '@/ui/HeaderQuickActions';
import { Icon } from '@/ui/Icon';

type LibraryQuickActionsProps = {
  /** Of the page: "俄语热点". */
  title: string;
  favoritesPath: string;
  historyPath: string;
};

/** From what there is to what the learner has saved and had before. */
export function LibraryQuickActions({ title, favoritesPath, historyPath }: LibraryQuickActionsProps) {
  const router = useAppRouter();
  const actions = [
    { key: 'favorites', label: '收藏', glyph: Bookmark, path: favoritesPath },
    { key: 'history', label: '历史', glyph: Clock, path: historyPath },
  ];
  return (
    <HeaderQuickActions
      actions={actions.map(({ key, label, glyph, path }) => ({
        key,
        label,
        accessibilityLabel: `打开${title}${label}`,
        icon: <Icon glyph={glyph} size={17} color={colors.greenHouse} />,
        onPress: () => router.push(path),
      }))}
    />
  );
}
