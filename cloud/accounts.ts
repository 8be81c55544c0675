/*
 * Serves the sample users and their team, laying stored changes over them at each read. The
 * samples stay as they are: a changed locale, a suspension or a new team name lives in store
 * records, and without such a record the sample's own value counts.
 */
import { type CloudTeam, type CloudUser, sampleTeam, sampleUsers } from './sample-team.ts';
import type { Store } from './store/store.ts';

interface AccountChanges {
  locale?: string;
  isSuspended?: boolean;
}

/** The sample users and their team, with what was changed about them here. */
export class Accounts {
  readonly #changes;
  readonly #teams;
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
    this.#changes = store.records<AccountChanges>('account-changes');
    this.#teams = store.records<CloudTeam>('team');
  }

  /**
   * Stored changes don't show here; a changed locale comes only through find.
   */
  get users(): readonly CloudUser[] {
    return sampleUsers;
  }

  get team(): CloudTeam {
    return this.#teams.get(sampleTeam.id)?.value ?? sampleTeam;
  }

  find(accountId: string): CloudUser | undefined {
    const user = sampleUsers.find((candidate) => candidate.accountId === accountId);
    const locale = this.#changesOf(accountId).locale;
    // An unknown id gives undefined even if changes are stored under it, and an empty locale
    // leaves the sample's own.
    return user && locale ? { ...user, locale } : user;
  }

  findByEmail(email: string): CloudUser | undefined {
    const user = sampleUsers.find((candidate) => candidate.email === email);
    return user && this.find(user.accountId);
  }

  isSuspended(accountId: string): boolean {
    return this.#changesOf(accountId).isSuspended ?? false;
  }

  change(accountId: string, changes: AccountChanges): void {
    // Earlier changes survive unless named again: suspending somebody keeps the locale stored
    // before.
    this.#changes.put(accountId, { ...this.#changesOf(accountId), ...changes });
  }

  /** The page of the sign-in belongs to the web application, so this is their first look at that. */
  noteWebSignIn({ accountId, firstSignIn }: CloudUser): void {
    const metadata = this.#store.records<string>('user-metadata', accountId);
    const key = 'VESK_WEB_FIRST_LOGIN_UTC_MS';
    // A mark that exists is left alone, so later sign-ins don't move the first time.
    if (!firstSignIn && !metadata.get(key)) metadata.put(key, String(Date.now()));
  }

  renameTeam(name: string): void {
    this.#teams.put(sampleTeam.id, { ...this.team, name });
  }

  #changesOf(accountId: string): AccountChanges {
    return this.#changes.get(accountId)?.value ?? {};
  }
}
