import type { StackDataUpdate } from '#api/records/stack.ts';
import { textOfLink } from '#stack-model/stack-edits.ts';
import type { KeptEdit } from './unsent-edits.ts';

/** All that the user has written in an edit, for when the cloud doesn't take it. "" for other changes. */
export function textOfEdit(edit: KeptEdit): string {
  const { updates = [], items = [], section, creation, links = [] } = edit;
  const texts = [
    ...updates.map(textOfUpdate),
    ...items.flatMap(({ custom_name, description }) => [custom_name, description?.content]),
    section?.title,
    section?.description,
    creation?.name,
    creation?.description,
    ...links.filter(({ isGone }) => !isGone).map(textOfLink),
  ];
  return texts.filter(Boolean).join('\n');
}

function textOfUpdate({ field }: StackDataUpdate): string | undefined {
  const isText = field['.tag'] === 'name_update' || field['.tag'] === 'description_update';
  const text = isText && field[field['.tag']];
  return typeof text === 'string' ? text : undefined;
}
