import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { PageLink } from '../pages/page-link.ts';
import { AppPage } from './app-page.ts';
import { AppWindow } from './app-window.ts';

const createLink = (): PageLink => ({
  messages$: new Subject(),
  port$: new Subject(),
  send: vi.fn(),
  replace: vi.fn(),
});

test('a page of ours that was still loading doesn’t take the window from the user’s own browser', () => {
  const page = new AppPage(() => undefined);
  const window = new AppWindow({
    id: 1,
    page,
    options: {},
    kind: 'normal',
    openFrame: () => new Promise(() => {}),
    addressOf: (path) => path,
    colorScheme: () => 'light',
    workArea: () => ({ x: 0, y: 0, width: 800, height: 600 }),
    crashed: () => {},
  });
  const [visitor, own] = [createLink(), createLink()];
  window.connect(visitor, false);
  window.connect(own, true);
  expect(visitor.replace).not.toHaveBeenCalled();
  expect(own.replace).toHaveBeenCalledOnce();
  page.send('to whom?');
  expect(visitor.send).toHaveBeenCalledOnce();
});
