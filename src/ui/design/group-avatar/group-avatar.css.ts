/*
 * Gives the group tile its edge and corners by size, and a veil on hover and press when it is a
 * button.
 */
import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { groupTileSizes } from './member-places.ts';

const { Color, Radius } = designTokens;

/**
 * Set by the size and read by the tile and its veil, so their corners stay in step.
 */
const radius = createVar();

/**
 * The veil reaches 2 pixels beyond each side: over a medium tile of 32 it is 36 wide. It lets the
 * pointer through to the tile.
 */
export const tile = recipe({
  base: {
    position: 'relative',
    display: 'inline-flex',
    flexShrink: 0,
    verticalAlign: 'middle',
    borderRadius: radius,
    backgroundColor: Color['Opacity Surface'],
  },
  variants: {
    size: {
      xsmall: measures(groupTileSizes.xsmall, Radius.XSmall),
      small: measures(groupTileSizes.small, Radius.XSmall),
      medium: measures(groupTileSizes.medium, Radius.Small),
      large: measures(groupTileSizes.large, Radius.Small),
    },
    isInteractive: {
      true: {
        cursor: 'pointer',
        '::after': {
          content: '""',
          position: 'absolute',
          inset: -2,
          borderRadius: `calc(${radius} + 2px)`,
          pointerEvents: 'none',
        },
        ':focus-visible': {
          outline: `2px solid ${Color['Utility Focus Ring']}`,
          outlineOffset: 2,
        },
        selectors: {
          '&:hover::after': { backgroundColor: Color['Opacity Surface'] },
          '&:active::after': { backgroundColor: Color['Opacity Surface - State 1'] },
        },
      },
      false: {},
    },
  },
});

/**
 * A function declaration, since the recipe above calls it while the module loads.
 */
function measures(edge: number, borderRadius: string) {
  return { width: edge, height: edge, vars: { [radius]: borderRadius } };
}

export const frame = style({ width: '100%', height: '100%' });
/**
 * Hidden members stay in the document and so keep their rank for when room appears.
 */
export const hidden = style({ display: 'none' });
