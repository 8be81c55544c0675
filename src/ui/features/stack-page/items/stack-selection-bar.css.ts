/*
 * Lays out the selected items' pictures as a small fan: each tile after the first overlaps the one
 * before it by 8 pixels and is rotated by the angle in turn.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { thumbnail } from './item-look.css.ts';

const { Color } = designTokens;

export const tiles = style({ display: 'flex', paddingRight: 6 });

export const turn = createVar();

export const tile = style([
  thumbnail,
  {
    marginInlineStart: -8,
    boxShadow: `0 0 0 1px ${Color['Border Base']}, 0 2px 6px ${Color['Shadow Elevated']}`,
    rotate: turn,
    selectors: { '&:first-child': { marginInlineStart: 0 } },
  },
]);

export const actions = style({ display: 'flex', gap: 2 });
