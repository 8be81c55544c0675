import { deepEqual } from 'fast-equals';

type Fields = Readonly<Record<string, unknown>>;

interface PendingField {
  /** What the cloud has, as far as we know. */
  base: unknown;
  /** Another value has come since the edit began: nobody can tell which one is newer. */
  isContested: boolean;
  /** What the user wants, in the order of the edits. The last one shows. */
  values: { owner: symbol; value: unknown }[];
}

export interface PendingFieldEdit {
  /** The cloud has taken it. False when somebody else has changed the same: then it has to be asked. */
  confirm(): boolean;
  /** The cloud hasn't taken the edit. Gives what puts back into a record what it held before, where it still shows this edit. */
  undo(): <Value extends object>(id: string, record: Value) => Value;
}

/**
 * Single fields that the user has changed and that are on their way to the cloud. Whatever arrives
 * meanwhile, they are laid over it; an edit that fails takes back nothing but itself.
 */
export class PendingFields {
  /** Fields by the id of their record, then by their names. */
  readonly #records = new Map<string, Map<string, PendingField>>();

  get isEmpty(): boolean {
    return this.#records.size === 0;
  }

  has(id: string): boolean {
    return this.#records.has(id);
  }

  clear(): void {
    this.#records.clear();
  }

  /** Lay them over the records afterwards, with `applyTo`. */
  begin(changes: readonly { id: string; record: object; fields: Fields }[]): PendingFieldEdit {
    const owner = Symbol('edit');
    for (const { id, record, fields } of changes) {
      const pending = this.#records.get(id) ?? new Map<string, PendingField>();
      if (Object.keys(fields).length > 0) this.#records.set(id, pending);
      for (const [name, value] of Object.entries(fields)) {
        const base = read(record, name);
        const field = pending.get(name) ?? { base, isContested: false, values: [] };
        field.values.push({ owner, value });
        pending.set(name, field);
      }
    }
    return {
      confirm: () => {
        const released = changes.flatMap(({ id }) => this.#release(id, owner));
        for (const [, field, value] of released) field.base = value;
        return !released.some(([, field]) => field.isContested);
      },
      undo: () => {
        // Also of records that aren't there now: they may come back.
        const released = new Map(changes.map(({ id }) => [id, this.#release(id, owner)]));
        return (id, record) => {
          let restored = record;
          for (const [name, field, value] of released.get(id) ?? []) {
            if (!deepEqual(read(record, name), value)) continue;
            const last = field.values.at(-1);
            restored = withField(restored, name, last ? last.value : field.base);
          }
          return restored;
        };
      },
    };
  }

  /** Gives back the same object when there is nothing to change. */
  applyTo<Value extends object>(id: string, record: Value): Value {
    let changed = record;
    for (const [name, field] of this.#records.get(id) ?? []) {
      const value = read(record, name);
      if (!field.values.some((pending) => deepEqual(pending.value, value))) {
        field.isContested ||= !deepEqual(value, field.base);
        field.base = value;
      }
      const shown = field.values.at(-1)?.value;
      if (!deepEqual(value, shown)) changed = withField(changed, name, shown);
    }
    return changed;
  }

  #release(id: string, owner: symbol): [name: string, field: PendingField, value: unknown][] {
    const pending = this.#records.get(id);
    const released: [string, PendingField, unknown][] = [];
    for (const [name, field] of pending ?? []) {
      const own = field.values.find((value) => value.owner === owner);
      if (!own) continue;
      released.push([name, field, own.value]);
      field.values = field.values.filter((value) => value !== own);
      if (field.values.length === 0) pending?.delete(name);
    }
    if (pending?.size === 0) this.#records.delete(id);
    return released;
  }
}

function read(record: object, name: string): unknown {
  return (record as Fields)[name];
}

/** The record with the field, or without it when it has no value. */
function withField<Value extends object>(record: Value, name: string, value: unknown): Value {
  if (value !== undefined) return { ...record, [name]: value };
  const { [name]: _, ...rest } = record as Fields;
  return rest as Value;
}
