type CamelCase<Name> = Name extends `${infer Head}_${infer Rest}`
  ? `${Head}${Capitalize<CamelCase<Rest>>}`
  : Name;

export type CamelCased<Value> = Value extends readonly (infer Item)[]
  ? CamelCased<Item>[]
  : Value extends object
    ? { [Name in keyof Value as CamelCase<Name> & PropertyKey]: CamelCased<Value[Name]> }
    : Value;

/** A record of the cloud with its field names, and those of all records in it, as they are here. */
export function camelCased<Value>(value: Value): CamelCased<Value>;
export function camelCased(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(camelCased);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [
      name.replace(/_([a-z0-9])/g, (_, first: string) => first.toUpperCase()),
      camelCased(field),
    ]),
  );
}
