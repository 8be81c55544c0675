import { isRecord } from '#mesh/is-record.ts';

/** How a parameter of an action is shown, by the numbers of the schema. */
export const displayKind = {
  unspecified: 0,
  plain_text: 1,
  multiline_text: 2,
  markdown: 3,
  html: 4,
  date_time: 5,
  date: 6,
  list: 7,
  object: 8,
  email: 9,
  url: 10,
  reference: 11,
  id: 12,
  unknown: 13,
} as const;

const prefix = 'confirm_prompt_display_kind_';

/** From a number, a name or a record with the name as its tag. Unknown names are shown as plain text. */
export function toConfirmPromptDisplayKind(kind: unknown): number {
  if (typeof kind === 'number') return kind;
  const given = isRecord(kind) ? kind['.tag'] : kind;
  if (typeof given !== 'string') return displayKind.unspecified;
  const name = given.toLowerCase().replace(prefix, '');
  return name in displayKind ? displayKind[name as keyof typeof displayKind] : 0;
}
