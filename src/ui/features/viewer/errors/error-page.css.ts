/*
 * Centres a sign, a title, a message and a wrapping row of buttons in the space that a flex parent
 * leaves.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText, nameText } from '#ui/design/tokens/row-texts.ts';

/**
 * The page has a tabIndex of -1 and gets focus from scripts, not from the Tab key, so it shows no
 * outline.
 */
export const page = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  padding: 24,
  textAlign: 'center',
  outline: 'none',
});

export const sign = style({ color: designTokens.Color['Text Subtle'] });
export const title = style({ ...nameText, margin: '12px 0 4px' });
export const message = style({ ...detailText, maxWidth: 400, margin: 0 });

export const ways = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 8,
  justifyContent: 'center',
  marginTop: 20,
});
