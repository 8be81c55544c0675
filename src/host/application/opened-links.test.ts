/*
 * Checks that createOpenedLinks keeps early links for the first listener, in their order, and
 * takes only its own scheme, in upper or lower case.
 */
import { expect, test, vi } from 'vitest';
import { createOpenedLinks } from './opened-links.ts';

test('links wait for a listener, and others are no business of ours', async () => {
  const links = createOpenedLinks('vesk');
  links.addArguments(['--flag', 'vesk://first', '/a/file', 'https://example.test']);
  links.open('vesk://second');
  const opened = vi.fn();
  links.openUrl$.subscribe(({ url }) => opened(url));
  // Waiting links are delivered in a microtask after subscribing, later ones at once.
  await vi.waitFor(() => expect(opened).toHaveBeenCalledTimes(2));
  links.addArguments(['other://x', 'VESK://third']);
  expect(opened.mock.calls).toEqual([['vesk://first'], ['vesk://second'], ['VESK://third']]);
});
