/** Hundreds of classes, told by what their names have in common. */
export type AtomClasses = {
  /** What stands before and after the number in a name. */
  before: string;
  after: string;
  /** By property. One value after the other has the next number. */
  values: Record<string, string[]>;
  /** Of wider windows and of states. Their classes come later, see `atom-conditions.css.ts`. */
  conditions: string[];
  /** Later shorthands win over earlier ones. */
  shorthands: Readonly<Record<string, readonly string[]>>;
};

type AtomsFunction<Props> = ((props: Props) => string) & { properties: Set<string> };

type AtomValue = string | number | Readonly<Record<string, string | number>> | null | undefined;

/** Makes the function that turns style properties into classes. An unknown name or value throws. */
export function createAtoms<Props extends object>({
  before,
  after,
  values,
  conditions,
  shorthands,
}: AtomClasses): AtomsFunction<Props> {
  const properties = new Map<string, { first: number; names: string[] }>();
  let next = 0;
  for (const [property, names] of Object.entries(values)) {
    properties.set(property, { first: next, names });
    next += names.length;
  }

  const nameClass = (property: string, value: string | number, condition?: string): string => {
    const { first, names } = properties.get(property) ?? unknown(property);
    const index = names.indexOf(String(value));
    if (index < 0) unknown(`${property}: ${value}`);
    const name = before + (first + index).toString(36) + after;
    if (!condition || unconditional.has(condition)) return name;
    if (!conditions.includes(condition)) unknown(`${property} ${condition}`);
    loadConditions();
    return `${name}-${condition}`;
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

const unconditional = new Set(['xsmall', 'default']);
let areConditionsLoaded = false;

function loadConditions(): void {
  if (areConditionsLoaded) return;
  areConditionsLoaded = true;
  import('./atom-conditions.css.ts').catch(() => {
    areConditionsLoaded = false;
  });
}

function unknown(what: string): never {
  throw new Error(`No class stands for the style ${what}`);
}
