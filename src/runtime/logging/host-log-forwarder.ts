import type { ConsolaReporter } from 'consola/core';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { logLevels } from './log-levels.ts';

type Forward = (level: string, tag: string, ...args: unknown[]) => unknown;

/**
 * Hands lines to the log of the desktop shell that hosts this page, if that one takes them and the
 * feature is on. Until that is known, and whenever it fails, nothing is forwarded.
 */
export function hostLogForwarder(threshold: number): ConsolaReporter {
  let forward: Forward | undefined;
  findHostLog().then(
    (found) => {
      forward = found;
    },
    () => {},
  );
  return {
    async log(line) {
      if (line.level > threshold) return;
      try {
        await forward?.(levelNames[line.level] ?? 'LOG', line.tag, ...line.args);
      } catch {
        // The host's log is not ours to repair.
      }
    },
  };
}

async function findHostLog(): Promise<Forward | undefined> {
  const flag = 'desktop_experience_2026_01_06_vesk_desktop_traces';
  const value = await getp('experimentation').getCachedOrFetchFeatureValue(flag);
  if (!isFeatureOn(value)) return undefined;
  await Reflect.get(globalThis, 'ostrelInitializationComplete');
  const controller: unknown = Reflect.get(globalThis, 'controller');
  const forward = isRecord(controller) && controller.forwardVeskLog;
  return typeof forward === 'function' ? forward.bind(controller) : undefined;
}

const levelNames: Record<number, string> = {
  [logLevels.error]: 'ERROR',
  [logLevels.warn]: 'WARN',
  [logLevels.info]: 'INFO',
  [logLevels.debug]: 'DEBUG',
  [logLevels.trace]: 'TRACE',
};
