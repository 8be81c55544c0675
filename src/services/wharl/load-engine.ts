import { tagged } from '#runtime/logging/logger.ts';
import type { EmbeddingEngine } from './engine/embedding-engine.ts';
import { isWharlHardwareSupported } from './hardware-support.ts';

/** Opens the index in the file of that path. */
export type OpenEngine = (path: string) => EmbeddingEngine;

const log = tagged('wharl');

/** Undefined where the engine can't run. */
export async function loadWharlEngine(): Promise<OpenEngine | undefined> {
  if (!(await isWharlHardwareSupported())) {
    log.warnRemoteNoPii('Wharl not supported on this hardware!');
    return undefined;
  }
  try {
    const { LocalEngine } = await import('./engine/local-engine.ts');
    return (path) => new LocalEngine(path);
  } catch (error) {
    log.warnRemoteNoPii('failed loading wharl module!', error);
    return undefined;
  }
}
