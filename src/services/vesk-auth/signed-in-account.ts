import {
  defer,
  delay,
  distinctUntilChanged,
  filter,
  from,
  map,
  type Observable,
  ReplaySubject,
  repeat,
  type Subscription,
  startWith,
  switchMap,
  takeWhile,
} from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApiAccess } from './api-access.ts';
import type { ApiEnvironments } from './api-environments.ts';
import type { AuthStates } from './auth-states.ts';
import type { AuthStore } from './auth-store.ts';
import type { Account, AccountIds, HavlundInitializationParameters } from './contract.ts';
import type { SignInPeriod } from './sign-in-period.ts';

const log = tagged('service-auth');

export interface SignedInAccountOptions {
  store: AuthStore;
  period: SignInPeriod;
  states: AuthStates;
  environments: ApiEnvironments;
  api: ApiAccess;
}

/** Who is signed in, as the cloud tells it and as it was stored the last time. */
export class SignedInAccount {
  readonly #options: SignedInAccountOptions;
  readonly #account$ = new ReplaySubject<Account | undefined>(1);
  #wasFetched = false;
  #refreshTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(options: SignedInAccountOptions) {
    this.#options = options;
  }

  async getCurrentAccount(force = false): Promise<Account | undefined> {
    const { store, period, environments } = this.#options;
    const { signal } = period;
    // For now that is nobody. The next run may read the tokens again.
    if (await store.isLocked()) return undefined;
    const account = force ? undefined : await store.get('currentAccount');
    if (!account) return this.#fetchAccount();
    await environments.followAccount(account);
    this.#refreshAccountOnce();
    return signal.aborted ? undefined : account;
  }

  /** The last one first; undefined when nobody is signed in. */
  listenForAccount(): Observable<Account | undefined> {
    return this.#account$.asObservable();
  }

  listenForAccountIds(): Observable<AccountIds | undefined> {
    return this.#account$.pipe(
      distinctUntilChanged(
        (one, other) => one?.account_id === other?.account_id && one?.uid === other?.uid,
      ),
      map(
        (account) =>
          account && {
            uid: account.uid,
            account_id: account.account_id,
            team_id: account.team?.id,
          },
      ),
    );
  }

  /**
   * Tells the listeners who is signed in, now and after each sign-in, until it is unsubscribed.
   * Where the cloud can't be reached it goes on trying: a sign-in may have been cut off before the
   * account arrived.
   */
  follow(): Subscription {
    const { store, states } = this.#options;
    const { accountRetryDelayMs } = buildSettings;
    const whenSignedIn = (tries: number) =>
      from(store.get('refreshToken').catch(() => true)).pipe(
        filter(Boolean),
        delay(accountRetryDelayMs * Math.min(2 ** (tries - 1), 12)),
      );
    const read = () =>
      this.getCurrentAccount().catch((error: unknown) => {
        log.errorRemoteNoPii('Failed to read the account', error);
        return undefined;
      });
    const readUntilKnown = () =>
      defer(read).pipe(
        repeat({ delay: whenSignedIn }),
        takeWhile((account) => !account, true),
        map((account, retries) => ({ account, isLate: retries > 0 })),
      );
    const subscription = states.completions$
      .pipe(startWith(undefined), switchMap(readUntilKnown))
      .subscribe(({ account, isLate }) => {
        if (account || !isLate) this.#account$.next(account);
        // Pages have taken the user for signed out.
        if (account && isLate) states.announce({ status: 'complete' });
      });
    subscription.add(() => clearTimeout(this.#refreshTimer));
    return subscription;
  }

  /** Tells the listeners that nobody is signed in. */
  forget(): void {
    this.#account$.next(undefined);
  }

  async setCurrentAccountLocale(locale: string): Promise<void> {
    const { store, period } = this.#options;
    const { signal } = period;
    const account = await store.get('currentAccount');
    if (!account || signal.aborted) return;
    const changed = { ...account, locale };
    await store.set('currentAccount', changed);
    if (!signal.aborted) this.#account$.next(changed);
  }

  /** True when the cloud has taken the new name. */
  async setTeamName(name: string): Promise<boolean> {
    try {
      const client = await this.#options.api.getHavlundAPIInstanceOrNull();
      if (!client) {
        log.warnRemoteNoPii('setTeamName() - was not able to get a havlund api instance');
        return false;
      }
      const { result } = await client.callRoute('veskAdminUpdateVeskTeamName', {
        new_team_name: name,
        set_havlund_team_name: true,
      });
      if (result.success !== true) return false;
      await this.getCurrentAccount(true);
      return true;
    } catch (error) {
      log.errorRemoteNoPii('Failed to set the team name', error);
      if (hasCrashReporterClient()) {
        crashReporterClient.captureMessage('setTeamName - Failed to set team name');
      }
      return false;
    }
  }

  /** The id by which the cloud knows the updater, a process of its own. */
  async getUpdaterId(): Promise<string | undefined> {
    try {
      const client = await this.#options.api.getHavlundAPIInstance();
      const { result } = await client.callRoute('squirrelLink', {});
      return result.updater_id;
    } catch (error) {
      log.errorRemoteNoPii('failed to get updater ID', error);
      return undefined;
    }
  }

  async #fetchAccount(): Promise<Account | undefined> {
    const { period, api } = this.#options;
    const { signal } = period;
    this.#wasFetched = true;
    try {
      const parameters = await api.getHavlundInitializationParametersOrNull();
      if (!parameters) {
        log.infoRemoteNoPii('getCurrentAccount() - was not able to get a havlund api instance');
        return undefined;
      }
      if (signal.aborted) return undefined;
      return await this.#requestAccount(parameters);
    } catch (error) {
      log.errorRemoteNoPii('failed to get current user account', error);
      return undefined;
    }
  }

  /** Many ask right after a sign-in: the listeners hear of the answer once. */
  readonly #requestAccount = dedupeConcurrentCalls(
    async (parameters: HavlundInitializationParameters): Promise<Account | undefined> => {
      const { store, period, environments, api } = this.#options;
      const { signal } = period;
      log.infoRemoteNoPii('getCurrentAccount() - fetching current account');
      const { result } = await api.connect(parameters).callRoute('usersGetCurrentAccount');
      const { account_id } = result;
      if (!account_id) throw new Error('The cloud answered without an account');
      if (signal.aborted) return undefined;
      const account = { ...result, account_id };
      await store.set('currentAccount', account);
      await environments.followAccount(account);
      if (signal.aborted) return undefined;
      this.#account$.next(account);
      return account;
    },
  );

  /** Asks the cloud once in each run: what was stored may be out of date. */
  #refreshAccountOnce(): void {
    if (this.#wasFetched || this.#refreshTimer) return;
    this.#refreshTimer = setTimeout(() => {
      log.infoRemoteNoPii(
        'refreshAccountOnce() - timeout fired, refreshedAccount=%s',
        this.#wasFetched,
      );
      if (!this.#wasFetched) void this.#fetchAccount();
    }, buildSettings.accountRefreshDelayMs);
  }
}
