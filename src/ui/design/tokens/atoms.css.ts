import { style } from '@vanilla-extract/css';
import { addFunctionSerializer } from '@vanilla-extract/css/functionSerializer';
import {
  atomProperties,
  entriesOf,
  type plainProperties,
  type shorthands,
  type stateProperties,
  type stateSelectors,
  type ValueOf,
  type widthProperties,
} from './atom-properties.ts';
import { type AtomClasses, createAtoms } from './create-atoms.ts';
import type { WidthCondition } from './responsive-value.ts';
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

/** For the style modules that hold further rules of them. */
export const atomClasses = createClasses();

/**
 * Style properties to the classes of the style sheet. `atoms.properties` tells which names they
 * are. An unknown name or value throws.
 */
export const atoms = createAtoms<Atoms>(atomClasses);

addFunctionSerializer(atoms, {
  importPath: '#ui/design/tokens/create-atoms.ts',
  importName: 'createAtoms',
  args: [atomClasses],
});

/** One class for each value, numbered one after the other, so that pages can make the names themselves. */
function createClasses(): AtomClasses {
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
