import { buildAudioFileName } from './audioFileName';

// Names found on devices already: another name would fetch everything again.
test.each([
  { key: 'abc', uri: 'https://x/A.M4A?v=1', expected: 'audio-375fut.m4a' },
  { key: '', uri: 'https://x/stream', expected: 'audio-45h.mp3' },
  { key: 'abc', uri: 'https://x/a.ogg?as=.wav', expected: 'audio-375fut.mp3' },
])('"$key" at $uri is kept as $expected', ({ key, uri, expected }) => {
  expect(buildAudioFileName(key, uri)).toBe(expected);
});
