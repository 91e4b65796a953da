/*
 * Looks up a Chinese headword and shows its definitions, or gives way to the general search. The
 * route's text is judged first: what is no headword is sent on, and a headword starts a lookup of
 * its own. Typing changes only the field's state until it pauses or is submitted; then the
 * destination is resolved anew and replaces this route. The reply is checked against the headword
 * before it is shown as result cards, as a notice, or as an offer to translate.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text, View } from 'react-native';
import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { colors, spacing, typography } from '@/ui/designTokens';
import { pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { buildChineseHeadwordResultGroups } from './chineseHeadwordResults';
import { ChineseLookupResults } from './ChineseLookupResults';
import {
  getChineseLookupRoute,
  getPhraseDetailRoute,
  resolveDictionarySearchDestination,
} from '../search/dictionaryDestinations';
import { buildDictionaryDetailParams } from '../dictionaryDetailParams';
import { DictionaryLoadingState } from '../DictionaryLoadingState';
import { getDictionaryTranslationHandoff } from '../search/dictionaryQuery';
import { buildGrammarResultBlocks } from '../entryTexts/dictionaryResultBlocks';
import { DictionarySearchPage } from '../search/DictionarySearchPage';
import { buildChineseLookupQuery } from '../search/dictionarySearchQueries';
import type { DictionarySearchResponse } from '../dictionaryRecords';
import { StatusCard } from '../StatusCard';
import { mayHoldUnfinishedPinyin } from '../search/unfinishedPinyin';
import { useSettledQuery } from '../search/useSettledQuery';

/** What the server's Chinese-Russian dictionary says of one headword. Any other text belongs to the search. */
export function ChineseLookupScreen() {
  const routeText = readRouteText(useAppLocalSearchParams().q);
  // The text as the route builder returns it, not as it came in. The field, the query and the
  // comparisons below all work with this form.
  const headword = getChineseLookupRoute(routeText)?.params.q ?? '';
  // A blank text is not sent on: it leaves the headword empty, and the screen stays with an empty
  // field to type in.
  const isForSearch = headword === '' && routeText.trim() !== '';

  const openSearch = useOpenSearch();
  // useOpenSearch returns a new function at each render. As an effect event it need not be a
  // dependency, so the effect runs when the flag changes and still reads the latest text.
  const leave = useEffectEvent(() => openSearch(routeText));
  useEffect(() => {
    if (isForSearch) leave();
  }, [isForSearch]);

  // The blank page stands only until the effect has replaced the route. The key matters for the
  // other branch: the field takes the headword only as its first value, so without a remount a new
  // headword would leave the old text in the field.
  return isForSearch ? (
    <View style={pageStyles.page} />
  ) : (
    <ChineseLookup key={headword} headword={headword} />
  );
}

/**
 * Works with three texts: `headword` is what the route asks for, `text` is what the field holds
 * now, and `pausedText` follows it once typing has settled.
 */
function ChineseLookup({ headword }: { headword: string }) {
  const [text, setText] = useState(headword);
  const openSearch = useOpenSearch();

  // Letters typed while the screens change would be lost, so the search opens at a pause: but not within a word
  // of pinyin, which would then never become characters.
  const pausedText = useSettledQuery(text);
  const leave = useEffectEvent(() => openSearch(pausedText));
  // False at the start, when all the texts are equal. With the headword 书, a pause at 书店 turns it
  // true and the screen leaves, provided that the text cannot be unfinished pinyin. While it stays
  // true, a later pause does not call `leave` again.
  const isForSearch = pausedText !== headword && !mayHoldUnfinishedPinyin(pausedText);
  useEffect(() => {
    if (isForSearch) leave();
  }, [isForSearch]);

  // The body goes by the live text, not the paused one, so the answer disappears with the first
  // changed character and is never shown under another word. The loading state fills the time
  // until the route changes, and typing back to the headword before the pause brings the answer
  // back.
  return (
    <DictionarySearchPage
      field={{
        value: text,
        onInput: setText,
        // Submitting waits for no pause and does not ask about pinyin. For the headword itself it
        // does nothing, as its answer is already on the page.
        onSubmit: () => text !== headword && openSearch(text),
        ariaLabel: '中文反查输入',
      }}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        onScrollBeginDrag={Keyboard.dismiss}
        contentContainerStyle={styles.content}
      >
        {text === '' || mayHoldUnfinishedPinyin(text) ? (
          <StatusCard
            title="输入中文词头"
            body="输入 1–8 个汉字，查看分层释义和例句；点击释义中的俄语词条可查看详情。"
          />
        ) : text === headword ? (
          <HeadwordAnswer headword={headword} />
        ) : (
          <DictionaryLoadingState />
        )}
      </ScrollView>
    </DictionarySearchPage>
  );
}

