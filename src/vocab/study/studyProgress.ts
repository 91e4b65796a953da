/** How far a learner is, as cards and bars show it. */
export function getStudyProgress(current: number, total: number) {
  const fraction = total > 0 ? Math.min(1, Math.max(0, current / total)) : 0;
  const count = total > 0 ? Math.min(current, total) : 0;
  return { fraction, percent: Math.round(fraction * 100), countText: `${count}/${total}` };
}
