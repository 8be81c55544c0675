import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const fallback = style({});

export const card = style({
  position: 'relative',
  minWidth: 0,
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  padding: '12px 12px 0 16px',
});

export const texts = style({ display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 });

export const title = style({
  selectors: { 'legend&': { padding: '14px 16px 0' }, 'section > &': { marginBottom: 8 } },
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const text = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  selectors: { 'legend + &': { padding: '0 16px' } },
});

export const foot = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  padding: '14px 12px 12px 16px',
});

/** What has been decided takes a line. */
export const settled = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  minHeight: 40,
  padding: '0 12px',
  borderRadius: Radius.Medium,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/** Several of them. */
export const given = style({ display: 'flex', flexDirection: 'column', gap: 6, margin: 0 });

export const answer = style({
  maxWidth: '60%',
  margin: 0,
  color: Color['Text Base'],
  overflowWrap: 'anywhere',
});

export const good = style({ flexShrink: 0, color: Color['Success Base'] });
export const bad = style({ flexShrink: 0, color: Color['Alert Base'] });
export const grow = style({ flex: 1, minWidth: 0 });

export const list = style({ display: 'flex', flexDirection: 'column', margin: '0 -12px' });

export const more = style({ alignSelf: 'flex-start', marginInlineStart: 4 });

export const options = style({ display: 'flex', flexWrap: 'wrap', gap: 8, padding: '10px 16px 0' });

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  minHeight: 48,
  width: '100%',
  padding: '0 12px',
  borderRadius: Radius.Medium,
  cursor: 'pointer',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});

export const count = style({
  marginInlineStart: 'auto',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontVariantNumeric: 'tabular-nums',
});

export const images = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(auto-fill, minmax(160px, 1fr))',
  gap: 8,
});

export const oneImage = style({ maxWidth: 360 });

export const play = style([
  card,
  {
    display: 'flex',
    alignItems: 'center',
    gap: 12,
    padding: '10px 14px',
    borderRadius: Radius.Large,
    cursor: 'pointer',
    textAlign: 'start',
    selectors: {
      '&:hover': { background: Color['Opacity Surface'] },
      '&:focus-visible': insetFocusRing,
    },
  },
]);

export const playSign = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 36,
  height: 36,
  borderRadius: Radius.Circular,
  background: Color['Opacity Surface - State 1'],
  color: Color['Text Base'],
});

export const question = style({ minWidth: 0, margin: 0, padding: 0, border: 0 });

/** The first two lines of an outcome. */
export const outcome = style({
  display: '-webkit-box',
  overflow: 'hidden',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
});
