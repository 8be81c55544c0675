import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const panel = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 288,
  borderLeft: `1px solid ${designTokens.Color['Border Subtle']}`,
  overflow: 'hidden',
  containerType: 'inline-size',
  // With enlarged text, names would be cut to a few letters beside it.
  '@media': { '(max-width: 560px)': { display: 'none' } },
});

export const title = style({
  display: 'block',
  fontWeight: designTokens.Type.Weight.Strong,
  // Apart from the text below it.
  selectors: { ':not(:last-child) > &': { marginBottom: designTokens.Spacing['8'] } },
});

export const large = style({
  maxWidth: '100%',
  color: designTokens.Color['Text Base'],
  fontFamily: designTokens.Type.Family.Text,
  fontSize: designTokens.Type.Size['Title Large'],
  fontVariantNumeric: 'tabular-nums',
  overflowWrap: 'anywhere',
});
