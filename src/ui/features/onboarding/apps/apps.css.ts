/*
 * Holds the layout and text styles that the app steps and their parts share. Colors, sizes and
 * weights come from the design tokens, and the two multi-column grids fall back to a single column
 * below 420 pixels.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/**
 * Column flow with equal automatic columns lets any number of suites share the width without
 * naming a count.
 */
export const suites = style({
  display: 'grid',
  gridAutoColumns: '1fr',
  gridAutoFlow: 'column',
  gap: 10,
  width: '100%',
  '@media': { '(width < 420px)': { gridAutoFlow: 'row' } },
});

export const logos = style({ display: 'flex', gap: 8 });

export const grid = style({
  display: 'grid',
  gridTemplateColumns: '1fr 1fr',
  gap: 8,
  width: '100%',
  marginBottom: 8,
  '@media': { '(width < 420px)': { gridTemplateColumns: '1fr' } },
});

export const failure = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
});

export const upsellButtons = style({ display: 'grid', gap: 10, width: '100%', maxWidth: 360 });

export const sections = style({ display: 'grid', gap: 24, width: '100%', maxWidth: 560 });

/** As high as with all apps, whatever is searched for. */
export const allApps = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  height: 'min(560px, 70vh)',
  overflowY: 'auto',
});

/**
 * In a flex parent the automatic margins take up the free space on every side, which centers the
 * text both ways.
 */
export const nothing = style({
  margin: 'auto',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
});

export const heading = style({
  margin: '0 0 8px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * With pre-line, line breaks inside the translated text show up as such, while runs of spaces
 * still collapse.
 */
export const legal = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: '16px',
  whiteSpace: 'pre-line',
});
