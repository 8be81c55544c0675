import { randomUUID } from 'node:crypto';
import type { TokenCounts } from '#api/cowork-protocol/notifications.ts';
import type { CodingSessionRecord, RestrictedApiProvider } from '#api/records/cowork.ts';
import { CloudError } from '../cloud-error.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import type { Records } from '../store/records.ts';
import type { Store } from '../store/store.ts';
import { noTokens } from './token-counts.ts';

/** The folder as it was at the end of a turn. */
export interface Checkpoint {
  /** Microseconds since the epoch. */
  timeUs: number;
  revision: string;
}

export interface CoworkSession extends CodingSessionRecord {
  session_id: string;
  title: string;
  /** Where the folder is now: people rename and move it. */
  havlund_path: string;
  /** Absent when the session works at the top. */
  folderId?: string | undefined;
  created_at: number;
  last_updated: number;
  /** Id of the last thing that the agent has asked the user. */
  lastRequestId: number;
  checkpoints: Checkpoint[];
  /** The wish that the plan is for which waits for the user's consent. */
  plannedWish?: string;
  /** The id of the file that the user was looking at when they wished for it. */
  plannedFile?: string | undefined;
  /** Revisions of the files that the plan deletes: the user agrees to lose these, and no newer ones. */
  plannedDeletions?: string[] | undefined;
  /** The id of what the agent has written last. */
  lastFile?: string | undefined;
  /** Commands and changes that the user has allowed for the whole session. */
  allowed: string[];
  /** Only what the user has decided; `permissionsOf` adds what goes without. */
  restrictedApis: RestrictedApiProvider[];
  usage: TokenCounts;
}

/** The cowork sessions of one user. */
export class Sessions {
  readonly #records: Records<CoworkSession>;
  readonly #files: CloudFiles;

  constructor(store: Store, accountId: string) {
    this.#files = new CloudFiles(store);
    this.#records = store.records<CoworkSession>('cowork-session', accountId);
  }

  create(
    folder: string,
    { time = Date.now(), ...details }: Partial<CoworkSession> & { time?: number } = {},
  ): CoworkSession {
    const seconds = Math.floor(time / 1000);
    return this.save({
      session_id: randomUUID(),
      title: '',
      havlund_path: folder,
      folderId: folder ? this.#files.find(folder)?.id : undefined,
      created_at: seconds,
      last_updated: seconds,
      lastRequestId: 0,
      checkpoints: [],
      allowed: [],
      restrictedApis: [],
      usage: noTokens,
      ...details,
    });
  }

  /** The sessions that were used last come first. */
  list(): CoworkSession[] {
    const sessions = this.#records.list().map(({ value }) => this.#withFolder(value));
    return sessions.reverse().sort((one, other) => other.last_updated - one.last_updated);
  }

  find(id: string): CoworkSession | undefined {
    const session = this.#records.get(id)?.value;
    return session && this.#withFolder(session);
  }

  #withFolder(session: CoworkSession): CoworkSession {
    const folder = session.folderId ? this.#files.find(session.folderId) : undefined;
    return folder ? { ...session, havlund_path: folder.path_display } : session;
  }

  open(id: unknown): CoworkSession {
    const session = typeof id === 'string' && this.find(id);
    if (!session) throw new CloudError('session_not_found');
    return session;
  }

  /** Undefined when it has been deleted meanwhile. */
  change(id: string, changes: Partial<CoworkSession>): CoworkSession | undefined {
    const session = this.find(id);
    return session && this.save({ ...session, ...changes });
  }

  save(session: CoworkSession): CoworkSession {
    return this.#records.put(session.session_id, session).value;
  }

  delete(id: string): void {
    this.#records.delete(id);
  }
}

/** What clients may know of the session. */
export function toRecord(session: CoworkSession): CodingSessionRecord {
  const { session_id, title, havlund_path, created_at, last_updated } = session;
  const { agent_runtime, agent_model } = session;
  return {
    session_id,
    title,
    havlund_path,
    created_at,
    last_updated,
    ...(agent_runtime && { agent_runtime }),
    ...(agent_model && { agent_model }),
  };
}
