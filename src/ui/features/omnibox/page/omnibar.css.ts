/*
 * Styles the frame round the field in its two looks, the line and the accessories inside it, and
 * the steps of its entrance. `data-open` squares the lower corners so that the list joins on
 * without a gap in the outline.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { lineBoxHeight } from '../field/omnibox-field.css.ts';

const { Color, Radius, Utilities } = designTokens;

/**
 * A ring made of shadow takes no room, so it can change on focus without moving the content.
 */
const ring = (color: string) => `0 0 0 1px ${color}`;

/**
 * The open state is a class plus an attribute. It therefore outranks the single class of a look,
 * whose radius would otherwise win by coming later.
 */
export const bar = recipe({
  base: {
    position: 'relative',
    isolation: 'isolate',
    // In place of the shadow, where the system has colors of its own.
    outline: '1px solid transparent',
    selectors: {
      '&[data-open="true"]': {
        borderBottomLeftRadius: 0,
        borderBottomRightRadius: 0,
        background: Color['Background Raised'],
        boxShadow: ring(Color['Border Bold']),
      },
    },
  },
  variants: {
    look: {
      raised: {
        borderRadius: Radius.XLarge,
        background: Color['Background Raised'],
        boxShadow: `${ring(Color['Border Base'])}, ${Utilities.Boxshadow.Raised}`,
        ':focus-within': {
          boxShadow: `${ring(Color['Border Bold'])}, ${Utilities.Boxshadow.Raised}`,
        },
      },
      quiet: {
        borderRadius: Radius.Large,
        background: Color['Opacity Surface'],
        ':focus-within': { boxShadow: ring(Color['Border Bold']) },
      },
    },
  },
});

/**
 * `isMultiLine` comes after `look`, so at equal weight its automatic height replaces the fixed
 * one.
 */
export const line = recipe({
  base: { display: 'flex', alignItems: 'center', gap: 8, boxSizing: 'border-box' },
  variants: {
    look: {
      raised: { height: lineBoxHeight, padding: '0 10px 0 18px' },
      quiet: { height: 40, padding: '0 6px 0 12px' },
    },
    isMultiLine: { true: { height: 'auto' }, false: {} },
  },
});

export const accessoriesRow = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 4,
  padding: '0 10px 8px',
});

/**
 * Takes the free width and so pushes the send controls to the end.
 */
export const spring = style({ flex: 1 });

const hidden = style({ opacity: 0 });
/**
 * Only `from` is given, so it ends at the element's own opacity and the class can go without a
 * jump.
 */
const appears = style({ animation: `${keyframes({ from: { opacity: 0 } })} 150ms ease-out` });
const slidesIn = style({
  animation: `${keyframes({ from: { opacity: 0, translate: '0 -6px' } })} 150ms ease-out`,
});

/** The parts of the bar at each stage of its appearance. */
export const entering = {
  outline: { content: hidden, controls: hidden },
  content: { content: appears, controls: hidden },
  controls: { content: '', controls: slidesIn },
  complete: { content: '', controls: '' },
};
