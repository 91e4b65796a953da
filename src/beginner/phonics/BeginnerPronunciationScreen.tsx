import { StyleSheet, View } from 'react-native';
import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { spacing } from '@/ui/designTokens';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { Notice } from '@/ui/status/Notice';
import { TopBar } from '@/ui/TopBar';
import { useBeginnerVillageSection } from '../beginnerVillageQueries';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { VillageSkeleton } from '../VillageSkeleton';
import { buildPhonicsPlaybackUnits } from './phonicsPlayback';
import { PhonicsRow, PhonicsTableHeader } from './PhonicsRow';
import { usePhonicsPlayback } from './usePhonicsPlayback';

const TITLE = '拼读训练';

/** Letters become syllables, and syllables words: a table to hear and repeat. */
export function BeginnerPronunciationScreen() {
  return (
    <BeginnerVillagePage title={TITLE} waiting={<VillageSkeleton />}>
      {({ release }) => (
        <>
          <TopBar title={TITLE} />
          <PhonicsLesson releaseId={release.id} />
        </>
      )}
    </BeginnerVillagePage>
  );
}

function PhonicsLesson({ releaseId }: { releaseId: string }) {
  const phonics = useBeginnerVillageSection(releaseId, 'phonics');
  const rows = phonics.items.map(buildPhonicsPlaybackUnits);
  const playback = usePhonicsPlayback(rows, releaseId, phonics.refetch);
  const { highlightedTrackId, runningTrackId, playUnit, playRow, pause } = playback;
  return (
    <>
      <PhonicsTableHeader />
      <View style={styles.table}>
        <PageAudioResourceGate items={playback.items} manager={playback.manager}>
          {playback.errorMessage !== null && (
            <Notice text="音频播放失败，请检查网络后重试。" style={styles.failure} />
          )}
          <InfiniteFlatList
            {...phonics.listProps}
            keyExtractor={({ id }) => id}
            // A row is high, and the first ones are enough to begin.
            initialNumToRender={5}
            renderItem={({ item, index }) => {
              const units = rows[index] ?? [];
              const hasTrack = (trackId?: string) => units.some((unit) => unit.trackId === trackId);
              return (
                <PhonicsRow
                  item={item}
                  units={units}
                  highlightedTrackId={hasTrack(highlightedTrackId) ? highlightedTrackId : undefined}
                  isRunning={runningTrackId !== undefined && hasTrack(runningTrackId)}
                  onPlayUnit={playUnit}
                  onPlayRow={playRow}
                  onPause={pause}
                />
              );
            }}
            emptyTitle="还没有拼读内容"
            emptyBody="当前版本还没有可练习的拼读。"
            errorTitle="拼读内容加载失败"
            errorBody="请检查网络后重试。"
            noMoreText=""
          />
        </PageAudioResourceGate>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  table: { flex: 1 },
  failure: { marginTop: spacing.card, marginHorizontal: spacing.page },
});
