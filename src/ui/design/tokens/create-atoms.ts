import { atomProperties, entriesOf, shorthands, stateSelectors } from './atom-properties.ts';
import { widthConditions } from './responsive-value.ts';
import { isUsual } from './usual-atoms.ts';

/** What the names of all classes have before and after their number. */
export type AtomClasses = { before: string; after: string };

type AtomsFunction<Props> = ((props: Props) => string) & { properties: Set<string> };

type AtomValue = string | number | Readonly<Record<string, string | number>> | null | undefined;

/** Makes the function that turns style properties into classes. An unknown name or value throws. */
export function createAtoms<Props extends object>(classes: AtomClasses): AtomsFunction<Props> {
  const nameClass = (property: string, value: string | number, condition?: string): string => {
    const name = nameAtom(classes, property, value);
    if (!condition || unconditional.has(condition)) {
      if (!isUsual(property, String(value))) loadFurtherAtoms();
      return name;
    }
    if (!conditions.has(condition)) unknown(`${property} ${condition}`);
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
    properties: new Set([...Object.keys(shorthands), ...Object.keys(atomProperties)]),
  });
}

/** The class of one value, which the style sheets may not have yet. */
export function nameAtom(
  { before, after }: AtomClasses,
  property: string,
  value: string | number,
): string {
  const { first, names } = numbers.get(property) ?? unknown(property);
  const index = names.indexOf(String(value));
  if (index < 0) unknown(`${property}: ${value}`);
  return before + (first + index).toString(36) + after;
}

/** By property, the number of its first value. One value after the other has the next number. */
const numbers = new Map<string, { first: number; names: string[] }>();
let next = 0;
for (const [property, values] of Object.entries(atomProperties)) {
  const names = entriesOf(values).map(([name]) => name);
  numbers.set(property, { first: next, names });
  next += names.length;
}

const unconditional = new Set(['xsmall', 'default']);
const conditions = new Set<string>([...widthConditions, ...Object.keys(stateSelectors)]);

const loadFurtherAtoms = loadOnce(() => import('./further-atoms.css.ts'));
const loadConditions = loadOnce(() => import('./atom-conditions.css.ts'));

/** Tries again with the next element when it fails. */
function loadOnce(load: () => Promise<unknown>): () => void {
  let isLoaded = false;
  return () => {
    if (isLoaded) return;
    isLoaded = true;
    load().catch(() => {
      isLoaded = false;
    });
  };
}

function unknown(what: string): never {
  throw new Error(`No class stands for the style ${what}`);
}
