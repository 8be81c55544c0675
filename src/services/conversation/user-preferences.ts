/*
 * Keeps what the user last chose in the composer under the store's `userPreferences` entry. Model
 * and agent are saved with a time at which they expire, which is checked when they are loaded; the
 * web search switch has none. Everything runs through `attempt`, which reports an error and gives
 * a fallback instead.
 */
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import type { ConversationService } from './contract.ts';
import type { ConversationKvStore, UserPreferenceValues } from './conversation-kv-store.ts';

export type UserPreferences = Pick<
  ConversationService,
  | 'saveSelectedModel'
  | 'loadSelectedModel'
  | 'clearSelectedModel'
  | 'saveSelectedAgent'
  | 'loadSelectedAgent'
  | 'clearSelectedAgent'
  | 'saveIsWebSearchEnabled'
  | 'loadIsWebSearchEnabled'
>;

/** The choices of the composer. They are a convenience: none of these functions fails. */
export function createUserPreferences(store: ConversationKvStore): UserPreferences {
  const expiresAt = () => Date.now() + buildSettings.chatPreferenceLifetimeMs;
  // Merges into the stored values within the update, so saving one choice leaves the others as
  // they are.
  const change = (changes: Partial<UserPreferenceValues>) =>
    store.update('userPreferences', (values) => ({ ...values, ...changes }));
  const save = (what: string, changes: Partial<UserPreferenceValues>) =>
    attempt(`save ${what}`, undefined, async () => void (await change(changes)));
  // The key stays with `undefined` as its value, which `load` treats like a choice never made.
  const clear = (what: string, key: 'selectedModel' | 'selectedAgent') =>
    attempt(`clear ${what}`, undefined, async () => void (await change({ [key]: undefined })));

  const load = (what: string, key: 'selectedModel' | 'selectedAgent') =>
    attempt(`load ${what}`, null, async () => {
      const { [key]: choice } = await store.get('userPreferences');
      if (!choice) return null;
      if (Date.now() <= choice.expiresAt) {
        return 'modelId' in choice ? choice.modelId : choice.agentId;
      }
      // Expired choices are removed on reading. If that fails, `clear` only reports it, and the
      // result is still null.
      await clear(what, key);
      return null;
    });

  const clearSelectedAgent = () => clear('selected agent', 'selectedAgent');
  return {
    saveSelectedModel: (modelId) =>
      save('selected model', { selectedModel: { modelId, expiresAt: expiresAt() } }),
    loadSelectedModel: () => load('selected model', 'selectedModel'),
    clearSelectedModel: () => clear('selected model', 'selectedModel'),
    // An empty agent id means that no agent is selected, so the stored choice is cleared instead
    // of saving an empty one.
    saveSelectedAgent: (agentId) =>
      agentId
        ? save('selected agent', { selectedAgent: { agentId, expiresAt: expiresAt() } })
        : clearSelectedAgent(),
    loadSelectedAgent: () => load('selected agent', 'selectedAgent'),
    clearSelectedAgent,
    saveIsWebSearchEnabled: (isEnabled) =>
      save('web search enabled', { enableWebSearch: isEnabled }),
    loadIsWebSearchEnabled: () =>
      attempt('load web search enabled', true, async () => {
        // Web search counts as on until the user has switched it off, and also when the store
        // can't be read.
        const { enableWebSearch = true } = await store.get('userPreferences');
        return enableWebSearch;
      }),
  };
}

async function attempt<Value>(
  what: string,
  fallback: Value,
  run: () => Promise<Value>,
): Promise<Value> {
  try {
    // Without this `await`, a rejection would pass by the `catch` and reach the caller.
    return await run();
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), `Failed to ${what} preference`);
    return fallback;
  }
}
