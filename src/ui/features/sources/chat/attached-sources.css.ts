/*
 * Styles for the attached sources above the prompt field and for the invitation in the dialog.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Type } = designTokens;

/**
 * `AttachedSources` renders this element even with nothing in it; without the `:empty` rule its
 * padding would leave a gap of 12 pixels.
 */
export const list = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  padding: '12px 12px 0',
  selectors: { '&:empty': { display: 'none' } },
});

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 6 });

/**
 * The doubled `&&` outranks single-class rules of the chip, whichever stylesheet comes first.
 */
export const percent = style({
  ...tabularFigures,
  selectors: { '&&': { marginInlineStart: 6, color: Color['Text Subtle'] } },
});

/** Along the lower edge of the chip, which clips it. */
export const progress = style({
  position: 'absolute',
  bottom: 0,
  left: 0,
  width: '100%',
  height: 2,
  background: Color['Primary CTA Base'],
  transformOrigin: '0 0',
  transition: 'transform 200ms',
});

export const notice = style({ padding: '0 4px', fontSize: Type.Size['Text Small'] });

/** In the dialog, below what has been added. */
export const invitation = style({ marginTop: 12 });
