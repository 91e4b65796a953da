import Volume2 from 'lucide-react-native/icons/volume-2';
import X from 'lucide-react-native/icons/x';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { SpeechButtonStatus } from '@/audio/useSpeechButton';
import { getPartOfSpeechLabel } from '@/dictionary';
import { colors, pressedLooks, spacing, typography } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import { IconActionButton } from './IconActionButton';
import type { MyVocabEntry } from './myVocabLists';
import {
  cleanWordbookDefinition,
  describeWordbookPlace,
  isUnavailable,
  wordbookLookupTargets,
} from './wordbookFavorites';

type MyVocabRowProps = {
  entry: MyVocabEntry;
  speechStatus: SpeechButtonStatus;
  isRemoving: boolean;
  /** Looks the text up. */
  onOpen: (query: string) => void;
  onSpeak: () => void;
  onRemove: () => void;
};

/** One thing to review, to look up, to hear and to let go of. */
export function MyVocabRow({ entry, speechStatus, isRemoving, onOpen, onSpeak, onRemove }: MyVocabRowProps) {
  const row = describeRow(entry);
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <View style={styles.headwords}>
          {row.isUnavailable ? (
            <Text numberOfLines={2} style={[styles.headword, styles.unavailable]}>
              {row.headwords[0]?.label || '原词书词条'}
            </Text>
          ) : (
            row.headwords.map(({ label, query }, place) => (
              <Pressable
                key={place}
                role="button"
                aria-label={entry.kind === 'phrase' ? `查看短语 ${label}` : `查看${label}词典详情`}
                hitSlop={{ top: 8, bottom: 8 }}
                onPress={() => onOpen(query)}
                style={({ pressed }) => pressed && styles.pressed}
              >
                <Text style={styles.headword}>{label}</Text>
              </Pressable>
            ))
          )}
        </View>
        {row.isUnavailable ? (
          <Text style={styles.warning}>单词已失效</Text>
        ) : (
          <Text numberOfLines={3} style={styles.definition}>
            {row.definition}
          </Text>
        )}
        <View style={styles.notes}>
          <Text numberOfLines={1} style={styles.note}>
            {row.note}
          </Text>
          {row.wrongCount !== undefined && (
            <Text style={[styles.wrongCount, row.wrongCount > 0 && styles.wrong]}>
              {`错误 ${row.wrongCount} 次`}
            </Text>
          )}
        </View>
      </View>
      <View style={styles.actions}>
        {!row.isUnavailable && (
          <IconActionButton
            icon={Volume2}
            label={entry.kind === 'phrase' ? '播放短语发音' : '播放发音'}
            look={speechStatus === 'idle' ? 'plain' : 'active'}
            isBusy={speechStatus === 'loading'}
            onPress={onSpeak}
          />
        )}
        <IconActionButton
          icon={X}
          label={REMOVE_LABELS[entry.kind]}
          look="danger"
          isBusy={isRemoving}
          onPress={onRemove}
        />
      </View>
    </View>
  );
}

const REMOVE_LABELS = {
  dictionary: '移除词库生词',
  phrase: '移除收藏短语',
  wordbook: '移除词书单词',
};

function describeRow({ kind, item }: MyVocabEntry) {
  switch (kind) {
    case 'dictionary':
      return {
        headwords: [{ label: item.lemma, query: item.lemma }],
        definition: item.definitionPreview ?? '暂无释义预览',
        note: getPartOfSpeechLabel(item.partOfSpeech),
        wrongCount: Math.max(0, item.wrongCount ?? 0),
      };
    case 'phrase':
      return {
        headwords: [{ label: item.text, query: item.text }],
        definition: item.definitionPreview || '暂无释义预览',
        note: '词典短语',
      };
    case 'wordbook':
      return {
        headwords: isUnavailable(item)
          ? [{ label: item.displayWord, query: '' }]
          : wordbookLookupTargets(item),
        definition: cleanWordbookDefinition(item.definitionPreview) || '暂无教材释义',
        note: describeWordbookPlace(item),
        isUnavailable: isUnavailable(item),
      };
  }
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.page,
    ...cardFrame,
  },
  texts: { flex: 1, gap: spacing.inline },
  headwords: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 6 },
  headword: { fontSize: 20, lineHeight: 28, color: colors.greenHouse, fontWeight: '700' },
  unavailable: { color: colors.espressoSoft },
  pressed: pressedLooks.faded,
  definition: { ...typography.body, color: colors.espresso },
  warning: { ...typography.body, color: colors.danger, fontWeight: '600' },
  notes: { flexDirection: 'row', alignItems: 'center', gap: spacing.card, paddingTop: 2 },
  note: { ...typography.meta, flexShrink: 1, color: colors.espressoSoft },
  wrongCount: { ...typography.meta, color: colors.espressoSoft },
  wrong: { color: colors.danger, fontWeight: '600' },
  actions: { gap: spacing.group },
});
