import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { CachedStore, type StoreAdapter } from '../cached-store.ts';
import { jsonPieces } from '../json-pieces.ts';
import type { KvNamespace } from '../kv-namespace.ts';

type Namespaces = Record<string, Readonly<Record<string, unknown>>>;

const log = tagged('storage/json-file-store');

/**
 * Several namespaces in one JSON file. Every change writes the whole file: it is for small records.
 * Only one process may use a file.
 */
export class JsonFileStore extends CachedStore<Namespaces> {
  constructor(path: string) {
    super(jsonFile(path));
  }

  namespace(name: string): KvNamespace {
    return {
      get: async (key) => {
        const values = await this.get(name);
        return values && Object.hasOwn(values, key) ? values[key] : undefined;
      },
      set: (key, value) =>
        this.atomic_transform_key(name, (values) => ({ ...values, [key]: value })),
      delete: (key) =>
        this.atomic_transform_key(name, (values = {}) => {
          const { [key]: _, ...rest } = values;
          return rest;
        }),
      getAll: () => this.get(name),
      clear: () => this.set(name, undefined),
    };
  }
}

function jsonFile(path: string): StoreAdapter<Namespaces> {
  return {
    async read() {
      const text = await readFile(path, 'utf8').catch((error: unknown) => {
        if (isRecord(error) && error.code === 'ENOENT') return undefined;
        throw error;
      });
      if (text === undefined) return undefined;
      const namespaces = parseNamespaces(text);
      if (!namespaces) {
        void log.errorRemoteNoPii('Moving a damaged JSON store aside');
        await rename(path, `${path}.${Date.now()}.corrupt`);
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

function parseNamespaces(text: string): Namespaces | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return isNamespaces(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

function isNamespaces(value: unknown): value is Namespaces {
  return isRecord(value) && !Array.isArray(value) && Object.values(value).every(isRecord);
}
