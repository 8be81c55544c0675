import { type Observable, Subject } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import { type OnboardingValues, onboardingDefaults } from './onboarding-values.ts';

const logger = tagged('service-onboarding');

/** The values of this machine. Whoever follows them hears of a change before it is on disk. */
export class LocalOnboarding {
  readonly #namespace: KvNamespace;
  readonly #values: StorageWithDefaults<OnboardingValues>;
  readonly #changes = new Subject<OnboardingValues>();
  /** One after the other: what is announced with a change holds those before it. */
  readonly #writes = new SerialQueue();

  constructor(namespace: KvNamespace) {
    this.#namespace = namespace;
    this.#values = new StorageWithDefaults(namespace, onboardingDefaults);
  }

  get changes$(): Observable<OnboardingValues> {
    return this.#changes;
  }

  get<Key extends keyof OnboardingValues>(key: Key): Promise<OnboardingValues[Key]> {
    return this.#values.get(key);
  }

  getAll(): Promise<OnboardingValues> {
    return this.#values.getAll();
  }

  set<Key extends keyof OnboardingValues>(key: Key, value: OnboardingValues[Key]): Promise<void> {
    return this.#writes.add(async () => {
      this.#changes.next({ ...(await this.getAll()), [key]: value });
      await this.store(key, value);
    });
  }

  /** Stores a copy of what the cloud knows, without telling anybody. */
  store<Key extends keyof OnboardingValues>(key: Key, value: OnboardingValues[Key]): Promise<void> {
    return this.#namespace.set(key, value);
  }

  setAll(values: OnboardingValues): Promise<void> {
    return this.#writes.add(async () => {
      try {
        await this.#namespace.clear();
        for (const [key, value] of Object.entries(values)) await this.#namespace.set(key, value);
        this.#changes.next(values);
        logger.debug('All onboarding values have been set');
      } catch (error) {
        logger.errorRemoteNoPii('setAll - Failed to set all onboarding values', error);
        throw error;
      }
    });
  }

  clear(): Promise<void> {
    return this.#writes.add(async () => {
      this.#changes.next(onboardingDefaults);
      await this.#namespace.clear();
    });
  }
}
