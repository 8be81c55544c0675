const MINUTE_MS = 60_000;

let last: { time: number; jittered: number } | undefined;

/**
 * The time moved back by 10 to 30 random minutes, so that it tells nobody when exactly something
 * happened. The same time gives the same answer until another one is asked for.
 */
export function jitteredReferenceTime(time: number): number {
  if (last?.time !== time) {
    last = { time, jittered: time - (10 + 20 * Math.random()) * MINUTE_MS };
  }
  return last.jittered;
}

jitteredReferenceTime.reset = () => {
  last = undefined;
};
