import CircleAlert from 'lucide-react-native/icons/circle-alert';
import Volume2 from 'lucide-react-native/icons/volume-2';
import { useEffect, useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ProgressRing } from '@/ui/ProgressRing';
import { getPreparationSummary, type PageAudioItem } from './pageAudioItems';
import type { PageAudioPrefetchManager } from './PageAudioPrefetchManager';
import {
  getPageAudioGateItems,
  getPageAudioGateProgress,
  getPageAudioGateStatus,
  preparePageAudioInWindows,
  shouldOpenPageAudioGate,
  type PageAudioGateMode,
} from './pageAudioWindows';
import { usePageAudioStates, useSameItems } from './usePageAudioPrefetch';

/** Nobody waits longer for the first of a page's sounds: by then the page is of use without it. */
const LONGEST_WAIT_MS = 5_000;

type PageAudioResourceGateProps = {
  children: ReactNode;
  items: PageAudioItem[];
  manager: PageAudioPrefetchManager;
  mode?: PageAudioGateMode;
  /** Another key means other content, whose audio is waited for anew. */
  resetKey?: string | number;
  /** The page is of use in silence too: it opens when no audio can be had. */
  isOptional?: boolean;
};

/**
 * Fetches a page's audio, and shows the page once the audio that it begins with is there, or has kept the learner
 * waiting. In the mode "all" the page never shows without all of it.
 */
export function PageAudioResourceGate({
  children,
  items: given,
  manager,
  mode = 'windowed',
  resetKey,
  isOptional = false,
}: PageAudioResourceGateProps) {
  const items = useSameItems(given);
  const getState = usePageAudioStates(manager);
  const gateItems = useMemo(() => getPageAudioGateItems(items, mode), [items, mode]);
  const summary = getPreparationSummary(gateItems, getState);
  const audioStatus = getPageAudioGateStatus(summary, mode);
  const content = gateItems.map(({ requestKey }) => requestKey).join('\n');
  const [lateContent, setLateContent] = useState<string>();
  const isLate = lateContent === content && mode === 'windowed';
  const status = isLate || (isOptional && audioStatus === 'failed') ? 'ready' : audioStatus;
  const isWaiting = status === 'loading' && mode === 'windowed';
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setLateContent(content), LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, content]);

  const [opening, setOpening] = useState({ isOpened: false, resetKey });
  if (status === 'ready' && !(opening.isOpened && opening.resetKey === resetKey)) {
    setOpening({ isOpened: true, resetKey });
  }

  useEffect(() => {
    if (mode === 'windowed') return preparePageAudioInWindows(manager, items);
    if (items.length > 0) void manager.prepare(items);
  }, [items, manager, mode]);

  if (shouldOpenPageAudioGate(opening.isOpened, status, opening.resetKey !== resetKey, mode)) return children;
  if (status === 'failed') return <FailureCard onRetry={() => void manager.retryFailed(gateItems)} />;
  const gateStates = gateItems.map(({ requestKey }) => getState(requestKey));
  return (
    <LoadingCard
      progress={getPageAudioGateProgress(summary, gateStates)}
      ready={summary.ready}
      total={summary.total}
    />
  );
}

function FailureCard({ onRetry }: { onRetry: () => void }) {
  return (
    <View role="alert" aria-live="assertive" style={styles.card}>
      <View style={styles.failureGlyph}>
        <Icon glyph={CircleAlert} size={28} color={colors.danger} />
      </View>
      <Text style={styles.title}>音频资源加载失败</Text>
      <Text style={styles.text}>启动音频未能加载，请检查网络后重试。</Text>
      <AppButton label="重新加载" fullWidth onPress={onRetry} />
    </View>
  );
}

function LoadingCard({ progress, ready, total }: { progress: number; ready: number; total: number }) {
  return (
    <View aria-live="polite" aria-label="正在加载启动音频资源" style={styles.card}>
      <LoadingRing progress={progress} />
      <Text style={styles.title}>正在准备播放音频</Text>
      <View style={styles.status}>
        <View style={styles.dot} />
        <Text style={styles.text}>{`启动音频已加载 ${ready} / ${total}`}</Text>
      </View>
    </View>
  );
}

const RING_SIZE = 84;

function LoadingRing({ progress }: { progress: number }) {
  const percent = Math.round(progress * 100);
  return (
    <View
      accessible
      role="progressbar"
      aria-label={`音频加载进度 ${percent}%`}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      style={styles.ring}
    >
      <ProgressRing
        size={RING_SIZE}
        strokeWidth={6}
        progress={progress}
        color={colors.greenQuiet}
        trackColor={colors.greenSoft}
      />
      <Icon glyph={Volume2} size={20} color={colors.greenQuiet} />
      <Text style={styles.percent}>{`${percent}%`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: spacing.card,
    margin: spacing.page,
    padding: spacing.major,
    borderRadius: radii.card,
    borderWidth: 1,
    borderColor: colors.clayLine,
    backgroundColor: colors.foam,
    ...shadows.card,
  },
  failureGlyph: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 56,
    height: 56,
    borderRadius: radii.full,
    backgroundColor: colors.ceramic,
  },
  title: { ...typography.sectionTitle, fontWeight: '700', color: colors.greenHouse, textAlign: 'center' },
  text: { ...typography.label, color: colors.espressoSoft, textAlign: 'center' },
  status: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  dot: { width: 6, height: 6, borderRadius: radii.full, backgroundColor: colors.greenQuiet },
  ring: { alignItems: 'center', justifyContent: 'center', width: RING_SIZE, height: RING_SIZE },
  percent: { ...typography.meta, fontWeight: '700', color: colors.greenHouse },
});
