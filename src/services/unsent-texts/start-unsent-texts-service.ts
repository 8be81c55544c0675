/*
 * Stores unsent texts by field id and keeps them in step with ids that change, chats that are
 * deleted and logouts. Writes, single reads and deletions go through one queue, so each sees what
 * the earlier ones have done. Field ids are translated to their present form before the store is
 * asked.
 */
import { record, text } from '#api/readers/fields.ts';
import { get, provide } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { UnsentText, UnsentTextsService } from './contract.ts';

const log = tagged('unsent-texts');

export function startUnsentTextsService(store: KvNamespace): Readonly<UnsentTextsService> {
  // Whatever is stored, this gives a whole record: parts that are missing or aren't text become
  // empty, or undefined for `begunWith`.
  const read = (value: unknown): UnsentText => {
    const { written, sent, begunWith } = record(value) ?? {};
    return { written: text(written) ?? '', sent: text(sent) ?? '', begunWith: text(begunWith) };
  };
  // Former ids to present ones. They are held in memory and start empty with the service.
  const newIds = new Map<string, string>();
  // Whole parts between spaces are replaced: with `ours` now `made`, "stack ours section-title"
  // becomes "stack made section-title".
  const presentId = (fieldId: string) =>
    newIds.size === 0
      ? fieldId
      : fieldId
          .split(' ')
          .map((part) => newIds.get(part) ?? part)
          .join(' ');
  // A text may not be deleted while it gets another id.
  const changes = new SerialQueue();
  registerLogoutCallback('unsent-texts', () => changes.add(() => store.clear()));
  /** Also what was chosen for a chat, and which copy of a shared one it was. */
  const forgetChats = async (ids: readonly string[]) => {
    for (const [fieldId, value] of Object.entries((await store.getAll()) ?? {})) {
      const { written } = read(value);
      // The id of a chat may be part of the field's id or be the written text itself.
      if (ids.some((id) => fieldId.includes(id) || written === id)) await store.delete(fieldId);
    }
  };
  followStream(() => get('conversation').conversationsDeletedObservable()).subscribe({
    next({ conversationIds, localIds = [] }) {
      changes
        .add(() => forgetChats([...conversationIds, ...localIds]))
        .catch((error: unknown) => log.errorRemoteNoPii('Texts of deleted chats stay', error));
    },
    error: (error: unknown) => log.errorRemoteNoPii('Chats are no longer followed', error),
  });
  return provide(
    'unsent-texts',
    {
      readText: async (fieldId) => read(await changes.add(() => store.get(presentId(fieldId)))),
      async findTexts(beginning) {
        const all = Object.entries((await store.getAll()) ?? {});
        return all
          .filter(([fieldId]) => fieldId.startsWith(beginning))
          .map(([fieldId, value]) => ({ fieldId, ...read(value) }));
      },
      keepText: (fieldId, unsent) =>
        changes.add(() => {
          // Looked up when its turn comes, so that an earlier `followIds` in the queue already
          // counts.
          const id = presentId(fieldId);
          // A `begunWith` alone doesn't keep a record.
          return unsent.written || unsent.sent ? store.set(id, unsent) : store.delete(id);
        }),
      followIds: (ids) =>
        changes.add(async () => {
          // All new ids must be known before the loop below, which translates by them.
          for (const [former, present] of Object.entries(ids)) newIds.set(former, present);
          for (const [fieldId, unsent] of Object.entries((await store.getAll()) ?? {})) {
            const id = presentId(fieldId);
            // Without this, a text whose id stays the same would be written and then deleted.
            if (id === fieldId) continue;
            // Written before the old one is deleted, so that a failure in between leaves two
            // copies and not none.
            await store.set(id, unsent);
            await store.delete(fieldId);
          }
        }),
    },
    { dependencies: [] },
  );
}
