import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color: color, Radius, Type } = designTokens;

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
  selectors: {
    '&[data-collapsed="true"]': { width: 53 },
    // Over the page it fills its drawer.
    '[role="dialog"] &': { width: '100%', height: '100%', borderRight: 0 },
  },
});

/** Above the page where there is no room beside it. */
export const navigationBar = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  flexShrink: 0,
  height: 44,
  padding: '0 8px',
  borderBottom: `1px solid ${color['Border Subtle']}`,
  background: color['Background Subtle'],
});

export const globalNavHeaderRow = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  flexShrink: 0,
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
  flexShrink: 0,
  gap: 2,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

/** What may be more than fits fades out at the end instead of being cut through. */
export const globalNavScroller = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  flex: 1,
  minHeight: 0,
  paddingBottom: 24,
  overflowY: 'auto',
  scrollbarWidth: 'none',
  maskImage: 'linear-gradient(to bottom, #000 calc(100% - 24px), transparent)',
});

/** The row with all that stands in it. */
export const globalNavListItem = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  borderRadius: Radius.Small,
  selectors: {
    '&:hover, &:has([aria-expanded="true"])': { background: color['Opacity Surface'] },
    '&:has(> [aria-current="page"])': { background: color['Opacity Surface - State 1'] },
  },
});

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
  borderRadius: Radius.Small,
  background: 'none',
  color: color['Text Subtle'],
  font: 'inherit',
  fontSize: Type.Size['Text Small'],
  textAlign: 'start',
  cursor: 'default',
  selectors: {
    '&:hover': { color: color['Text Base'] },
    '&[aria-current="page"]': { color: color['Text Base'], fontWeight: 550 },
    '&:focus-visible': insetFocusRing,
  },
});

/** A chat, a stack: what the user has named. */
export const subRow = style({ minHeight: 30, color: color['Text Base'] });

export const increasedVerticalPadding = style({ paddingBlock: 6 });

/** In place of a picture, so that a text stands below the names of the rows that have one. */
export const tileSpace = style({ width: 20, flexShrink: 0 });

/** As wide as its text, and no more. */
export const fitContent = style({ flex: 'none' });

export const globalNavLinkItemContent = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

const isInUse = `${globalNavListItem}:is(:hover, :focus-within, :has([aria-expanded="true"]))`;

/** At the end of a row: its menu, while somebody may want it. By keyboard it is always there. */
export const rowMenu = style({
  display: 'inline-flex',
  flexShrink: 0,
  paddingInlineEnd: 4,
  selectors: {
    [`:not(${isInUse}) > &`]: {
      position: 'absolute',
      insetInlineEnd: 0,
      opacity: 0,
      pointerEvents: 'none',
    },
  },
});

/** At the end of a row: a sign, such as a pin. The menu takes its place. */
export const rowSign = style({
  display: 'inline-flex',
  flexShrink: 0,
  paddingInlineEnd: 9,
  color: color['Text Subtle'],
  selectors: { [`${isInUse} > &`]: { display: 'none' } },
});

export const navigationSection = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 1,
  flexShrink: 0,
});

export const sectionHead = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 28,
  padding: '0 4px 0 9px',
});

export const sectionTitle = style({
  margin: 0,
  color: color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  fontWeight: Type.Weight.Strong,
});

export const sectionRows = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 1,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

export const rowSkeleton = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  height: 30,
  padding: '0 9px',
});

export const searchShortcutLabel = style({
  color: color['Text Subtle'],
  fontFamily: 'inherit',
  fontSize: Type.Size['Text XSmall'],
  fontWeight: 400,
  letterSpacing: '0.02em',
});

export const globalNavIcon = style({ position: 'relative', display: 'inline-flex', flexShrink: 0 });

/** On the corner of an icon. */
export const globalNavBadge = style({ position: 'absolute', top: -6, left: 10, zIndex: 1 });

export const blurred = style({ filter: 'blur(6px)', userSelect: 'none' });

export const globalNavAvatarButton = style([
  globalNavLinkItem,
  {
    width: '100%',
    minHeight: 36,
    padding: '0 6px',
    selectors: { '&:hover, &[aria-expanded="true"]': { background: color['Opacity Surface'] } },
  },
]);

export const accountNameSection = globalNavLinkItemContent;

export const warningIcon = style({ color: color['Alert Base'] });

/** Rows of the account menu that only people see who work on the product. */
export const forDevelopers = style({ color: color['Primary CTA Base'] });

export const profileName = style({ display: 'inline-flex', alignItems: 'center', gap: 8 });
