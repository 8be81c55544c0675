import type { FileChange } from '#api/cowork-protocol/items.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';

/** What happens to a file, in a word. */
export const changeLabels: Readonly<Record<FileChange['kind']['type'], PlainMessageKey>> = {
  add: 'cowork_approval_detail_add',
  delete: 'cowork_approval_detail_remove',
  update: 'cowork_approval_detail_modify',
};
