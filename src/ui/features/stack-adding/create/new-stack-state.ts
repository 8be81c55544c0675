import { t } from '#i18n/i18n.ts';
import { isRecord } from '#mesh/is-record.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';

/** What the page of new stacks is opened with when it has a stack to make. */
export interface NewStackState {
  name: string;
  description?: string;
  colorIndex: number;
  items: readonly (NewStackLink & { '.tag': 'shortcut' })[];
  creationType: string;
}

/** A stack with these links, named after what the user was looking for. */
export function newStackState(links: readonly NewStackLink[], searchTerm: string): NewStackState {
  return {
    name: searchTerm.trim() || links[0]?.metadata_title || t('new_stack'),
    colorIndex: 0,
    items: links.map((link) => ({ '.tag': 'shortcut', ...link })),
    creationType: 'manual',
  };
}

export function isNewStackState(state: unknown): state is NewStackState {
  return isRecord(state) && typeof state.name === 'string' && Array.isArray(state.items);
}
