/*
 * Sends recorded speech to the cloud and returns the text. The audio format comes from the caller
 * or else from the media type, and the logs get sizes, formats and timings, but neither the audio
 * nor the text.
 */
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { SpeechToTextService } from './contract.ts';

const log = tagged('speech-to-text');
const cloud = getp('hvk-api');

/** The cloud's formats by media type, without its parameters. */
const formats: Readonly<Record<string, string>> = {
  'audio/pcm': 'pcm',
  'audio/l16': 'pcm',
  'audio/wav': 'wav',
  'audio/x-wav': 'wav',
  'audio/wave': 'wav',
  'audio/webm': 'webm',
  'audio/ogg': 'ogg',
  'audio/mp4': 'mp4',
  'audio/x-m4a': 'mp4',
  'audio/mpeg': 'mp3',
  'audio/flac': 'flac',
};

export function startSpeechToTextService() {
  // `transcribe` is a constant defined further down, so this function can be called only once the
  // whole module has been evaluated.
  return provide('speech-to-text', { transcribe }, { dependencies: [] });
}

const transcribe: SpeechToTextService['transcribe'] = async (audioData, mimeType, options = {}) => {
  // Covers a missing value, an empty array and an empty string alike, before anything is sent.
  if (!audioData?.length) throw new Error('Audio data is empty');
  const { audioFormat = formatOf(mimeType), vadFilter } = options;
  // Bytes for an array but characters for Base64, where 3 bytes take 4 characters.
  const dataLength = audioData.length;
  const details = { dataLength, mimeType, audioFormat, vadFilter: vadFilter ?? 'unspecified' };
  log.debug('Transcribing audio', details);
  const startedAt = performance.now();
  const latency = () => Math.round(performance.now() - startedAt);
  try {
    // An answer without a transcription counts as empty text.
    const { transcription = '' } = await cloud.callApiV2('contextEngineAssistApiSpeechToText', {
      audio_data: audioData,
      audio_format: { '.tag': audioFormat },
      vad_filter: { '.tag': vadFilterTag(vadFilter) },
    });
    const transcriptionLength = transcription.length;
    log.debug('Transcription completed', { latencyMs: latency(), transcriptionLength });
    return { transcription };
  } catch (error) {
    log.errorRemoteNoPii('Failed to transcribe audio', { error, latencyMs: latency() });
    // Logged here, but still the caller's to handle.
    throw error;
  }
};

function formatOf(mimeType: string): string {
  // `Audio/WebM; codecs=opus` becomes `audio/webm` and gives `webm`; a type that isn't listed
  // gives `unspecified`.
  const [type = ''] = mimeType.toLowerCase().split(';');
  return formats[type.trim()] ?? 'unspecified';
}

function vadFilterTag(vadFilter: boolean | undefined): string {
  // `false` is a choice of its own and must not be taken for a missing one.
  if (vadFilter === undefined) return 'unspecified';
  return vadFilter ? 'enabled' : 'disabled';
}
