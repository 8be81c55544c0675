import { globalStyle } from '@vanilla-extract/css';
import { colorTokens } from './color-tokens.ts';

globalStyle(':root', { vars: { '--tvm-foundations-version': '"6.1.1"' } });

// Only our elements: a page may hold others that count on the platform's own box.
globalStyle('[class^="tvm-"], [class^="tvm-"]::before, [class^="tvm-"]::after', {
  boxSizing: 'border-box',
});

// Breaks between phrases. Elsewhere it changes nothing.
globalStyle(':root:lang(ja)', { wordBreak: 'auto-phrase', lineBreak: 'strict' });

// Thin and without arrows, on all systems.
globalStyle('::-webkit-scrollbar', { width: 10, height: 10 });
globalStyle('::-webkit-scrollbar-button, ::-webkit-scrollbar-corner', { display: 'none' });
globalStyle('::-webkit-scrollbar-thumb', {
  minHeight: 32,
  // Air around it, which can be pressed as well.
  border: '3px solid transparent',
  borderRadius: 5,
  backgroundClip: 'padding-box',
  backgroundColor: colorTokens['Border Base'],
});
globalStyle('::-webkit-scrollbar-thumb:hover, ::-webkit-scrollbar-thumb:active', {
  borderWidth: 2,
  backgroundColor: colorTokens['Border Bold'],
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
