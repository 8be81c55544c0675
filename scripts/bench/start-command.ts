/*
 * Times `scripts/run.mjs build` against Node with an empty script, fifteen rounds of each in turn.
 * A sample spans a whole process from start to exit, so the time Node itself needs is in both
 * series.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import type { Measurement } from './figure.ts';

const run = promisify(execFile);

/** What `npm start` adds before the application itself begins, when nothing has changed. */
const measureStartCommand: Measurement = async () => {
  const ours: number[] = [];
  const reference: number[] = [];
  for (let round = 0; round < 15; round++) {
    ours.push(await timeOf(['scripts/run.mjs', 'build']));
    reference.push(await timeOf(['--eval', '']));
  }
  return [
    {
      name: 'Checks of the start command',
      unit: 'ms',
      samples: ours,
      reference: { name: 'Node that does nothing', samples: reference },
    },
  ];
};
export default measureStartCommand;

async function timeOf(args: readonly string[]): Promise<number> {
  const start = performance.now();
  // Rejects when the program exits with an error, so a failed run ends the measurement instead of
  // counting as a sample.
  await run(process.execPath, args);
  return performance.now() - start;
}
