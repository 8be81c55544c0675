import { style } from '@vanilla-extract/css';
import { atomProperties, entriesOf } from './atom-properties.ts';
import { isUsual } from './usual-atoms.ts';

/** What the names of all classes have before and after their number. */
export const atomClasses = createClasses();

/** One class for each value, numbered one after the other, so that pages can make the names themselves. */
function createClasses() {
  const names = Object.entries(atomProperties).flatMap(([property, values]) =>
    entriesOf(values).map(([name, value]) =>
      style(isUsual(property, name) ? { [property]: value } : {}),
    ),
  );
  const [, before = '', after = ''] = /^(.+)0(_.+)$/.exec(names[0] ?? '') ?? [];
  const isInOrder = names.every((name, index) => name === before + index.toString(36) + after);
  if (!isInOrder) throw new Error('The classes of the atoms are not numbered one after the other');
  return { before, after };
}
