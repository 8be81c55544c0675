import { cloudHosts } from '#api/cloud-hosts.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { highestZeltRevision, type ZeltChannelId, type ZeltChannelState } from './zelt-channel.ts';
import { ZeltSignalClient } from './zelt-signal-client.ts';

/** Told to sync: gets the highest revision of the notification. */
export type ZeltUpdateHandler = (revision: string) => Promise<unknown>;

/**
 * Tells a service when something changes in the cloud that it keeps a copy of.
 *
 *     const driver = new ZeltDriver();
 *     driver.setChannelStates(toZeltChannelStates(appId, channels));
 *     driver.startListening(sync, fetchChannelsAnew);
 *
 * Both handlers may call `setChannelStates`; the channels are then asked about as it says.
 */
export class ZeltDriver {
  readonly #origin: string;
  readonly #log: (text: string) => void;
  readonly #channels = new Map<string, ZeltChannelState>();
  #client: ZeltSignalClient | undefined;

  /** @param origin of the notification service, by default this build's. */
  constructor(
    log: (text: string) => void = () => {},
    origin = buildSettings.notificationOrigin || cloudHosts().api,
  ) {
    this.#log = log;
    this.#origin = origin;
  }

  get started(): boolean {
    return this.#client !== undefined;
  }

  getChannelStates(): ReadonlyMap<string, ZeltChannelState> {
    return this.#channels;
  }

  getChannelState(id: ZeltChannelId): ZeltChannelState | undefined {
    return this.#channels.get(keyOf(id));
  }

  setChannelState(state: ZeltChannelState): void {
    this.#channels.set(keyOf(state.channel_id), state);
  }

  /** Follows these channels and no others. A client that runs learns of them after the next notification. */
  setChannelStates(states: readonly ZeltChannelState[]): void {
    const kept = new Set(states.map((state) => keyOf(state.channel_id)));
    for (const key of this.#channels.keys()) if (!kept.has(key)) this.#channels.delete(key);
    for (const state of states) this.setChannelState(state);
  }

  /**
   * Does nothing while there is no channel, or when it listens already.
   *
   * @param onRefresh gets fresh channels when the server no longer takes those it has.
   */
  startListening(onUpdate: ZeltUpdateHandler, onRefresh: () => Promise<unknown>): void {
    const states = [...this.#channels.values()];
    if (this.#client || states.length === 0) return;
    this.#log(`Starting zelt client, listening to channels: ${describe(states)}`);
    const client = new ZeltSignalClient({
      log: this.#log,
      zeltOrigin: this.#origin,
      signedChannelStates: states,
      updateCallback: (changed) => this.#update(client, changed, onUpdate),
      refreshCallback: (invalid) => this.#refresh(client, invalid, onRefresh),
    });
    this.#client = client;
    client.start();
  }

  /** Forgets the channels too. */
  stopListening(): void {
    this.#channels.clear();
    this.#client?.stop();
    this.#client = undefined;
  }

  async #update(
    client: ZeltSignalClient,
    changed: readonly ZeltChannelState[],
    onUpdate: ZeltUpdateHandler,
  ): Promise<void> {
    this.#log(`Receiving zelt update ${describe(changed)}`);
    const before = byUniqueId(this.#channels.values());
    await onUpdate(highestZeltRevision(changed.map(({ revision }) => revision)));
    if (this.#client !== client) return;
    // The client has advanced the old records, and only new ones know more than it does.
    const newest = new Map([...before, ...byUniqueId(changed)]);
    const states = [...this.#channels.values()].map(
      (state) => newest.get(state.channel_id.unique_id) ?? state,
    );
    const kept = new Set(states.map(({ channel_id }) => channel_id.unique_id));
    if ([...before.keys()].every((id) => kept.has(id))) client.updateStates(states);
    else client.clearAndUpdateStates(states);
  }

  async #refresh(
    client: ZeltSignalClient,
    invalid: readonly ZeltChannelId[],
    onRefresh: () => Promise<unknown>,
  ): Promise<void> {
    this.#log(`Receiving zelt refresh, invalid channels: ${JSON.stringify(invalid)}`);
    await onRefresh();
    if (this.#client === client) client.clearAndUpdateStates([...this.#channels.values()]);
  }
}

function keyOf({ app_id, unique_id }: ZeltChannelId): string {
  return `${app_id}:${unique_id}`;
}

function byUniqueId(states: Iterable<ZeltChannelState>): Map<string, ZeltChannelState> {
  return new Map(Array.from(states, (state) => [state.channel_id.unique_id, state]));
}

function describe(states: readonly ZeltChannelState[]): string {
  return JSON.stringify(
    states.map(({ channel_id, revision }) => ({ [channel_id.unique_id]: revision })),
  );
}
