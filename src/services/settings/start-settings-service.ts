import { from, switchMap } from 'rxjs';
import { i18n } from '#i18n/i18n.ts';
import { provide } from '#mesh/services.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { withoutPath } from '#runtime/errors/without-path.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { QueuedStorage } from '#runtime/storage/queued-storage.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import type { Settings, SettingsService } from './contract.ts';
import { CurrentSettings } from './current-settings.ts';

export interface SettingsServiceOptions {
  store: KvNamespace;
  /** Settings that each start sets anew, whatever the user had. */
  overrides?: Partial<Settings>;
}

/** Offers the user's settings. Fails when those of the last run can't be read. */
export async function startSettingsService(
  options: SettingsServiceOptions,
): Promise<Readonly<SettingsService>> {
  const { service, loaded } = createSettingsService(options);
  const callables = provide('settings', service, { dependencies: [] });
  await loaded;
  return callables;
}

/** The settings live in memory, so that a change works at once and also when it can't be stored. */
export function createSettingsService({ store, overrides = {} }: SettingsServiceOptions): {
  service: SettingsService;
  /** Calls made earlier wait for the settings. */
  loaded: Promise<void>;
} {
  // Read before the first start writes one default after the other.
  const stored = store.getAll();
  const storage = new StorageWithDefaults<Settings>(
    new QueuedStorage(store, overrides),
    settingsDefaults,
  );
  const current = new CurrentSettings(settingsDefaults);
  const loaded = stored.then((values) => current.load({ ...values, ...overrides }));
  const tellOfFailure = createFailureNotice();

  const service: SettingsService = {
    async get(key) {
      await loaded;
      return current.values[key];
    },
    async getAll() {
      await loaded;
      return current.values;
    },
    async set(key, value) {
      await loaded;
      current.set(key, value);
      await tellOfFailure(storage.set(key, value));
    },
    async setEntry(key, name, value) {
      await loaded;
      const entries = withEntry(current.values[key], name, value);
      current.set(key, entries);
      await tellOfFailure(storage.set(key, entries));
    },
    listen: (keys) => from(loaded).pipe(switchMap(() => current.listen(keys))),
    listenForSettings: (keys) => current.listenInBatches(keys),
    async clear() {
      await loaded;
      current.reset();
      await storage.clear();
    },
  };
  return { service, loaded };
}

function withEntry<Entries extends Record<string, unknown>>(
  entries: Entries,
  name: string,
  value: Entries[keyof Entries],
): Entries {
  return { ...entries, [name]: value };
}

/**
 * What is wrong with the disk concerns every change that follows, and some come without the user: one
 * notice will do until a change could be stored again.
 */
function createFailureNotice(): (write: Promise<void>) => Promise<void> {
  let wasTold = false;
  return async (write) => {
    try {
      await write;
      wasTold = false;
    } catch (error) {
      if (!wasTold) reportNonFatalError(withoutPath(error), i18n.t('settings_not_stored'));
      wasTold = true;
      throw error;
    }
  };
}
