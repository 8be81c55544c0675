import type { ServerKey } from '../server-key.ts';
import type { Store } from '../store/store.ts';

/** The app id groups channels of one kind; the unique id names one of them. */
export interface ChannelId {
  app_id: string;
  unique_id: string;
}

/** A channel as clients hold it and send it back. */
export interface ChannelState {
  channel_id: ChannelId;
  /** A decimal number of any length. */
  revision: string;
  /** Whoever has it may follow the channel. */
  token: string;
}

/**
 * Channels on which clients learn that something changed; what it was, they ask for. Whoever
 * answers data that others may change adds the state of its channel, and whoever changes the data
 * calls `advance`.
 */
export class Channels {
  readonly #store: Store;
  readonly #key: ServerKey;
  readonly #followers = new Set<() => void>();

  constructor(store: Store, key: ServerKey) {
    this.#store = store;
    this.#key = key;
  }

  get followerCount(): number {
    return this.#followers.size;
  }

  state(id: ChannelId): ChannelState {
    const revision = this.#store.records('channel').get(channelKey(id))?.revision ?? 0n;
    return {
      channel_id: { app_id: id.app_id, unique_id: id.unique_id },
      revision: revision.toString(),
      token: this.#key.sign(signedText(id)),
    };
  }

  /** Something behind the channel changed: call it after the change is stored. */
  advance(id: ChannelId): ChannelState {
    this.#store.records('channel').put(channelKey(id), null);
    for (const wake of [...this.#followers]) wake();
    return this.state(id);
  }

  accepts({ channel_id, token }: ChannelState): boolean {
    return this.#key.hasSigned(signedText(channel_id), token);
  }

  /** Calls back whenever any channel advances, until the function that it answers is called. */
  follow(wake: () => void): () => void {
    this.#followers.add(wake);
    return () => this.#followers.delete(wake);
  }
}

/** Differs from the text of anything else that the cloud signs. */
function signedText(id: ChannelId): string {
  return `channel ${channelKey(id)}`;
}

function channelKey({ app_id, unique_id }: ChannelId): string {
  return JSON.stringify([app_id, unique_id]);
}
