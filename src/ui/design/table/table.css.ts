/*
 * Styles the parts of a table so that table elements and divs are laid out alike, by giving the
 * parts the display values of tables. Variants carry the settings of the table and the state of
 * its rows and header cells. The class of the body also serves in a selector of the rows, so it
 * has to be defined before them.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { markerSelector } from '../button/button-markers.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';
import { tabularFigures } from '../tokens/fonts.ts';
import { selectionTint } from '../tokens/tints.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/**
 * Also spread into the header cells, which thereby keep this type outside of a table.
 */
const text = {
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
};

/* The same boxes, whether the elements are those of tables or not. */

export const table = recipe({
  base: {
    ...text,
    ...tabularFigures,
    display: 'table',
    width: '100%',
    borderCollapse: 'collapse',
    color: Color['Text Base'],
  },
  variants: { hasFixedColumns: { true: { tableLayout: 'fixed' }, false: {} } },
});

/**
 * Takes the height of the container and scrolls, while the table inside keeps the height of its
 * rows.
 */
export const stretched = style({ height: '100%', overflow: 'auto' });

export const header = style({ display: 'table-header-group' });

export const body = style({ display: 'table-row-group' });

/**
 * Dividers apply only to rows within the body, and the first of them also gets one, below the
 * header. They depend on the collapsed borders of the table, as rows have no borders of their own
 * in the separate model. Hovering leaves out selected rows, which keep their tint.
 */
export const row = recipe({
  base: {
    display: 'table-row',
    outline: 'none',
    selectors: { '&[data-selected]': { backgroundColor: selectionTint } },
  },
  variants: {
    isSelectable: {
      true: {
        cursor: 'pointer',
        selectors: {
          '&:hover:not([data-selected])': { backgroundColor: Color['Opacity Surface'] },
          '&:focus-visible': insetFocusRing,
        },
      },
      false: {},
    },
    hasDividers: {
      true: { selectors: { [`${body} &`]: { borderTop: `1px solid ${Color['Border Subtle']}` } } },
      false: {},
    },
  },
});

export const cell = recipe({
  base: {
    display: 'table-cell',
    boxSizing: 'border-box',
    paddingInline: Spacing['12'],
    fontWeight: Type.Weight.Base,
    // A name without spaces doesn't push the other columns out.
    overflowWrap: 'anywhere',
  },
  variants: {
    spacing: {
      small: { paddingBlock: Spacing['4'] },
      medium: { paddingBlock: Spacing['8'] },
      large: { paddingBlock: Spacing['12'] },
      xlarge: { paddingBlock: Spacing['16'] },
    },
    verticalAlign: { top: { verticalAlign: 'top' }, center: { verticalAlign: 'middle' } },
    align: { start: { textAlign: 'start' }, end: { textAlign: 'end' } },
  },
});

// A narrow column would fold them.
globalStyle(`${cell.classNames.base} ${markerSelector('button')}`, { whiteSpace: 'nowrap' });

/**
 * A sortable cell gives up its padding and the button takes the same values, so names line up
 * whether a column is sortable or not.
 */
export const headerCell = recipe({
  base: {
    ...text,
    boxSizing: 'border-box',
    padding: `${Spacing['8']} ${Spacing['12']}`,
    color: Color['Text Subtle'],
    fontWeight: Type.Weight.Strong,
    textAlign: 'start',
  },
  variants: {
    isNative: { true: {}, false: { display: 'table-cell' } },
    // The button has the padding, so that all of the cell can be pressed.
    isSortable: { true: { padding: 0 }, false: {} },
  },
});

/**
 * Buttons don't take font and colour from their surroundings by themselves, hence the inherit
 * values. The colour is the subtle one of the header cell until the button is hovered or its
 * sorting is active.
 */
export const sortButton = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['4'],
    boxSizing: 'border-box',
    width: '100%',
    margin: 0,
    padding: `${Spacing['8']} ${Spacing['12']}`,
    border: 0,
    borderRadius: Radius.Small,
    background: 'none',
    color: 'inherit',
    font: 'inherit',
    textAlign: 'start',
    cursor: 'pointer',
    selectors: {
      '&:hover': { color: Color['Text Base'] },
      '&:focus-visible': insetFocusRing,
    },
  },
  variants: { isSortActive: { true: { color: Color['Text Base'] }, false: {} } },
});
