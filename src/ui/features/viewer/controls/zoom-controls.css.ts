import { style } from '@vanilla-extract/css';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

/** As wide as "400%", so that the buttons keep their places. */
export const scale = style({ ...tabularFigures, minWidth: 60 });
