import { type Reader, record } from '../readers/fields.ts';

/** Reads one field, whatever arrived: there is always something to show. */
export type FieldReader<Value> = (value: unknown) => Value;

export type FieldReaders<Fields> = { readonly [Name in keyof Fields]-?: FieldReader<Fields[Name]> };

/** A record that has all its fields, even if the agent left some out or sent something else. */
export function wholeRecord<Fields extends object>(
  readers: FieldReaders<Fields>,
): FieldReader<Fields> {
  const names = Object.keys(readers) as (keyof Fields & string)[];
  return (value) => {
    const fields = record(value) ?? {};
    // Each name has been read as its type says.
    return Object.fromEntries(names.map((name) => [name, readers[name](fields[name])])) as Fields;
  };
}

export function or<Value, Other>(read: Reader<Value>, other: Other): FieldReader<Value | Other> {
  return (value) => read(value) ?? other;
}

export function list<Item>(read: Reader<Item>): FieldReader<Item[]> {
  return (value) =>
    Array.isArray(value) ? value.map(read).filter((item) => item !== undefined) : [];
}

/** The first one stands for what this build doesn't know. */
export function oneOf<Value extends string>(...values: readonly [Value, ...Value[]]) {
  return (value: unknown): Value => values.find((known) => known === value) ?? values[0];
}
