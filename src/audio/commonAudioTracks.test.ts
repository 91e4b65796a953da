import { getPlayerTrackIdentity, isPlayableTrack, type CommonAudioTrack } from './commonAudioTracks';
import { clampSeekTime, cyclePlaybackRateInOptions, formatPlaybackTime } from './playbackRules';

const recording: CommonAudioTrack = {
  id: '1',
  kind: 'audio',
  title: 'Урок 1',
  sourceUri: 'https://store/1.mp3',
  sourceHash: 'abc',
};
const speech: CommonAudioTrack = {
  id: '1',
  kind: 'tts',
  title: 'дом',
  text: 'дом',
  language: 'ru-RU',
  descriptor: { sourceType: 'dictionary_word', stableKey: 'house' },
};

test.each([
  { track: recording, isPlayable: true },
  { track: { ...recording, sourceUri: ' ' }, isPlayable: false },
  { track: { ...speech, title: ' ' }, isPlayable: false },
  { track: { ...speech, text: '' }, isPlayable: false },
])('$track is playable: $isPlayable', ({ track, isPlayable }) => {
  expect(isPlayableTrack(track)).toBe(isPlayable);
});

test('a recording that moves to the device plays on; without a hash, another address is another recording', () => {
  const moved = { ...recording, sourceUri: 'file:///1.mp3', requestHeaders: {} };
  expect(getPlayerTrackIdentity(moved)).toBe(getPlayerTrackIdentity(recording));
  expect(getPlayerTrackIdentity({ ...moved, sourceHash: ' ' })).toBe('audio:1:file:///1.mp3:{}');
  expect(getPlayerTrackIdentity(speech)).toBe('tts:1:дом');
});

test.each([
  { rate: 1.5, offered: [0.75, 1, 1.25, 1.5], next: 0.75 },
  { rate: 1.1, offered: [0.75, 1], next: 0.75 },
  { rate: 0.75, offered: [], next: 1 },
  { rate: 1, offered: [1], next: 1 },
])('after $rate of $offered comes $next', ({ rate, offered, next }) => {
  expect(cyclePlaybackRateInOptions(rate, offered)).toBe(next);
});

test.each([
  { seconds: 65.9, shown: '1:05' },
  { seconds: 3_600, shown: '60:00' },
  { seconds: NaN, shown: '0:00' },
])('$seconds seconds are shown as $shown', ({ seconds, shown }) => {
  expect(formatPlaybackTime(seconds)).toBe(shown);
});

test.each([
  { seconds: -3, duration: 100, place: 0 },
  { seconds: 130, duration: 100, place: 100 },
  { seconds: 130, duration: 0, place: 130 },
])('moving to $seconds of $duration seconds leads to $place', ({ seconds, duration, place }) => {
  expect(clampSeekTime(seconds, duration)).toBe(place);
});
