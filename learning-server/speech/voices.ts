/** Lowest and highest tone in Hz, the length of the mouth and throat in percent (short is high), trembling, breath. */
const VOICES = {
  'woman young': [165, 285, 121, 2, 3],
  woman: [138, 240, 115, 2, 2],
  'woman old': [118, 188, 110, 14, 6],
  'man young': [92, 170, 103, 2, 0],
  man: [70, 132, 97, 2, 0],
  'man old': [62, 102, 91, 14, 5],
} as const;

export type VoiceName = keyof typeof VOICES;

/** Less of the sharp tones around 1000 Hz: fitted to a recorded human voice. */
const TONE = '400 220 800 50 2100 130 3500 80';

/** Gives the engine our voices; `ru+woman` speaks Russian with the one named woman. */
export function defineVoices(writeFile: (path: string, text: string) => void): void {
  for (const [name, [low, high, size, flutter, breath]] of Object.entries(VOICES)) {
    const formants = [1, 2, 3, 4, 5, 6, 7, 8].map((number) => `formant ${number} ${size} 100 100`);
    const lines = [`pitch ${low} ${high}`, `flutter ${flutter}`, `tone ${TONE}`, ...formants];
    if (breath) lines.push(`breath 0 ${Array(5).fill(breath).join(' ')}`);
    const file = name.replace(' ', '-');
    writeFile(
      `/usr/share/espeak-ng-data/voices/!v/${file}`,
      `language variant\nname ${file}\n${lines.join('\n')}\n`,
    );
  }
}
