/*
 * Styles for the answer card in its wide and narrow forms, for the questions beside it and for the
 * field to ask on. Colours, radii and type come from the design tokens, so they follow the theme.
 * Several fixed heights belong together, so that loading, filters and notices don't shift the
 * layout; change them as a group. The narrow card animates `max-height`, which has to be set on
 * the element for the transition to show.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * With `isBeside` the questions get a fixed column of 284px and the answer the rest. The 0 in
 * `minmax` lets the answer's column shrink below the width of its longest unbroken content, which
 * would otherwise push the card wider.
 */
export const card = recipe({
  base: {
    display: 'grid',
    marginBottom: 4,
    borderRadius: Radius.XLarge,
    background: Color['Background Subtle'],
    fontFamily: Type.Family.Text,
  },
  variants: {
    isBeside: { true: { gridTemplateColumns: 'minmax(0, 1fr) 284px' }, false: {} },
  },
});

/** As high as its content, which it follows slowly. */
export const narrowCard = style({
  boxSizing: 'content-box',
  overflow: 'hidden',
  marginBottom: 4,
  padding: 12,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.XLarge,
  fontFamily: Type.Family.Text,
  transition: 'max-height 750ms cubic-bezier(0.17, 0, 0.09, 1)',
});

export const narrowContent = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
  textWrap: 'pretty',
});

/**
 * A grid item is by default at least as wide as its content; `minWidth: 0` lets wide content such
 * as code or tables shrink or scroll instead.
 */
export const main = style({ minWidth: 0, padding: '12px 20px 12px 12px' });

/**
 * In a track of 284px this leaves 255px for the content: 284 less 16 and 12 of padding and 1 of
 * border.
 */
export const beside = style({
  display: 'flex',
  flexDirection: 'column',
  padding: '12px 12px 12px 16px',
  borderLeft: `1px solid ${Color['Border Subtle']}`,
});

/**
 * Takes 30px with its margin, 24 and 6. The filters are 24 high too, so they fit the row without
 * making it taller. `followUpHead` builds on this style, so it must be declared before that one.
 */
export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  height: 24,
  margin: '0 0 6px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

export const sign = style({ color: Color['Icon Accent'] });

export const quiet = style({ color: Color['Text Subtle'] });

/** Cuts off nothing of the focus rings beside it. */
export const text = style({
  position: 'relative',
  overflow: 'hidden',
  margin: '0 -8px',
  padding: '0 8px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
  textWrap: 'pretty',
});

/** The words of its button begin where the text does. */
export const fade = style({
  position: 'absolute',
  inset: 'auto 0 0',
  display: 'flex',
  alignItems: 'flex-end',
  padding: '0 3px 3px',
  height: 56,
  background: `linear-gradient(transparent, ${Color['Background Subtle']} 62%)`,
});

/** There from the first moment, so that nothing moves below the card. */
export const notice = style({
  minHeight: 16,
  margin: '8px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: '16px',
});

/**
 * Takes the height that is left in its column. The gap of 8 is what the heading's margin of -2
 * brings down to 6.
 */
export const followUps = style({ display: 'flex', flex: 1, flexDirection: 'column', gap: 8 });

/** The heading of the questions stands closer than they to each other. */
export const followUpHead = style([head, { marginBottom: -2 }]);

/**
 * The minimum of 36 includes the padding, so one line of text has 24px to itself. Longer questions
 * wrap and make it grow.
 */
export const followUp = style({
  minHeight: 36,
  boxSizing: 'border-box',
  padding: '6px 10px',
  borderRadius: Radius.Medium,
  background: Color['Opacity Surface'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
  textAlign: 'start',
  ':hover': { background: Color['Opacity Surface - State 1'] },
  ':focus-visible': focusRing,
});

/**
 * In a flex column the automatic top margin takes up the free space, which keeps the field at the
 * bottom however few questions stand above it. The button stays at the last line as the text
 * grows.
 */
export const ask = style({
  display: 'flex',
  alignItems: 'flex-end',
  marginTop: 'auto',
  padding: 3,
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.Medium,
  background: Color['Background Base'],
  ':focus-within': { borderColor: Color['Border Bold'] },
});

/** Where the answer would stand. */
export const nothing = style({ display: 'flex', flexDirection: 'column', margin: 0 });

export const headRow = style({ display: 'flex', justifyContent: 'space-between', gap: 12 });

/** On the line of the title, where they move nothing when they come. */
export const filters = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  height: 24,
  overflow: 'hidden',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  whiteSpace: 'nowrap',
});
