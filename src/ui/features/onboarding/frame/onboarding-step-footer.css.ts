/*
 * Arranges the line under a step: the way back, the progress dots and the buttons, which move into
 * two rows below 720px.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;
/** Three things beside each other would be too long in most languages. */
const narrow = '(width < 720px)';

/**
 * Equal outer columns keep the dots in the middle whatever the buttons measure. Hiding by
 * visibility keeps the line's height, so the page above doesn't shift.
 */
export const foot = style({
  display: 'grid',
  gridTemplateColumns: '1fr auto 1fr',
  alignItems: 'center',
  gap: 12,
  flexShrink: 0,
  minHeight: 80,
  padding: '0 32px',
  selectors: { '&[data-is-hidden]': { visibility: 'hidden' } },
  '@media': {
    [narrow]: { gridTemplateColumns: 'auto 1fr', gap: 16, padding: '0 24px 20px' },
    '(width < 560px)': { padding: '0 16px 16px' },
  },
});

/**
 * In a narrow window the dots fill the first row, which pushes the other two into the second.
 */
export const dots = style({
  display: 'flex',
  gap: 6,
  '@media': { [narrow]: { gridRow: 1, gridColumn: '1 / -1', justifySelf: 'center' } },
});

export const dot = style({
  width: 24,
  height: 4,
  borderRadius: 2,
  background: Color['Opacity Surface - State 2'],
  selectors: { '&[data-is-reached]': { background: Color['Text Base'] } },
  '@media': { '(width < 560px)': { width: 12 } },
});

export const buttons = style({
  display: 'flex',
  flexWrap: 'wrap',
  justifyContent: 'flex-end',
  gap: 8,
});

export const next = style({ minWidth: 120 });
