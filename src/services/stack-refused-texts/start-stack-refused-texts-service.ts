import { concatMap, Subject, startWith } from 'rxjs';
import { text as readText } from '#api/readers/fields.ts';
import { provide } from '#mesh/services.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { StackRefusedTextsService } from './contract.ts';

/** @param store each text has a key of its own there. */
export function startStackRefusedTextsService(
  store: KvNamespace,
): Readonly<StackRefusedTextsService> {
  const changes = new Subject<void>();
  const getAll = async () =>
    Object.entries((await store.getAll()) ?? {})
      .map(([id, text]) => ({ id, text: readText(text) ?? '' }))
      .toSorted((one, other) => (one.id < other.id ? -1 : 1));
  registerLogoutCallback('stack-refused-texts', async () => {
    await store.clear();
    changes.next();
  });
  return provide(
    'stack-refused-texts',
    {
      async noteRefusedText(text) {
        if (!text.trim()) return;
        // In the order in which they were refused.
        await store.set(`${Date.now()}-${crypto.randomUUID()}`, text);
        changes.next();
      },
      observeRefusedTexts: () => changes.pipe(startWith(undefined), concatMap(getAll)),
      async dismissRefusedText(id) {
        await store.delete(id);
        changes.next();
      },
    },
    { dependencies: [] },
  );
}
