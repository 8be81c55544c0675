/*
 * Opens each page in a new browser window and plays the desktop's part by bookkeeping. Opening
 * creates the target, attaches to its tab and asks for its window id, which later resizes need; a
 * failure at any of these steps rejects. From then on the orders to a frame patch one shared
 * state, and `state$` passes each result on.
 */
import { BehaviorSubject } from 'rxjs';
import type { BrowserProcess } from '../browser/browser-process.ts';
import { attachToTab } from '../browser/browser-tab.ts';
import type { FrameState, OpenFrame, WindowFrame } from './window-frame.ts';

/**
 * Opens pages that nobody sees, on machines without a display. They take every order and keep the
 * state that a real window would have, so that the application above works as anywhere else.
 */
export function createHeadlessFrames(browser: () => Promise<BrowserProcess>): OpenFrame {
  return async (url, { bounds, events }) => {
    const process = await browser();
    const { width, height } = bounds;
    const target = { url, newWindow: true, width, height };
    const { targetId } = await process.send('Target.createTarget', target);
    const tab = await attachToTab(process, targetId, events);
    const { windowId } = await process.send('Browser.getWindowForTarget', { targetId });

    // `FrameState` has no field for this. While it is false, `focus` does nothing and `minimize`
    // doesn't mark the frame as minimized.
    let isShown = false;
    const state$ = new BehaviorSubject<FrameState>({
      isFocused: false,
      isMinimized: false,
      isMaximized: false,
      isFullScreen: false,
      bounds,
    });
    const change = (changed: Partial<FrameState>) => state$.next({ ...state$.value, ...changed });

    const frame: WindowFrame = {
      tab,
      nativeId: undefined,
      state$,
      async show({ withFocus }) {
        isShown = true;
        change({ isMinimized: false, isFocused: withFocus || state$.value.isFocused });
      },
      async hide() {
        isShown = false;
        change({ isFocused: false });
      },
      async focus() {
        if (isShown) change({ isFocused: true });
      },
      async blur() {
        change({ isFocused: false });
      },
      minimize: () => change({ isMinimized: isShown, isFocused: false }),
      setMaximized: (isMaximized) => change({ isMaximized }),
      setFullScreen: (isFullScreen) => change({ isFullScreen }),
      setBounds(changed) {
        change({ bounds: changed });
        const size = { width: changed.width, height: changed.height };
        // Only the size goes to the browser, and nobody waits for it: `state$` already holds the
        // new bounds, position included.
        process
          .send('Browser.setContentsSize', { windowId, ...size })
          // The browser ended, which its owner hears by itself.
          .catch(() => undefined);
      },
      update: () => undefined,
      zoom: () => undefined,
    };
    return frame;
  };
}
