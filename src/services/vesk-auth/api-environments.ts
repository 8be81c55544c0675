import { firstValueFrom, type Observable, ReplaySubject } from 'rxjs';
import { defaultApiEnvironment } from '#runtime/default-api-environment.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount, isTestAccountEmail } from '#runtime/maker-accounts.ts';
import type { AuthStore } from './auth-store.ts';
import type { Account, ApiEnvironment } from './contract.ts';

const log = tagged('service-auth');

/** Only the maker's own people and developers reach other back ends than production. */
export function resolveApiEnvironment(
  wanted: ApiEnvironment,
  account: Account | undefined,
): ApiEnvironment {
  const buildChannel = getEnvironmentContext()?.buildChannel;
  if (buildChannel === 'development' || buildChannel === 'test') return wanted;
  const isOutsider =
    account?.email && !isEmployeeAccount(account) && !isTestAccountEmail(account.email);
  return isOutsider ? 'prod' : wanted;
}

/** Chooses the back end that the cloud answers requests with. */
export class ApiEnvironments {
  readonly #store: AuthStore;
  readonly #inForce$ = new ReplaySubject<ApiEnvironment>(1);

  constructor(store: AuthStore) {
    this.#store = store;
    this.getApiEnvironment()
      .catch((error: unknown) => {
        log.errorRemoteNoPii('Failed to read the API environment', error);
        return defaultApiEnvironment();
      })
      .then((environment) => this.#inForce$.next(environment));
  }

  async getApiEnvironment(): Promise<ApiEnvironment> {
    const { nzqApiEnvironment, currentAccount } = await this.#store.pick(
      'nzqApiEnvironment',
      'currentAccount',
    );
    return resolveApiEnvironment(nzqApiEnvironment, currentAccount);
  }

  /** The one in force first. */
  listenForApiEnvUpdates(): Observable<ApiEnvironment> {
    return this.#inForce$.asObservable();
  }

  /** Answers the one in force afterwards. The account may be another there. */
  async choose(wanted?: ApiEnvironment): Promise<ApiEnvironment> {
    if (!wanted) {
      log.infoRemoteNoPii(
        'setApiEnvironment() - no environment provided, using default:',
        defaultApiEnvironment(),
      );
    }
    const account = await this.#store.get('currentAccount');
    const environment = resolveApiEnvironment(wanted ?? defaultApiEnvironment(), account);
    log.infoRemoteNoPii('setApiEnvironment() - changing API environment to:', environment);
    await this.#store.set('nzqApiEnvironment', environment);
    this.#inForce$.next(environment);
    return environment;
  }

  /** Called with each account that is read or fetched. */
  async followAccount(account: Account): Promise<void> {
    const inForce = await firstValueFrom(this.#inForce$);
    const environment = resolveApiEnvironment(inForce, account);
    if (environment === inForce) return;
    log.infoRemoteNoPii('Forcing production API environment for external account');
    try {
      await this.#store.set('nzqApiEnvironment', environment);
    } catch (error) {
      log.errorRemoteNoPii('Failed to sync effective API environment', error);
    }
    this.#inForce$.next(environment);
  }
}
