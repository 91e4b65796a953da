import ArrowRight from 'lucide-react-native/icons/arrow-right';
import type { ReactNode } from 'react';
import { FlatList, Keyboard, ScrollView, StyleSheet, Text, View } from 'react-native';
import { DICTIONARY_SEARCH_EMPTY_SUBTITLE } from '@/storage/dictionarySearchHistory';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { DelayedNotice } from './DelayedNotice';
import { DictionaryEntryRow } from './DictionaryEntryRow';
import { DictionaryLoadingState } from '../DictionaryLoadingState';
import type { TranslationDirection } from './dictionaryQuery';
import type { DictionaryPhraseMatch } from '../dictionaryRecords';
import {
  phraseResultSubtitle,
  resultBlockLemma,
  resultBlockPartOfSpeech,
  resultBlockSubtitle,
  type DictionaryResultBlock,
} from '../entryTexts/dictionaryResultBlocks';
import type { DictionarySearchView } from './dictionarySearchView';
import { getHomeSearchMatches } from './homeSearchMatches';
import type { ExternalLookupAction } from './missingRussianWord';
import type { LocalChineseHeadwordCandidate } from '../offlineIndex/localDictionaryRecords';
import { StatusCard } from '../StatusCard';
import { mayHoldUnfinishedPinyin } from './unfinishedPinyin';

type ResultEvents = {
  onWordPress: (block: DictionaryResultBlock) => void;
  onPhrasePress: (phrase: DictionaryPhraseMatch) => void;
  onHeadwordPress: (headword: string) => void;
  onOutsidePress: (action: ExternalLookupAction) => void;
  onTranslationPress: (direction: TranslationDirection) => void;
};

type DictionarySearchResultsProps = ResultEvents & { text: string; view: DictionarySearchView };

export function DictionarySearchResults({ text, view, ...events }: DictionarySearchResultsProps) {
  if (view.kind === 'blank') return null;
  if (view.kind === 'candidates') {
    return <ChineseHeadwordCandidates candidates={view.candidates} onPress={events.onHeadwordPress} />;
  }
  return (
    <ScrollView {...SCROLLING} contentContainerStyle={styles.content}>
      <Answer text={text} view={view} {...events} />
      <HomeToolMatches text={text} />
    </ScrollView>
  );
}

/** A tap opens its row at once; scrolling puts the keyboard away, which covers half of the list. */
const SCROLLING = { keyboardShouldPersistTaps: 'handled', onScrollBeginDrag: Keyboard.dismiss } as const;

function Answer({
  text,
  view,
  onWordPress,
  onPhrasePress,
  onOutsidePress,
  onTranslationPress,
}: Omit<DictionarySearchResultsProps, 'onHeadwordPress'>) {
  switch (view.kind) {
    case 'blank':
    case 'candidates':
      return null;
    case 'loading':
      return <DictionaryLoadingState />;
    case 'failed':
      return (
        <StatusCard
          title="API 查询失败"
          body="请确认 API 服务已启动，并且构建设置 EXPO_PUBLIC_API_BASE_URL 指向以 /api/v1 结尾的地址。"
        />
      );
    case 'unconfigured':
      return (
        <StatusCard title="API 未找到词库" body="请先导入 PostgreSQL 词库数据，或确认服务端词典配置。" />
      );
    case 'results':
      return (
        <>
          {view.words.length > 0 && (
            <ResultSection title={`词汇结果 · ${view.words.length} 个匹配`}>
              {view.words.map((block, place) => (
                <DictionaryResultItem
                  key={block.key}
                  block={block}
                  isFirst={place === 0}
                  onPress={() => onWordPress(block)}
                />
              ))}
            </ResultSection>
          )}
          {view.phrases.length > 0 && (
            <ResultSection title={`短语结果 · ${view.phrases.length} 个匹配`}>
              {view.phrases.map((phrase, place) => (
                <PhraseResultItem
                  key={phrase.phraseStableKey}
                  phrase={phrase}
                  isFirst={place === 0}
                  onPress={() => onPhrasePress(phrase)}
                />
              ))}
            </ResultSection>
          )}
        </>
      );
    case 'missingWord':
      return (
        <StatusCard
          title="词典暂未收录"
          body="没有找到匹配的俄语单词。你可以前往外部词典继续查询。"
          actions={view.actions.map((action) => ({
            label: action.label,
            onPress: () => onOutsidePress(action),
          }))}
        />
      );
    case 'translation': {
      const name = view.direction.sourceLanguage === 'zh' ? '中俄翻译' : '俄中翻译';
      return (
        <StatusCard
          title="词典暂未收录"
          body={`未查找到相关单词或短语，是否试试${name}？`}
          actions={[{ label: `试试${name}`, onPress: () => onTranslationPress(view.direction) }]}
        />
      );
    }
    case 'unsupported':
      return <UnsupportedState text={text} />;
    case 'missing':
      return (
        <StatusCard title="词库里暂未命中" body="没有找到匹配的俄语词条、固定短语或汉俄词典中文词头。" />
      );
  }
}

