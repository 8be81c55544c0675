/*
 * Runs `AppWindow` with a real `AppPage` over fake links and a fake frame. One test connects two
 * links and checks which of them the page still sends to. The other drives the frame's focus state
 * and a fake clock to see whether a reopened frame asks for the focus.
 */
import { BehaviorSubject, Subject } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { PageLink } from '../pages/page-link.ts';
import { AppPage } from './app-page.ts';
import { AppWindow } from './app-window.ts';
import type { FrameState, WindowFrame } from './window-frame.ts';

const createLink = (): PageLink => ({
  messages$: new Subject(),
  port$: new Subject(),
  send: vi.fn(),
  replace: vi.fn(),
});

const options = {
  id: 1,
  options: {},
  kind: 'normal',
  addressOf: (path: string) => path,
  colorScheme: () => 'light' as const,
  workArea: () => ({ x: 0, y: 0, width: 800, height: 600 }),
  crashed: () => {},
} as const;

test('a page of ours that was still loading doesn’t take the window from the user’s own browser', () => {
  const page = new AppPage(() => undefined);
  const window = new AppWindow({ ...options, page, openFrame: () => new Promise(() => {}) });
  const [visitor, own] = [createLink(), createLink()];
  window.connect(visitor, false);
  window.connect(own, true);
  expect(visitor.replace).not.toHaveBeenCalled();
  expect(own.replace).toHaveBeenCalledOnce();
  page.send('to whom?');
  expect(visitor.send).toHaveBeenCalledOnce();
});

test('a window whose browser has crashed takes the keyboard only if it had that', async () => {
  // The window measures the time since it lost the focus with `performance.now()`; promises keep
  // running as usual.
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const state = { isMinimized: false, isMaximized: false, isFullScreen: false };
  const bounds = { x: 0, y: 0, width: 800, height: 600 };
  const state$ = new BehaviorSubject<FrameState>({ ...state, isFocused: false, bounds });
  const setFocused = (isFocused: boolean) => state$.next({ ...state$.value, isFocused });
  // Reports the focus it was asked to take, so the state afterwards reveals what `openFrame`
  // chose.
  const show = vi.fn(async ({ withFocus }: { withFocus: boolean }) => setFocused(withFocus));
  const frame: Partial<WindowFrame> = { state$, show, tab: { setColorScheme() {} } as never };
  const openFrame = async () => frame as WindowFrame;
  const window = new AppWindow({ ...options, page: new AppPage(() => undefined), openFrame });
  await window.openFrame();
  await window.show();
  const crash = async () => {
    // The display tells of the lost window first.
    setFocused(false);
    window.loseFrame();
    await window.openFrame();
    return state$.value.isFocused;
  };
  expect(await crash()).toBe(true);
  setFocused(false);
  // The loss of focus is now 5000 ms old, over the limit of 1000. The `setFocused(false)` inside
  // `crash` doesn't renew that time, as the state was already unfocused.
  vi.advanceTimersByTime(5000);
  expect(await crash()).toBe(false);
});
