import { setTimeout as wait } from 'node:timers/promises';
import type { Stack, StackZeltData } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getJobIntervalOverride } from '#runtime/jobs/job-interval-override.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { EditTurns } from './edit-turns.ts';
import type { RefreshOptions, StackLoader } from './stack-loader.ts';
import { describeSeen, type SeenStack } from './stack-records.ts';
import type { StacksCache } from './stacks-cache.ts';

const log = tagged('stacks-sync');
const metrics = createMetrics('stacks');

export interface StackSyncOptions {
  store: StacksCache;
  loader: StackLoader;
  edits: EditTurns;
  /** Gets the channels that there are now: the user's own and one for each stack. */
  onChannels: (channels: (StackZeltData | undefined)[]) => void;
  /** Somebody else, or the user elsewhere, has taken a stack from the list. */
  onTakenAway: (shareId: string) => void;
}

/**
 * Keeps the local copy like the cloud's: now and then, after each edit, and when the cloud tells of a
 * change. Asks only for stacks that have changed, and steps back whenever the user edits one.
 */
export class StacksSyncer {
  readonly #options: StackSyncOptions;
  #interval: NodeJS.Timeout | undefined;
  #next: NodeJS.Timeout | undefined;
  #isSyncing = false;
  #isWantedAgain = false;
  #failures = 0;

  constructor(options: StackSyncOptions) {
    this.#options = options;
  }

  get started(): boolean {
    return this.#interval !== undefined;
  }

  /** Developers can keep it from ever starting. */
  startSyncJob(): void {
    const interval = getJobIntervalOverride('stacks') ?? buildSettings.stacksSyncIntervalMs;
    if (this.started || interval === 0) return;
    this.#interval = setInterval(() => this.scheduleDelayedSync(), interval);
  }

  stopSyncJob(): void {
    clearInterval(this.#interval);
    clearTimeout(this.#next);
    this.#interval = undefined;
  }

  /** Replaces what was scheduled before. */
  scheduleDelayedSync(): void {
    this.#isWantedAgain = false;
    this.#schedule(buildSettings.stacksSyncDelayMs);
  }

  /**
   * Never fails. Resolves at once when it has to wait for an edit or for another run.
   *
   * @param hlcMicros that the answers have to include.
   */
  async syncToLatest(hlcMicros?: number): Promise<void> {
    if (!this.started) return;
    const isLocked = this.#options.edits.isBusy;
    if (isLocked || this.#isSyncing) {
      log.debugLocal(
        `Syncing again later due to isLockedByUserWrite(${isLocked}) or isSyncing(${this.#isSyncing})`,
      );
      this.#isWantedAgain = true;
      return;
    }
    this.#isSyncing = true;
    this.#isWantedAgain = false;
    try {
      await this.#sync(hlcMicros);
      metrics.recordCountRemote('query_stacks_calls');
      if (this.#failures > 0) {
        log.warnRemoteNoPii(`Sync recovered after ${this.#failures} consecutive errors`);
      }
      this.#failures = 0;
    } catch (error) {
      this.#failures += 1;
      const attempt = `attempt ${this.#failures}`;
      log.warnRemoteNoPii(`Error in syncToLatestWithoutChecking (${attempt})`, error);
      metrics.recordCountRemote('consecutive_sync_errors', this.#failures);
      this.#isWantedAgain = true;
    }
    this.#isSyncing = false;
    if (this.#isWantedAgain) this.#scheduleAgain();
  }

  #scheduleAgain(): void {
    const { stacksSyncErrorLimit, stacksSyncIntervalMs, stacksSyncRetryMs } = buildSettings;
    if (this.#failures === 0) this.scheduleDelayedSync();
    else if (this.#failures < stacksSyncErrorLimit) {
      this.#schedule(Math.min(stacksSyncRetryMs * 2 ** this.#failures, stacksSyncIntervalMs));
    } else {
      log.warnRemoteNoPii(
        `Stopping sync retries after ${this.#failures} consecutive errors. Will resume at next periodic sync interval.`,
      );
    }
  }

  #schedule(delayMs: number): void {
    clearTimeout(this.#next);
    if (this.started) this.#next = setTimeout(() => void this.syncToLatest(), delayMs);
  }

  async #sync(hlcMicros: number | undefined): Promise<void> {
    const { store, loader, edits, onChannels, onTakenAway } = this.#options;
    const editsBefore = edits.count;
    /** An edit that has begun is followed by a sync of its own. */
    const isInterrupted = () => !this.started || edits.count !== editsBefore;
    const hlc = hlcMicros ? { unix_micros: hlcMicros } : undefined;

    const reading = store.startReading();
    const { stacks, userChannel } = await loader.listChanges(hlc);
    const listed = new Set(stacks.map((stack) => stack.namespace_id));
    const cached = (await store.getStacks()) ?? [];
    const missing: string[] = [];
    for (const { namespace_id: id } of cached) {
      if (id && !listed.has(id) && !(await loader.isWaiting(id))) missing.push(id);
    }
    // The list has no stacks that others publish, but those that are here may still exist.
    const isPublished = (id: string) =>
      cached.some((stack) => stack.namespace_id === id && stack.publish_data?.is_published);
    const published = await loader.findChanges(missing.filter(isPublished), hlc);
    const found = [...stacks, ...published];
    const foundIds = new Set(found.map((stack) => stack.namespace_id));
    const seen = (await store.getSeen()) ?? {};
    if (isInterrupted()) return;

    onChannels([userChannel, ...found.map((stack) => stack.zelt_data)]);
    await store.setUserZeltData(userChannel);
    for (const { namespace_id: id = '', sharing_id } of cached) {
      const isGone = missing.includes(id) && !foundIds.has(id);
      if (isGone && (await reading.remove(id)) && sharing_id) onTakenAway(sharing_id);
    }
    await this.#refresh(
      found.filter((stack) => hasChanged(stack, seen)),
      // Whoever opens a stack that has just come wants to see what others add to it. An edit or a failure may
      // have kept the run before from loading that.
      (id) => ({ hlc, isInterrupted, withItems: !(id in seen) }),
    );
  }

  /** One that the cloud can't answer doesn't keep the others from being refreshed. */
  async #refresh(
    stacks: readonly Stack[],
    optionsFor: (namespaceId: string) => RefreshOptions & { isInterrupted: () => boolean },
  ): Promise<void> {
    const failures: unknown[] = [];
    for (const [index, { namespace_id = '' }] of stacks.entries()) {
      if (index > 0) await wait(buildSettings.stackRequestGapMs);
      const options = optionsFor(namespace_id);
      if (options.isInterrupted()) return;
      try {
        await this.#options.loader.refresh(namespace_id, options);
      } catch (error) {
        if (failures.push(error) === refusalLimit) break;
      }
    }
    if (failures.length > 0) throw failures[0];
  }
}

/** Failures in one run after which it is the cloud's fault, not that of a stack. */
const refusalLimit = 3;

function hasChanged(stack: Stack, seen: Readonly<Record<string, SeenStack>>): boolean {
  const before = seen[stack.namespace_id ?? ''];
  const now = describeSeen(stack);
  return before?.maxHlcMicros !== now.maxHlcMicros || before.isPinned !== now.isPinned;
}
