import { addFunctionSerializer } from '@vanilla-extract/css/functionSerializer';
import {
  type createSprinkles,
  defineProperties,
  type SprinklesProperties,
} from '@vanilla-extract/sprinkles';
import { colorTokens } from './color-tokens.ts';
import { type AtomClasses, createAtoms } from './create-atoms.ts';
import { designTokens, spacingVars } from './design-tokens.ts';
import { breakpoints } from './responsive-value.ts';

const { Type, Radius, Utilities } = designTokens;

const spacingOrAuto = { ...spacingVars, auto: 'auto' };

const flexSwitch = { 0: 0, 1: 1 };

const solidBorder = { Solid: `1px solid ${colorTokens['Border Base']}` };

const heightOffsets = {
  '100%': '100%',
  '100vh': '100vh',
  '100dvh': '100dvh',
  '100svh': '100svh',
  '100lvh': '100lvh',
};

const widthOffsets = {
  '100%': '100%',
  '100vw': '100vw',
  '100dvw': '100dvw',
  '100svw': '100svw',
  '100lvw': '100lvw',
};

const contentLengths = {
  '0': 0,
  auto: 'auto',
  // The name that every Chromium knows.
  stretch: '-webkit-fill-available',
  'min-content': 'min-content',
  'max-content': 'max-content',
  'fit-content': 'fit-content',
};

const heights = { ...heightOffsets, ...contentLengths };
const widths = { ...widthOffsets, ...contentLengths };

const responsive = defineProperties({
  conditions: {
    xsmall: {},
    small: { '@media': from('small') },
    medium: { '@media': from('medium') },
    large: { '@media': from('large') },
    xlarge: { '@media': from('xlarge') },
  },
  defaultCondition: 'xsmall',
  properties: {
    paddingTop: spacingVars,
    paddingBottom: spacingVars,
    paddingLeft: spacingVars,
    paddingRight: spacingVars,
    columnGap: spacingVars,
    rowGap: spacingVars,
    marginTop: spacingOrAuto,
    marginBottom: spacingOrAuto,
    marginLeft: spacingOrAuto,
    marginRight: spacingOrAuto,
    height: heights,
    minHeight: heights,
    maxHeight: heights,
    width: widths,
    minWidth: widths,
    maxWidth: widths,
    display: ['none', 'block', 'inline', 'inline-block', 'inline-flex', 'flex', 'table'],
    alignItems: ['flex-start', 'center', 'flex-end', 'stretch', 'baseline'],
    justifyContent: ['flex-start', 'center', 'flex-end', 'space-between', 'space-evenly'],
    flexDirection: ['row', 'row-reverse', 'column', 'column-reverse'],
    flexWrap: ['wrap', 'nowrap', 'wrap-reverse'],
    flexGrow: flexSwitch,
    flexShrink: flexSwitch,
    flexBasis: {
      0: 0,
      '1px': '1px',
      auto: 'auto',
      'max-content': 'max-content',
      'min-content': 'min-content',
      content: 'content',
      'fit-content': 'fit-content',
    },
    top: { 0: 0, ...heightOffsets },
    bottom: { 0: 0, ...heightOffsets },
    left: { 0: 0, ...widthOffsets },
    right: { 0: 0, ...widthOffsets },
    textAlign: ['left', 'center', 'right'],
  },
  shorthands: {
    padding: ['paddingTop', 'paddingBottom', 'paddingLeft', 'paddingRight'],
    paddingX: ['paddingLeft', 'paddingRight'],
    paddingY: ['paddingTop', 'paddingBottom'],
    margin: ['marginTop', 'marginBottom', 'marginLeft', 'marginRight'],
    marginX: ['marginLeft', 'marginRight'],
    marginY: ['marginTop', 'marginBottom'],
  },
});

