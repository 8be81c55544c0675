import { ValueType } from '#schemas/persistent-store.ts';
import type { PersistentStoreValue } from './contract.ts';

/** A value as the store keeps it: as text, with the type that it is read with again. */
export function encodeValue(
  key: string,
  value: unknown,
  valueType: ValueType = typeOf(value),
): PersistentStoreValue {
  const isPlainText = typeof value === 'string' && valueType !== ValueType.JSON;
  return { key, value: isPlainText ? value : toJsonText(value), valueType };
}

export function decodeValue({ value, valueType }: PersistentStoreValue): unknown {
  switch (valueType) {
    case ValueType.JSON:
      return JSON.parse(value);
    case ValueType.BOOLEAN:
      return value === 'true';
    case ValueType.NUMBER:
      return Number(value);
    default:
      return value;
  }
}

/** Fails for what has no JSON, such as undefined, since nothing could read it again. */
export function toJsonText(value: unknown): string {
  const text: string | undefined = JSON.stringify(value);
  if (text === undefined)
    throw new TypeError(`The store can't keep a value of type ${typeof value}`);
  return text;
}

function typeOf(value: unknown): ValueType {
  switch (typeof value) {
    case 'string':
      return ValueType.STRING;
    case 'boolean':
      return ValueType.BOOLEAN;
    case 'number':
      // Others have no text that reads as a number everywhere.
      return Number.isFinite(value) ? ValueType.NUMBER : ValueType.JSON;
    default:
      return ValueType.JSON;
  }
}
