/*
 * Lays out the stack of notices above the page as a column and styles its links and the feature
 * ring pill.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const banners = style({ display: 'flex', flexDirection: 'column' });

export const link = style({ color: 'inherit', textDecoration: 'underline' });

/**
 * Wraps onto further lines in a narrow window. Only the border's colour changes with data-tone,
 * which the pill's component sets.
 */
export const pill = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  alignSelf: 'center',
  gap: 8,
  margin: '8px 16px 0',
  padding: '2px 4px 2px 12px',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
  background: Color['Background Subtle'],
  fontSize: Type.Size['Text XSmall'],
  selectors: { '&[data-tone="alert"]': { borderColor: Color['Alert Base'] } },
});
