import { tagged } from '#runtime/logging/logger.ts';
import type { CloudClock } from './cloud-clock.ts';
import type { ConversationKvStore } from './conversation-kv-store.ts';
import { ThrottledSaver } from './throttled-saver.ts';

const log = tagged('service-conversation');
/** Milliseconds between two writes while an answer grows. */
const saveIntervalMs = 1000;
/** Milliseconds after the last write in which the cloud notices that nobody listens any more. */
const hangUpMs = 3000;

/** By the cloud's id of the conversation: when its answer was last heard, by the cloud's clock. */
type Times = Map<string, number>;

/**
 * Answers that haven't come to their end here. They are on the disk, because the cloud doesn't tell half an
 * answer from a whole one, and this process may not live to see the end.
 */
export class OpenAnswers {
  readonly #saver: ThrottledSaver<Times>;
  readonly #times: Promise<Times>;
  readonly #clock: CloudClock;

  constructor(store: ConversationKvStore, clock: CloudClock) {
    this.#clock = clock;
    this.#saver = new ThrottledSaver(async (times) => {
      await store.update('openAnswers', () => Object.fromEntries(times));
    }, saveIntervalMs);
    this.#times = store.get('openAnswers').then(
      (stored) => new Map(Object.entries(stored)),
      (error: unknown) => {
        log.errorLocal('Open answers could not be read', error);
        return new Map();
      },
    );
  }

  /** Notes that another piece of the answer has come. */
  async hear(serverId: string): Promise<void> {
    const times = await this.#times;
    this.#saver.save(times.set(serverId, this.#clock.now()));
  }

  /** Notes that the answer is whole, or that the user doesn't want more of it. */
  async end(serverId: string): Promise<void> {
    const times = await this.#times;
    if (!times.delete(serverId)) return;
    this.#saver.save(times);
    // Who quits now would find a whole answer marked as half of one.
    await this.#saver.flush();
  }

  /**
   * Whether the cloud's copy ends where this machine went away. A cloud that goes on without listeners
   * changes it later.
   */
  async isCutOff(serverId: string, changedAt: Date | undefined): Promise<boolean> {
    const heardAt = (await this.#times).get(serverId);
    if (heardAt === undefined || !changedAt) return false;
    const isCutOff = changedAt.getTime() <= heardAt + hangUpMs;
    if (!isCutOff) await this.end(serverId);
    return isCutOff;
  }

  /** Ends everything before the database is cleared. */
  async clear(): Promise<void> {
    (await this.#times).clear();
    await this.#saver.flush();
  }
}
