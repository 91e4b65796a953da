/** A finger that has gone up this far, in points, withdraws the recording. */
export const RECORDING_CANCEL_DRAG_THRESHOLD_PX = 56;

export type RecordingReleaseIntent = 'send' | 'cancel';

type DragCancelOptions = {
  enabled: boolean;
  thresholdPx?: number;
  /** Whether letting go now would withdraw the recording. Told when that changes. */
  onCancelIntentChange?: (isCancelling: boolean) => void;
};

export type RecordingDragCancelController = ReturnType<typeof createRecordingDragCancelController>;

/** Follows a finger that holds the microphone, by its height on the screen. */
export function createRecordingDragCancelController({
  enabled,
  thresholdPx = RECORDING_CANCEL_DRAG_THRESHOLD_PX,
  onCancelIntentChange,
}: DragCancelOptions) {
  let startY: number | null = null;
  let isCancelling = false;
  const setCancelling = (next: boolean) => {
    if (next === isCancelling) return;
    isCancelling = next;
    onCancelIntentChange?.(next);
  };
  const reset = () => {
    startY = null;
    setCancelling(false);
  };

  return {
    start: (y: number) => {
      reset();
      startY = y;
    },
    move: (y: number) => {
      if (enabled && startY !== null) setCancelling(startY - y >= thresholdPx);
    },
    release: (): RecordingReleaseIntent => {
      const outcome = isCancelling ? 'cancel' : 'send';
      reset();
      return outcome;
    },
    reset,
  };
}
