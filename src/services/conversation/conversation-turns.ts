import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationRegistry } from './conversation-registry.ts';
import { Turn, type TurnSurroundings } from './turn.ts';
import type { ShownProgress } from './turn-answer.ts';

const log = tagged('service-conversation');

interface RunningTurn {
  turn: Turn;
  /** Settles when the turn has ended. Never fails. */
  end: Promise<void>;
}

/** The turns that are running: one for each conversation, and those that wait for its end. */
export class ConversationTurns {
  readonly #registry: ConversationRegistry;
  readonly #around: TurnSurroundings;
  /** Turns by conversation, the oldest first. */
  readonly #running = new Map<string, readonly RunningTurn[]>();

  constructor(registry: ConversationRegistry, around: TurnSurroundings) {
    this.#registry = registry;
    this.#around = around;
  }

  /**
   * Resolves when the turn has ended, and never fails. A turn that still runs in that conversation
   * ends first: two answers would overwrite each other.
   *
   * @param what is posted, for the log.
   */
  async post(request: PostMessageRequest, what: string): Promise<void> {
    const { conversationId: id } = request;
    const before = this.#turnsOf(id);
    const former = before.at(-1);
    // Two windows that ask at the same moment don't know of each other: both want an answer.
    const isWaiting = !request.replacesLastTurn && former?.turn.isUnanswered;
    if (!isWaiting) former?.turn.cancel();
    const sync = this.#registry.open(id);
    const turn = new Turn(request, sync, this.#around);
    const endWaiting =
      isWaiting && !request.skipPersistence ? sync.holdQuestion(turn.question) : undefined;
    const end = Promise.resolve(former?.end)
      .then(() => {
        endWaiting?.();
        return turn.run();
      })
      .catch((error: unknown) => report(error, what));
    this.#running.set(id, [...before, { turn, end }]);
    await end;
    const left = this.#turnsOf(id).filter((running) => running.turn !== turn);
    if (left.length > 0) this.#running.set(id, left);
    else this.#running.delete(id);
  }

  /** Cancels the turns of a conversation, also those that wait. @returns whether one was running. */
  cancel(id: string): boolean {
    const running = this.#turnsOf(id);
    for (const { turn } of running) turn.cancel();
    return running.length > 0;
  }

  noteProgress(id: string, progress: ShownProgress): void {
    const [running] = this.#turnsOf(id);
    if (running) running.turn.progress = progress;
  }

  /** For conversations that are to be deleted. Resolves when nothing writes to them any more. */
  async discard(ids: Iterable<string>): Promise<void> {
    const running = Array.from(ids, (id) => this.#turnsOf(id)).flat();
    for (const { turn } of running) turn.discard();
    await Promise.all(running.map(({ end }) => end));
  }

  discardAll(): Promise<void> {
    return this.discard(this.#running.keys());
  }

  #turnsOf(id: string): readonly RunningTurn[] {
    return this.#running.get(id) ?? [];
  }
}

function report(thrown: unknown, what: string): void {
  log.errorRemoteNoPii(`Failed to process ${what}:`, thrown);
  if (!hasCrashReporterClient()) return;
  const errorMessage = thrown instanceof Error ? thrown.message : 'unknown';
  const tags = { errorMessage };
  crashReporterClient.captureException(ensureErrorObject(thrown), { tags });
  const message = `[service-conversation] error processing ${what}`;
  crashReporterClient.captureMessage(message, 'error', { tags });
}
