/*
 * Holds the defaults and permitted values for three speech engines: Azure, Piper and Silero. Lists
 * marked `as const` keep their literal values, so union types can be derived from them. Where a
 * default has a list, it is also a member of it.
 */
import { AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS } from './aiDubbing';

/** What the server may ask of the engines that speak. */

export const DEFAULT_AZURE_SPEECH_TTS_REGION = 'chinanorth3';
export const DEFAULT_AZURE_SPEECH_TTS_VOICE = 'ru-RU-SvetlanaNeural';
/**
 * Derived from the dubbing options, so a Russian voice added there is accepted here without a
 * second edit.
 */
export const SUPPORTED_AZURE_SPEECH_TTS_VOICES = AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS.map(({ voice }) => voice);
export const DEFAULT_AZURE_SPEECH_TTS_CHINESE_VOICE = 'zh-CN-XiaoxiaoNeural';
/**
 * Built from the default, so the two cannot drift apart.
 */
export const SUPPORTED_AZURE_SPEECH_TTS_CHINESE_VOICES = [DEFAULT_AZURE_SPEECH_TTS_CHINESE_VOICE] as const;
export const DEFAULT_AZURE_SPEECH_TTS_OUTPUT_FORMAT = 'audio-24khz-96kbitrate-mono-mp3';
export const SUPPORTED_AZURE_SPEECH_TTS_OUTPUT_FORMATS = [DEFAULT_AZURE_SPEECH_TTS_OUTPUT_FORMAT] as const;
export const DEFAULT_AZURE_SPEECH_TTS_PRICE_PER_MILLION_CHARS_CNY = 95.4;

export const SUPPORTED_PIPER_TTS_VOICES = ['irina', 'denis', 'dmitri', 'ruslan'] as const;

export const SILERO_TTS_MODEL_ID = 'v5_5_ru';
export const DEFAULT_SILERO_TTS_SPEAKER = 'xenia';
export const SUPPORTED_SILERO_TTS_SPEAKERS = ['aidar', 'baya', 'kseniya', 'xenia', 'eugene'] as const;
export const DEFAULT_SILERO_TTS_SAMPLE_RATE = 48_000;
export const SUPPORTED_SILERO_TTS_SAMPLE_RATES = [8_000, 24_000, 48_000] as const;
export const SILERO_TTS_LICENSE_NOTICE =
  'Silero v5_5_ru model authorization must be confirmed before production or commercial use; keep silero_http limited to local/internal evaluation until then.';
