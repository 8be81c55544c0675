/*
 * Samples the frequency spectrum of a microphone stream on a timer and reports its average as a
 * percentage, until the caller stops it. A failure to set it up is only logged, so recording goes
 * on without a level.
 */
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';

/** How often the microphone's level is taken, and shown. */
export const levelPeriodMs = 50;

/** Tells how loud it is, from 0 to 100, until the returned function is called. */
export function startLevelMeter(stream: MediaStream, onLevel: (level: number) => void): () => void {
  let context: AudioContext | undefined;
  try {
    context = new AudioContext({ latencyHint: 'interactive' });
    const analyser = new AnalyserNode(context, { fftSize: 128 });
    context.createMediaStreamSource(stream).connect(analyser);
    const magnitudes = new Uint8Array(analyser.frequencyBinCount);
    const timer = setInterval(() => {
      analyser.getByteFrequencyData(magnitudes);
      const sum = magnitudes.reduce((total, magnitude) => total + magnitude, 0);
      // Averages the bins, each 0 to 255. With an fftSize of 128 there are 64: if all read 51,
      // 3264 / 64 / 255 gives 20.
      onLevel(Math.round((sum / magnitudes.length / 255) * 100));
    }, levelPeriodMs);
    const running = context;
    return () => {
      clearInterval(timer);
      // The recorder's stop and finish both end up here, and closing a closed context would
      // reject.
      if (running.state !== 'closed') void running.close();
    };
  } catch (error) {
    void context?.close();
    reportLogOnlyError(
      ensureErrorObject(error),
      'Failed to setup audio analysis system, this should only impact the waveform visualization',
    );
    return () => undefined;
  }
}
