/*
 * Lays a step out as two columns, words beside a picture. Below 800px the picture goes and the
 * words take the whole width.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import * as frame from './onboarding-step-layout.css.ts';

const { Color, Radius, Type } = designTokens;
const narrow = '(width < 800px)';

/**
 * Without the zero minimum height, long content would stretch the grid instead of scrolling inside
 * the side column.
 */
export const halves = style({
  display: 'grid',
  gridTemplateColumns: '46fr 54fr',
  flex: 1,
  minHeight: 0,
  '@media': { [narrow]: { gridTemplateColumns: '1fr' } },
});

export const side = style({
  display: 'flex',
  flexDirection: 'column',
  minWidth: 0,
  overflowY: 'auto',
});

/**
 * Automatic margins centre the words while there is room and fall to zero when they overflow, so
 * the top can still be scrolled to.
 */
export const words = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'start',
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: 560,
  margin: 'auto',
  padding: '8px 40px 24px 48px',
  '@media': { [narrow]: { padding: '8px 24px 24px' } },
});

export const title = style([frame.title, { textAlign: 'start' }]);

export const text = style({
  maxWidth: 300,
  margin: '8px 0 24px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
  textWrap: 'balance',
});

export const scene = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  margin: '12px 12px 0 0',
  overflow: 'hidden',
  borderRadius: Radius.XXLarge,
  background: Color['Background Subtle'],
  '@media': { [narrow]: { display: 'none' } },
});
