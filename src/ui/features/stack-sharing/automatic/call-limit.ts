import { createMetrics } from '#runtime/metrics/metrics.ts';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const metrics = createMetrics('autostack');
const storageKey = 'autostackCalls';

/** Milliseconds. */
const windowMs = 24 * 60 * 60_000;
export const mostCallsInWindow = 50;

export class AutostackCallLimitError extends Error {
  override name = 'AutostackCallLimitError';
}

/**
 * Counts a question that automatic stacks ask the assistant. Fails once there were too many for a day,
 * also before a restart. Windows that ask at the same moment may count as one.
 */
export async function checkAutostackCallLimit(): Promise<void> {
  const now = Date.now();
  const expiresAt = Number(readLocalStorageJson(storageKey, 'windowExpiresAt')) || 0;
  const isOver = now >= expiresAt;
  const callCount = isOver ? 0 : Number(readLocalStorageJson(storageKey, 'callCount')) || 0;
  if (callCount >= mostCallsInWindow) {
    metrics.recordCountRemote('chat_rate_limited', 1);
    throw new AutostackCallLimitError(
      `Autostack ChatV3 rate limit exceeded: ${callCount}/${mostCallsInWindow} calls in 24h window`,
    );
  }
  const windowExpiresAt = isOver ? now + windowMs : expiresAt;
  localStorage.setItem(storageKey, JSON.stringify({ windowExpiresAt, callCount: callCount + 1 }));
}
