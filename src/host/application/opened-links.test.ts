import { expect, test, vi } from 'vitest';
import { createOpenedLinks } from './opened-links.ts';

test('links wait for a listener and for their scheme, and others are no business of ours', async () => {
  const links = createOpenedLinks();
  links.addArguments(['--flag', 'vesk://first', '/a/file', 'https://example.test']);
  links.addScheme('vesk');
  const opened = vi.fn();
  links.openUrl$.subscribe(({ url }) => opened(url));
  await vi.waitFor(() => expect(opened).toHaveBeenCalledTimes(1));
  links.addArguments(['other://x', 'VESK://second']);
  links.addScheme('other');
  expect(opened.mock.calls).toEqual([['vesk://first'], ['VESK://second'], ['other://x']]);
});
