import { serialize } from '#mesh/errors.ts';

/**
 * What a log may show of an object: errors with their data, which a plain copy would lose, and no
 * secrets.
 */
export function loggable(value: unknown): unknown {
  return copy(value, []);
}

/** Names of fields with secrets, in small letters and without separators. */
const secretNames =
  /^(authorization|cookie|setcookie|password|codeverifier|.*(token|secret|apikey))$/;

/** `enclosing` holds the objects around the value, so that a way back to one of them ends. */
function copy(value: unknown, enclosing: readonly unknown[]): unknown {
  if (value instanceof Error) return copy(serialize(value), enclosing);
  const isList = Array.isArray(value);
  if (!isList && !isPlainObject(value)) return value;
  if (enclosing.includes(value)) return '[Circular]';
  const within = [...enclosing, value];
  if (isList) return value.map((item) => copy(item, within));
  // Told by its fields: from another process it comes without its class.
  const isRefusal = typeof value.status === 'number' && isPlainObject(value.error);
  const fields = Object.entries(value).map(([name, field]) => [
    name,
    isSecret(name, field)
      ? '[hidden]'
      : copy(isRefusal && name === 'error' ? tagsOf(field) : field, within),
  ]);
  return Object.fromEntries(fields);
}

/** What the cloud answers when it refuses may repeat what was sent: only the names of errors stay. */
function tagsOf(answer: unknown): unknown {
  if (!isPlainObject(answer)) return undefined;
  const fields = Object.entries(answer).flatMap(([name, field]) => {
    const isTag = name === '.tag' && typeof field === 'string' && /^\w+$/.test(field);
    const kept = isTag ? field : tagsOf(field);
    return kept === undefined ? [] : [[name, kept]];
  });
  return fields.length > 0 ? Object.fromEntries(fields) : undefined;
}

function isSecret(name: string, field: unknown): boolean {
  const canHold = typeof field === 'string' || Array.isArray(field);
  return canHold && secretNames.test(name.replace(/[-_]/g, '').toLowerCase());
}

function isPlainObject(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}
