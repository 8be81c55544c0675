import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const color = designTokens.Color;

export const globalNav = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 224,
  padding: 8,
  borderRight: `1px solid ${color['Border Subtle']}`,
  background: color['Background Subtle'],
  selectors: { '&[data-collapsed="true"]': { width: 53 } },
});

export const header = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 36,
  marginBottom: 8,
  paddingLeft: 10,
  selectors: {
    [`${globalNav}[data-collapsed="true"] &`]: { justifyContent: 'center', paddingLeft: 0 },
  },
});

export const logo = style({ display: 'flex', alignItems: 'center', gap: 8, fontWeight: 600 });

export const list = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 2,
  margin: 0,
  padding: 0,
  listStyle: 'none',
  selectors: { '&:first-of-type': { flex: 1, minHeight: 0, overflowY: 'auto' } },
});

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  width: '100%',
  height: 32,
  boxSizing: 'border-box',
  padding: '0 9px',
  border: 0,
  borderRadius: 6,
  background: 'none',
  color: color['Text Subtle'],
  font: 'inherit',
  fontSize: 13,
  textAlign: 'start',
  textDecoration: 'none',
  cursor: 'default',
  selectors: {
    '&:hover': { background: color['Opacity Surface'], color: color['Text Base'] },
    '&[aria-current="page"]': {
      background: color['Opacity Surface - State 1'],
      color: color['Text Base'],
      fontWeight: 550,
    },
    '&:focus-visible': {
      outline: `2px solid ${color['Primary CTA Base']}`,
      outlineOffset: -2,
    },
  },
});

export const label = style({
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const avatar = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 20,
  height: 20,
  borderRadius: 10,
  background: color['Primary CTA Base'],
  color: color['Primary CTA On Base'],
  fontSize: 9,
  fontWeight: 650,
});

export const accountButton = style([row, { width: '100%', marginTop: 8 }]);
