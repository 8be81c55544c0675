export function isDefined<Value>(value: Value): value is Exclude<Value, undefined> {
  return value !== undefined;
}

export function isNotNull<Value>(value: Value): value is Exclude<Value, null> {
  return value !== null;
}

/** Fails with the name of what is missing. */
export function requireValue<Value>(value: Value, name: string): NonNullable<Value> {
  if (value == null) throw new Error(`Missing ${name}`);
  return value;
}

/** Fails as well for "", an empty list and an object without fields. 0 and false are values. */
export function requireNonEmpty<Value>(value: Value, name: string): NonNullable<Value> {
  const isEmpty =
    value == null || value === '' || (typeof value === 'object' && Object.keys(value).length === 0);
  if (isEmpty) throw new Error(`Empty ${name}`);
  return value;
}
