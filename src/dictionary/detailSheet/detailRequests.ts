import { logDevError } from '@/platform/devLog';
import type { DictionaryDetailRequest, DictionaryDetailTarget } from './dictionaryDetailSheet';

/** What the learner sees: an entry, a choice between several, or a choice above the entry that was open. */
export type DetailView = { entry?: ShownEntry; choice?: DetailChoice };

export type ShownEntry = { request: DictionaryDetailRequest; target: DictionaryDetailTarget };
type DetailChoice = { request: DictionaryDetailRequest; targets: DictionaryDetailTarget[] };

/** Serves one request at a time, and tells each one once that it is over: before the next one begins. */
export function createDetailRequests(show: (view: DetailView) => void) {
  let view: DetailView = {};
  let current: DictionaryDetailRequest | undefined;

  function change(changes: DetailView) {
    view = { ...view, ...changes };
    show(view);
  }

  function endCurrent() {
    const over = current;
    current = undefined;
    over?.onCloseDetail?.();
  }

  function showEntry(request: DictionaryDetailRequest, target: DictionaryDetailTarget) {
    change({ entry: { request, target }, choice: undefined });
    Promise.resolve(request.onOpenDetail?.(target)).catch((failure: unknown) =>
      logDevError('Dictionary detail open callback failed', failure),
    );
  }

  return {
    openDictionaryDetail(request: DictionaryDetailRequest) {
      endCurrent();
      current = request;
      const targets = normalizeDetailTargets(request.targets);
      if (targets.length > 1) change({ choice: { request, targets } });
      else showEntry(request, targets[0] ?? readOwnTarget(request));
    },
    chooseTarget(target: DictionaryDetailTarget) {
      if (view.choice) showEntry(view.choice.request, target);
    },
    closeDictionaryDetail() {
      if (!view.entry) return;
      change({ entry: undefined });
      if (!view.choice) endCurrent();
    },
    closeChoice() {
      if (!view.choice) return;
      change({ choice: undefined });
      endCurrent();
    },
  };
}

function readOwnTarget(request: DictionaryDetailRequest): DictionaryDetailTarget {
  const { q = '', entryType, wordStableKey, phraseStableKey, generationSource } = request;
  return { q, entryType, wordStableKey, phraseStableKey, generationSource };
}

/** The targets that name an entry, each once. */
export function normalizeDetailTargets(targets: DictionaryDetailTarget[] = []): DictionaryDetailTarget[] {
  const known = new Set<string>();
  return targets.flatMap((target) => {
    const q = target.q.trim();
    const wordStableKey = target.wordStableKey?.trim() ?? '';
    const phraseStableKey = target.phraseStableKey?.trim() ?? '';
    const { entryType = 'word' } = target;
    const identity = [entryType, q.toLowerCase(), wordStableKey, phraseStableKey].join(':');
    if (!(q || wordStableKey || phraseStableKey) || known.has(identity)) return [];
    known.add(identity);
    return [
      { ...target, q, wordStableKey, phraseStableKey, label: target.label?.trim() || q || wordStableKey },
    ];
  });
}
