import type { ConsolaReporter } from 'consola/core';

/**
 * For developers: what a page logs also shows where the main process was started, and the other way
 * round. Only these two have such a proxy, and the main process only when run from sources.
 */
export function otherSideReporter(threshold: number): ConsolaReporter {
  return {
    log({ level, type, args }) {
      if (level > threshold) return;
      const sendLogToTheOtherSide: unknown = Reflect.get(globalThis, 'sendLogToTheOtherSide');
      if (typeof sendLogToTheOtherSide === 'function') sendLogToTheOtherSide(type, ...args);
    },
  };
}
