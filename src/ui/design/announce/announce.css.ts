import { style } from '@vanilla-extract/css';
import { visuallyHidden } from '../element/visually-hidden.css.ts';

/** At the window's corner, so that the page gets no longer by it. */
export const region = style([visuallyHidden, { position: 'fixed', bottom: 0, left: 0 }]);
