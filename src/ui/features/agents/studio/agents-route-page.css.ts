/*
 * Styles the studio page: a centred column with title and subtitle, a button that looks like a
 * text field, and the bar that holds the tabs and the filter.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const page = style({ maxWidth: 1080, margin: '0 auto', padding: '36px 32px 48px' });

/**
 * Clears the heading's default margin, so the subtitle's own margin sets the distance between
 * them.
 */
export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontFamily: Type.Family.Title,
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Title Large'],
});

export const subtitle = style({
  margin: '2px 0 18px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

/**
 * It is a button, but the text cursor, the full width and the subtle colour make it look like an
 * empty field to write in.
 */
export const wish = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  width: '100%',
  height: 52,
  padding: '0 18px',
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.XXLarge,
  backgroundColor: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  cursor: 'text',
  selectors: { '&:focus-visible': focusRing },
});

export const sign = style({ color: Color['Selection Base'] });

/** The tabs, and what is chosen for the one that is shown. */
export const bar = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  marginTop: 16,
  boxShadow: `inset 0 -1px 0 ${Color['Border Subtle']}`,
});

/**
 * Takes the width that is left, which pushes the filter to the end of the bar. The zero minimum
 * lets the tabs shrink below the width of their content.
 */
export const tabs = style({ flex: 1, minWidth: 0 });
