import { useAsker } from '@/session/asker';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { RetryButton } from '@/ui/status/RetryButton';
import { TopBar } from '@/ui/TopBar';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { buildSentenceFavoritesQuery } from './sentenceQueries';
import { SentencePractice } from './SentencePractice';

/** What the learner has saved, across all dialogues. */
export function FavoriteSentences() {
  const favorites = usePagedInfiniteQuery(buildSentenceFavoritesQuery(useAsker()));
  const entries = favorites.items.flatMap(({ utterance, topic }) =>
    utterance ? [{ utterance, topic }] : [],
  );
  return (
    <>
      <TopBar title="常用句子" subtitle="我的收藏" />
      <SentencePractice
        listId="favorites"
        sentences={entries.map(({ utterance }) => utterance)}
        favoriteIds={entries.map(({ utterance }) => utterance.id)}
        // With "all", the list would vanish while a further page's recordings come.
        gateMode="windowed"
        onRefresh={favorites.refetch}
      >
        {(renderSentence) => (
          <InfiniteFlatList
            {...favorites.listProps}
            data={entries}
            keyExtractor={({ utterance }) => utterance.id}
            renderItem={({ item: { utterance, topic } }) => renderSentence(utterance, topic)}
            loadingTitle="正在同步收藏列表"
            errorTitle="收藏加载失败"
            errorBody="暂时无法读取账号收藏，请检查网络后重试。"
            errorAction={<RetryButton label="重新加载" onPress={favorites.refetch} />}
            emptyTitle="还没有收藏例句"
            emptyBody="在任意例句右上角点收藏后，会出现在这里。"
            noMoreText=""
          />
        )}
      </SentencePractice>
    </>
  );
}
