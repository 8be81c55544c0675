import { isRecord } from './is-record.ts';
import { isSerializable } from './serializable.ts';

/**
 * Errors between processes: they cross as plain records and come back as errors of the same class,
 * with the message, data and stack that they were thrown with.
 */

/** What a failed stream sends. Values that were thrown without being errors cross as they are. */
export interface WrappedError {
  serialized: boolean;
  value: unknown;
}

export interface SerializedError {
  name: string;
  message?: string;
  stack?: string;
  code?: unknown;
  cause?: unknown;
  [field: string]: unknown;
}

/**
 * A class that errors can be rebuilt with. Bundles shorten class names, so a class that callers in
 * other processes test for declares its name as a static `id`.
 */
export interface ErrorClass {
  readonly prototype: Error;
  readonly name: string;
  readonly id?: string;
}

const errorClasses = new Map<string, ErrorClass>();

/** Lets errors of this class arrive as such. Both processes have to register it. */
export function registerErrorClass(errorClass: ErrorClass): void {
  errorClasses.set(getIdOrName(errorClass), errorClass);
}

export function lookupErrorClass(id: string): ErrorClass {
  return errorClasses.get(id) ?? Error;
}

export function getIdOrName(errorClass: ErrorClass): string {
  return errorClass.id || errorClass.name || 'UNKNOWN_ERROR';
}

for (const builtIn of [TypeError, RangeError, ReferenceError, SyntaxError, URIError, EvalError]) {
  registerErrorClass(builtIn);
}

export function wrap(thrown: unknown): WrappedError {
  return thrown instanceof Error
    ? { serialized: true, value: serialize(thrown) }
    : { serialized: false, value: thrown };
}

export function unwrap({ serialized, value }: WrappedError): unknown {
  return serialized && isSerializedError(value) ? deserialize(value) : value;
}

/** A record of the error that every port can carry, with as much of its data as that allows. */
export function serialize(error: Error): SerializedError {
  const name = getIdOrName(error.constructor);
  try {
    const record = toRecord(error, []);
    return isSerializable(record) ? record : { ...JSON.parse(JSON.stringify(record)), name };
  } catch {
    const { message, stack } = error;
    return { name, message: message || 'Unknown error', ...(stack && { stack }) };
  }
}

export function deserialize(record: SerializedError): Error {
  const error = new Error(record.message);
  Object.setPrototypeOf(error, lookupErrorClass(record.name).prototype);
  for (const [field, value] of Object.entries(record)) {
    // Defined, not assigned: the names come from outside, and "__proto__" is one.
    Object.defineProperty(error, field, {
      value: field === 'cause' ? rebuildCause(value) : value,
      enumerable: !standardFields.has(field),
      configurable: true,
      writable: true,
    });
  }
  return error;
}

function rebuildCause(cause: unknown): unknown {
  return isSerializedError(cause) && 'stack' in cause ? deserialize(cause) : cause;
}

/** What every error may have; the rest is data of its class. */
const standardFields = new Set(['name', 'message', 'stack', 'cause']);

function isSerializedError(value: unknown): value is SerializedError {
  return isRecord(value) && typeof value.name === 'string';
}

/** `enclosing` holds the objects around the error, so that a way back to one of them ends. */
function toRecord(error: Error, enclosing: readonly object[]): SerializedError {
  const within = [...enclosing, error];
  const name = getIdOrName(error.constructor);
  // An error that says how it wants to be shown may have left out the rest for a reason.
  if ('toJSON' in error && typeof error.toJSON === 'function') {
    return { ...copyFields(Object(error.toJSON()), within), name };
  }
  const record: SerializedError = { ...copyFields(error, within), name };
  for (const field of ['message', 'stack', 'code', 'cause'] as const) {
    const value: unknown = Reflect.get(error, field);
    if (value != null) Object.assign(record, { [field]: copy(value, within) });
  }
  return record;
}

function copyFields(source: object, within: readonly object[]): Record<string, unknown> {
  const data = Object.entries(source).filter(([, value]) => typeof value !== 'function');
  return Object.fromEntries(data.map(([field, value]) => [field, copy(value, within)]));
}

function copy(value: unknown, enclosing: readonly object[]): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (enclosing.includes(value)) return '[Circular]';
  if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) return '[object Buffer]';
  if ('pipe' in value && typeof value.pipe === 'function') return '[object Stream]';
  if (value instanceof Error) return toRecord(value, enclosing);
  const within = [...enclosing, value];
  if (Array.isArray(value)) return value.map((item) => copy(item, within));
  // Dates, maps and the like have no fields, and ports copy them as they are.
  const isPlain = Object.prototype.toString.call(value) === '[object Object]';
  return isPlain ? copyFields(value, within) : value;
}
