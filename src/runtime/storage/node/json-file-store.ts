import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { CachedStore, type StoreAdapter } from '../cached-store.ts';
import { jsonPieces } from '../json-pieces.ts';
import type { KvNamespace } from '../kv-namespace.ts';

/** A map takes a change in no time, however many keys there are. */
type Namespaces = Record<string, Map<string, unknown>>;

const log = tagged('storage/json-file-store');

/**
 * Several namespaces in one JSON file. Every change writes the whole file: it is for small records.
 * Only one process may use a file.
 */
export class JsonFileStore extends CachedStore<Namespaces> {
  readonly #state: FileState;

  constructor(path: string) {
    const state = { wasDamaged: false };
    super(jsonFile(path, state));
    this.#state = state;
  }

  /** Whether what an earlier run had stored was lost to this one. */
  wasDamaged(): Promise<boolean> {
    return this.sequence(() => this.#state.wasDamaged);
  }

  namespace(name: string): KvNamespace {
    return {
      get: async (key) => (await this.get(name))?.get(key),
      set: (key, value) =>
        this.atomic_transform_key(name, (values = new Map()) => {
          // Before it is among the others, which it would keep from being written.
          for (const _ of jsonPieces(value));
          return values.set(key, value);
        }),
      delete: (key) =>
        this.atomic_transform_key(name, (values = new Map()) => {
          values.delete(key);
          return values;
        }),
      getAll: async () => {
        const values = await this.get(name);
        return values && Object.fromEntries(values);
      },
      clear: () => this.set(name, undefined),
    };
  }
}

interface FileState {
  wasDamaged: boolean;
}

function jsonFile(path: string, state: FileState): StoreAdapter<Namespaces> {
  return {
    async read() {
      const text = await readFile(path, 'utf8').catch((error: unknown) => {
        if (isRecord(error) && error.code === 'ENOENT') return undefined;
        // Somebody has put a folder there, which would keep us from writing for ever.
        if (isRecord(error) && error.code === 'EISDIR') return '';
        throw error;
      });
      if (text === undefined) return undefined;
      const namespaces = parseNamespaces(text);
      if (!namespaces) {
        log.errorRemoteNoPii('Moving a damaged JSON store aside');
        await rename(path, `${path}.${Date.now()}.corrupt`);
        state.wasDamaged = true;
      }
      return namespaces;
    },
    async write(namespaces) {
      // Whenever the process or the machine stops, the file has either the old or the new content.
      const unfinished = `${path}.tmp`;
      await writeFile(unfinished, jsonPieces(namespaces), { flush: true });
      await rename(unfinished, path);
    },
    clear: () => rm(path, { force: true }),
  };
}

/** Undefined when the text isn't what this store writes. */
function parseNamespaces(text: string): Namespaces | undefined {
  try {
    const object: unknown = JSON.parse(text);
    if (!isRecord(object) || Array.isArray(object)) return undefined;
    const namespaces = Object.entries(object).map(([name, values]) => {
      if (!isRecord(values)) throw new TypeError(`${name} is no namespace`);
      return [name, new Map(Object.entries(values))] as const;
    });
    return Object.fromEntries(namespaces);
  } catch {
    return undefined;
  }
}
