import { randomUUID } from 'node:crypto';
import type { TextInput } from '#api/cowork-protocol/items.ts';
import type { RequestId } from '#api/cowork-protocol/messages.ts';
import type { AgentTurn } from '#api/cowork-protocol/notifications.ts';
import { createBackgroundContext } from '../background-context.ts';
import type { CloudState } from '../cloud-state.ts';
import type { RequestContext } from '../request-context.ts';
import { nextCheckpoint } from './checkpoints.ts';
import { performStep } from './perform-step.ts';
import { SessionJournal } from './session-journal.ts';
import { type CoworkSession, Sessions } from './sessions.ts';
import type { Job, Step } from './steps.ts';
import { addTokens, countTokens } from './token-counts.ts';
import { TurnEnd, TurnWork, toEntry } from './turn-work.ts';

type AgentsState = Pick<CloudState, 'accounts' | 'channels' | 'coworkPace' | 'store'>;

interface Running {
  stop: AbortController;
  /** Somebody has changed the job. */
  changed: PromiseWithResolvers<void>;
  job: Job;
}

export interface NewTurn {
  input: TextInput[];
  steps: Step[];
  /** Id of the client's request, which gets its answer in the journal, too. */
  requestId?: RequestId;
  /** Works without pauses, as if it had been done some time ago. */
  hurries?: boolean;
}

/** The agents at work. What each has to do is stored, and goes on after a restart. */
export class Agents {
  readonly journal: SessionJournal;
  readonly #state: AgentsState;
  readonly #running = new Map<string, Running>();
  /** What sessions do next, by what it is about. */
  readonly #next = new Map<string, Map<string, () => void>>();

  constructor(state: AgentsState) {
    this.#state = state;
    this.journal = new SessionJournal(state.store, state.channels);
  }