const fixed = defineProperties({
  properties: {
    position: ['relative', 'absolute', 'fixed', 'static', 'sticky'],
    overflow: ['hidden', 'scroll', 'visible', 'auto'],
    overflowX: ['hidden', 'scroll', 'visible', 'auto'],
    overflowY: ['hidden', 'scroll', 'visible', 'auto'],
    borderRadius: Radius,
    borderTopLeftRadius: Radius,
    borderTopRightRadius: Radius,
    borderBottomLeftRadius: Radius,
    borderBottomRightRadius: Radius,
    borderTop: solidBorder,
    borderRight: solidBorder,
    borderBottom: solidBorder,
    borderLeft: solidBorder,
    borderStyle: { Solid: 'solid' },
    borderWidth: { '0': 0, '1': '1px', '2': '2px' },
    boxShadow: { Raised: Utilities.Boxshadow.Raised },
    outline: ['none'],
    outlineWidth: { '0': 0 },
    placeItems: ['center'],
    fontFamily: Type.Family,
    fontWeight: Type.Weight,
    fontSize: Type.Size,
    lineHeight: Type.Lineheight,
    letterSpacing: Type.Letterspacing,
    colorScheme: {
      Mode: 'var(--tvm-color-scheme)',
      light: 'light',
      dark: 'dark',
      normal: 'normal',
    },
    cursor: ['default', 'pointer'],
    wordBreak: ['break-all', 'break-word', 'inherit', 'keep-all'],
    whiteSpace: ['normal', 'nowrap'],
    textDecoration: ['none', 'underline'],
    opacity: { 0: 0, 1: 1 },
    pointerEvents: ['none', 'auto'],
    visibility: ['hidden', 'visible'],
    appearance: ['none'],
    userSelect: ['none'],
    listStyleType: ['none'],
  },
});

const interactive = defineProperties({
  // Each further part weighs more, so the later state of this list wins whatever the two values are.
  conditions: {
    default: {},
    hover: { selector: '&:hover' },
    active: { selector: '&[class]:active' },
    focusVisible: { selector: '&[class][class]:focus-visible' },
    focus: { selector: '&[class][class][class]:focus' },
    focusWithin: { selector: '&[class][class][class][class]:focus-within' },
  },
  defaultCondition: 'default',
  properties: {
    color: colorTokens,
    backgroundColor: { ...colorTokens, transparent: 'transparent' },
    borderColor: colorTokens,
  },
});

const sprinkles: [typeof responsive, typeof fixed, typeof interactive] = [
  responsive,
  fixed,
  interactive,
];
const classes = collectClasses(sprinkles);

export type Atoms = Parameters<ReturnType<typeof createSprinkles<typeof sprinkles>>>[0];

/**
 * Style properties to the classes of the style sheet. `atoms.properties` tells which names they
 * are. An unknown name or value throws.
 */
export const atoms = createAtoms<Atoms>(classes);

// Pages make the names of the classes themselves: written out they are 250 KB of script.
addFunctionSerializer(atoms, {
  importPath: '#ui/design/tokens/create-atoms.ts',
  importName: 'createAtoms',
  args: [classes],
});

function collectClasses(all: readonly SprinklesProperties[]): AtomClasses {
  const names: (string | undefined)[] = [];
  const shorthands: AtomClasses['shorthands'] = {};
  const groups = all.map(({ styles }) => {
    const group: AtomClasses['groups'][number] = { conditions: [], values: {} };
    for (const [name, property] of Object.entries(styles)) {
      if ('mappings' in property) {
        shorthands[name] = [...property.mappings];
        continue;
      }
      group.values[name] = Object.keys(property.values);
      for (const value of Object.values(property.values)) {
        const byCondition: Record<string, string | undefined> =
          'conditions' in value ? value.conditions : { '': value.defaultClass };
        group.conditions = Object.keys(byCondition);
        names.push(...Object.values(byCondition));
      }
    }
    return group;
  });
  const [, before = '', after = ''] = /^(.+)0(_.+)$/.exec(names[0] ?? '') ?? [];
  const isInOrder = names.every((name, index) => name === before + index.toString(36) + after);
  if (!isInOrder) throw new Error('The classes of the atoms are not numbered one after the other');
  return { before, after, groups, shorthands };
}

function from(condition: keyof typeof breakpoints) {
  return `(min-width: ${breakpoints[condition]}px)`;
}
