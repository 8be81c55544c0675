import { globalStyle } from '@vanilla-extract/css';

globalStyle(':root', { vars: { '--tvm-foundations-version': '"6.1.1"' } });

// Only our elements: a page may hold others that count on the platform's own box.
globalStyle('[class^="tvm-"], [class^="tvm-"]::before, [class^="tvm-"]::after', {
  boxSizing: 'border-box',
});

// Whoever asks for less motion gets none, but for signs that something is on its way.
const still = ':is([data-tvm-reduced-motion], [data-vesk-animations-disabled])';
const moving = '*:not([role="progressbar"], [role="progressbar"] *)';

globalStyle(`${still} ${moving}, ${still} ${moving}::before, ${still} ${moving}::after`, {
  transitionDuration: '0s !important',
  transitionDelay: '0s !important',
  animationDuration: '0s !important',
  animationDelay: '0s !important',
  animationIterationCount: '1 !important',
});
