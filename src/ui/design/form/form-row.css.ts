/*
 * Spaces the rows of a form and lays out their contents for split rows, footers, controls and
 * buttons.
 */
import { globalStyle } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { markerSelector } from '../button/button-markers.ts';
import { designTokens } from '../tokens/design-tokens.ts';

const { Spacing } = designTokens;

export const formRow = recipe({
  base: { marginBottom: Spacing['20'] },
  variants: {
    split: { true: { display: 'flex', gap: Spacing['16'] }, false: {} },
    footer: { true: { display: 'flex', justifyContent: 'flex-end' }, false: {} },
    variant: {
      field: {},
      control: {
        display: 'flex',
        alignItems: 'center',
        gap: Spacing['8'],
        marginBottom: Spacing['6'],
      },
      button: { marginTop: Spacing['32'] },
    },
  },
});

const { split, variant } = formRow.classNames.variants;

// Equal shares come from a basis of 0: in 416 pixels with a gap of 16, two rows get 200 each. The
// rule is as strong as the recipe's margins and wins by standing after them.
globalStyle(`.${split.true} > *`, { flex: '1 1 0', minWidth: 0, marginBottom: 0 });

const buttons = `:is(${markerSelector('button')}, ${markerSelector('splitButton')})`;
// Matches a button that follows a sibling, so the first one gets no margin.
globalStyle(`.${variant.button} > * ~ ${buttons}`, { marginInlineStart: Spacing['8'] });
