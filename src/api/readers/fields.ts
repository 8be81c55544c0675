import { isRecord } from '#mesh/is-record.ts';
import type { Tagged } from '../records/tagged.ts';

/**
 * Gives a value of an answer if it is what it has to be. Undefined for null, which some servers send for
 * what is missing, and for anything else.
 */
export type Reader<Value> = (value: unknown) => Value | undefined;

export const text: Reader<string> = (value) => (typeof value === 'string' ? value : undefined);
export const number: Reader<number> = (value) => (typeof value === 'number' ? value : undefined);
export const flag: Reader<boolean> = (value) => (typeof value === 'boolean' ? value : undefined);
export const record: Reader<Record<string, unknown>> = (value) =>
  isRecord(value) && !Array.isArray(value) ? value : undefined;

/** Takes every value that is there. */
export const something: Reader<NonNullable<unknown>> = (value) => value ?? undefined;

export function tagged<Tag extends string>(value: unknown) {
  return isTagged<Tag>(value) ? value : undefined;
}

/** Any tag counts: servers are newer than clients. */
function isTagged<Tag extends string>(
  value: unknown,
): value is Tagged<Tag> & Record<string, unknown> {
  return typeof record(value)?.['.tag'] === 'string';
}

/** Reads a list without the items that can't be read. */
export function listOf<Item>(readItem: Reader<Item>): Reader<Item[]> {
  return (value) =>
    Array.isArray(value) ? value.map(readItem).filter((item) => item !== undefined) : undefined;
}

/** Reads a record whose names may be any, without the values that can't be read. */
export function valuesOf<Value>(readValue: Reader<Value>): Reader<Record<string, Value>> {
  return (value) => {
    const fields = record(value);
    if (!fields) return undefined;
    const entries = Object.entries(fields).flatMap(([name, field]) => {
      const read = readValue(field);
      return read === undefined ? [] : [[name, read] as const];
    });
    return Object.fromEntries(entries);
  };
}

/** Reads a record without the fields that can't be read. Fields that aren't named here stay. */
export function recordOf<Fields extends object>(
  readers: {
    readonly [Name in keyof Fields]-?: Reader<NonNullable<Fields[Name]>>;
  },
): Reader<Fields> {
  // What is left of the fields has been read as their types say.
  return (value) => readFields(readers, value) as Fields | undefined;
}

/** Reads a case of a union like `recordOf`. It is nothing without its tag. */
export function caseOf<Fields extends Tagged>(
  readers: {
    readonly [Name in Exclude<keyof Fields, '.tag'>]-?: Reader<NonNullable<Fields[Name]>>;
  },
): Reader<Fields> {
  return (value) =>
    tagged(value) ? (readFields(readers, value) as Fields | undefined) : undefined;
}

/**
 * For what an answer is about. Left out, it would look as if there was none: the user's stacks would seem
 * to be gone. So the call fails, and what was known before stays.
 */
export function needed<Value>(read: Reader<Value>): Reader<Value> {
  return (value) => {
    const result = read(value);
    if (result === undefined && value != null) throw new TypeError('The answer has another form');
    return result;
  };
}

function readFields(readers: Readonly<Record<string, Reader<unknown>>>, value: unknown) {
  const fields = record(value);
  if (!fields) return undefined;
  const rest = { ...fields };
  for (const [name, read] of Object.entries(readers)) {
    const result = read(fields[name]);
    if (result !== undefined) rest[name] = result;
    else if (name in rest) delete rest[name];
  }
  return rest;
}
