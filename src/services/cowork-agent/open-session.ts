/*
 * Keeps one session up to date from its stored history, its event feed and the agent's answers,
 * and sends the user's prompts and replies to the agent. History and feed pass through a revision
 * check and are split into signals; signals from the connection skip that check. All of them end
 * in one fold, which holds the state that observers see. Requests go out through the connection,
 * and their answers come back among the events, so the feed must run for a request to be settled.
 * Closing ends the feed, the connection and the observers together.
 */
import { type Observable, Subject, type Subscription, startWith, takeUntil } from 'rxjs';
import type { AgentRequestResult } from '#api/cowork-protocol/agent-requests.ts';
import type { ClientRequests, CollaborationMode } from '#api/cowork-protocol/client-requests.ts';
import type { RequestId } from '#api/cowork-protocol/messages.ts';
import type { CodingSessionEvent } from '#api/records/cowork.ts';
import { isRefusal } from '#api/send-queue.ts';
import type { CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import type { CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';
import { AgentConnection, LostAnswerError } from './agent-connection.ts';
import { changesOf } from './changes-of.ts';
import { isNews, readSessionEvent, type SessionSignal } from './session-events.ts';
import { followEvents } from './session-feed.ts';
import { SessionFold } from './session-fold.ts';
import { readHistory, type SessionHistory } from './session-history.ts';

const log = tagged('cowork-agent');

export interface SessionPlace {
  sessionId: string;
  /** The folder that the agent works in. */
  folder: string;
}

/** Opens a session with all that has happened in it. Fails when that can't be read. */
export async function resumeSession(place: SessionPlace): Promise<OpenSession> {
  log.infoRemoteNoPii('Resuming existing remote session');
  // The history is read completely first, so nobody gets a session that is half filled.
  return new OpenSession(place, await readHistory(place.sessionId));
}

/** A session that this application follows, and can talk to. */
export class OpenSession {
  readonly id: string;
  readonly #folder: string;
  readonly #connection: AgentConnection;
  readonly #fold = new SessionFold();
  readonly #closed = new Subject<void>();
  readonly #doubts = new Subject<void>();
  readonly #feed: Subscription;
  /**
   * Of the last event taken in. Events that are no news compared with it are skipped.
   */
  #revision: string | undefined;
  #isSending = false;

  /** @param history of a session that isn't new. */
  constructor({ sessionId, folder }: SessionPlace, history?: SessionHistory) {
    this.id = sessionId;
    this.#folder = folder || '/';
    // What the connection itself reports goes straight to the fold, as it has no revision to
    // compare.
    this.#connection = new AgentConnection(sessionId, (signal) => this.#apply(signal));
    // Must come before the feed, which goes on from the history's revision. Otherwise new events
    // would be applied to a state without its past.
    for (const event of history?.events ?? []) this.#take(event);
    this.#revision = history?.revision;
    this.#feed = followEvents(sessionId, this.#revision).subscribe((signal) => {
      if (signal.type === 'event') this.#take(signal.event);
      else {
        this.#fold.setConnectionLost(signal.isLost);
        // Each signal of a lost connection counts, not just the first, so listeners can check
        // again later.
        if (signal.isLost) this.#doubts.next();
      }
    });
  }

  get state(): CoworkSessionState {
    return this.#fold.state;
  }

  /** Emits now, and after each change of the session. */
  get changes(): Observable<void> {
    // The first emission lets a new observer draw the present state without waiting for a change.
    return this.#fold.changes.pipe(startWith(undefined), takeUntil(this.#closed));
  }

  /** Emits again and again while nothing is heard of the session. It may be deleted. */
  get doubts(): Observable<void> {
    return this.#doubts.pipe(takeUntil(this.#closed));
  }

  observeState(): Observable<CoworkStateChange<CoworkSessionState>> {
    return changesOf(this.changes, () => this.state);
  }

  async sendPrompt(prompt: string, collaborationMode: CollaborationMode): Promise<void> {
    // Covers the time until the agent has answered, not the whole turn. Two calls at once would
    // otherwise both start one.
    if (this.#isSending) throw new Error(`Session ${this.id} is still taking another prompt`);
    this.#isSending = true;
    log.infoRemoteNoPii(`Sending prompt to session ${this.id}`);
    try {
      const { turn } = await this.#connection.request('turn/start', {
        threadId: '',
        input: [{ type: 'text', text: prompt, text_elements: [] }],
        collaborationMode,
        approvalPolicy: 'never',
        cwd: null,
        model: null,
        sandboxPolicy: null,
        effort: null,
        outputSchema: null,
        personality: null,
        summary: null,
      });
      // Noted from the answer, so that the turn can be known before its events arrive.
      this.#fold.turnStarted(turn);
      log.infoRemoteNoPii(`Started turn: ${turn.id}`);
    } catch (error) {
      if (error instanceof LostAnswerError) {
        // What the agent does about it comes among the events.
        log.warnRemoteNoPii(`The answer to a prompt was lost in session ${this.id}`);
        // Resolves as if sent, since the agent may have the prompt already, and sending it again
        // could start a second turn.
        return;
      }
      const message = `Error processing prompt in session ${this.id}`;
      log.errorRemoteNoPii(message);
      // The agent may have quoted the prompt.
      log.errorLocal(message, error);
      throw error;
    } finally {
      // Also after a failure, or the session would refuse prompts from then on.
      this.#isSending = false;
    }
  }

  /** Until the cloud hears of it, the agent goes on with what the user wants to end. */
  async interruptTurn(): Promise<void> {
    // Taken once, before the first attempt. Later attempts compare the current turn with it.
    const turnId = this.state.currentTurn?.id;
    if (!turnId) {
      log.warnRemoteNoPii(`No active turn to interrupt in session ${this.id}`);
      return;
    }
    log.infoRemoteNoPii(`Interrupting turn ${turnId} in session ${this.id}`);
    const interrupt = async () => {
      // The next turn is none that the user wants to end.
      if (this.state.currentTurn?.id !== turnId) return;
      await this.#connection.request('turn/interrupt', { threadId: '', turnId });
    };
    await retryWithBackoff(interrupt, {
      numAttempts: Number.POSITIVE_INFINITY,
      backoff: new Backoff(buildSettings.resendDelayMs, buildSettings.longestResendDelayMs),
      logError: (error) => {
        // Throwing from here ends the attempts, which have no limit of their own. A refusal won't
        // change by asking again, and after close() nobody follows the session. Other errors are
        // logged and tried again.
        if (isRefusal(error) || this.#feed.closed) throw error;
        log.warnRemoteNoPii(`Turn ${turnId} could not be interrupted yet`);
      },
    });
  }

  async respond(requestId: RequestId, result: AgentRequestResult): Promise<void> {
    // The request is marked as answered only after this has succeeded. If it fails, the fold isn't
    // told, and the user can answer again.
    await this.#connection.answer(requestId, result);
    this.#fold.answered(requestId);
  }

  listSkills(forceReload: boolean): Promise<ClientRequests['skills/list']['result']> {
    return this.#connection.request('skills/list', { cwds: [this.#folder], forceReload });
  }

  findFiles(query: string): Promise<ClientRequests['fuzzyFileSearch']['result']> {
    const roots = [this.#folder];
    return this.#connection.request('fuzzyFileSearch', { query, roots, cancellationToken: null });
  }

  /**
   * The feed goes first, so no event reaches a closed connection, and its closed flag also stops
   * interruptTurn from trying on. Observers complete last.
   */
  close(): void {
    this.#feed.unsubscribe();
    this.#connection.close();
    this.#closed.next();
  }

  #take(event: CodingSessionEvent): void {
    // The feed may bring an event twice, and added text would then appear twice.
    if (!isNews(event, this.#revision)) return;
    // An event without a revision leaves the known one in place.
    this.#revision = event.revision ?? this.#revision;
    for (const signal of readSessionEvent(event)) this.#apply(signal);
  }

  #apply(signal: SessionSignal): void {
    // Answers are handed to the connection, where a request waits for them, and request ids seen
    // in the events are noted there. The fold gets these signals as well.
    if (signal.type === 'agentAnswer') this.#connection.settle(signal.answer);
    else if (signal.type === 'clientRequest') this.#connection.noteRequestId(signal.id);
    this.#fold.apply(signal);
  }
}
