import { record, text } from '#api/readers/fields.ts';
import { provide } from '#mesh/services.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { UnsentText, UnsentTextsService } from './contract.ts';

export function startUnsentTextsService(store: KvNamespace): Readonly<UnsentTextsService> {
  const read = (value: unknown): UnsentText => {
    const { written, sent, begunWith } = record(value) ?? {};
    return { written: text(written) ?? '', sent: text(sent) ?? '', begunWith: text(begunWith) };
  };
  registerLogoutCallback('unsent-texts', () => store.clear());
  return provide(
    'unsent-texts',
    {
      readText: async (fieldId) => read(await store.get(fieldId)),
      async findTexts(beginning) {
        const all = Object.entries((await store.getAll()) ?? {});
        return all
          .filter(([fieldId]) => fieldId.startsWith(beginning))
          .map(([fieldId, value]) => ({ fieldId, ...read(value) }));
      },
      keepText: (fieldId, unsent) =>
        unsent.written || unsent.sent ? store.set(fieldId, unsent) : store.delete(fieldId),
    },
    { dependencies: [] },
  );
}
