import { deepEqual } from 'fast-equals';

/** The fields of a record that have another value than before. */
export function changedFields<Fields extends object>(before: Fields, now: Fields): Partial<Fields> {
  const changes = Object.entries(now).filter(
    ([name, value]) => !deepEqual(value, Reflect.get(before, name)),
  );
  return Object.fromEntries(changes) as Partial<Fields>;
}
