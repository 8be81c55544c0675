/*
 * Styles for the thumbs with their copy note, and for the fields and grade rows of the feedback
 * form. Bare numbers are pixels.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color } = designTokens;

export const controls = style({ display: 'flex', alignItems: 'center', gap: 2, marginLeft: -6 });

/**
 * The doubled `&` raises the specificity, so that this colour wins over a single-class rule of the
 * button whatever the order of the stylesheets.
 */
export const thumb = style({
  selectors: { '&&[aria-pressed="true"]': { color: Color['Selection Base'] } },
});

export const note = style(detailText);

export const form = style({ display: 'flex', flexDirection: 'column', gap: 16 });

export const field = style({ display: 'flex', flexDirection: 'column', gap: 6 });

export const label = style(nameText);

/**
 * Takes away the browser's own frame and spacing of a fieldset.
 */
export const grades = style({ margin: 0, padding: 0, border: 0 });

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 6, marginTop: 6 });

export const smallPrint = style([detailText, { margin: 0, fontStyle: 'italic' }]);
