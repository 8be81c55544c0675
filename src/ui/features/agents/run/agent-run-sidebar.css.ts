/*
 * Lays out the panel beside a run's messages, and turns it into a strip above them in windows
 * under 800px. Both the panel and the section around it change at that width, so the two rules
 * belong together. vanilla-extract emits media rules after the plain ones, so narrow values win
 * even where they are written first.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** Below this the agent stands above the messages. */
const narrow = '(width < 800px)';

/**
 * With `border-box`, the 292px include 40px of padding and the 1px border, leaving 251px for
 * content. The second `:has` case hides the panel when its sole child is an element without
 * content, such as an `actions` box with no buttons.
 */
export const sidebar = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 292,
  padding: '24px 20px',
  overflowY: 'auto',
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
  // Who may only run an agent that knows no sources finds nothing here before the first run.
  selectors: { '&:empty, &:has(> :only-child:empty)': { display: 'none' } },
  '@media': {
    [narrow]: {
      order: -1,
      width: 'auto',
      maxHeight: '45%',
      padding: '12px 20px',
      borderInlineStart: 0,
      borderBottom: `1px solid ${Color['Border Subtle']}`,
    },
  },
});

// `order: -1` on the panel puts it first, but it stands above the messages only if the section's
// flex direction is a column.
globalStyle(`section:has(> ${sidebar})`, { '@media': { [narrow]: { flexDirection: 'column' } } });

/** In a narrow window there is only room for the name beside the sign. */
export const identity = style({
  marginBottom: 14,
  '@media': {
    [narrow]: {
      display: 'grid',
      gridTemplateColumns: 'auto 1fr',
      gridTemplateRows: 'auto auto',
      columnGap: 12,
      alignItems: 'center',
      marginBottom: 8,
    },
  },
});

export const sign = style({ '@media': { [narrow]: { gridRow: '1 / 3' } } });

export const title = style({
  margin: '12px 0 0',
  '@media': { [narrow]: { margin: 0 } },
  color: Color['Text Base'],
  fontSize: Type.Size['Text Large'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Large'],
  overflowWrap: 'anywhere',
});

export const creator = style({
  '@media': { [narrow]: { margin: 0 } },
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  margin: '4px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Hidden in narrow windows, where the grid has just two rows, for title and creator.
 */
export const description = style({
  '@media': { [narrow]: { display: 'none' } },
  margin: '10px 0 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
});

export const actions = style({ display: 'flex', flexWrap: 'wrap', gap: 4 });
