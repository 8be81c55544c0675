import { createContext, Script } from 'node:vm';
import { loadOnce } from '#runtime/load-once.ts';

/** Milliseconds of work. Whatever anybody wants to know from a launcher is known after one. */
const timeLimitMs = 50;

export interface Evaluator {
  /** The value of an expression, as a plain number. Undefined for anything else and for errors. */
  evaluate(expression: string): number | undefined;
}

let isWanted = false;

/** Takes a moment the first time, and 3 MB from then on. */
export const loadEvaluator = loadOnce(() => {
  isWanted = true;
  return createEvaluator();
});

/** False until somebody has calculated. */
export function isEvaluatorWanted(): boolean {
  return isWanted;
}

async function createEvaluator(): Promise<Evaluator> {
  // Only its part for plain numbers: no other value is ever shown, and long integers can't be
  // interrupted while they grow.
  const { create, all } = await import('mathjs/number');
  const math = create(all ?? {}, { predictable: true });
  // Lives as long as the process, so that a query may use what an earlier one has set: "x = 3".
  const parser = math.parser();
  // On a slow machine the first one takes longer than any may, since the engine still compiles all that it needs.
  parser.evaluate('pi+1');
  const attempts = [(text: string) => parser.evaluate(text), (text: string) => math.evaluate(text)];
  return {
    evaluate(expression) {
      for (const attempt of attempts) {
        try {
          const value: unknown = runWithinLimit(() => attempt(expression));
          return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
        } catch (error) {
          if (isOutOfTime(error)) return undefined;
        }
      }
      return undefined;
    },
  };
}

const call = new Script('task()');
const context = createContext({ task: () => undefined });

/**
 * Ends a task that takes too long, and with it what memory it takes: "1:1e9" would fill all there is.
 * Only what runs within a script can be interrupted.
 */
function runWithinLimit(task: () => unknown): unknown {
  context.task = task;
  const { user, system } = process.threadCpuUsage();
  for (;;) {
    try {
      return call.runInContext(context, { timeout: timeLimitMs });
    } catch (error) {
      const spent = process.threadCpuUsage();
      const workedMs = (spent.user - user + spent.system - system) / 1000;
      // On a busy machine the time may be over before the task has had its turn.
      if (!isOutOfTime(error) || workedMs >= timeLimitMs) throw error;
    }
  }
}

function isOutOfTime(error: unknown): boolean {
  return error instanceof Error && Reflect.get(error, 'code') === 'ERR_SCRIPT_EXECUTION_TIMEOUT';
}
