import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { ValueType } from '#schemas/persistent-store.ts';
import type { PersistentStoreOwner } from './contract.ts';
import { toJsonText } from './value-codec.ts';

/** What an atom needs to keep its value. Each storage holds one item, whatever its key. */
export interface ItemStorage<Value> {
  getItem(itemKey: string, initialValue: Value): Promise<Value>;
  setItem(itemKey: string, value: Value): Promise<void>;
  removeItem(itemKey: string): Promise<void>;
}

export interface PersistentStoreStorageOptions {
  /** The object of the server-side store that holds the item. */
  objectKey: string;
  /** The name of the item in that object; "config" unless told. */
  valueKey?: string;
  loggerTag?: string;
  ownerType?: PersistentStoreOwner;
}

export interface MigratingStorageOptions extends PersistentStoreStorageOptions {
  /** Where the page's local storage had the item before. */
  localStorageKey?: string;
  /** Where it was still earlier. */
  legacyLocalStorageKey?: string;
  /** Unless false, the page keeps a copy for when the cloud can't be reached. */
  keepLocalStorageBackup?: boolean;
}

/**
 * Keeps an item in the cloud. A cloud that can't be reached is logged and fails nobody: reading gives
 * the initial value then, and asks again next time.
 */
export function createPersistentStoreStorage<Value>({
  objectKey,
  valueKey,
  loggerTag,
  ownerType,
}: PersistentStoreStorageOptions): ItemStorage<Value> {
  return createMigratingPersistentStoreStorage({ objectKey, valueKey, loggerTag, ownerType });
}

/** The same for an item that was in the page's local storage: it moves when it is first read. */
export function createMigratingPersistentStoreStorage<Value>({
  objectKey,
  valueKey = 'config',
  loggerTag = 'persistent-store-storage',
  ownerType = 'user',
  localStorageKey,
  legacyLocalStorageKey,
  keepLocalStorageBackup = true,
}: MigratingStorageOptions): ItemStorage<Value> {
  const log = tagged(loggerTag);
  const store = getp('hvk-api').grpc.persistentStore;
  const address = { objectKey, ownerType };
  /** In their order, or the cloud could end up with an older value than this process. */
  const calls = new SerialQueue();
  let cached: Value | null = null;
  let isLoaded = false;
  /** Tells a load that the item was changed in the meantime. */
  let changeCount = 0;

  return {
    async getItem(_itemKey, initialValue) {
      if (isLoaded && cached !== null) return cached;
      const changesBefore = changeCount;
      const { value = initialValue, isCertain } = await load();
      if (changeCount !== changesBefore) return cached ?? initialValue;
      // After a failure the cloud may have another value, which the next read should find.
      if (isCertain) {
        cached = value;
        isLoaded = true;
      }
      return value;
    },

    async setItem(_itemKey, value) {
      const text = toJsonText(value);
      changeCount += 1;
      cached = value;
      isLoaded = true;
      try {
        await write(text);
        log.infoRemoteNoPii('Saved to persistent store', { objectKey });
      } catch (error) {
        logFailure('Failed to save to persistent store', error);
      }
      if (!keepLocalStorageBackup || !localStorageKey) return;
      try {
        localStorage.setItem(localStorageKey, text);
      } catch (error) {
        const details = { localStorageKey, error: String(error) };
        log.errorRemoteNoPii('Failed to save to localStorage backup', details);
      }
    },

    async removeItem() {
      changeCount += 1;
      cached = null;
      // Both of them: the next read would take one that is left for an item that has to move.
      clearLocalCopies();
      try {
        await calls.add(() => store.deleteObject(address));
        log.infoRemoteNoPii('Removed from persistent store', { objectKey });
      } catch (error) {
        logFailure('Failed to remove from persistent store', error);
      }
    },
  };

  async function load(): Promise<{ value?: Value; isCertain: boolean }> {
    let hasAnswered = false;
    try {
      const object = await calls.add(() => store.getObject(address));
      hasAnswered = true;
      const text = object?.values.find(({ key }) => key === valueKey)?.value;
      if (object && text) {
        const value = parse(text);
        const revision = String(object.revision);
        log.infoRemoteNoPii('Loaded from persistent store', { objectKey, revision });
        return { value, isCertain: true };
      }
      const copy = object ? undefined : findLocalCopy();
      if (!copy) return { isCertain: true };
      const value = parse(copy.text);
      log.infoRemoteNoPii(`Loaded from ${copy.place}, migrating now`, copy.details);
      void migrate(copy);
      return { value, isCertain: true };
    } catch (error) {
      logFailure('Failed to load from persistent store', error);
      return { value: hasAnswered ? undefined : readLocalCopy(), isCertain: false };
    }
  }

  function readLocalCopy(): Value | undefined {
    try {
      const copy = findLocalCopy();
      if (!copy) return undefined;
      const value = parse(copy.text);
      log.infoRemoteNoPii(`Loaded from ${copy.place} (server unavailable)`, copy.details);
      return value;
    } catch (error) {
      logFailure('Failed to load from persistent store', error);
      return undefined;
    }
  }

  async function migrate({ text, details }: LocalCopy): Promise<void> {
    try {
      await write(text);
      if (keepLocalStorageBackup) return;
      clearLocalCopies();
      log.infoRemoteNoPii('Cleared localStorage after migration', details);
    } catch (error) {
      logFailure('Failed to migrate to persistent store', error);
    }
  }

  function write(text: string): Promise<unknown> {
    const values = [{ key: valueKey, value: text, valueType: ValueType.JSON }];
    return calls.add(() => store.putObject({ ...address, values }));
  }

  function findLocalCopy(): LocalCopy | undefined {
    const text = localStorageKey && localStorage.getItem(localStorageKey);
    if (text) return { text, place: 'localStorage', details: { localStorageKey } };
    const legacy = legacyLocalStorageKey && localStorage.getItem(legacyLocalStorageKey);
    if (!legacy) return undefined;
    return { text: legacy, place: 'legacy localStorage', details: { legacyLocalStorageKey } };
  }

  function clearLocalCopies(): void {
    for (const key of [localStorageKey, legacyLocalStorageKey]) {
      if (key) localStorage.removeItem(key);
    }
  }

  function logFailure(message: string, error: unknown): void {
    log.errorRemoteNoPii(message, { objectKey, error: String(error) });
  }
}

interface LocalCopy {
  text: string;
  place: string;
  details: Record<string, unknown>;
}

/** The usual error quotes the text, which may not get into the log. */
function parse(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    throw new SyntaxError('The stored item is not JSON');
  }
}
