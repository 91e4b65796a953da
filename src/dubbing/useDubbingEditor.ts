import { useState } from 'react';

import type { AiDubbingDialogueLine, AiDubbingVoice } from './aiDubbingRecords';
import type { DubbingDraft } from './dubbingDraft';
import { AI_DUBBING_FALLBACK_VOICES, getNextVoice } from './dubbingVoices';

const [WOMAN, MAN] = AI_DUBBING_FALLBACK_VOICES.map(({ voice }) => voice) as [string, string];

const EMPTY_DRAFT: DubbingDraft = {
  text: '',
  voice: WOMAN,
  lines: [
    { id: 'line-1', text: '', voice: WOMAN, pauseMs: 500 },
    { id: 'line-2', text: '', voice: MAN, pauseMs: 500 },
  ],
  rate: 1,
  pauseMs: 500,
};

export type DubbingEditor = ReturnType<typeof useDubbingEditor>;

export function useDubbingEditor(defaultVoice: string | undefined) {
  const [draft, setDraft] = useState(EMPTY_DRAFT);
  const change = (part: Partial<DubbingDraft>) => setDraft((present) => ({ ...present, ...part }));
  const changeLines = (next: (lines: AiDubbingDialogueLine[]) => AiDubbingDialogueLine[]) =>
    setDraft((present) => ({ ...present, lines: next(present.lines) }));

  // The server's suggestion counts when it is new: reading it again leaves the learner's own choice alone.
  const [suggestedVoice, setSuggestedVoice] = useState<string>();
  if (defaultVoice && defaultVoice !== suggestedVoice) {
    setSuggestedVoice(defaultVoice);
    change({ voice: defaultVoice });
  }

  return {
    draft,
    setText: (text: string) => change({ text }),
    setVoice: (voice: string) => change({ voice }),
    setRate: (rate: number) => change({ rate }),
    setPause: (pauseMs: number) => change({ pauseMs }),
    changeLine: (id: string, part: Partial<AiDubbingDialogueLine>) =>
      changeLines((lines) => lines.map((line) => (line.id === id ? { ...line, ...part } : line))),
    removeLine: (id: string) => changeLines((lines) => lines.filter((line) => line.id !== id)),
    addLine: (voices: readonly AiDubbingVoice[]) =>
      changeLines((lines) => [
        ...lines,
        {
          id: `line-${Date.now()}`,
          text: '',
          voice: getNextVoice(lines.at(-1)?.voice, voices),
          pauseMs: draft.pauseMs,
        },
      ]),
  };
}
