/*
 * Lists the style properties that have atomic classes, with the values each may take. Three
 * tables, for properties that vary with the window's width, with nothing, or with the element's
 * state, are joined into one. `atom-classes.css.ts` creates a class for each value in that order,
 * and `atom-names.ts` counts through the same order to find a class again. The order is therefore
 * part of the result: a value added in the middle shifts the number of each class after it.
 */
import { colorTokens } from './color-tokens.ts';
import { designTokens, spacingVars } from './design-tokens.ts';

const { Type, Radius, Utilities } = designTokens;

/**
 * Margins may be "auto" but paddings and gaps may not, so those use the plain spacing table.
 */
const spacingOrAuto = { ...spacingVars, auto: 'auto' };

const flexSwitch = { 0: 0, 1: 1 };

/**
 * Sets width, style and colour of one side at once. The colour is a token, so the border follows
 * the mode.
 */
const solidBorder = { Solid: `1px solid ${colorTokens['Border Base']}` };

/**
 * Kept apart from the widths because `top` and `bottom` take these as well, while `left` and
 * `right` take the others.
 */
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

/**
 * Object keys that are whole numbers come first when listed, wherever they were written, so "0"
 * leads here although it is spread in last. Creating and counting the classes both go through
 * `entriesOf`, so they agree on this.
 */
const heights = { ...heightOffsets, ...contentLengths };
const widths = { ...widthOffsets, ...contentLengths };

/** Properties whose value may depend on the window's width. */
export const widthProperties = {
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
} as const;

/**
 * Broad properties stand before narrow ones, since the rules weigh the same and the later one
 * wins: `overflow` before `overflowX`, `borderRadius` before its corners, `outline` before
 * `outlineWidth`. The border sides come before `borderStyle` and `borderWidth`, and before
 * `borderColor` in the next table, so an element can have a solid side and still change its width
 * or colour. Moving an entry can change how such an element looks.
 */
export const plainProperties = {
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
} as const;

/** Properties whose value may depend on what the user does with the element. */
export const stateProperties = {
  color: colorTokens,
  backgroundColor: { ...colorTokens, transparent: 'transparent' },
  borderColor: colorTokens,
} as const;

/**
 * Keeps the exact keys and values for the types below, whereas `atomProperties` is the same object
 * under a looser type for loops. A property named in two tables would keep its first place but
 * take the later values.
 */
const allProperties = { ...widthProperties, ...plainProperties, ...stateProperties };

/** By property, the names of its values. */
export type AtomValues = {
  /**
   * For `textAlign` this gives "left", "center" or "right"; for `boxShadow` it gives the key
   * "Raised", not the shadow itself.
   */
  [Name in keyof typeof allProperties]: ValueOf<(typeof allProperties)[Name]>;
};

/** Names that are their rules as well, or names to rules. */
type ValueTable = readonly string[] | Readonly<Record<string, string | number>>;

/** In the order of their rules: of two for the same corner or side, the later one wins. */
export const atomProperties: Readonly<Record<string, ValueTable>> = allProperties;

/**
 * A list gives the union of its members, an object the union of its keys.
 */
export type ValueOf<Values> = Values extends readonly (infer Value)[] ? Value : keyof Values;

/**
 * Brings both kinds of table to one form: "row" in a list becomes the pair "row" and "row", while
 * `Solid` in an object is paired with its border rule. Names come out as text even where the key
 * was the number 0, which is why `nameAtom` turns the value it looks for into text.
 */
export function entriesOf(values: ValueTable): [name: string, rule: string | number][] {
  return isList(values) ? values.map((value) => [value, value]) : Object.entries(values);
}

/**
 * `Array.isArray` alone does not narrow a readonly array out of the union, so the type is stated
 * here.
 */
function isList(values: ValueTable): values is readonly string[] {
  return Array.isArray(values);
}

/** Later shorthands win over earlier ones. */
export const shorthands = {
  padding: ['paddingTop', 'paddingBottom', 'paddingLeft', 'paddingRight'],
  paddingX: ['paddingLeft', 'paddingRight'],
  paddingY: ['paddingTop', 'paddingBottom'],
  margin: ['marginTop', 'marginBottom', 'marginLeft', 'marginRight'],
  marginX: ['marginLeft', 'marginRight'],
  marginY: ['marginTop', 'marginBottom'],
} as const;

/** Each further part weighs more, so the later state of this list wins whatever the two values are. */
export const stateSelectors = {
  hover: ':hover',
  active: '[class]:active',
  focusVisible: '[class][class]:focus-visible',
  focus: '[class][class][class]:focus',
  focusWithin: '[class][class][class][class]:focus-within',
} as const;
