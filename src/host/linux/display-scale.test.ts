/*
 * Checks how text size and window size combine into one factor, and how the window size is read
 * from the desktop's binary settings.
 */
import { expect, test } from 'vitest';
import { findWindowScale, scaleFactorOf } from './display-scale.ts';

// For 120 and 2, the text's 1.25 is below 2, so they multiply to 2.5; for 192 and 2 the text
// already has the 2.
test.each([
  ['nothing is set', Number.NaN, 1, 1],
  ['dots per inch alone', 144, 1, 1.5],
  ['the size of windows alone', 96, 2, 2],
  ['dots per inch that contain it', 192, 2, 2],
  ['larger text in larger windows', 120, 2, 2.5],
  ['smaller text', 72, 1, 1],
])('%s', (_, dotsPerInch, windowScale, factor) => {
  expect(scaleFactorOf({ dotsPerInch, windowScale })).toBe(factor);
});

test('the size of windows is read from what a desktop tells its programs', () => {
  const settings = 'AAAAAAAAAAABAAAAAAAXAEdkay9XaW5kb3dTY2FsaW5nRmFjdG9yAAAAAAACAAAA';
  expect(findWindowScale(Buffer.from(settings, 'base64'))).toBe(2);
  // Cut to 42 bytes, the data ends before the value does, which must give undefined and not a
  // reading error.
  expect(findWindowScale(Buffer.from(settings.slice(0, 56), 'base64'))).toBeUndefined();
});
