import {
  asyncScheduler,
  defer,
  distinctUntilChanged,
  finalize,
  map,
  type Observable,
  Subject,
  type Subscription,
  throttleTime,
} from 'rxjs';
import { agentStatusOf, type CoworkAgentStatus } from '#chat-model/cowork/agent-status.ts';
import type { CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import type { CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { type OpenSession, resumeSession, type SessionPlace } from './open-session.ts';

const log = tagged('cowork-agent');

/** Milliseconds. Lists needn't follow each step of an agent. */
const statusIntervalMs = 200;

interface Entry {
  session: OpenSession;
  status: CoworkAgentStatus;
  following: Subscription;
  /** Windows that show it. */
  viewers: number;
  resting?: ReturnType<typeof setTimeout>;
}

/**
 * The sessions that this application has open, for all its windows. Those that nobody looks at are closed
 * after a while, unless their agent is at work or waits for the user: each takes a connection.
 */
export class OpenSessions {
  readonly #entries = new Map<string, Entry>();
  readonly #starting = new Map<string, Promise<OpenSession>>();
  readonly #changes = new Subject<void>();
  readonly #doubts = new Subject<void>();

  /** Sessions open, close, or have another status. */
  get changes() {
    return this.#changes.asObservable();
  }

  /** A session can't be followed: either the cloud is away, or the session is deleted. */
  get doubts() {
    return this.#doubts.asObservable();
  }

  has(id: string): boolean {
    return this.#entries.has(id);
  }

  /** Fails when the session isn't open. */
  get(id: string): OpenSession {
    const entry = this.#entries.get(id);
    if (!entry) throw new Error(`Session ${id} is not open`);
    this.#letRest(entry);
    return entry.session;
  }

  observe(id: string): Observable<CoworkStateChange<CoworkSessionState>> {
    const session = this.get(id);
    const countViewers = (difference: number) => {
      const entry = this.#entries.get(id);
      if (entry?.session !== session) return;
      entry.viewers += difference;
      this.#letRest(entry);
    };
    return defer(() => {
      countViewers(1);
      return session.observeState();
    }).pipe(finalize(() => countViewers(-1)));
  }

  statusOf(id: string): CoworkAgentStatus {
    return this.#entries.get(id)?.status ?? 'offline';
  }

  /** Two windows that open a session at the same time share its start. */
  async resume(place: SessionPlace): Promise<OpenSession> {
    const { sessionId: id } = place;
    const open = this.#entries.get(id)?.session ?? this.#starting.get(id);
    if (open) return open;
    const starting = resumeSession(place);
    this.#starting.set(id, starting);
    try {
      const session = await starting;
      if (this.#starting.get(id) !== starting) {
        session.close();
        throw new Error(`Session ${id} was closed before it was open`);
      }
      this.add(session);
      return session;
    } finally {
      if (this.#starting.get(id) === starting) this.#starting.delete(id);
    }
  }

  add(session: OpenSession): void {
    const entry: Entry = {
      session,
      viewers: 0,
      status: agentStatusOf(session.state),
      following: session.changes
        .pipe(
          throttleTime(statusIntervalMs, asyncScheduler, { leading: true, trailing: true }),
          map(() => agentStatusOf(session.state)),
          distinctUntilChanged(),
        )
        .subscribe((status) => {
          const known = this.#entries.get(session.id);
          if (!known || known.status === status) return;
          known.status = status;
          this.#letRest(known);
          this.#changes.next();
        }),
    };
    this.#entries.set(session.id, entry);
    session.doubts.subscribe(() => this.#doubts.next());
    this.#letRest(entry);
    this.#changes.next();
  }

  close(id: string): void {
    this.#starting.delete(id);
    const entry = this.#entries.get(id);
    if (!entry) return;
    this.#entries.delete(id);
    clearTimeout(entry.resting);
    entry.following.unsubscribe();
    entry.session.close();
    log.infoRemoteNoPii(`Session ${id} closed`);
    this.#changes.next();
  }

  closeAll(): void {
    for (const id of [...this.#starting.keys(), ...this.#entries.keys()]) this.close(id);
  }
  /** Closes the session after a while without use, if it may. */
  #letRest(entry: Entry): void {
    clearTimeout(entry.resting);
    if (entry.viewers > 0 || entry.status !== 'idle') return;
    const close = () => this.close(entry.session.id);
    entry.resting = setTimeout(close, buildSettings.coworkIdleLimitMs);
  }
}
