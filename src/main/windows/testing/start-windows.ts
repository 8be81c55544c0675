/*
 * Gives tests a real window manager on top of the fake desktop, with storage in memory.
 */
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { WindowManager } from '../window-manager.ts';
import { WindowMemory } from '../window-memory.ts';
import type { FakeHost } from './fake-host.ts';

/** Both windows on a desktop in memory. Neither is made yet. */
export function startWindows(
  fake: FakeHost,
  options: { store?: KvNamespace; onInactivity?: () => void } = {},
): WindowManager {
  // Read once, because each access builds another host, and manager and memory should share one.
  const { host } = fake;
  const manager = new WindowManager({
    host,
    memory: new WindowMemory(host, options.store ?? memoryNamespace()),
    bridgeScript: '/bridge.js',
    theme: 0,
    devToolsActive: false,
    devToolsDocked: true,
    followsCursor: false,
  });
  manager.initWindowState('pelloc-persistent', 'index.html', options.onInactivity);
  manager.initWindowState('pelloc-launcher', 'index.html');
  return manager;
}

/**
 * Works on the object that is passed in, without copying it. Writes therefore show up in the
 * caller's object, and a test can look there for what was stored.
 */
export function memoryNamespace(values: Record<string, unknown> = {}): KvNamespace {
  return {
    get: async (key) => values[key],
    async set(key, value) {
      values[key] = value;
    },
    async delete(key) {
      delete values[key];
    },
    getAll: async () => values,
    async clear() {
      for (const key of Object.keys(values)) delete values[key];
    },
  };
}
