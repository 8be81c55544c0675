/*
 * Styles the checklist, its rows and panels, and the overlay that covers them at the end. State
 * arrives through attributes: data-phase folds the whole, data-is-open opens a panel, and
 * data-is-completed and aria-expanded change a row. Transitions are declared only where the user
 * hasn't asked for reduced motion, so code must not count on one ending. The component does listen
 * for the one on max-height, and a change of that property's name has to be made there too.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/** The height is more than all steps take, so that it can fold from there. */
export const checklist = style({
  position: 'relative',
  maxHeight: 1000,
  overflow: 'hidden',
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  selectors: {
    '&[data-phase="folding"], &[data-phase="gone"]': { maxHeight: 0 },
  },
  '@media': {
    '(prefers-reduced-motion: no-preference)': { transition: 'max-height 300ms ease-in' },
  },
});

export const card = style({ padding: 8 });

export const header = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  padding: '8px 8px 12px',
});

/**
 * Spread into the title of the card and used whole for that of the overlay, so that the two look
 * alike.
 */
const titleText = {
  margin: 0,
  fontSize: Type.Size['Title Small'],
  lineHeight: Type.Lineheight['Title Small'],
  fontWeight: Type.Weight.Strong,
};

export const title = style({ ...titleText, flex: 1 });

export const progress = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  padding: '0 8px',
  borderRadius: Radius.Circular,
  background: Color['Opacity Surface'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: '24px',
  whiteSpace: 'nowrap',
});

export const steps = style({ margin: 0, padding: 0, listStyle: 'none' });

export const step = style({ borderTop: `1px solid ${Color['Border Subtle']}` });

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  width: '100%',
  minHeight: 44,
  padding: '4px 8px',
  borderRadius: Radius.Medium,
  color: Color['Text Subtle'],
  textAlign: 'start',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * The border counts towards the 18 pixels, and a long title can't squeeze the circle.
 */
export const circle = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 18,
  height: 18,
  border: `1.5px solid ${Color['Border Bold']}`,
  borderRadius: Radius.Circular,
  selectors: {
    '&[data-is-completed="true"]': {
      borderColor: Color['Success Base'],
      background: Color['Success Base'],
      color: Color['Background Base'],
    },
  },
});

/**
 * The title must be a direct child of the element with aria-expanded to become strong. Both
 * selectors weigh the same, so the later one wins: a completed step keeps its base weight even
 * when open. Swapping them would change that.
 */
export const stepTitle = style({
  ...nameText,
  flex: 1,
  color: Color['Text Base'],
  fontWeight: Type.Weight.Base,
  selectors: {
    '[aria-expanded="true"] > &': { fontWeight: Type.Weight.Strong },
    '&[data-is-completed="true"]': {
      color: Color['Text Subtle'],
      fontWeight: Type.Weight.Base,
      textDecoration: 'line-through',
    },
  },
});

/**
 * A transition can't run to an automatic height, but it can run between 0fr and 1fr. The panel
 * thus opens to the height of its content without measuring it.
 */
export const panel = style({
  display: 'grid',
  gridTemplateRows: '0fr',
  selectors: { '&[data-is-open="true"]': { gridTemplateRows: '1fr' } },
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      transition: 'grid-template-rows 180ms ease-out',
    },
  },
});

/**
 * With an automatic minimum height the row would stay as tall as its content at 0fr; without
 * clipping, the content would show below a closed row.
 */
export const panelClip = style({ minHeight: 0, overflow: 'hidden' });

/**
 * The padding is in here because on the clipped element it would keep a closed panel from reaching
 * zero height. The 38 pixels put the text under the step's title: 8 of padding, 18 of circle and
 * 12 of gap in the row.
 */
export const panelContent = style({
  display: 'flex',
  gap: 24,
  padding: '4px 8px 16px 38px',
  '@media': { '(width < 700px)': { flexDirection: 'column', gap: 16, paddingInlineStart: 8 } },
});

/**
 * Without a minimum width of 0, a long word could keep this column from shrinking beside the
 * picture.
 */
export const explanation = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-start',
  flex: 1,
  gap: 16,
  minWidth: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * The basis runs along the main axis: 320 is a width beside the text, but below 700 pixels the
 * content becomes a column and the basis is a height. Both media queries must therefore change at
 * the same width.
 */
export const picture = style({
  flex: '0 0 320px',
  height: 128,
  overflow: 'hidden',
  borderRadius: Radius.Large,
  '@media': { '(width < 700px)': { flexBasis: 128 } },
});

/**
 * Placed against the checklist, which is position: relative. Its opaque background covers the list
 * together with the inset border, so it inherits the shadow to draw that border again.
 */
export const success = style({
  position: 'absolute',
  inset: 0,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  background: Color['Background Base'],
  borderRadius: 'inherit',
  boxShadow: 'inherit',
});

export const successTitle = style(titleText);
export const popper = style({ fontSize: 40, lineHeight: '48px' });
export const subtitle = style({ color: Color['Text Subtle'], fontSize: Type.Size['Text Small'] });
