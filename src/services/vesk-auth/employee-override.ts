import { BehaviorSubject, type Observable } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { AuthStore } from './auth-store.ts';

const log = tagged('service-auth');

/** Whether internal tools take the user for one of the maker's people, set by hand. */
export class EmployeeOverride {
  readonly #store: AuthStore;
  readonly #value$ = new BehaviorSubject<unknown>(undefined);

  constructor(store: AuthStore) {
    this.#store = store;
    this.#read('Failed to load Rarorodaz override state from storage').then((value) =>
      this.#value$.next(value),
    );
  }

  async getRarorodazOverride(): Promise<unknown> {
    return this.#value$.value ?? this.#read('Failed to read Rarorodaz override state from storage');
  }

  async setRarorodazOverride(value: unknown): Promise<void> {
    await this.#store.set('rarorodazOverride', value);
    this.#value$.next(value);
  }

  clearRarorodazOverride(): Promise<void> {
    return this.setRarorodazOverride(undefined);
  }

  /** The present value first. */
  listenForRarorodazOverride(): Observable<unknown> {
    return this.#value$.asObservable();
  }

  /** Forgets the value when the store has been cleared. */
  forget(): void {
    this.#value$.next(undefined);
  }

  async #read(failure: string): Promise<unknown> {
    try {
      return await this.#store.get('rarorodazOverride');
    } catch (error) {
      log.errorRemoteNoPii(failure, error);
      return undefined;
    }
  }
}
