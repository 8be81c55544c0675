import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { widthConditions } from '../tokens/responsive-value.ts';
import { recordOf } from '../tokens/token-property.ts';
import type { Direction } from './layout-vocabulary.ts';
import { createGapTable, fromWidth } from './responsive-styles.ts';

const gap = createVar();

/** Starts without a gap of its own, or it would take that of a row around it. */
export const row = style({ vars: { [gap]: '0px' } });

export const splitGaps = createGapTable(gap);

export const flexGapRow = style({ gap });

/** Without the gap property: the items carry half of it on every side, the row takes it back. */
export const outerWithoutFlexGap = style({});
export const itemWithoutFlexGap = style({ margin: `calc(${gap} / 2)` });

globalStyle(`${outerWithoutFlexGap} > ${row}`, { margin: `calc(${gap} / -2)` });

const verticalAlignments = ['flex-start', 'center', 'flex-end'] as const;
const horizontalAlignments = ['flex-start', 'center', 'flex-end', 'space-between'] as const;
const directions: readonly Direction[] = ['horizontal', 'vertical'];

export type VerticalAlignment = (typeof verticalAlignments)[number];

const crossAlignment = createVar();

/** What `alignX` means once the items stand below each other. */
export const crossClasses = recordOf(widthConditions, (condition) =>
  recordOf(horizontalAlignments, (alignment) => {
    const value = alignment === 'space-between' ? 'stretch' : alignment;
    return style(fromWidth(condition, { vars: { [crossAlignment]: value } }));
  }),
);

/** Width, vertical alignment and direction to the class that applies them from there upward. */
export const layoutClasses = recordOf(widthConditions, (condition) =>
  recordOf(verticalAlignments, (alignment) =>
    recordOf(directions, (direction) =>
      style(
        fromWidth(
          condition,
          direction === 'horizontal'
            ? { flexDirection: 'row', alignItems: alignment }
            : {
                flexDirection: 'column',
                alignItems: crossAlignment,
                justifyContent: alignment,
              },
        ),
      ),
    ),
  ),
);
