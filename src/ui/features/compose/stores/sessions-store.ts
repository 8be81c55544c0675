import { deepEqual } from 'fast-equals';
import { BehaviorSubject } from 'rxjs';
import type { PromiseHandle } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ComposeService, ComposeSession } from '#services/compose/contract.ts';
import { putById, withoutId } from './list-by-id.ts';
import { RecordSaves } from './record-saves.ts';

const log = tagged('ComposeSessionsContext');

/** Between two writes of the list on this machine. */
const writeIntervalMs = 100;

/** The compose sessions of this page, on this machine and in the cloud. */
export class SessionsStore {
  /** Undefined until there is something to show, or it is known that there is nothing. */
  readonly sessions$ = new BehaviorSubject<readonly ComposeSession[] | undefined>(undefined);
  /** Only a complete list tells that there is no such session. */
  readonly status$ = new BehaviorSubject<'loading' | 'complete' | 'failed'>('loading');
  readonly #service: PromiseHandle<ComposeService>;
  readonly #saves = new Map<string, RecordSaves<ComposeSession>>();
  /** They must not come back with an answer that was under way. */
  readonly #deletedIds = new Set<string>();
  #loading: Promise<void> | undefined;
  #readingLocal: Promise<void> | undefined;
  #writing: Promise<void> | undefined;
  #isChanged = false;

  constructor(service: PromiseHandle<ComposeService>) {
    this.#service = service;
  }

  /** Loads once. After a failure, the next call tries again. */
  load(): Promise<void> {
    this.#loading ??= this.#load().catch((error: unknown) => {
      this.#loading = undefined;
      this.status$.next('failed');
      void log.errorRemoteNoPii('Error loading or synchronizing sessions', error);
      const { message = '' } = error instanceof Error ? error : {};
      reportLogOnlyError(
        ensureErrorObject(error),
        '[Assistant] error loading or synchronizing sessions',
        { errorMessage: message || 'unknown' },
      );
    });
    return this.#loading;
  }

  /**
   * On this machine at once, in the cloud as soon as the save before it has ended. `onKey` gets the key
   * that the first save there gives.
   */
  save(session: ComposeSession, onKey?: (dataId: string) => void): void {
    const { id } = session;
    // An answer may still be writing into a session that the user has thrown away.
    if (this.#deletedIds.has(id)) return;
    const saved = { ...session, lastUpdated: Date.now() };
    const saves = this.#saves.get(id) ?? new RecordSaves(this.#service.saveComposeApiSession);
    this.#saves.set(id, saves);
    saves.save(saved).then(
      ({ dataId }) => {
        if (session.dataId || !dataId || this.#deletedIds.has(id)) return;
        this.#putKey(id, dataId);
        onKey?.(dataId);
      },
      (error: unknown) => void log.errorRemoteNoPii('Error saving session to API', error),
    );
    const stored = this.#find(id);
    if (stored && hasSameContent(stored, session)) return;
    this.#put(stored?.dataId ? { ...saved, dataId: stored.dataId } : saved);
    this.#write();
  }

  async delete(session: ComposeSession): Promise<void> {
    const { id } = session;
    this.#deletedIds.add(id);
    this.sessions$.next(this.sessions$.value && withoutId(this.sessions$.value, id));
    this.#write();
    try {
      const last = (await this.#saves.get(id)?.end(session)) ?? session;
      this.#saves.delete(id);
      if (last.dataId) await this.#service.deleteComposeApiSession(last);
    } catch (error) {
      void log.errorRemoteNoPii('Error deleting session from API', error);
    }
  }

  async #load(): Promise<void> {
    this.status$.next('loading');
    await this.#readLocal();
    const fetched = await this.#service.loadComposeApiSessions();
    const known = this.sessions$.value ?? [];
    const { updated, deletedIds } = await this.#service.syncComposeSessions([...known], fetched);
    this.sessions$.next(this.sessions$.value ?? []);
    for (const session of updated) this.#takeOver(session);
    for (const id of deletedIds) this.sessions$.next(withoutId(this.sessions$.value ?? [], id));
    this.status$.next('complete');
  }

  /** Before anything is written: whoever writes replaces the whole list. */
  #readLocal(): Promise<void> {
    this.#readingLocal ??= this.#service.loadComposeSessions().then(
      (stored) => {
        const sinceStart = this.sessions$.value ?? [];
        const all = sinceStart.reduce<readonly ComposeSession[]>(putById, stored);
        const left = all.filter(({ id }) => !this.#deletedIds.has(id));
        if (left.length > 0) this.sessions$.next(left);
      },
      (error: unknown) => {
        this.#readingLocal = undefined;
        throw error;
      },
    );
    return this.#readingLocal;
  }

  /** What the user has changed meanwhile stays. */
  #takeOver(session: ComposeSession): void {
    const mine = this.#find(session.id);
    if (this.#deletedIds.has(session.id)) return;
    const isNewerHere = mine && (mine.lastUpdated ?? 0) > (session.lastUpdated ?? 0);
    this.#put(isNewerHere ? { ...mine, dataId: session.dataId } : session);
  }

  #putKey(id: string, dataId: string): void {
    const session = this.#find(id);
    if (!session || session.dataId === dataId) return;
    this.#put({ ...session, dataId });
    this.#write();
  }

  #find(id: string): ComposeSession | undefined {
    return this.sessions$.value?.find((session) => session.id === id);
  }

  #put(session: ComposeSession): void {
    this.sessions$.next(putById(this.sessions$.value, session));
  }

  #write(): void {
    this.#isChanged = true;
    this.#writing ??= this.#writeChanges().catch((error: unknown) => {
      this.#writing = undefined;
      void log.errorRemoteNoPii('Error storing sessions', error);
    });
  }

  async #writeChanges(): Promise<void> {
    while (this.#isChanged) {
      await this.#readLocal();
      this.#isChanged = false;
      await this.#service.saveComposeSessions([...(this.sessions$.value ?? [])]);
      await new Promise((resolve) => setTimeout(resolve, writeIntervalMs));
    }
    this.#writing = undefined;
  }
}

/** Keys, revisions and times change by saving alone. */
export function hasSameContent(one: ComposeSession, other: ComposeSession): boolean {
  return (['messagesHistory', 'sources', 'artifacts', 'customMode'] as const).every((field) =>
    deepEqual(one[field], other[field]),
  );
}
