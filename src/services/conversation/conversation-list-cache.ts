import { Observable, Subject } from 'rxjs';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import type { ConversationServerClient } from '#chat-model/server-client.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { compareValues } from '#runtime/compare-values.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';
import { sleep } from '#runtime/sleep.ts';
import type { KeptHistory } from './kept-history.ts';

const log = tagged('service-conversation');
/** Milliseconds. The list isn't urgent, and some users have thousands of chats. */
const pageIntervalMs = 250;
/** Milliseconds until somebody who waits for the list asks again after several failures. */
const nextRoundMs = 30_000;

/** Rows of the history by the cloud's ids. */
type Entries = Map<string, ConversationMetadata>;

type Server = Pick<
  ConversationServerClient,
  'paginatedListMetadata' | 'getMetadata' | 'updateMetadata' | 'pinConversation'
>;

/** Times are milliseconds since the epoch. */
interface Activity {
  time: number;
  /** The cloud's time of the change of a pin, which is no activity. */
  pinChange: number;
}

/**
 * The history: what the cloud lists, pinned conversations first, then the latest. Changes show at once
 * and win over pages that were asked for before them.
 */
export class ConversationListCache {
  readonly #server: Server;
  readonly #kept: KeptHistory;
  /** The list as it is held, changed in place. */
  #held: Promise<Entries> | undefined;
  #refresh: Promise<Entries> | undefined;
  readonly #lists = new Subject<ConversationMetadata[]>();
  /** Rises with each load and each change: an older load has nothing to say any more. */
  #generation = 0;
  readonly #activity = new Map<string, Activity>();

  constructor(server: Server, kept: KeptHistory) {
    this.#server = server;
    this.#kept = kept;
  }

  async getConversationsList(): Promise<ConversationMetadata[]> {
    return this.#sort(await this.#getHeld());
  }

