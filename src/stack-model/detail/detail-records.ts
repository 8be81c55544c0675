import type { StackSection } from '#api/records/stack.ts';
import { sortStackItems } from '../sort-items.ts';
import type { DetailItem, StackDetail } from './detail-entry.ts';
import { withChangedSections } from './section-list.ts';

/** The stack's own data as a record of its detail. */
export const stackDataRecord = 'stack_data';
/** What the stack has for this user alone. */
export const userDataRecord = 'user_data';
export const sectionRecord = ({ id }: StackSection) => `section/${id}`;

/** Gets each record by what names it: an item by its id. Gives back the same object to leave it. */
export type ChangeRecord = <Value extends object>(id: string, record: Value) => Value;

/** Changes whatever a user can edit in a detail: items, sections, and the stack's two records. */
export function withRecords(detail: StackDetail, change: ChangeRecord): StackDetail {
  const edited = withItems(detail, (item) => change(item.api_file_id ?? '', item));
  const { stack } = edited;
  if (!stack) return edited;
  const data = stack.stack_data ?? {};
  const userData = stack.user_data ?? {};
  const { stack_data = data } = withChangedSections(
    { stack_data: change(stackDataRecord, data) },
    (section) => change(sectionRecord(section), section),
  );
  const user_data = change(userDataRecord, userData);
  if (stack_data === data && user_data === userData) return edited;
  // Where there was no record before an edit, there is none after its undo.
  const { stack_data: _data, user_data: _userData, ...rest } = stack;
  const filled = {
    ...(hasFields(stack_data) && { stack_data }),
    ...(hasFields(user_data) && { user_data }),
  };
  return { ...edited, stack: { ...rest, ...filled } };
}

const hasFields = (record: object) => Object.keys(record).length > 0;

/** Changes items, and sorts them where one has another place from now on. */
export function withItems(
  detail: StackDetail,
  change: (item: DetailItem) => DetailItem,
): StackDetail {
  const items = detail.items.map(change);
  if (items.every((item, index) => item === detail.items[index])) return detail;
  const isMoved = items.some(({ sort_key }, index) => sort_key !== detail.items[index]?.sort_key);
  return { ...detail, items: isMoved ? sortStackItems(items) : items };
}
