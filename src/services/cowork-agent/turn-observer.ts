/*
 * Turns the stored and live events of a coding session into the changing state of a single turn.
 * The history is read first and stepped through a `TurnWatch`; the live feed then continues from
 * the revision that the watch has reached. The watch drops what belongs to other turns, folds the
 * rest into the state and notices the end, after which it takes no more events. The order matters:
 * the feed is opened at `watch.revision`, so the history must have been stepped through by then.
 */
import {
  concat,
  filter,
  map,
  NEVER,
  Observable,
  type Subscription,
  startWith,
  takeWhile,
} from 'rxjs';
import type { CodingSessionEvent } from '#api/records/cowork.ts';
import type { CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import type { CoworkTurnState } from '#chat-model/cowork/turn-state.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { changesOf } from './changes-of.ts';
import type { ObservedTurn } from './contract.ts';
import type { FeedSignal } from './feed-signal.ts';
import { isNews, readSessionEvent, type SessionSignal } from './session-events.ts';
import { followEvents } from './session-feed.ts';
import { SessionFold } from './session-fold.ts';
import { type EventFilter, eventPages, lastingAgentEvents } from './session-history.ts';

const log = tagged('cowork-agent');

/** One turn from its beginning to its end, without opening the session. Each subscriber reads it anew. */
export function observeTurn(turn: ObservedTurn): Observable<CoworkStateChange<CoworkTurnState>> {
  return new Observable((subscriber) => {
    const watch = new TurnWatch(turn);
    const changes = followTurn(turn, watch).pipe(startWith(undefined));
    // An observer that has seen the end stays where it is.
    return concat(
      changesOf(changes, () => watch.state),
      NEVER,
    ).subscribe(subscriber);
  });
}

function followTurn(turn: ObservedTurn, watch: TurnWatch): Observable<void> {
  return new Observable((subscriber) => {
    let live: Subscription | undefined;
    const follow = async () => {
      for (const event of await readTurnHistory(turn)) watch.step(event);
      // Whoever left during the loading found `live` still undefined in the teardown, so the feed
      // must not be opened for them.
      if (subscriber.closed) return;
      watch.setLive();
      subscriber.next();
      // The event that ends the turn still passes, as `takeWhile` is inclusive here, and then the
      // feed closes. Events that changed nothing are filtered out only after that test.
      live = followEvents(turn.sessionId, watch.revision)
        .pipe(
          filter((signal): signal is Extract<FeedSignal, { type: 'event' }> => {
            return signal.type === 'event';
          }),
          map(({ event }) => watch.step(event)),
          takeWhile(() => !watch.isOver, true),
          filter((hasChanged) => hasChanged),
          map(() => undefined),
        )
        .subscribe(subscriber);
      // If the history already held the end, the feed would stay open until some event arrived for
      // `takeWhile` to test.
      if (watch.isOver || subscriber.closed) live.unsubscribe();
    };
    follow().catch((error: unknown) => subscriber.error(error));
    return () => live?.unsubscribe();
  });
}

/** Events of a turn: only what lasts of one that is over, all of one that runs. */
async function readTurnHistory(turn: ObservedTurn): Promise<CodingSessionEvent[]> {
  const after = turn.fromRevision ?? (await findStart(turn));
  // The filtered events suffice if they show the end. Otherwise everything is read again from the
  // same revision, this time unfiltered.
  const lasting = await readUntilOver(turn, after, lastingAgentEvents);
  const { events } = lasting.isOver ? lasting : await readUntilOver(turn, after);
  log.debugLocal(`history loaded: ${events.length} event(s)`);
  return events;
}

/** The revision before the turn; undefined when it hasn't begun. */
async function findStart({ sessionId, turnId }: ObservedTurn): Promise<string | undefined> {
  const starts = eventPages(sessionId, { ...lastingAgentEvents, message_types: ['turn/started'] });
  let before: string | undefined;
  for await (const events of starts) {
    for (const event of events) {
      // With starts of turns A, B and C at revisions r1, r5 and r9, looking for C returns r5:
      // reading begins after the start of B, and `TurnWatch` skips the rest of B. For the first
      // turn of a session there is no earlier start, so the result is undefined.
      if (readSessionEvent(event).some((signal) => turnIdOf(signal) === turnId)) return before;
      before = event.revision;
    }
  }
  return before;
}

async function readUntilOver(turn: ObservedTurn, after?: string, eventFilter?: EventFilter) {
  // This watch only finds the end; the caller steps its own watch through the returned events. The
  // event that ends the turn is among them.
  const watch = new TurnWatch(turn);
  const events: CodingSessionEvent[] = [];
  for await (const page of eventPages(turn.sessionId, eventFilter, after)) {
    for (const event of page) {
      events.push(event);
      watch.step(event);
      if (watch.isOver) return { events, isOver: true };
    }
  }
  return { events, isOver: false };
}

/** Picks from the events of a session what belongs to one turn. */
class TurnWatch {
  readonly #turn: ObservedTurn;
  readonly #fold = new SessionFold();
  #status: CoworkTurnState['status'] = 'loading';
  #terminalState: CoworkTurnState['terminalState'] = null;
  #hasBegun = false;
  #revision: string | undefined;

  constructor(turn: ObservedTurn) {
    this.#turn = turn;
    this.#revision = turn.fromRevision;
  }

  get revision(): string | undefined {
    return this.#revision;
  }

  /** Nothing that happens from now on changes the turn. */
  get isOver(): boolean {
    return this.#status === 'terminal' || this.#status === 'historical';
  }

  get state(): CoworkTurnState {
    const { items, planStepByItem, currentPlan, turnProgress, tokenUsage } = this.#fold.state;
    const { sessionId, turnId } = this.#turn;
    return {
      items,
      planStepByItem,
      currentPlan,
      turnProgress,
      tokenUsage,
      sessionId,
      turnId,
      status: this.#status,
      terminalState: this.#terminalState,
      latestRevision: this.#revision ?? null,
      hasAdvancedPastTurn: this.#status === 'historical',
    };
  }

  setLive(): void {
    if (!this.isOver) this.#status = 'live';
  }

  /** Says whether the event has changed the turn. */
  step(event: CodingSessionEvent): boolean {
    if (this.isOver || !isNews(event, this.#revision)) return false;
    // Moves on for events of other turns too, since the feed is continued from here.
    this.#revision = event.revision ?? this.#revision;
    // `filter` and not `some`, which would stop at the first signal that changes the turn and
    // leave the others of the event untaken.
    return readSessionEvent(event).filter((signal) => this.#take(signal)).length > 0;
  }

  #take(signal: SessionSignal): boolean {
    const turnId = turnIdOf(signal);
    const isOurs = turnId === this.#turn.turnId;
    // Signals that name no turn are dropped until the first one of this turn, and count as its own
    // from then on.
    if (!this.#hasBegun && !isOurs) return false;
    this.#hasBegun = true;
    if (turnId !== undefined && !isOurs) {
      const isNext =
        signal.type === 'notification' && signal.notification.method === 'turn/started';
      if (!isNext) return false;
      // Another turn began before this one was seen to complete, so there is no `terminalState` to
      // tell.
      this.#status = 'historical';
      return true;
    }
    if (signal.type === 'restoration') return false;
    this.#fold.apply(signal);
    this.#terminalState = endOf(signal);
    if (this.#terminalState) this.#status = 'terminal';
    return true;
  }
}

function endOf(signal: SessionSignal): CoworkTurnState['terminalState'] {
  if (signal.type === 'agentStopped') return 'failed';
  if (signal.type !== 'notification') return null;
  const { method, params } = signal.notification;
  if (method !== 'turn/completed') return null;
  // A completed turn may still carry `inProgress`, which is no end, so it is told as `completed`.
  return params.turn.status === 'inProgress' ? 'completed' : params.turn.status;
}

/** Undefined for what says nothing of a turn. */
function turnIdOf(signal: SessionSignal): string | undefined {
  if (signal.type === 'agentRequest') return signal.request.params.turnId || undefined;
  if (signal.type !== 'notification') return undefined;
  const { params } = signal.notification;
  return 'turn' in params ? params.turn.id : params.turnId || undefined;
}
