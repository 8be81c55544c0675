/*
 * Builds the list of sessions by laying local knowledge over the records of the cloud: sessions
 * just made, titles just given, sessions just removed, and which ones are open. Records come
 * through `SessionsCache`; each refresh replaces the listed ones, and `#publish` joins all sources
 * and sends the result to the observers. Titles and removals are shown first and carried to the
 * cloud in the background, where a refused removal is undone. `OpenSessions` owns the open
 * sessions: its changes cause a new publication, its doubts a new reading of the list.
 */
import { BehaviorSubject, type Observable } from 'rxjs';
import { getAccountPathContext } from '#api/account-path-context.ts';
import { text } from '#api/readers/fields.ts';
import { webFolderLink } from '#chat-model/cowork/web-folder-link.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { callFiles } from './call-files.ts';
import type { CoworkAgentService, CoworkSession, NewCoworkSession } from './contract.ts';
import { deleteSchedulesOf } from './delete-schedules.ts';
import { OpenSession } from './open-session.ts';
import type { OpenSessions } from './open-sessions.ts';
import {
  isListed,
  isTemporaryFolder,
  type ListedRecord,
  temporaryFolderName,
  titleFrom,
} from './session-record.ts';
import { SessionsCache } from './sessions-cache.ts';

const log = tagged('cowork-agent');

/**
 * `getAll` serves a list of up to ten seconds from the cache.
 */
const listLifetimeMs = 10_000;

