import type { CoworkItem, CoworkSessionState, PlanStepReference } from './session-state.ts';

type Followed = Pick<CoworkSessionState, 'items' | 'planStepByItem'>;

/**
 * What makes one state of a session, or of a turn, out of the one before: small, however much the agent
 * has done. A stream of them begins with all that there is.
 */
export interface CoworkStateChange<State extends Followed> {
  fields: Partial<Omit<State, keyof Followed>>;
  /** Items are never taken away, and keep their places. */
  items: ItemChange[];
  planSteps: [itemId: string, step: PlanStepReference][];
}

type ItemChange =
  | { type: 'item'; item: CoworkItem }
  /** What the item says, or puts out, has only got longer. */
  | { type: 'longer'; id: string; text: string };

/** Values are compared by identity: whoever changes a record makes a new one. */
export function diffCoworkState<State extends Followed>(
  before: State | undefined,
  after: State,
): CoworkStateChange<State> {
  const { items, planStepByItem, ...fields } = after;
  const changed = Object.entries(fields).filter(
    ([name, value]) => !before || value !== Reflect.get(before, name),
  );
  return {
    // Picked from the fields of that type.
    fields: Object.fromEntries(changed) as CoworkStateChange<State>['fields'],
    items: changedEntries(before?.items, items).map(([id, item]) =>
      diffItem(before?.items.get(id), item),
    ),
    planSteps: changedEntries(before?.planStepByItem, planStepByItem),
  };
}

/** Undefined for the first change of a stream. What the change leaves as it was stays the same object. */
export function applyCoworkChange<State extends Followed>(
  before: State | undefined,
  { fields, items, planSteps }: CoworkStateChange<State>,
): State {
  const known = before?.items;
  const changed = items.flatMap((change): [string, CoworkItem][] => {
    const item =
      change.type === 'item' ? change.item : lengthen(known?.get(change.id), change.text);
    return item ? [[item.id, item]] : [];
  });
  // The first change brings all fields.
  return {
    ...before,
    ...fields,
    items: withEntries(known, changed),
    planStepByItem: withEntries(before?.planStepByItem, planSteps),
  } as State;
}

function withEntries<Value>(
  known: ReadonlyMap<string, Value> | undefined,
  changed: readonly [string, Value][],
): ReadonlyMap<string, Value> {
  if (known && changed.length === 0) return known;
  const all = new Map(known);
  for (const [id, value] of changed) all.set(id, value);
  return all;
}

function changedEntries<Value>(
  before: ReadonlyMap<string, Value> | undefined,
  after: ReadonlyMap<string, Value>,
): [string, Value][] {
  const changed: [string, Value][] = [];
  // Runs in each frame over all that the agent has ever done: a list of pairs would take longer to make.
  after.forEach((value, id) => {
    if (value !== before?.get(id)) changed.push([id, value]);
  });
  return changed;
}

function diffItem(before: CoworkItem | undefined, item: CoworkItem): ItemChange {
  const field = growingField(item);
  if (!field || !before || before.type !== item.type) return { type: 'item', item };
  const [old, text] = [textIn(before, field), textIn(item, field)];
  const isOnlyLonger =
    text.startsWith(old) &&
    Object.entries(item).every(
      ([name, value]) => name === field || value === Reflect.get(before, name),
    );
  return isOnlyLonger
    ? { type: 'longer', id: item.id, text: text.slice(old.length) }
    : { type: 'item', item };
}

function lengthen(item: CoworkItem | undefined, more: string): CoworkItem | undefined {
  const field = item && growingField(item);
  return field ? { ...item, [field]: textIn(item, field) + more } : item;
}

/** The long text of an item, which arrives piece by piece. */
function growingField(item: CoworkItem): string | undefined {
  switch (item.type) {
    case 'agentMessage':
    case 'plan':
      return 'text';
    case 'commandExecution':
      return 'aggregatedOutput';
    case 'fileChange':
      return 'streamingDiff';
    default:
      return undefined;
  }
}

function textIn(item: CoworkItem, field: string): string {
  return String(Reflect.get(item, field) ?? '');
}