  async refreshConversationsList(): Promise<ConversationMetadata[]> {
    this.#refresh ??= this.#loadAnew().finally(() => {
      this.#refresh = undefined;
    });
    return this.#sort(await this.#refresh);
  }

  async getConversationMetadata(id: string): Promise<ConversationMetadata | undefined> {
    return (await this.#getHeld()).get(id) ?? this.#server.getMetadata(id);
  }

  /** Shows the change at once. Takes it back and fails when the cloud refuses. */
  async updateConversationMetadata(
    id: string,
    changes: Partial<ConversationMetadata>,
  ): Promise<ConversationMetadata> {
    const entries = await this.#getHeld();
    const before = entries.get(id);
    if (!before) throw new Error(`Conversation not found: ${id}`);
    const after = { ...before, ...withoutUndefined(changes) };
    this.#change(entries, () => entries.set(id, after));
    if (changes.title === undefined) return after;
    try {
      await this.#server.updateMetadata(id, { title: changes.title });
    } catch (error) {
      log.errorRemoteNoPii('Failed to persist metadata update to server', error);
      await this.#takeBack(id, after, before);
      throw error;
    }
    return after;
  }

  /** Shows the change at once. Takes it back and fails when the cloud refuses. */
  async pinConversation(id: string, isPinned: boolean): Promise<ConversationMetadata> {
    const entries = await this.#getHeld();
    const before = entries.get(id);
    const after = before && { ...before, pinnedTs: isPinned ? new Date() : undefined };
    if (after) this.#change(entries, () => entries.set(id, after));
    try {
      const answer = await this.#server.pinConversation(id, isPinned);
      if (before) {
        // Otherwise the chat would move up as if somebody had written in it.
        const pinChange = answer.updated?.getTime() ?? 0;
        this.#activity.set(id, { time: this.#lastActivity(before), pinChange });
      }
      await this.updateCachedConversationMetadata(id, answer);
      return answer;
    } catch (error) {
      if (before && after) await this.#takeBack(id, after, before);
      throw error;
    }
  }

  /** Takes what the cloud has said of a conversation, old or new. */
  async updateCachedConversationMetadata(
    id: string,
    metadata: ConversationMetadata,
  ): Promise<void> {
    const entries = await this.#getHeld();
    this.#change(entries, () => entries.set(id, merge(metadata, entries.get(id))));
  }

  /** @returns what was there, for when the cloud refuses. */
  async deleteCachedConversationMetadatas(ids: readonly string[]): Promise<ConversationMetadata[]> {
    const entries = await this.#getHeld();
    const deleted = ids.flatMap((id) => entries.get(id) ?? []);
    this.#change(entries, () => {
      for (const id of ids) {
        entries.delete(id);
        this.#activity.delete(id);
      }
    });
    return deleted;
  }

  /**
   * What is kept of the last list, then the list, however long that takes, then each change. Never
   * fails.
   */
  metadatasObservable(): Observable<ConversationMetadata[]> {
    return new Observable((subscriber) => {
      let hasList = false;
      const isWaiting = () => !hasList && !subscriber.closed;
      const subscription = this.#lists.subscribe((list) => {
        hasList = true;
        subscriber.next(list);
      });
      this.#kept.read().then(
        (list) => list.length > 0 && isWaiting() && subscriber.next(list),
        (error: unknown) => log.errorLocal('The kept history could not be read', error),
      );
      const load = () =>
        this.#loadPatiently().then(
          (list) => isWaiting() && subscriber.next(list),
          (error: unknown) => {
            if (!isWaiting()) return;
            log.errorRemoteNoPii('Failed to load initial conversation list', error);
            const timer = setTimeout(() => isWaiting() && void load(), nextRoundMs);
            subscription.add(() => clearTimeout(timer));
          },
        );
      void load();
      return subscription;
    });
  }

  #loadPatiently(): Promise<ConversationMetadata[]> {
    return retryWithBackoff(() => this.getConversationsList(), {
      numAttempts: 3,
      backoff: new Backoff(1000, 5000),
      logError(_error, attempt, attempts) {
        const count = `${attempt}/${attempts}`;
        log.warnRemoteNoPii(`Conversation list load attempt ${count} failed`);
      },
    });
  }

  /** Forgets everything, as when the user signs out. */
  clear(): void {
    this.#generation += 1;
    this.#held = undefined;
    this.#activity.clear();
    this.#lists.next([]);
  }

  #getHeld(): Promise<Entries> {
    if (this.#held) return this.#held;
    const load = this.#load();
    this.#held = load;
    load.then(
      (entries) => this.#keep(entries),
      // The next caller tries again.
      () => {
        if (this.#held === load) this.#held = undefined;
      },
    );
    return load;
  }

  /** For the next start, unless the user has signed out since or newer ones are held. */
  async #keep(entries: Entries, list = this.#sort(entries)): Promise<void> {
    try {
      if ((await this.#held) === entries) await this.#kept.write(list);
    } catch (error) {
      log.errorLocal('The history could not be kept', error);
    }
  }

  /** Once more whenever something has changed meanwhile, until the list is newer than all changes. */
  async #loadAnew(): Promise<Entries> {
    for (;;) {
      const previous = await this.#held?.catch(() => undefined);
      const load = this.#load(previous);
      const generation = this.#generation;
      const entries = await load.catch((error: unknown) => {
        if (generation === this.#generation) throw error;
        return undefined;
      });
      if (!entries || generation !== this.#generation) continue;
      this.#held = Promise.resolve(entries);
      void this.#keep(entries);
      return entries;
    }
  }

  async #load(previous?: ReadonlyMap<string, ConversationMetadata>): Promise<Entries> {
    this.#generation += 1;
    const generation = this.#generation;
    const fresh: Entries = new Map();
    const merged: Entries = new Map(previous);
    const isNewest = () => generation === this.#generation;
    const emit = (entries: Entries) => {
      if (isNewest()) this.#lists.next(this.#sort(entries));
    };
    const fetchPage = async (cursor?: string) => {
      const page = await this.#server.paginatedListMetadata(cursor);
      for (const metadata of page.conversations) {
        const id = metadata.serverConversationId;
        const entry = merge(metadata, previous?.get(id));
        fresh.set(id, entry);
        merged.set(id, entry);
      }
      return page.cursor;
    };

    let cursor = await fetchPage();
    let isComplete = true;
    while (cursor && fresh.size < buildSettings.conversationListLimit) {
      emit(merged);
      await sleep(pageIntervalMs);
      isComplete = isNewest();
      if (!isComplete) break;
      try {
        cursor = await fetchPage(cursor);
      } catch (error) {
        log.warnRemoteNoPii('Failed to fetch subsequent conversation page', error);
        isComplete = false;
        break;
      }
    }
    const entries = isComplete ? fresh : merged;
    emit(entries);
    return entries;
  }

  #change(entries: Entries, apply: () => void): void {
    apply();
    this.#generation += 1;
    const list = this.#sort(entries);
    this.#lists.next(list);
    void this.#keep(entries, list);
  }

  /** Takes a change back, unless somebody has changed the chat again. */
  async #takeBack(
    id: string,
    after: ConversationMetadata,
    before: ConversationMetadata,
  ): Promise<void> {
    const entries = await this.#getHeld();
    if (entries.get(id) === after) this.#change(entries, () => entries.set(id, before));
  }

  #sort(entries: Entries): ConversationMetadata[] {
    return [...entries.values()].sort((a, b) => {
      const [pinA, pinB] = [a.pinnedTs?.getTime() ?? 0, b.pinnedTs?.getTime() ?? 0];
      return (
        compareValues(pinB, pinA) || compareValues(this.#lastActivity(b), this.#lastActivity(a))
      );
    });
  }

  #lastActivity({ serverConversationId, updated }: ConversationMetadata): number {
    const time = updated?.getTime() ?? 0;
    const known = this.#activity.get(serverConversationId);
    return known && time <= known.pinChange ? known.time : time;
  }
}

/** The cloud leaves out what it hasn't thought of yet, such as a title. */
function merge(next: ConversationMetadata, previous?: ConversationMetadata): ConversationMetadata {
  if (!previous) return next;
  return {
    ...next,
    title: next.title.trim() ? next.title : previous.title,
    preview: next.preview.trim() ? next.preview : previous.preview,
    initialAgent: next.initialAgent?.trim() ? next.initialAgent : previous.initialAgent,
    stackId: next.stackId?.trim() ? next.stackId : previous.stackId,
    clientConversationId: next.clientConversationId?.trim()
      ? next.clientConversationId
      : previous.clientConversationId,
    clientContext: next.clientContext ?? previous.clientContext,
  };
}

function withoutUndefined<Value extends object>(value: Value): Partial<Value> {
  const entries = Object.entries(value).filter(([, field]) => field !== undefined);
  return Object.fromEntries(entries) as Partial<Value>;
}
