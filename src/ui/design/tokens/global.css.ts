import { globalStyle } from '@vanilla-extract/css';

globalStyle(':root', { vars: { '--tvm-foundations-version': '"6.1.1"' } });

// Only our elements: a page may hold others that count on the platform's own box.
globalStyle('[class^="tvm-"], [class^="tvm-"]::before, [class^="tvm-"]::after', {
  boxSizing: 'border-box',
});
