import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { ComposeService, DraftVersion } from './contract.ts';

/** Earlier states of drafts, by the chat or the session that they belong to. They go with their chat. */
export function createDraftVersions(
  namespace: KvNamespace,
): Pick<ComposeService, 'loadDraftVersions' | 'saveDraftVersions'> {
  followStream(() => get('conversation').conversationsDeletedObservable()).subscribe(
    ({ conversationIds }) => {
      for (const id of conversationIds) void namespace.delete(id);
    },
  );
  return {
    async loadDraftVersions(draftId) {
      const stored = await namespace.get(draftId);
      return (Array.isArray(stored) ? stored : []) as DraftVersion[];
    },
    saveDraftVersions: (draftId, versions) =>
      versions.length > 0 ? namespace.set(draftId, versions) : namespace.delete(draftId),
  };
}
