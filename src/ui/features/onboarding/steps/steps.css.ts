/*
 * Shared styles of the onboarding steps: the grids for answers and folders, the fade of late
 * content, the note and the folder picture.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Motion, Type } = designTokens;

const grid = { display: 'grid', gap: 10, boxSizing: 'border-box', width: '100%' } as const;

/**
 * Below 420px both queries match and the later one wins, so their order matters: 700px gives two
 * columns, 400px gives one.
 */
export const answers = style({
  ...grid,
  gridTemplateColumns: 'repeat(3, 1fr)',
  maxWidth: 656,
  '@media': {
    '(width < 720px)': { gridTemplateColumns: '1fr 1fr' },
    '(width < 420px)': { gridTemplateColumns: '1fr' },
  },
});

/** What appears after something else. Its room is there before. */
export const revealed = style({
  transition: `opacity ${Motion.Duration.XFast} ${Motion.Easing.Balanced}`,
  selectors: { '&:has([data-is-hidden]), &[data-is-hidden]': { visibility: 'hidden', opacity: 0 } },
});

export const list = style({ ...grid, maxWidth: 440, margin: 0, padding: 0, border: 0 });

export const pairs = style({
  ...grid,
  gridTemplateColumns: '1fr 1fr',
  maxWidth: 560,
  '@media': { '(width < 560px)': { gridTemplateColumns: '1fr' } },
});

/**
 * Spans from the first to the last column line, so it fills the row with two columns as well as
 * with one.
 */
export const wide = style({ gridColumn: '1 / -1' });

export const note = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  marginTop: 24,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

/**
 * The selector tests that the attribute is there and not its value, so a folder that is on must
 * leave it out.
 */
export const folder = style({
  flexShrink: 0,
  selectors: { '&[data-is-off]': { opacity: 0.55, filter: 'grayscale(0.7)' } },
});
export const folderInside = style({ fill: Color['Folder Inside'] });
export const folderOutside = style({ fill: Color['Folder Outside'] });
