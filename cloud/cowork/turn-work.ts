import type { AgentRequest } from '#api/cowork-protocol/agent-requests.ts';
import type { AgentItem } from '#api/cowork-protocol/items.ts';
import { type WrittenMessage, writeMessage } from '#api/cowork-protocol/messages.ts';
import type { AgentNotification } from '#api/cowork-protocol/notifications.ts';
import type { RequestContext } from '../request-context.ts';
import type { Pace } from './pace.ts';
import type { JournalEntry, SessionJournal } from './session-journal.ts';
import { type CoworkSession, Sessions } from './sessions.ts';
import type { ItemFields, Job } from './steps.ts';

/** The turn is over, though not all of its steps are done. */
export class TurnEnd extends Error {
  readonly status: 'completed' | 'interrupted' | 'failed' | 'broken';

  constructor(status: TurnEnd['status'], message = '') {
    super(message);
    this.status = status;
  }
}

/** How far apart two steps are, in pieces of text. */
const stepLength = 8;

export interface WorkTools {
  journal: SessionJournal;
  pace: Pace;
  signal: AbortSignal;
  saveJob(job: Job): void;
  /** Resolved when somebody changes the job from outside. */
  waitForChange(): Promise<void>;
}

/** One step of a turn, as the agent's clients are told of it. */
export class TurnWork {
  readonly job: Job;
  readonly context: RequestContext;
  readonly #tools: WorkTools;
  readonly #sessions: Sessions;
  #open: AgentItem | undefined;

  constructor(job: Job, context: RequestContext, tools: WorkTools) {
    this.job = job;
    this.context = context;
    this.#tools = tools;
    this.#sessions = new Sessions(context.store, job.accountId);
  }

  get turnId(): string {
    return this.job.turnId ?? '';
  }

  get session(): CoworkSession {
    return this.#sessions.open(this.job.sessionId);
  }

  changeSession(changes: Partial<CoworkSession>): void {
    this.#sessions.change(this.job.sessionId, changes);
  }

  append(...entries: readonly JournalEntry[]): void {
    const { sessionId, accountId } = this.job;
    this.#tools.journal.append(sessionId, accountId, ...entries);
  }

  async tell(notification: AgentNotification): Promise<void> {
    this.#tools.signal.throwIfAborted();
    this.append(toEntry({ kind: 'notification', ...notification }));
    await this.#hold(notification.method);
  }

  async pause(length = stepLength): Promise<void> {
    if (!this.job.hurries) await this.#tools.pace.pause(length, this.#tools.signal);
  }

  async #hold(method: string): Promise<void> {
    if (!this.job.hurries) await this.#tools.pace.holdAfter(method, this.#tools.signal);
  }

  /** The same item for the same step, also when a restart of the cloud makes it begin again. */
  async begin<Fields extends ItemFields>(
    fields: Fields,
    part = '',
  ): Promise<Fields & { id: string }> {
    const item = { ...fields, id: `${this.turnId}-${this.job.position}${part}` };
    // Each kind of item with an id is an item.
    this.#open = item as AgentItem;
    if (!this.job.request) {
      await this.tell({
        method: 'item/started',
        params: { turnId: this.turnId, item: this.#open },
      });
    }
    return item;
  }

  /** Text that arrives piece by piece. `grown` is the item with what there is of it. */
  async stream(
    text: string,
    send: (delta: string) => AgentNotification,
    grown: (sofar: string) => AgentItem,
  ): Promise<void> {
    let end = 0;
    for (const delta of piecesOf(text)) {
      end += delta.length;
      this.#open = grown(text.slice(0, end));
      await this.tell(send(delta));
      await this.pause(1);
    }
  }

  async end(item: AgentItem): Promise<void> {
    this.#open = undefined;
    await this.tell({ method: 'item/completed', params: { turnId: this.turnId, item } });
  }

  async show(fields: ItemFields, part = ''): Promise<void> {
    const item = await this.begin(fields, part);
    await this.end(item as AgentItem);
  }

  /** Waits for the user, however long that takes. */
  async ask(request: DistributiveOmit<AgentRequest, 'id'>): Promise<unknown> {
    const { job } = this;
    if (!job.request) {
      const id = this.session.lastRequestId + 1;
      this.changeSession({ lastRequestId: id });
      job.request = { id };
      this.#tools.saveJob(job);
      this.append(toEntry({ kind: 'request', id, ...request }));
      await this.#hold(request.method);
    }
    while (!('result' in job.request)) await this.#tools.waitForChange();
    return job.request.result;
  }

  /** Ends the item that the agent was at when it was stopped, as far as it came. */
  leave(): void {
    const item = this.#open;
    if (!item) return;
    const left = 'status' in item ? { ...item, status: 'failed' as const } : item;
    const ended = left.type === 'commandExecution' ? { ...left, exitCode: 130 } : left;
    const params = { turnId: this.turnId, item: ended };
    this.append(toEntry({ kind: 'notification', method: 'item/completed', params }));
  }
}

type DistributiveOmit<Value, Key extends PropertyKey> = Value extends unknown
  ? Omit<Value, Key>
  : never;

export function toEntry(message: WrittenMessage): JournalEntry {
  const messageType = 'method' in message ? message.method : '';
  return { type: 'system_event', message: writeMessage(message), messageType };
}

/** Some words each; together they are the whole text. */
function piecesOf(text: string): string[] {
  return text.match(/(?:\S*\s+){1,4}|\S+$/g) ?? [];
}
