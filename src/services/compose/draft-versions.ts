/*
 * Keeps the versions of each draft under its id in one namespace, and follows the deleted chats to
 * remove theirs as well.
 */
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { ComposeService, KeptDraftVersions } from './contract.ts';

const log = tagged('compose-service');

/** Earlier states of drafts, by the chat or the session that they belong to. They go with their chat. */
export function createDraftVersions(
  namespace: KvNamespace,
): Pick<ComposeService, 'loadDraftVersions' | 'saveDraftVersions'> {
  followStream(() => get('conversation').conversationsDeletedObservable()).subscribe(
    ({ conversationIds, localIds = [] }) => {
      // An id may be in both lists; the set deletes it once.
      for (const id of new Set([...conversationIds, ...localIds])) {
        // A failure is only logged, so the other ids and later deletions still get their turn.
        namespace.delete(id).catch((error: unknown) => {
          log.errorRemoteNoPii('Versions of a deleted draft are still there', error);
        });
      }
    },
  );
  return {
    async loadDraftVersions(draftId) {
      const stored = (await namespace.get(draftId)) as KeptDraftVersions | undefined;
      return Array.isArray(stored?.versions) ? stored : { versions: [] };
    },
    // Without versions, `passedId` alone is worth keeping; otherwise the entry goes, and loading
    // gives an empty list again.
    saveDraftVersions: (draftId, kept) =>
      kept.versions.length > 0 || kept.passedId
        ? namespace.set(draftId, kept)
        : namespace.delete(draftId),
  };
}
