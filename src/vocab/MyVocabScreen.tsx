import Bookmark from 'lucide-react-native/icons/bookmark';
import Search from 'lucide-react-native/icons/search';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { usePageAudioPrefetch } from '@/audio/usePageAudioPrefetch';
import { getPhraseDetailRoute, useDictionaryDetailSheet } from '@/dictionary';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { colors, spacing, typography } from '@/ui/designTokens';
import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { ListEmptyActionButton } from '@/ui/lists/ListEmptyActionButton';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import {
  buildMyVocabAudioItems,
  describeListFailure,
  getEntryDescriptor,
  getEntryKey,
  getEntryText,
  MY_VOCAB_SORT_OPTIONS,
  MY_VOCAB_TABS,
  MY_VOCAB_TEXTS,
  type MyVocabEntry,
  type MyVocabKind,
  type MyVocabSort,
} from './myVocabLists';
import { MyVocabRow } from './MyVocabRow';
import { RemoveConfirmDialog } from './RemoveConfirmDialog';
import { useMyVocabEntries } from './useMyVocabEntries';
import { useMyVocabRemoval } from './useMyVocabRemoval';
import { useRowSpeech } from './useRowSpeech';

/** All that a learner keeps for review: words, phrases and favourites from wordbooks. */
export function MyVocabScreen() {
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const { accessToken } = useAsker();
  const [kind, setKind] = useState<MyVocabKind>('dictionary');
  const [sort, setSort] = useState<MyVocabSort>('default');
  const { list, entries, allEntries } = useMyVocabEntries(kind, sort);

  const manager = usePageAudioPrefetch(buildMyVocabAudioItems(allEntries), accessToken);
  const speech = useRowSpeech(manager, (failure) =>
    showToast(describeListFailure(kind, failure), { tone: 'error' }),
  );

  const [removeTarget, setRemoveTarget] = useState<MyVocabEntry>();
  const removal = useMyVocabRemoval((removed) =>
    setRemoveTarget((shown) => (shown?.kind === removed.kind ? undefined : shown)),
  );

  function openDetail(entry: MyVocabEntry, q: string) {
    if (entry.kind === 'phrase') {
      const route = getPhraseDetailRoute(entry.item.phraseStableKey);
      if (route) router.push(route);
    } else if (entry.kind === 'dictionary') {
      openDictionaryDetail({ q, wordStableKey: entry.item.wordStableKey });
    } else openDictionaryDetail({ q });
  }

  return (
    <View style={pageStyles.page}>
      <TopBar title="我的生词本" />
      <InfiniteFlatList
        {...list.listProps}
        data={entries}
        keyExtractor={getEntryKey}
        renderItem={({ item: entry }) => {
          const requestKey = getEntryKey(entry);
          return (
            <MyVocabRow
              entry={entry}
              speechStatus={speech.getStatus(requestKey)}
              isRemoving={requestKey === removal.pendingKey}
              onOpen={(query) => openDetail(entry, query)}
              onSpeak={() =>
                speech.speak({
                  requestKey,
                  text: getEntryText(entry),
                  descriptor: getEntryDescriptor(entry),
                })
              }
              onRemove={() => setRemoveTarget(entry)}
            />
          );
        }}
        ListHeaderComponent={
          <View style={styles.head}>
            <GlassSegmentedControl items={MY_VOCAB_TABS} selectedValue={kind} onChange={setKind} />
            {kind === 'dictionary' && (
              <>
                <Text style={styles.sortLabel}>错误次数</Text>
                <GlassSegmentedControl
                  items={MY_VOCAB_SORT_OPTIONS}
                  selectedValue={sort}
                  onChange={setSort}
                />
              </>
            )}
          </View>
        }
        isInitialLoading={list.isPending}
        {...MY_VOCAB_TEXTS[kind]}
        errorBody="请确认 API 服务已启动，并稍后重试。"
        emptyAction={
          kind === 'wordbook' ? (
            <ListEmptyActionButton icon={Bookmark} label="去词书学习" onPress={() => router.push('/vocab')} />
          ) : (
            <ListEmptyActionButton
              icon={Search}
              label="去查词"
              onPress={() => router.push('/dictionary-search')}
            />
          )
        }
        resetScrollKey={`${kind} ${sort}`}
      />
      <RemoveConfirmDialog
        entry={removeTarget}
        isRemoving={removeTarget !== undefined && getEntryKey(removeTarget) === removal.pendingKey}
        onClose={() => setRemoveTarget(undefined)}
        onConfirm={removal.remove}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.group, marginHorizontal: spacing.page, marginBottom: spacing.card },
  sortLabel: {
    ...typography.label,
    paddingTop: spacing.inline,
    color: colors.espressoSoft,
    fontWeight: '600',
  },
});
