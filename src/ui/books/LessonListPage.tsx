import type { UseInfiniteQueryResult } from '@tanstack/react-query';
import Settings2 from 'lucide-react-native/icons/settings-2';
import { type ComponentProps, type ReactElement, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { colors, spacing } from '../designTokens';
import { Icon } from '../Icon';
import { getListProps } from '../lists/getListProps';
import { InfiniteFlatList } from '../lists/InfiniteFlatList';
import { pageStyles } from '../pageStyles';
import { TopBar, type TopBarAction } from '../TopBar';
import { LessonSizeSheet } from './LessonSizeSheet';
import { LocateLessonButton } from './LocateLessonButton';
import type { useLessonLocator } from './useLessonLocator';

type LessonSize = Pick<ComponentProps<typeof LessonSizeSheet>, 'title' | 'body' | 'sizes' | 'onSave'> & {
  current: number;
  /** Of the button that opens the choice. */
  label: string;
  isFixed?: boolean;
};

type LessonListPageProps<Lesson> = Omit<
  ComponentProps<typeof InfiniteFlatList<Lesson>>,
  'data' | 'renderItem'
> & {
  title: string;
  /** Stand before the one for the lessons' size. */
  actions?: TopBarAction[];
  areActionsDisabled?: boolean;
  query: UseInfiniteQueryResult;
  lessons: Lesson[];
  renderLesson: (lesson: Lesson, place: { itemIndex: number; itemCount: number }) => ReactElement;
  size: LessonSize;
  locator: ReturnType<typeof useLessonLocator>;
  locateHint: string;
  /** Dialogs. */
  children?: ReactNode;
};

/** The lessons into which something is divided: the learner chooses one, and how large they are. */
export function LessonListPage<Lesson>({
  title,
  actions = [],
  areActionsDisabled,
  query,
  lessons,
  renderLesson,
  size,
  locator,
  locateHint,
  children,
  ...list
}: LessonListPageProps<Lesson>) {
  const [isSizeSheetOpen, setIsSizeSheetOpen] = useState(false);
  const sizeAction: TopBarAction = {
    key: 'size',
    label: size.label,
    icon: <Icon glyph={Settings2} size={20} color={colors.greenHouse} />,
    onPress: size.isFixed ? undefined : () => setIsSizeSheetOpen(true),
  };
  return (
    <View style={pageStyles.page}>
      <TopBar
        title={title}
        actions={[...actions, sizeAction].map((action) => ({ ...action, disabled: areActionsDisabled }))}
      />
      <InfiniteFlatList
        {...getListProps(query)}
        data={lessons}
        renderItem={({ item, index }) => (
          <View style={[styles.row, index === lessons.length - 1 && styles.last]}>
            {renderLesson(item, { itemIndex: index, itemCount: lessons.length })}
          </View>
        )}
        noMoreText=""
        resetScrollKey={String(size.current)}
        {...locator.listProps}
        {...list}
      />
      <LocateLessonButton {...locator} disabled={query.isFetchingNextPage} accessibilityHint={locateHint} />
      <LessonSizeSheet
        visible={isSizeSheetOpen}
        title={size.title}
        body={size.body}
        sizes={size.sizes}
        currentSize={size.current}
        onClose={() => setIsSizeSheetOpen(false)}
        onSave={(chosen) => {
          size.onSave(chosen);
          setIsSizeSheetOpen(false);
        }}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { marginHorizontal: spacing.page },
  last: { marginBottom: spacing.group },
});