/** The user's sessions: as the cloud has them, with what this application knows better. */
export class SessionList {
  readonly #open: OpenSessions;
  readonly #cache = new SessionsCache(async () => {
    const { sessions = [] } = await getp('hvk-api').callApiV2('codingAgentListSessions', {});
    return sessions;
  });
  /**
   * Replays the latest list to each new observer; empty until something is published.
   */
  readonly #sessions = new BehaviorSubject<CoworkSession[]>([]);
  /** Sessions as the cloud listed them last. */
  #listed: ListedRecord[] = [];
  /** Sessions that the cloud has just made. Its list may get them later, and say less. */
  readonly #created = new Map<string, ListedRecord>();
  /**
   * IDs of created sessions that no list has named yet. The first list that does takes the ID out,
   * while the record stays in `#created`.
   */
  readonly #unlisted = new Set<string>();
  /** New titles: shown at once, and in place of what the cloud may still say. */
  readonly #titles = new Map<string, string>();
  /**
   * IDs hidden from each publication. They stay after a successful deletion, as a list read
   * earlier may still name them; a refused deletion takes them out.
   */
  readonly #removed = new Set<string>();

  constructor(open: OpenSessions) {
    this.#open = open;
    // Entries tell whether a session is open and its status, so a change there needs a new list
    // but no request.
    open.changes.subscribe(() => this.#publish());
    open.doubts.subscribe(
      () => void this.#refreshInBackground('Failed to look for a lost session'),
    );
  }

  observe(): Observable<CoworkSession[]> {
    return this.#sessions;
  }

  /** Other devices have sessions, too: what was read some seconds ago is read again. */
  getAll(): Promise<CoworkSession[]> {
    return this.#refresh(this.#cache.isOlderThan(listLifetimeMs));
  }

  /**
   * Makes the session in the cloud, notes it as created and open, and refreshes the list. The
   * entry returned is taken from the published list, so it looks the same as what observers get.
   */
  async create({
    rootDirectory,
    agentRuntime,
    agentModel,
  }: NewCoworkSession = {}): Promise<CoworkSession> {
    if (rootDirectory && !rootDirectory.startsWith('/')) {
      const rule = 'rootDirectory must be empty or start with "/"';
      throw new Error(`${rule}, got: "${rootDirectory}"`);
    }
    // An empty folder is kept as a choice; only a missing one leads to a temporary folder.
    const folder = rootDirectory ?? (await createTemporaryFolder());
    log.infoRemoteNoPii('Creating remote session');
    const { session } = await getp('hvk-api').callApiV2('codingAgentCreateSession', {
      havlund_path: folder,
      ...(agentRuntime && { agent_runtime: agentRuntime }),
      ...(agentModel && { agent_model: agentModel }),
      origin: { '.tag': 'direct' },
    });
    const id = session?.session_id;
    if (!id) throw new Error('No session ID in response');
    // The answer is spread last: its runtime and model win, and the requested ones remain where it
    // has none.
    const record = { agent_runtime: agentRuntime, agent_model: agentModel, ...session };
    log.infoRemoteNoPii(`Session created: ${id}`);
    if (isListed(record)) {
      this.#created.set(id, record);
      this.#unlisted.add(id);
    }
    this.#open.add(new OpenSession({ sessionId: id, folder }));
    const refreshing = this.#refreshInBackground('Failed to refresh sessions after creation');
    // A complete answer is enough to show the session. Otherwise the missing fields can come only
    // from the list, so that has to be waited for.
    if (!this.#created.has(id)) await refreshing;
    const created = this.#sessions.value.find((it) => it.id === id);
    // Reached also when the refresh failed, since its error was just logged.
    if (!created) throw new Error('Server returned session with missing required fields');
    return created;
  }

  async ensure(id: string): Promise<string> {
    // An open session can be unknown when another device has deleted it. It then goes through
    // `#find`, which reads the list again, closes the session and throws.
    const isKnown = this.#records().some(({ session_id }) => session_id === id);
    if (this.#open.has(id) && isKnown) return id;
    const { rootDirectory: folder } = await this.#find(id);
    await this.#open.resume({ sessionId: id, folder });
    log.infoRemoteNoPii(`Session resumed: ${id}`);
    return id;
  }

  async openFolder(id: string): Promise<void> {
    const { rootDirectory: folder } = await this.#find(id);
    // No link can be made from a relative folder. This is logged, and the caller gets no error.
    if (folder && !folder.startsWith('/')) {
      const rule = 'must be empty or start with "/"';
      log.errorRemoteNoPii(`Session ${id} has invalid rootDirectory (${rule})`);
      return;
    }
    const url = webFolderLink(folder, await findLinkedUserId());
    await getp('pelloc-utils').safeOpenURL(url);
  }

  async remove(id: string): Promise<void> {
    // An open session needs no search. For others `#find` throws on an unknown ID, before anything
    // is marked as removed.
    if (!this.#open.has(id)) await this.#find(id);
    // Marked before it is closed, so that a list published because of the closing already lacks
    // it.
    this.#removed.add(id);
    this.#open.close(id);
    log.infoRemoteNoPii(`Session removed: ${id}`);
    this.#publish();
    // Not awaited: the caller needn't wait for the cloud, and failures are handled inside.
    void this.#deleteInCloud(id);
  }

  async sendPrompt(...[id, prompt, mode]: Parameters<CoworkAgentService['sessionSendPrompt']>) {
    // Throws if the session isn't open, so a refused prompt neither gives a title nor causes a
    // refresh.
    const session = this.#open.get(id);
    // Runs alongside the prompt and doesn't delay it.
    void this.#giveTitle(id, prompt);
    try {
      await session.sendPrompt(prompt, mode);
    } finally {
      void this.#refreshInBackground('Failed to refresh sessions after prompt send');
    }
  }

  /** Forgets everything before the next user comes. */
  clear(): void {
    this.#open.closeAll();
    // A request still on its way began for the user who leaves; after this its result is dropped.
    this.#cache.invalidate();
    this.#listed = [];
    this.#created.clear();
    this.#unlisted.clear();
    this.#titles.clear();
    this.#removed.clear();
    this.#publish();
  }

  /**
   * Reads the records, anew if `isStale`, and publishes the complete ones. If the request fails,
   * the error passes to the caller and `#listed` stays as it was.
   */
  async #refresh(isStale: boolean): Promise<CoworkSession[]> {
    if (isStale) this.#cache.invalidate();
    const records = await this.#cache.get();
    const listed = records.filter((record): record is ListedRecord => {
      if (isListed(record)) return true;
      log.errorRemoteNoPii('Session missing required fields, skipping');
      return false;
    });
    // From now on the listed record counts. With the ID still in the set, `#records` would return
    // the session twice.
    for (const { session_id } of listed) this.#unlisted.delete(session_id);
    this.#listed = listed;
    return this.#publish();
  }

  /**
   * Logs a failure and doesn't reject, so callers may leave the promise alone.
   */
  async #refreshInBackground(failure: string): Promise<void> {
    try {
      await this.#refresh(true);
    } catch (error) {
      log.errorRemoteNoPii(failure, error);
    }
  }

  /** Finds a session that was perhaps made a moment ago, by the assistant or on another device. */
  async #find(id: string): Promise<CoworkSession> {
    const isIt = (session: CoworkSession) => session.id === id;
    // The cached list is tried first; a new request follows only if the session isn't in it.
    const session =
      (await this.#refresh(false)).find(isIt) ?? (await this.#refresh(true)).find(isIt);
    if (session) return session;
    // Another device has deleted it.
    this.#open.close(id);
    throw new Error(`Session ${id} not found`);
  }

  /** Only sessions without one: others have been at work before, perhaps on another device. */
  async #giveTitle(id: string, prompt: string): Promise<void> {
    const title = titleFrom(prompt);
    const record = this.#records().find(({ session_id }) => session_id === id);
    // Stops for a prompt without words of the user, an unknown session, one that the cloud has a
    // title for, and one already named here.
    if (!title || !record || record.title || this.#titles.has(id)) return;
    // Set before the request, so that a second prompt in the meantime finds it and sends nothing.
    // It stays if the request fails.
    this.#titles.set(id, title);
    this.#publish();
    try {
      await getp('hvk-api').callApiV2('codingAgentUpdateSessionMetadata', {
        session_id: id,
        title,
      });
    } catch (error) {
      log.errorRemoteNoPii('Failed to update session title on server', error);
    }
  }

  /**
   * Carries out a removal that is already visible. If the cloud refuses, the session is shown
   * again, the error is reported and its schedules are left alone. Once the session is gone, a
   * failure to delete its schedules is only logged.
   */
  async #deleteInCloud(id: string): Promise<void> {
    try {
      await getp('hvk-api').callApiV2('codingAgentDeleteSession', { session_id: id });
      this.#titles.delete(id);
    } catch (error) {
      this.#removed.delete(id);
      this.#publish();
      reportNonFatalError(ensureErrorObject(error), t('cowork_remove_session_failed'));
      return;
    }
    try {
      await deleteSchedulesOf(id);
    } catch (error) {
      log.errorRemoteNoPii('Failed to delete the schedules of a removed session', error);
    }
  }

  #records(): ListedRecord[] {
    // An ID without a record yields an empty array, which `flat` drops. Created sessions come
    // before the listed ones.
    const unlisted = Array.from(this.#unlisted, (id) => this.#created.get(id) ?? []).flat();
    return [...unlisted, ...this.#listed];
  }

  /**
   * Has to be called after each change of the sources, since the list is computed here and nowhere
   * else.
   */
  #publish(): CoworkSession[] {
    const sessions = this.#records()
      .filter(({ session_id }) => !this.#removed.has(session_id))
      .map((record) => this.#toSession(record));
    this.#sessions.next(sessions);
    return sessions;
  }

  /**
   * A title given here comes before the one of the cloud, and an empty title counts as none.
   */
  #toSession(record: ListedRecord): CoworkSession {
    const { session_id: id, havlund_path, created_at } = record;
    // Runtime and model from the creation fill in when the listed record lacks them, which is why
    // `#created` keeps its records.
    const { agent_runtime, agent_model } = { ...this.#created.get(id), ...record };
    return {
      id,
      title: this.#titles.get(id) || record.title || t('cowork_untitled_session'),
      rootDirectory: havlund_path,
      isTemporaryRoot: isTemporaryFolder(havlund_path),
      createdAt: created_at,
      lastUpdatedAt: record.last_updated ?? created_at,
      isActive: this.#open.has(id),
      status: this.#open.statusOf(id),
      ...(agent_runtime && { agentRuntime: agent_runtime }),
      ...(agent_model && { agentModel: agent_model }),
    };
  }
}

async function createTemporaryFolder(): Promise<string> {
  const name = temporaryFolderName();
  const { homePath } = await getAccountPathContext();
  const path = `${homePath}${name}`;
  // With `autorename` the folder may end up under another name, so the path in the answer goes
  // before the requested one.
  const { metadata } = await callFiles('filesCreateFolderV2', { path, autorename: true });
  return metadata?.path_display ?? path;
}

/**
 * Opening a folder must not fail for want of this ID, so an error is logged and yields undefined.
 */
async function findLinkedUserId(): Promise<string | undefined> {
  try {
    return text((await getp('vesk-auth').getCurrentAccount())?.linked_user_id);
  } catch (error) {
    log.errorRemoteNoPii('Failed to fetch account for luid parameter', error);
    return undefined;
  }
}
