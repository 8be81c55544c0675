/*
 * Styles for the panel of upload errors, a row whose texts take the room that the sign and the
 * button leave. Names and reasons form two columns: a name gets at most 45% of the width and is
 * cut, a reason wraps.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const panel = style({
  display: 'flex',
  gap: 10,
  padding: '10px 6px 10px 12px',
  borderRadius: Radius.Large,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const sign = style({ display: 'flex', paddingTop: 2, color: Color['Alert Base'] });

/**
 * Without the zero minimum a long file name would widen this item instead of being cut.
 */
export const texts = style({ flex: 1, minWidth: 0 });

export const title = style({ fontWeight: Type.Weight.Strong });

export const list = style({
  display: 'grid',
  gridTemplateColumns: 'fit-content(45%) minmax(0, 1fr)',
  gap: '0 12px',
  margin: '2px 0 0',
  color: Color['Text Subtle'],
});

export const file = style({
  overflow: 'hidden',
  color: Color['Text Base'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/** In some languages a list of endings has no blanks. */
export const reason = style({ margin: 0, overflowWrap: 'anywhere', wordBreak: 'normal' });
