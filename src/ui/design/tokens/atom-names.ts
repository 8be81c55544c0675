import { atomClasses } from './atom-classes.css.ts';
import { atomProperties, entriesOf } from './atom-properties.ts';

/** The class of one value, whose rule may not be there yet. Throws when there is none. */
export function nameAtom(property: string, value: string | number): string {
  const { first, names } = numbers.get(property) ?? unknown(property);
  const index = names.indexOf(String(value));
  if (index < 0) unknown(`${property}: ${value}`);
  return atomClasses.before + (first + index).toString(36) + atomClasses.after;
}

export function unknown(what: string): never {
  throw new Error(`No class stands for the style ${what}`);
}

/** By property, the number of its first value. One value after the other has the next number. */
const numbers = new Map<string, { first: number; names: string[] }>();
let next = 0;
for (const [property, values] of Object.entries(atomProperties)) {
  const names = entriesOf(values).map(([name]) => name);
  numbers.set(property, { first: next, names });
  next += names.length;
}
