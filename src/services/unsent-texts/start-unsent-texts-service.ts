import { record, text } from '#api/readers/fields.ts';
import { provide } from '#mesh/services.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { UnsentTextsService } from './contract.ts';

export function startUnsentTextsService(store: KvNamespace): Readonly<UnsentTextsService> {
  registerLogoutCallback('unsent-texts', () => store.clear());
  return provide(
    'unsent-texts',
    {
      async readText(fieldId) {
        const stored = record(await store.get(fieldId));
        return { written: text(stored?.written) ?? '', sent: text(stored?.sent) ?? '' };
      },
      keepText: (fieldId, { written, sent }) =>
        written || sent ? store.set(fieldId, { written, sent }) : store.delete(fieldId),
    },
    { dependencies: [] },
  );
}