function HeadwordAnswer({ headword }: { headword: string }) {
  const lookup = useQuery(buildChineseLookupQuery(headword));
  // A reply counts only if the query it echoes is this headword; otherwise it is treated as not
  // there. Only the echo is normalized and trimmed, so " 书 " matches 书, while the headword must
  // already be in that form.
  const reply = lookup.data?.query.normalize('NFKC').trim() === headword ? lookup.data : undefined;
  return (
    <QueryContent
      query={{ ...lookup, data: reply }}
      waiting={{ title: '正在查询', body: '正在从汉俄词典匹配精确中文词头。' }}
      failure={{ title: '查询失败', body: '请检查网络或 API 服务后重试。', retryLabel: '重新查询' }}
    >
      {(answer) => <HeadwordReply headword={headword} reply={answer} />}
    </QueryContent>
  );
}

function HeadwordReply({ headword, reply }: { headword: string; reply: DictionarySearchResponse }) {
  const router = useAppRouter();
  // Only an explicit false ends here. This comes before the search for groups, so that a missing
  // dictionary is not reported as a missing word.
  if (reply.configured === false) {
    return <StatusCard title="词典尚未配置" body="请先确认服务端已经导入汉俄词典数据。" />;
  }

  // Blocks do not guarantee groups: a word that was matched by something other than its Chinese
  // headword gets no place under a definition.
  const blocks = buildGrammarResultBlocks(reply.matches, []);
  const groups = buildChineseHeadwordResultGroups(blocks, reply.phraseMatches, reply.chineseLookup);
  if (groups.length > 0) {
    return (
      <View style={styles.results}>
        <StaticSelectableText text={reply.chineseLookup?.headword ?? headword} style={styles.headword} />
        <Text style={styles.source}>汉俄词典 · {groups.length} 层释义</Text>
        <ChineseLookupResults
          groups={groups}
          onWordPress={(block) =>
            router.push({ pathname: '/dictionary-detail', params: buildDictionaryDetailParams(block) })
          }
          onPhrasePress={({ phraseStableKey }) => {
            // When no route can be built from the key, the press does nothing.
            const route = getPhraseDetailRoute(phraseStableKey);
            if (route) router.push(route);
          }}
        />
      </View>
    );
  }

  // Reached only without groups, though the counts may still be above zero. The answer is either
  // the parameters for a translation or nothing, and then the card offers no action.
  const direction = getDictionaryTranslationHandoff({
    status: 'resolved',
    configured: reply.configured,
    query: headword,
    wordResultCount: blocks.length,
    phraseResultCount: reply.phraseMatches.length,
  });
  if (!direction) return <StatusCard title="汉俄词典暂未收录" body="这个中文词头没有精确匹配。" />;
  return (
    <StatusCard
      title="汉俄词典暂未收录"
      body="未查找到相关单词或短语，是否试试中俄翻译？"
      actions={[
        {
          label: '试试中俄翻译',
          // The text comes after the spread, so it is the headword whatever the direction holds.
          onPress: () => router.push({ pathname: '/translation', params: { ...direction, text: headword } }),
        },
      ]}
    />
  );
}

/** Puts the general search in this screen's place. */
function useOpenSearch() {
  // Replaces rather than pushes: going back would otherwise land on an address that sends the
  // learner on again.
  const router = useAppRouter();
  return (text: string) => router.replace(resolveDictionarySearchDestination(text));
}

/**
 * The negative margin of `source` takes back part of the gap of `results`, which draws the line
 * closer to the headword above it.
 */
const styles = StyleSheet.create({
  content: { paddingBottom: 40 },
  results: { gap: spacing.card, paddingHorizontal: spacing.page, paddingTop: spacing.card },
  headword: { fontSize: 30, lineHeight: 40, fontWeight: '700', color: colors.greenDeep },
  source: { ...typography.label, marginTop: -spacing.group, color: colors.espressoSoft },
});
