import { logDevError } from '@/platform/devLog';
import type { DictionaryDetailRequest, DictionaryDetailTarget } from './dictionaryDetailSheet';

/** What the learner sees of a request: its entry or, while there are several, the choice. */
export type DetailView =
  | { kind: 'choice'; request: DictionaryDetailRequest; targets: DictionaryDetailTarget[] }
  | { kind: 'entry'; request: DictionaryDetailRequest; target: DictionaryDetailTarget };

/** Serves one request at a time, and tells each one once that it is over: before the next one begins. */
export function createDetailRequests(show: (view: DetailView | undefined) => void) {
  let view: DetailView | undefined;

  function change(next: DetailView | undefined) {
    view = next;
    show(next);
  }

  function finish() {
    const over = view?.request;
    change(undefined);
    over?.onCloseDetail?.();
  }

  function showEntry(request: DictionaryDetailRequest, target: DictionaryDetailTarget) {
    change({ kind: 'entry', request, target });
    Promise.resolve(request.onOpenDetail?.(target)).catch((failure: unknown) =>
      logDevError('Dictionary detail open callback failed', failure),
    );
  }

  return {
    openDictionaryDetail(request: DictionaryDetailRequest) {
      finish();
      const targets = normalizeDetailTargets(request.targets);
      if (targets.length > 1) change({ kind: 'choice', request, targets });
      else showEntry(request, targets[0] ?? readOwnTarget(request));
    },
    chooseTarget(target: DictionaryDetailTarget) {
      if (view?.kind === 'choice') showEntry(view.request, target);
    },
    closeDictionaryDetail() {
      if (view?.kind === 'entry') finish();
    },
    closeChoice() {
      if (view?.kind === 'choice') finish();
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
    const identity = [entryType, q.toLocaleLowerCase('ru'), wordStableKey, phraseStableKey].join(':');
    if (!(q || wordStableKey || phraseStableKey) || known.has(identity)) return [];
    known.add(identity);
    return [
      { ...target, q, wordStableKey, phraseStableKey, label: target.label?.trim() || q || wordStableKey },
    ];
  });
}
