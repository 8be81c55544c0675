import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';

const storageKey = 'lastForcedReload';
/** A page whose parts stay away would reload for ever. */
const reloadIntervalMs = 3_600_000;
const reason = 'chunk or dynamic import load failure';

const log = tagged('WrappedErrorBoundary');

/** Whether a part of the interface couldn't be fetched, as after an update of a web site. */
export function isChunkLoadError({ name, message }: Error): boolean {
  return name === 'ChunkLoadError' || /dynamically imported module/i.test(message);
}

/**
 * Gets the page anew, at most once an hour. Without storage nobody could tell how often that was, so
 * the page stays as it is.
 *
 * @param name of who has failed. Beginning with "ServiceStartup:" it is reported elsewhere.
 */
export function reloadOnChunkLoadFailure(error: Error, name: string, reload = reloadPage): void {
  const now = Date.now();
  let elapsedMs: number;
  try {
    const last = Number.parseInt(localStorage.getItem(storageKey) ?? '0', 10);
    elapsedMs = Number.isFinite(last) ? now - last : reloadIntervalMs;
    if (elapsedMs >= reloadIntervalMs) localStorage.setItem(storageKey, String(now));
  } catch (failure) {
    const text = `[${name}] Failed to access localStorage for ${reason} handling; skipping reload`;
    log.warnRemoteNoPii(text, failure);
    return;
  }
  if (elapsedMs >= reloadIntervalMs) {
    log.infoRemoteNoPii(`[${name}] Reloading due to ${reason}`);
    reload();
    return;
  }
  const minutes = Math.round(elapsedMs / 60_000);
  log.infoRemoteNoPii(
    `[${name}] ${reason}: Suppressed reload due to recent ${reason} (last reload ${minutes} min ago)`,
  );
  if (name.startsWith('ServiceStartup:')) return;
  crashReporterClient.captureException(new Error('Dynamic import load failure suppressed reload'), {
    tags: { error_source: name, error_boundary: boundaryTag(name) },
    extra: describeError(error),
  });
}

export function boundaryTag(name: string): string {
  return `WrappedErrorBoundary: ${name}`;
}

export function describeError({ message, name, stack = 'No stack trace' }: Error) {
  return { message, name, stack };
}

function reloadPage(): void {
  location.reload();
}
