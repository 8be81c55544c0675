import { concatMap, Subject, startWith } from 'rxjs';
import { text as readText, record } from '#api/readers/fields.ts';
import { getp, provide } from '#mesh/services.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { LeftWork } from '#services/logout/left-work.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import type { StackRefusedTextsService } from './contract.ts';

/** @param store each text has a key of its own there. */
export function startStackRefusedTextsService(
  store: KvNamespace,
  leftWork: LeftWork,
): Readonly<StackRefusedTextsService> {
  const changes = new Subject<void>();
  const getAll = async () =>
    Object.entries((await store.getAll()) ?? {})
      .map(([id, text]) => ({ id, text: readText(text) ?? '' }))
      .toSorted((one, other) => (one.id < other.id ? -1 : 1));
  const leave = leftWork.register('stack-refused-texts', {
    getUnsent: getAll,
    async takeBack(values) {
      for (const value of values) {
        const { id, text } = record(value) ?? {};
        if (typeof id === 'string') await store.set(id, text);
      }
      changes.next();
    },
  });
  registerLogoutCallback('stack-refused-texts', async (reason) => {
    await leave(reason);
    await store.clear();
    changes.next();
  });
  const notes = new SerialQueue();
  const noteRefusedText = (text: string) =>
    notes.add(async () => {
      // A field that goes with its stack may have sent what it holds: the refusal of that comes as well.
      const isKnown = (await getAll()).some((one) => one.text === text);
      if (!text.trim() || isKnown) return;
      // In the order in which they were refused.
      await store.set(`${Date.now()}-${crypto.randomUUID()}`, text);
      changes.next();
    });
  // Both the list of stacks and the page find that a stack has gone.
  const rescues = new SerialQueue();
  return provide(
    'stack-refused-texts',
    {
      noteRefusedText,
      keepUnsentTexts: (shareId) =>
        rescues.add(async () => {
          const texts = getp('unsent-texts');
          for (const { fieldId, written, sent } of await texts.findTexts(stackFieldId(shareId))) {
            await noteRefusedText(written);
            // Whoever sends it hears of the refusal.
            await texts.keepText(fieldId, { written: '', sent });
          }
        }),
      observeRefusedTexts: () => changes.pipe(startWith(undefined), concatMap(getAll)),
      async dismissRefusedText(id) {
        await store.delete(id);
        changes.next();
      },
      sendUnsent: async () => (await getAll()).length,
    },
    { dependencies: ['unsent-texts'] },
  );
}
