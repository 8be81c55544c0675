/*
 * Styles for a drawing of tilted sheets, where three variables set by each sheet's element give
 * its tilt, shift and head colour.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const angle = createVar();
export const offset = createVar();
export const color = createVar();

/**
 * A sheet of 136 with 62 on either side fills the 260, so an offset of 0 is the middle.
 */
export const drawing = style({ position: 'relative', width: 260, height: 140, marginBottom: 16 });

/**
 * Colours both the text lines and the thin outline of a sheet.
 */
const line = Color['Opacity Surface - State 2'];

/** A coloured head, and lines below it. */
export const sheet = style({
  position: 'absolute',
  insetInlineStart: `calc(62px + ${offset})`,
  top: 12,
  width: 136,
  height: 112,
  borderRadius: Radius.Large,
  rotate: angle,
  background: `
    linear-gradient(${line}, ${line}) 12px 58px / 72px 6px no-repeat,
    linear-gradient(${line}, ${line}) 12px 72px / 104px 6px no-repeat,
    linear-gradient(${line}, ${line}) 12px 86px / 48px 6px no-repeat,
    linear-gradient(${color}, ${color}) 0 0 / 100% 44px no-repeat,
    ${Color['Background Raised']}`,
  boxShadow: `0 0 0 1px ${line}, ${designTokens.Utilities.Boxshadow.Raised}`,
});
