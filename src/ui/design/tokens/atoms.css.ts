import { style } from '@vanilla-extract/css';
import { addFunctionSerializer } from '@vanilla-extract/css/functionSerializer';
import {
  plainProperties,
  shorthands,
  stateProperties,
  stateSelectors,
  widthProperties,
} from './atom-properties.ts';
import { type AtomClasses, createAtoms } from './create-atoms.ts';
import { type WidthCondition, widthConditions } from './responsive-value.ts';

type ValueOf<Values> = Values extends readonly (infer Value)[] ? Value : keyof Values;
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

const classes = createClasses({ ...widthProperties, ...plainProperties, ...stateProperties });

/**
 * Style properties to the classes of the style sheet. `atoms.properties` tells which names they
 * are. An unknown name or value throws.
 */
export const atoms = createAtoms<Atoms>(classes);

// Pages make the names of the classes themselves: written out they are 50 KB of script.
addFunctionSerializer(atoms, {
  importPath: '#ui/design/tokens/create-atoms.ts',
  importName: 'createAtoms',
  args: [classes],
});

type Values = readonly string[] | Readonly<Record<string, string | number>>;

/** One class for each value, numbered one after the other. */
function createClasses(properties: Readonly<Record<string, Values>>): AtomClasses {
  const names: string[] = [];
  const values: AtomClasses['values'] = {};
  for (const [property, given] of Object.entries(properties)) {
    const entries = isList(given) ? given.map((value) => [value, value]) : Object.entries(given);
    values[property] = entries.map(([name]) => String(name));
    names.push(...entries.map(([, value]) => style({ [property]: value })));
  }
  const [, before = '', after = ''] = /^(.+)0(_.+)$/.exec(names[0] ?? '') ?? [];
  const isInOrder = names.every((name, index) => name === before + index.toString(36) + after);
  if (!isInOrder) throw new Error('The classes of the atoms are not numbered one after the other');
  const conditions = [...widthConditions.slice(1), ...Object.keys(stateSelectors)];
  return { before, after, values, conditions, shorthands };
}

function isList(values: Values): values is readonly string[] {
  return Array.isArray(values);
}
