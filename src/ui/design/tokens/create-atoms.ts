/** One rule after the other has the next number, in the order of these lists. */
export type AtomGroup = {
  /** Each value has a class for each of them; plain values mean the first. */
  conditions: string[];
  /** By property. */
  values: Record<string, string[]>;
};

/** Thousands of classes, told by what their names have in common. */
export type AtomClasses = {
  /** What stands before and after the number in a name. */
  before: string;
  after: string;
  groups: AtomGroup[];
  /** Later ones win over earlier ones. */
  shorthands: Record<string, string[]>;
};

type AtomsFunction<Props> = ((props: Props) => string) & { properties: Set<string> };

type AtomValue = string | number | Readonly<Record<string, string | number>> | null | undefined;

/** Makes the function that turns style properties into classes. An unknown name or value throws. */
export function createAtoms<Props extends object>({
  before,
  after,
  groups,
  shorthands,
}: AtomClasses): AtomsFunction<Props> {
  const properties = new Map<string, { first: number; values: string[]; conditions: string[] }>();
  let next = 0;
  for (const { conditions, values: byName } of groups) {
    for (const [name, values] of Object.entries(byName)) {
      properties.set(name, { first: next, values, conditions });
      next += values.length * conditions.length;
    }
  }

  const nameClass = (name: string, value: string | number, condition?: string): string => {
    const { first, values, conditions } = properties.get(name) ?? unknown(name);
    const row = values.indexOf(String(value));
    const column = condition === undefined ? 0 : conditions.indexOf(condition);
    if (row < 0 || column < 0) unknown(`${name}: ${value} ${condition ?? ''}`);
    return before + (first + row * conditions.length + column).toString(36) + after;
  };

  const atoms = (props: Props) => {
    const found = new Map<string, AtomValue>();
    const given = new Map<string, AtomValue>(
      Object.entries(props).filter(([, value]) => value !== undefined && value !== null),
    );
    for (const [shorthand, names] of Object.entries(shorthands)) {
      if (given.has(shorthand)) for (const name of names) found.set(name, given.get(shorthand));
      given.delete(shorthand);
    }
    for (const [name, value] of given) found.set(name, value);
    return [...found]
      .flatMap(([name, value]) =>
        typeof value === 'object'
          ? Object.entries(value ?? {})
              .filter(([, part]) => part !== undefined && part !== null)
              .map(([condition, part]) => nameClass(name, part, condition))
          : nameClass(name, value ?? '', undefined),
      )
      .join(' ');
  };
  return Object.assign(atoms, {
    properties: new Set([...Object.keys(shorthands), ...properties.keys()]),
  });
}

function unknown(what: string): never {
  throw new Error(`No class stands for the style ${what}`);
}
