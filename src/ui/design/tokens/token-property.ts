/**
 * The custom property of a token, from its levels: `('Color', 'Opacity', 'Surface - State 1')`
 * gives `--tvm-color__opacity__surface--state-1`.
 */
export function tokenProperty(...levels: readonly string[]): string {
  const names = levels.map((level) =>
    level.toLowerCase().replaceAll(' - ', '--').replaceAll(' ', '-'),
  );
  return `--tvm-${names.join('__')}`;
}

/** The reference to a token's custom property, usable as a style value. */
export function tokenReference(...levels: readonly string[]): string {
  return `var(${tokenProperty(...levels)})`;
}

/** A record with one entry for each of the names. */
export function recordOf<Name extends string, Value>(
  names: readonly Name[],
  toValue: (name: Name) => Value,
): Record<Name, Value> {
  // Object.fromEntries forgets the names that went in.
  return Object.fromEntries(names.map((name) => [name, toValue(name)])) as Record<Name, Value>;
}
