/*
 * Turns a record of style properties into a string of class names and starts loading the style
 * sheets that some of them need. Shorthands are spread over the properties they stand for, then
 * each value, or each entry of a value by condition, becomes one class. The string is returned
 * without waiting for those sheets, so an element can carry a class before its rule has arrived.
 */
import { loadOnce } from '#runtime/load-once.ts';
import { nameAtom, unknown } from './atom-names.ts';
import {
  atomProperties,
  type plainProperties,
  shorthands,
  type stateProperties,
  stateSelectors,
  type ValueOf,
  type widthProperties,
} from './atom-properties.ts';
import { type WidthCondition, widthConditions } from './responsive-value.ts';
import { isUsual } from './usual-atoms.ts';

type WidthAtoms = {
  [Name in keyof typeof widthProperties]?:
    | ValueOf<(typeof widthProperties)[Name]>
    | { [Condition in WidthCondition]?: ValueOf<(typeof widthProperties)[Name]> | undefined }
    | undefined;
};
type PlainAtoms = {
  [Name in keyof typeof plainProperties]?: ValueOf<(typeof plainProperties)[Name]> | undefined;
};
type State = 'default' | keyof typeof stateSelectors;
type StateAtoms = {
  [Name in keyof typeof stateProperties]?:
    | keyof (typeof stateProperties)[Name]
    | { [Condition in State]?: keyof (typeof stateProperties)[Name] | undefined }
    | undefined;
};
type Shorthands = {
  [Name in keyof typeof shorthands]?: WidthAtoms[(typeof shorthands)[Name][number]];
};

export type Atoms = WidthAtoms & PlainAtoms & StateAtoms & Shorthands;

type Value = string | number;

/**
 * Style properties to the classes of the style sheet. `atoms.properties` tells which names they
 * are. An unknown name or value throws.
 */
export function atoms(props: Atoms): string {
  const found = new Map<string, Value | Readonly<Record<string, Value>>>();
  // Null and undefined are dropped before anything is merged, so an absent property can't undo
  // what a shorthand sets. Zero and the empty string stay.
  const given = new Map(Object.entries(props).filter(isGiven));
  for (const [shorthand, names] of Object.entries(shorthands)) {
    const value = given.get(shorthand);
    if (value !== undefined) for (const name of names) found.set(name, value);
    // What stays in `given` is taken for a property name below, so the shorthand has to go.
    given.delete(shorthand);
  }
  // Runs after the shorthands so that the single property wins. It replaces the whole value: a
  // plain one also discards the conditions that came with the shorthand.
  for (const [name, value] of given) found.set(name, value);
  return [...found]
    .flatMap(([name, value]) =>
      typeof value === 'object'
        ? Object.entries(value)
            .filter(isGiven)
            .map(([condition, part]) => nameClass(name, part, condition))
        : nameClass(name, value),
    )
    .join(' ');
}
atoms.properties = new Set([...Object.keys(shorthands), ...Object.keys(atomProperties)]);

function isGiven<Given>(entry: [string, Given | null | undefined]): entry is [string, Given] {
  return entry[1] !== undefined && entry[1] !== null;
}

function nameClass(property: string, value: Value, condition?: string): string {
  const name = nameAtom(property, value);
  if (!condition || unconditional.has(condition)) {
    if (!isUsual(property, String(value))) loadFurtherAtoms().catch(ignoreFailure);
    return name;
  }
  if (!conditions.has(condition)) unknown(`${property} ${condition}`);
  loadConditions().catch(ignoreFailure);
  return `${name}-${condition}`;
}

/**
 * `xsmall` begins at width 0 and `default` is no state, so both use the bare class name, while
 * `medium` appends "-medium".
 */
const unconditional = new Set(['xsmall', 'default']);
const conditions = new Set<string>([...widthConditions, ...Object.keys(stateSelectors)]);

const loadFurtherAtoms = loadOnce(() => import('./further-atoms.css.ts'));
const loadConditions = loadOnce(() => import('./atom-conditions.css.ts'));

/** The next element tries again. */
function ignoreFailure(): void {}