  prepare(): void {
    this.journal.prepare();
    for (const { value: job } of this.#jobs.list()) this.#run(job);
  }

  /** Stops all agents. Nothing more is written then. */
  close(): void {
    for (const { stop } of this.#running.values()) stop.abort(new TurnEnd('broken'));
    this.#running.clear();
  }

  isAtWork(sessionId: string): boolean {
    return this.#running.has(sessionId);
  }

  /**
   * At once, or after what the session is doing and what else waits for that. The same subject waits only once: a
   * daily task isn't done for each day on which the session waited for its user.
   */
  whenIdle(sessionId: string, subject: string, begin: () => void): void {
    if (!this.isAtWork(sessionId)) {
      begin();
      return;
    }
    const waiting = this.#next.get(sessionId) ?? new Map<string, () => void>();
    this.#next.set(sessionId, waiting.set(subject, begin));
  }

  /** Begins a turn. The session must have none. */
  start(
    session: CoworkSession,
    { input, steps, requestId, hurries }: NewTurn,
    { user, origin }: Pick<RequestContext, 'user' | 'origin'>,
  ): AgentTurn {
    const { session_id: sessionId } = session;
    const { accountId } = user;
    const turn: AgentTurn = {
      id: randomUUID(),
      status: 'inProgress',
      error: null,
      completedAtUs: null,
    };
    // The plan is carried out now, or given up.
    const {
      plannedWish: _wish,
      plannedFile: _file,
      plannedDeletions: _deletions,
      ...rest
    } = session;
    const last_updated = hurries ? session.last_updated : secondsNow();
    new Sessions(this.#state.store, accountId).save({ ...rest, last_updated });
    const item = { type: 'userMessage', id: `${turn.id}-prompt`, content: input } as const;
    const about = { turnId: turn.id, item };
    this.journal.append(
      sessionId,
      accountId,
      ...(requestId === undefined
        ? []
        : [toEntry({ kind: 'result', id: requestId, result: { turn } })]),
      toEntry({ kind: 'notification', method: 'turn/started', params: { turn } }),
      toEntry({ kind: 'notification', method: 'item/started', params: about }),
      toEntry({ kind: 'notification', method: 'item/completed', params: about }),
    );
    const job = { sessionId, accountId, origin, turnId: turn.id, steps, position: 0 };
    this.#run({ ...job, ...(hurries && { hurries }) });
    return turn;
  }

  /** Lets the session's folder be as it was. */
  restore(session: CoworkSession, timeUs: number, { user, origin }: RequestContext): void {
    const { session_id: sessionId } = session;
    const steps: Step[] = [{ does: 'restore', timeUs }];
    this.#run({ sessionId, accountId: user.accountId, origin, steps, position: 0 });
  }

  /** The first answer counts, and only to what the agent waits for. */
  answer(sessionId: string, requestId: unknown, result: unknown): void {
    const running = this.#running.get(sessionId);
    const request = running?.job.request;
    if (!request || request.id !== requestId || 'result' in request) return;
    request.result = result ?? null;
    this.#jobs.put(sessionId, running.job);
    running.changed.resolve();
  }

  /** Whatever turn it is, unless told. A restore goes on to its end. */
  interrupt(sessionId: string, turnId?: unknown): void {
    const running = this.#running.get(sessionId);
    const current = running?.job.turnId;
    if (current && (turnId === undefined || turnId === current)) {
      running.stop.abort(new TurnEnd('interrupted'));
    }
  }

  /** Stops the agent without a word to anybody, as the session is deleted. */
  forget(sessionId: string): void {
    this.#running.get(sessionId)?.stop.abort(new TurnEnd('broken'));
    this.#running.delete(sessionId);
    this.#next.delete(sessionId);
    this.#jobs.delete(sessionId);
  }

  get #jobs() {
    return this.#state.store.records<Job>('cowork-job');
  }

  #run(job: Job): void {
    const running = { stop: new AbortController(), changed: Promise.withResolvers<void>(), job };
    this.#running.set(job.sessionId, running);
    this.#jobs.put(job.sessionId, job);
    // Nobody waits for it: unheard, a fault would end the whole cloud.
    this.#work(running).catch((error: unknown) => {
      console.error(`The agent of session ${job.sessionId} stopped:`, error);
    });
  }

  async #work(running: Running): Promise<void> {
    const { job, stop } = running;
    const { signal } = stop;
    const stopped = new Promise<never>((_, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason), { once: true });
    });
    stopped.catch(() => {});
    const { accountId, origin } = job;
    const context = createBackgroundContext(this.#state, accountId, { origin, signal });
    const work = new TurnWork(job, context, {
      journal: this.journal,
      pace: this.#state.coworkPace,
      signal,
      saveJob: (changed) => this.#jobs.put(changed.sessionId, changed),
      waitForChange: async () => {
        await Promise.race([running.changed.promise, stopped]);
        running.changed = Promise.withResolvers();
      },
    });
    let end = new TurnEnd('completed');
    try {
      for (let step = job.steps[job.position]; step; step = job.steps[job.position]) {
        await work.pause();
        await performStep(step, work);
        signal.throwIfAborted();
        delete job.request;
        job.position += 1;
        this.#jobs.put(job.sessionId, job);
      }
    } catch (error) {
      end = error instanceof TurnEnd ? error : new TurnEnd('failed', String(error));
    }
    // The cloud is closing, or the session is deleted.
    if (this.#running.get(job.sessionId) !== running) return;
    if (end.status !== 'completed') work.leave();
    this.#running.delete(job.sessionId);
    this.#jobs.delete(job.sessionId);
    if (job.turnId && end.status !== 'broken') this.#finish(work, end.status, end.message);
    this.#goOn(job.sessionId);
  }

  #goOn(sessionId: string): void {
    const waiting = this.#next.get(sessionId) ?? new Map<string, () => void>();
    for (const [subject, begin] of waiting) {
      if (this.isAtWork(sessionId)) return;
      waiting.delete(subject);
      try {
        begin();
      } catch (error) {
        console.error(`Session ${sessionId} can't go on with something:`, error);
      }
    }
    if (waiting.size === 0) this.#next.delete(sessionId);
  }

  #finish(work: TurnWork, status: AgentTurn['status'], message: string): void {
    const { turnId, session, job } = work;
    const last = countTokens(job.steps);
    const total = addTokens(session.usage, last);
    const checkpoint = nextCheckpoint(session, this.#state.store.nextRevision());
    work.changeSession({
      usage: total,
      ...(!job.hurries && { last_updated: secondsNow() }),
      ...(status === 'completed' && { checkpoints: [...session.checkpoints, checkpoint] }),
    });
    const tokenUsage = { total, last, modelContextWindow: 200_000 };
    const usage = { turnId, tokenUsage };
    const error = message ? { message } : null;
    const turn: AgentTurn = { id: turnId, status, error, completedAtUs: checkpoint.timeUs };
    work.append(
      toEntry({ kind: 'notification', method: 'thread/tokenUsage/updated', params: usage }),
      toEntry({ kind: 'notification', method: 'turn/completed', params: { turn } }),
    );
  }
}

function secondsNow(): number {
  return Math.floor(Date.now() / 1000);
}