type ItemProps = { isFirst: boolean; onPress: () => void };

function DictionaryResultItem({ block, ...row }: ItemProps & { block: DictionaryResultBlock }) {
  return (
    <DictionaryEntryRow
      title={resultBlockLemma(block)}
      label={resultBlockPartOfSpeech(block)}
      subtitle={resultBlockSubtitle(block) || DICTIONARY_SEARCH_EMPTY_SUBTITLE}
      {...row}
    />
  );
}

function PhraseResultItem({ phrase, ...row }: ItemProps & { phrase: DictionaryPhraseMatch }) {
  return (
    <DictionaryEntryRow
      ariaLabel={`查看短语 ${phrase.text}`}
      title={phrase.text}
      subtitle={phraseResultSubtitle(phrase)}
      numberOfLines={2}
      {...row}
    />
  );
}

function ChineseHeadwordCandidateItem({ headword, ...row }: ItemProps & { headword: string }) {
  return (
    <DictionaryEntryRow
      ariaLabel={`查看中文反查 ${headword}`}
      title={headword}
      trailing={<Icon glyph={ArrowRight} size={18} color={colors.espressoSoft} />}
      {...row}
    />
  );
}

function UnsupportedState({ text }: { text: string }) {
  const card = (
    <StatusCard
      title="暂不支持这种输入"
      body="当前输入包含不支持的混合文字，词典不会自动选择搜索或翻译方向。"
    />
  );
  return mayHoldUnfinishedPinyin(text) ? <DelayedNotice>{card}</DelayedNotice> : card;
}

function ChineseHeadwordCandidates({
  candidates,
  onPress,
}: {
  candidates: LocalChineseHeadwordCandidate[];
  onPress: (headword: string) => void;
}) {
  return (
    <>
      <SectionTitle title={`${candidates.length} 个候选`} />
      <FlatList
        {...SCROLLING}
        data={candidates}
        keyExtractor={({ entryStableKey }) => entryStableKey}
        initialNumToRender={14}
        contentContainerStyle={[styles.rows, styles.lastOnPage]}
        renderItem={({ item, index }) => (
          <ChineseHeadwordCandidateItem
            headword={item.headword}
            isFirst={index === 0}
            onPress={() => onPress(item.headword)}
          />
        )}
      />
    </>
  );
}

/** Tools of the home screen that the text names. */
function HomeToolMatches({ text }: { text: string }) {
  const tools = getHomeSearchMatches(text.normalize('NFC'));
  if (tools.length === 0) return null;
  return (
    <>
      <SectionTitle title="相关入口" />
      {tools.map(({ title, description }) => (
        <View key={title} style={styles.tool}>
          <Text style={styles.toolTitle}>{title}</Text>
          <Text style={styles.toolDescription}>{description}</Text>
        </View>
      ))}
    </>
  );
}

function ResultSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <>
      <SectionTitle title={title} />
      <View style={styles.rows}>{children}</View>
    </>
  );
}

function SectionTitle({ title }: { title: string }) {
  return <Heading style={styles.sectionTitle}>{title}</Heading>;
}

const styles = StyleSheet.create({
  content: { paddingBottom: 40 },
  sectionTitle: {
    ...typography.label,
    marginTop: spacing.card,
    marginBottom: spacing.group,
    paddingHorizontal: spacing.page + spacing.inline,
    color: colors.espressoSoft,
  },
  rows: {
    overflow: 'hidden',
    marginHorizontal: spacing.page,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
  },
  lastOnPage: { marginBottom: 40 },
  tool: {
    marginHorizontal: spacing.page,
    marginBottom: spacing.group,
    padding: spacing.card,
    borderRadius: radii.card,
    backgroundColor: colors.foam,
    ...shadows.card,
  },
  toolTitle: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse },
  toolDescription: { ...typography.label, color: colors.espressoSoft },
});
