// Has the speech engine say the name of each letter, into assets/mp3: npx tsx scripts/record-letters.ts
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { readRelease } from '../learning-server/beginnerVillage/release';
import { recordSpeech } from '../learning-server/speech/recordSpeech';
import { loadSpeechEngine } from '../learning-server/speech/speechEngine';
import { spellClearly } from '../learning-server/speech/spellClearly';

async function recordLetters() {
  const assets = path.join(__dirname, '../assets');
  // The animations are numbered in the order of the alphabet.
  const names = readdirSync(path.join(assets, 'gif')).map((file) => path.parse(file).name);
  const { listPhonemes } = await loadSpeechEngine();
  mkdirSync(path.join(assets, 'mp3'), { recursive: true });

  for (const [place, { displayText, pronunciationGuide }] of readRelease().letters.entries()) {
    const text = /^字母名 ([^。，]+)/.exec(pronunciationGuide)![1]!;
    const { mp3, durationMs } = await recordSpeech([{ text, voice: 'woman', isClear: true }]);
    writeFileSync(path.join(assets, `mp3/${names[place]}.mp3`), mp3);
    console.log(names[place], displayText, text, spellClearly(text, listPhonemes), `${durationMs} ms`);
  }
}

void recordLetters();
