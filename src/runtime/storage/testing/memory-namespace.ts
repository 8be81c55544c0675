import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

/** A namespace for tests that needs no file. Values are copied as a database copies them. */
export function createMemoryNamespace(): KvNamespace {
  const texts = new Map<string, string>();
  const read = (text: string | undefined) => (text === undefined ? undefined : JSON.parse(text));
  return {
    get: async (key) => read(texts.get(key)),
    set: async (key, value = null) => void texts.set(key, JSON.stringify(value)),
    delete: async (key) => void texts.delete(key),
    getAll: async () =>
      texts.size > 0
        ? Object.fromEntries(Array.from(texts, ([key, text]) => [key, read(text)]))
        : undefined,
    clear: async () => texts.clear(),
  };
}
