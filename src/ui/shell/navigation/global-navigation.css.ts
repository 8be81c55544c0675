import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const color = designTokens.Color;

export const globalNav = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  gap: 8,
  boxSizing: 'border-box',
  width: 224,
  padding: 8,
  borderRight: `1px solid ${color['Border Subtle']}`,
  background: color['Background Subtle'],
  selectors: { '&[data-collapsed="true"]': { width: 53 } },
});

export const globalNavHeaderRow = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 36,
  paddingLeft: 10,
  selectors: {
    [`${globalNav}[data-collapsed="true"] &`]: { justifyContent: 'center', paddingLeft: 0 },
  },
});

export const globalNavLogoParent = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  fontWeight: 600,
});

export const globalNavRows = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 2,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

/** The rows that may be more than fit. */
export const globalNavScroller = style({ flex: 1, minHeight: 0, overflowY: 'auto' });

export const globalNavListItem = style({ display: 'flex', alignItems: 'center' });

/** What can be clicked of a row. */
export const globalNavLinkItem = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  flex: 1,
  minWidth: 0,
  minHeight: 32,
  boxSizing: 'border-box',
  padding: '0 9px',
  border: 0,
  borderRadius: 6,
  background: 'none',
  color: color['Text Subtle'],
  font: 'inherit',
  fontSize: 13,
  textAlign: 'start',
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

export const increasedVerticalPadding = style({ paddingBlock: 8 });

/** As wide as its text, and no more. */
export const fitContent = style({
  flex: 'none',
  selectors: { '&:hover': { background: 'none' } },
});

export const globalNavLinkItemContent = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/** Lines up with the texts of rows that have an icon. */
export const globalNavLinkItemContentNoAccessory = style({ paddingLeft: 28 });

export const globalNavIcon = style({ position: 'relative', display: 'inline-flex', flexShrink: 0 });

/** On the corner of an icon. */
export const globalNavBadge = style({ position: 'absolute', top: -6, left: 10, zIndex: 1 });

export const blurred = style({ filter: 'blur(6px)', userSelect: 'none' });

export const globalNavAvatarButton = style([
  globalNavLinkItem,
  { width: '100%', padding: '0 6px' },
]);

export const accountNameSection = globalNavLinkItemContent;

export const warningIcon = style({ color: color['Alert Base'] });

/** Rows of the account menu that only people see who work on the product. */
export const forDevelopers = style({ color: color['Primary CTA Base'] });

export const profileName = style({ display: 'inline-flex', alignItems: 'center', gap: 8 });
