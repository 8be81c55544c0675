/*
 * Derives the application and the kind of process from the surface in the environment context,
 * read anew at each call. Until a context is set, both answers are 'unknown'.
 */
import { getEnvironmentContext, getIsLauncher } from '#runtime/environment.ts';
import type { AppTag, ProcessKind } from './error-report.ts';

/** Which of the makers' applications this process belongs to. */
export function getAppTag(): AppTag {
  const surface = getEnvironmentContext()?.surface;
  switch (surface) {
    case undefined:
      return 'unknown';
    case 'desktop':
      return 'pelloc';
    case 'extension':
      return 'orlet';
    case 'web':
      return 'web';
    default:
      // Here `surface` has the type `never`, so a surface added to the union without a case of its
      // own fails to compile.
      throw unknownSurface(surface);
  }
}

export function getProcessKind(): ProcessKind {
  const surface = getEnvironmentContext()?.surface;
  const isPage = typeof document !== 'undefined';
  switch (surface) {
    case undefined:
      return 'unknown';
    case 'desktop':
      // The document is looked for first, so a desktop page returns before `isMainThread` needs
      // Node's `process`.
      if (isPage) return getIsLauncher() ? 'renderer-launcher' : 'renderer';
      return isMainThread() ? 'main' : 'worker';
    case 'extension':
      return isPage ? 'popup' : 'background';
    case 'web':
      return 'web';
    default:
      throw unknownSurface(surface);
  }
}

/** Asked in a way that pages can load, too. */
function isMainThread(): boolean {
  return process.getBuiltinModule('node:worker_threads').isMainThread;
}

function unknownSurface(surface: never): Error {
  return new Error('unknown surface', { cause: surface });
}
