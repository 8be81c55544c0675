/*
 * Keeps a conversation in a turn for as long as a page stays subscribed. Subscribing opens the
 * conversation's sync and begins the turn; the teardown ends the turn first and the brought answer
 * after it. Stopping completes the subscribers, which runs that same teardown.
 */
import { Observable, type Subscriber } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationRegistry } from './conversation-registry.ts';

const log = tagged('service-conversation');

/** Answers that pages bring into conversations, such as those of agents: each one lasts as long as its page. */
export class BroughtAnswers {
  readonly #registry: ConversationRegistry;
  readonly #bringers = new Map<string, Set<Subscriber<never>>>();

  constructor(registry: ConversationRegistry) {
    this.#registry = registry;
  }

  begin(id: string): Observable<never> {
    return new Observable((bringer) => {
      const sync = this.#registry.open(id);
      const bringers = this.#bringers.get(id) ?? new Set();
      this.#bringers.set(id, bringers.add(bringer));
      const endTurn = sync.beginTurn();
      return () => {
        bringers.delete(bringer);
        if (bringers.size === 0) this.#bringers.delete(id);
        endTurn();
        sync.endBroughtAnswer().catch((error: unknown) => {
          log.errorRemoteNoPii('A brought answer has not ended', error);
        });
      };
    });
  }

  /** @returns whether there was one. */
  stop(id: string): boolean {
    // Copied because complete() runs the teardown, which empties the set; its size would then be 0
    // and the result false.
    const bringers = [...(this.#bringers.get(id) ?? [])];
    for (const bringer of bringers) bringer.complete();
    return bringers.length > 0;
  }
}
