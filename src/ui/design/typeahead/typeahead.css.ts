/*
 * Styles a popup of results that scrolls inside a clipped, rounded frame. Sections and the buttons
 * below them line up in one flex column, because the list between them and that column generates
 * no box of its own. Rows take their size and state from a recipe, while a separate class marks a
 * row that does not hold focus. Colours, spacing and type come from the design tokens.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';
import { choiceWithoutColors, edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius, Spacing, Type, Utilities } = designTokens;

export const root = style({ position: 'relative' });

export const panelInPlace = style({ outline: 'none' });

/**
 * The shared edge styles are spread first, so a key repeated below wins over them. Hidden overflow
 * clips the scrolling content to the rounded corners.
 */
export const container = style({
  ...edgeWithoutColors,
  minWidth: 160,
  overflow: 'hidden',
  backgroundColor: Color['Background Raised'],
  color: Color['Text Base'],
  borderRadius: Radius.Large,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  // The list keeps its place, where its height is measured before there is anything to see.
  selectors: { '&[data-visible="false"]': { visibility: 'hidden' } },
});

/**
 * Sets no height itself, so it scrolls only when something else limits it. Containment stops the
 * page from scrolling along once the list reaches its end.
 */
export const canvas = style({
  overflowY: 'auto',
  overscrollBehavior: 'contain',
});

/** Sections, each with its button below: the two stand apart in the document. */
export const results = style({
  display: 'flex',
  flexDirection: 'column',
  selectors: { '&[hidden]': { display: 'none' } },
});

/** Leaves the order of what it holds to `results`. */
export const list = style({ display: 'contents' });

/**
 * The line is drawn only between directly adjacent sections, so the first has none above it.
 */
export const section = style({
  padding: Spacing['4'],
  selectors: { '& + &': { borderTop: `1px solid ${Color['Border Subtle']}` } },
});

export const title = style({ padding: `${Spacing['6']} ${Spacing['8']} ${Spacing['4']}` });

/**
 * No variant has a default, so one that is left out adds no class. `disabled` comes after
 * `interactive`, so its cursor wins when both are true. With the outline removed, the `:focus`
 * background is what shows focus here.
 */
export const row = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['8'],
    listStyle: 'none',
    outline: 'none',
    borderRadius: Radius.Small,
    color: 'inherit',
    fontFamily: Type.Family.Text,
    textDecoration: 'none',
  },
  variants: {
    size: {
      medium: {
        minHeight: 32,
        padding: `${Spacing['4']} ${Spacing['8']}`,
        fontSize: Type.Size['Text Small'],
        lineHeight: Type.Lineheight['Text Small'],
      },
      large: {
        minHeight: 44,
        padding: `${Spacing['6']} ${Spacing['8']}`,
        fontSize: Type.Size['Text Medium'],
        lineHeight: Type.Lineheight['Text Medium'],
      },
    },
    interactive: {
      true: {
        cursor: 'pointer',
        ':hover': { backgroundColor: Color['Opacity Surface'] },
        ':focus': { backgroundColor: Color['Opacity Surface - State 1'] },
      },
      false: {},
    },
    disabled: {
      true: { cursor: 'default', color: Color['Disabled On Surface'] },
      false: {},
    },
  },
});

/**
 * Has the same background as a focused interactive row, so a marked row looks the same without
 * focus.
 */
export const highlightedRow = style({
  ...choiceWithoutColors,
  backgroundColor: Color['Opacity Surface - State 1'],
});

/**
 * A flex item does not shrink below its content by default; the zero minimum lets long titles be
 * cut off.
 */
export const rowContent = style({ flex: 1, minWidth: 0 });

/**
 * The ellipsis needs all three: text kept on one line, overflow hidden, and the marker itself.
 */
const oneLine = { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' } as const;

export const rowTitle = style(oneLine);

export const rowSubtitle = style({
  ...oneLine,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Text XSmall'],
});

export const rowAccessory = style({
  display: 'inline-flex',
  alignItems: 'center',
  flexShrink: 0,
  color: Color['Text Subtle'],
});

/** Read aloud, not seen. */
export const accessibleText = style({
  position: 'absolute',
  width: 1,
  height: 1,
  margin: '0 -1px -1px 0',
  overflow: 'hidden',
  clipPath: 'inset(50%)',
  whiteSpace: 'nowrap',
});

export const prompt = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: Spacing['8'],
  padding: Spacing['24'],
  color: Color['Text Subtle'],
  textAlign: 'center',
});

/**
 * Aligned to the start so that the column does not stretch the button to full width.
 */
export const showMore = style({
  alignSelf: 'flex-start',
  margin: `-2px ${Spacing['8']} ${Spacing['6']}`,
  ':focus': insetFocusRing,
});
