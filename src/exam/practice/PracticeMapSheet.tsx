import { type Ref, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { EXAM_PAPER_MISSING_OBJECTIVE_ANSWER_FEEDBACK } from '@/contracts';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import type { ExamPaperNavigationItem } from '../examPaperRecords';
import { buildExamPaperNavigationSections } from './practiceNavigation';
import { createQuestionPlaces } from './questionPlaces';

type PracticeMapSheetProps = {
  visible: boolean;
  navigation: ExamPaperNavigationItem[];
  /** Begins the titles of groups. */
  sectionLabel: string;
  shownGroupId: string;
  onClose: () => void;
  onOpen: (item: ExamPaperNavigationItem) => void;
};

/** Names the place of the question at which the learner is. */
const SHOWN = 'shown';
/** Some of the questions before it are in sight too. */
const ROOM_ABOVE = 60;

/** All questions of a session, how they went, and the way to those that are open. */
export function PracticeMapSheet({
  visible,
  navigation,
  sectionLabel,
  shownGroupId,
  onClose,
  onOpen,
}: PracticeMapSheetProps) {
  const [places] = useState(() => createQuestionPlaces());
  const shownItem = navigation.find(({ paperGroupId }) => paperGroupId === shownGroupId);

  return (
    <AppBottomSheet
      label="题目导航"
      visible={visible}
      onClose={onClose}
      snapPoints={['48%']}
      // The questions scroll alone, and begin at the present one.
      scroll={false}
      contentBottomPadding={0}
      backgroundColor={colors.foam}
    >
      <View style={styles.head}>
        <Heading style={styles.title}>题目导航</Heading>
        <Text style={styles.subtitle}>可返回已解锁题目修改答案，未完成题目暂不可提前跳转。</Text>
      </View>
      <View style={styles.legend}>
        <Legend color={colors.greenQuiet} label="正确" />
        <Legend color={colors.danger} label="错误" />
        <Legend color={colors.gold} label="待判定" />
        <Legend color={colors.ceramic} label="未答" />
      </View>
      <ScrollView
        ref={(view) => places.scrollRef(view)}
        showsVerticalScrollIndicator={false}
        onLayout={() => places.scrollTo({ key: SHOWN, distance: ROOM_ABOVE, animated: false })}
      >
        <View ref={(view) => places.contentRef(view)} style={styles.sections}>
          {buildExamPaperNavigationSections(navigation, sectionLabel).map(({ title, items }) => (
            <View key={items[0]!.paperQuestionId} style={title && styles.titledSection}>
              {title ? <Text style={styles.sectionTitle}>{title}</Text> : null}
              <View style={styles.nodes}>
                {items.map((item) => (
                  <Node
                    key={item.paperQuestionId}
                    ref={item === shownItem ? (place) => places.setView(SHOWN, place) : undefined}
                    item={item}
                    sectionTitle={title}
                    isShown={item.paperGroupId === shownGroupId}
                    onPress={() => onOpen(item)}
                  />
                ))}
              </View>
            </View>
          ))}
        </View>
      </ScrollView>
    </AppBottomSheet>
  );
}

function Legend({ color, label }: { color: string; label: string }) {
  return (
    <View style={styles.legendItem}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <Text style={styles.legendLabel}>{label}</Text>
    </View>
  );
}

type NodeLook = { status: string; fill?: string; border?: string; text?: string };

const OPEN_NODE: NodeLook = { status: '未作答' };
const NODE_LOOKS = new Map<string, NodeLook>([
  ['correct', { status: '回答正确', fill: colors.greenQuiet, border: colors.greenQuiet, text: colors.foam }],
  ['incorrect', { status: '回答错误', fill: colors.danger, border: colors.danger, text: colors.foam }],
  ['pending', { status: '等待判定', fill: colors.goldLightest, border: colors.gold }],
  [
    'ungraded',
    { status: EXAM_PAPER_MISSING_OBJECTIVE_ANSWER_FEEDBACK, fill: colors.goldLightest, border: colors.gold },
  ],
]);

type NodeProps = {
  ref?: Ref<View>;
  item: ExamPaperNavigationItem;
  sectionTitle?: string;
  isShown: boolean;
  onPress: () => void;
};

function Node({ ref, item, sectionTitle, isShown, onPress }: NodeProps) {
  const { number, available, status } = item;
  const look = NODE_LOOKS.get(status) ?? OPEN_NODE;
  const place = sectionTitle ? `${sectionTitle}，` : '';
  return (
    <Pressable
      ref={ref}
      role="button"
      aria-label={`${place}第 ${number} 题，${available ? look.status : '尚未解锁'}`}
      disabled={!available}
      onPress={onPress}
      style={({ pressed }) => [
        styles.node,
        { backgroundColor: look.fill ?? colors.foam, borderColor: look.border ?? colors.clayLine },
        !available && styles.lockedNode,
        isShown && styles.shownNode,
        pressed && styles.pressed,
      ]}
    >
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={1.3}
        style={[styles.number, { color: look.text ?? colors.greenHouse }]}
      >
        {number}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  /** Leaves room for the sheet's close button. */
  head: { gap: spacing.inline, paddingRight: 44 },
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: '800' },
  subtitle: { ...typography.label, color: colors.espressoSoft },
  legend: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.page, paddingVertical: spacing.page },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 10, height: 10, borderRadius: radii.full },
  legendLabel: { ...typography.meta, color: colors.espresso },
  sections: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group },
  titledSection: { gap: spacing.group, width: '100%' },
  sectionTitle: { ...typography.label, color: colors.espresso, fontWeight: '700' },
  nodes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group },
  node: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: radii.control,
    borderWidth: 1,
  },
  lockedNode: { backgroundColor: colors.ceramic, opacity: 0.55 },
  shownNode: { borderColor: colors.greenHouse, borderWidth: 3 },
  pressed: pressedLooks.shrunk,
  number: { ...typography.body, fontVariant: ['tabular-nums'], fontWeight: '700' },
});
