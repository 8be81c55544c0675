import { tagged } from '#runtime/logging/logger.ts';
import { readAsBase64 } from '#ui/page/read-blob.ts';

/** Samples a second: what speech is understood by. */
const sampleRate = 16_000;

const log = tagged('VeskTalk');

/** A recording as Base64 of signed 16-bit samples. Fails for what the browser can't decode. */
export async function convertAudioToPcmBase64(recording: Blob): Promise<string> {
  // Decodes without a loudspeaker, and holds nothing that would have to be closed.
  const decoder = new OfflineAudioContext(1, 1, sampleRate);
  const audio = await decoder.decodeAudioData(await recording.arrayBuffer());
  const samples = Int16Array.from(audio.getChannelData(0), toInteger);
  log.debug('Converted audio to PCM', {
    originalSize: recording.size,
    pcmSamples: samples.length,
    pcmBytes: samples.byteLength,
    durationMs: (samples.length / sampleRate) * 1000,
  });
  return readAsBase64(new Blob([samples]));
}

function toInteger(sample: number): number {
  const limited = Math.max(-1, Math.min(1, sample));
  return limited * (limited < 0 ? 32_768 : 32_767);
}
