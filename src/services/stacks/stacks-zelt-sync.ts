import { type StackZeltData, stackChannelAppId } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { toZeltChannelStates, type ZeltChannelData } from '#services/long-poll/zelt-channel.ts';
import { ZeltDriver } from '#services/long-poll/zelt-driver.ts';

const metrics = createMetrics('stacks');

/** Gets the revision that was told, which is the time of the change. */
type Sync = (revision?: number) => Promise<void>;

/** Hears from the cloud when a stack changes, or the list of them, and syncs once for each burst. */
export class StacksZeltSync {
  readonly #driver = new ZeltDriver();
  readonly #sync: Sync;
  #timer: NodeJS.Timeout | undefined;
  /** Resolved with the run that comes, for all who wait for it. */
  #pending: PromiseWithResolvers<void> | undefined;

  constructor(sync: Sync) {
    this.#sync = sync;
  }

  /** Follows these channels and no others. */
  resetAllZeltData(channels: readonly (StackZeltData | undefined)[]): void {
    const data = toChannelData(channels);
    this.#driver.setChannelStates(toZeltChannelStates(stackChannelAppId, data));
    this.#driver.startListening(
      (revision) => this.scheduleSyncFromZelt(Number(revision)),
      () => this.scheduleSyncFromZelt(),
    );
  }

  /** Resolves when the run is over that this call is a part of. */
  scheduleSyncFromZelt(revision?: number): Promise<void> {
    if (this.#timer) metrics.recordCountRemote('zelt_sync_debounced');
    clearTimeout(this.#timer);
    this.#pending ??= Promise.withResolvers<void>();
    this.#timer = setTimeout(() => {
      const pending = this.#pending;
      this.#timer = undefined;
      this.#pending = undefined;
      void this.#sync(revision).finally(() => pending?.resolve());
    }, buildSettings.stacksNoticeQuietMs);
    return this.#pending.promise;
  }

  stop(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#pending?.resolve();
    this.#pending = undefined;
    this.#driver.stopListening();
  }
}

/** A stack without a channel still has the regular syncs. */
function toChannelData(channels: readonly (StackZeltData | undefined)[]): ZeltChannelData[] {
  return channels.flatMap(({ zelt_token = '', zelt_unique_id, revision } = {}) =>
    zelt_unique_id && revision !== undefined
      ? { zeltToken: zelt_token, zeltUniqueId: zelt_unique_id, revision }
      : [],
  );
}
