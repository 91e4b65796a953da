import Info from 'lucide-react-native/icons/info';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Search from 'lucide-react-native/icons/search';
import type { ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { vocabStudyDisplayWord } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';
import { countHeadwordLines } from '../countHeadwordLines';
import type { FlashcardFaceProps } from './FlashcardStage';

type FlashcardFrontProps = FlashcardFaceProps & {
  word: VocabStudyItem;
  favoriteButton: ReactNode;
  audioButton: ReactNode;
};

/** The word alone. A press anywhere turns the card. */
export function FlashcardFront({ word, favoriteButton, audioButton, isBusy, onFlip }: FlashcardFrontProps) {
  const headword = vocabStudyDisplayWord(word);
  return (
    <View style={styles.face}>
      <Pressable
        role="button"
        aria-label="翻转闪卡"
        disabled={isBusy}
        onPress={onFlip}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.headwordRoom}>
        <FittedText
          numberOfLines={countHeadwordLines(headword)}
          minimumFontScale={0.4}
          style={styles.headword}
        >
          {headword}
        </FittedText>
        {word.partOfSpeechLabel ? <Badge text={word.partOfSpeechLabel} /> : null}
      </View>
      <View style={styles.halo}>{audioButton}</View>
      <View style={styles.lowerRoom}>
        <View style={styles.hint}>
          <Text style={styles.hintText}>点击右上角</Text>
          <Icon glyph={Info} size={15} color={colors.greenQuiet} />
          <Text style={styles.hintText}>查看单词详情</Text>
        </View>
      </View>
      <View style={styles.corner}>{favoriteButton}</View>
    </View>
  );
}

type FlashcardBackProps = FlashcardFaceProps & {
  word: VocabStudyItem;
  current: number;
  total: number;
  audioButton: ReactNode;
  onOpenDetail: () => void;
};

/** What the word means, and how it is used. */
export function FlashcardBack({
  word,
  current,
  total,
  audioButton,
  onOpenDetail,
  isBusy,
  onFlip,
}: FlashcardBackProps) {
  const { exampleSourceText, exampleTargetText } = word;
  return (
    <View style={styles.face}>
      <View style={styles.header}>
        <Pressable role="button" disabled={isBusy} onPress={onFlip} style={styles.headerTexts}>
          <Text numberOfLines={1} style={styles.backHeadword}>
            {vocabStudyDisplayWord(word)}
          </Text>
          <Text style={styles.position}>{`${current}/${total}`}</Text>
        </Pressable>
        <IconButton look="soft" glyph={Search} label="查看单词详情" onPress={onOpenDetail} />
        <IconButton
          look="soft"
          glyph={RefreshCw}
          label="翻转闪卡"
          disabled={isBusy}
          style={styles.steady}
          onPress={onFlip}
        />
        {audioButton}
      </View>
      <ScrollView
        style={styles.body}
        contentContainerStyle={styles.bodyContent}
        showsVerticalScrollIndicator={false}
      >
        <DetailPanel title="释义" badge={word.partOfSpeechLabel || word.partOfSpeech}>
          <StaticSelectableText text={word.definitionPreview || '暂无释义'} style={styles.definition} />
        </DetailPanel>
        {exampleSourceText && exampleTargetText ? (
          <DetailPanel title="例句">
            <StaticSelectableText text={exampleSourceText} style={styles.example} />
            <StaticSelectableText text={exampleTargetText} style={styles.translation} />
          </DetailPanel>
        ) : null}
        <Pressable
          role="button"
          aria-label="点击空白处翻回正面"
          disabled={isBusy}
          onPress={onFlip}
          style={styles.blank}
        />
      </ScrollView>
    </View>
  );
}

/** The card that comes up behind one that is dragged aside. */
export function FlashcardPreview({ word }: { word: VocabStudyItem }) {
  return (
    <View style={styles.preview}>
      <Text numberOfLines={1} style={styles.previewWord}>
        {vocabStudyDisplayWord(word)}
      </Text>
    </View>
  );
}

function DetailPanel({
  title,
  badge,
  children,
}: {
  title: string;
  badge?: string | null;
  children: ReactNode;
}) {
  return (
    <View style={styles.panel}>
      <View style={styles.panelHead}>
        <Text style={styles.panelTitle}>{title}</Text>
        {badge ? <Badge text={badge} /> : null}
      </View>
      {children}
    </View>
  );
}

function Badge({ text }: { text: string }) {
  return <Text style={styles.badge}>{text}</Text>;
}

const styles = StyleSheet.create({
  face: { flex: 1 },
  headwordRoom: {
    flexGrow: 0.6,
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: spacing.card,
    paddingTop: 56,
    paddingHorizontal: spacing.major,
    paddingBottom: spacing.major,
    pointerEvents: 'none',
  },
  // Without a line height, which wouldn't shrink with a long word.
  headword: { color: colors.greenHouse, fontSize: 42, fontWeight: '800', textAlign: 'center' },
  badge: {
    ...typography.label,
    overflow: 'hidden',
    paddingHorizontal: spacing.card,
    paddingVertical: 3,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    color: colors.greenQuiet,
    fontWeight: '600',
  },
  halo: {
    alignSelf: 'center',
    padding: 12,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    pointerEvents: 'box-none',
  },
  lowerRoom: {
    flexGrow: 1,
    justifyContent: 'flex-end',
    paddingBottom: spacing.section,
    pointerEvents: 'none',
  },
  hint: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 5 },
  hintText: { ...typography.meta, color: colors.espressoSoft },
  corner: { position: 'absolute', top: spacing.card, left: spacing.card },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    paddingTop: spacing.card,
    paddingHorizontal: spacing.page,
    paddingBottom: spacing.card,
  },
  headerTexts: { flex: 1, minHeight: 44, justifyContent: 'center' },
  backHeadword: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: '800' },
  position: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  // Mostly it is locked too shortly to look so.
  steady: { opacity: 1 },
  body: { flex: 1 },
  bodyContent: { flexGrow: 1, gap: spacing.card, paddingHorizontal: spacing.page },
  panel: {
    gap: spacing.group,
    padding: spacing.page,
    backgroundColor: colors.greenWash,
    borderColor: colors.greenSoft,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  panelHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  panelTitle: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  definition: { color: colors.espresso, fontSize: 18, fontWeight: '600', lineHeight: 27 },
  example: { color: colors.espresso, fontSize: 17, lineHeight: 26 },
  translation: { ...typography.body, color: colors.espressoSoft },
  blank: { flexGrow: 1, minHeight: 44 },
  preview: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.major },
  previewWord: { color: colors.greenHouse, fontSize: 38, fontWeight: '800', lineHeight: 50, opacity: 0.3 },
});
