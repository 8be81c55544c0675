import { sleep } from '#runtime/sleep.ts';

/** Hertz. The second is a fifth lower, so that it sounds like an end. */
export const startTone = 660;
export const stopTone = 440;

const toneSeconds = 0.15;
/** A little longer than the tone, or its end would crackle. */
const contextMs = 200;

/** Resolves when the tone is over. Without it dictation works as well, so it never fails. */
export async function playTone(frequency: number): Promise<void> {
  try {
    const context = new AudioContext();
    try {
      // Where sound isn't allowed yet this would wait for good.
      if (context.state === 'suspended') void context.resume().catch(() => undefined);
      const gain = new GainNode(context, { gain: 0.2 });
      gain.gain.exponentialRampToValueAtTime(0.001, context.currentTime + toneSeconds);
      const oscillator = new OscillatorNode(context, { type: 'sine', frequency });
      oscillator.connect(gain).connect(context.destination);
      oscillator.start();
      oscillator.stop(context.currentTime + toneSeconds);
      await sleep(contextMs);
      oscillator.disconnect();
      gain.disconnect();
    } finally {
      await context.close();
    }
  } catch {
    // A machine without loudspeakers.
  }
}
