/*
 * Connects one window with the rest of the application: its events drive the inactivity timer, the
 * background log and hiding, and changes of displays or power put it back in place. The window's
 * own streams are followed directly, while those of the host outlive it and are therefore cut off
 * by closed$. Where a new place can't last yet, a flag remembers that, and a later show or change
 * of bounds tries again.
 */
import { debounceTime, filter, merge, takeUntil } from 'rxjs';
import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { type DisplayChange, followDisplays, shouldRecenterWindow } from './display-changes.ts';
import { launcherMargin, recenterWindow } from './placement.ts';
import type { WindowManager } from './window-manager.ts';
import { isLauncher, type OpenWindowState, processKind } from './window-state.ts';

const log = tagged('windows/events');
/** Milliseconds of rest after which a window has the place that it goes back to. */
const restTimeMs = 100;

/** Answers what happens to a window, from now until it has closed. */
export function followWindow(manager: WindowManager, state: OpenWindowState): void {
  const { host } = manager;
  const { windowName: name, window, inactivityTimer } = state;

  // The inactivity timer is stopped while the window has the focus and started when it loses it or
  // is hidden.
  window.focus$.subscribe(() => {
    log.infoRemoteNoPii(`Window focused for ${name}`);
    state.windowFocusChanges$.next('focus');
    inactivityTimer.stop();
  });
  window.blur$.subscribe(() => {
    log.infoRemoteNoPii(`Window blurred for ${name}`);
    state.windowFocusChanges$.next('blur');
    inactivityTimer.start();
    state.behaviorManager.onBlur(window);
    void manager.handleLogBackground(name, 'lost_focus');
  });
  // The time is taken as the event arrives. A failed measurement is dropped, since it must not
  // disturb the window.
  window.show$.subscribe(() => {
    getp('pelloc-timing-bus')
      .markWindowShowFinished(processKind(name), performance.now())
      .catch(() => undefined);
  });
  window.hide$.subscribe(() => {
    log.infoRemoteNoPii(`Window hidden for ${name}`);
    inactivityTimer.start();
    void manager.handleLogBackground(name, 'window_hide');
  });

  window.close$.subscribe((closing) => {
    log.infoRemoteNoPii(`Window close event for ${name}`);
    void manager.handleLogBackground(name, 'window_close');
    if (manager.isQuitting) {
      log.infoRemoteNoPii(`Window close event prevented for ${name}`);
      return;
    }
    // Unless the application is quitting, closing just hides the window, so it is still there for
    // the next show. This has to be called before the handler returns.
    closing.preventDefault();
    if (window.isFullScreen()) window.setFullScreen(false);
    void state.behaviorManager.hide(window);
  });
  // A newer window may already be in the state, and then it stays there.
  window.closed$.subscribe(() => {
    log.infoRemoteNoPii(`Window closed event for ${name}`);
    inactivityTimer.stop();
    // Whoever needs the window next has a new one made.
    if (state.window === window) Object.assign(state, { window: undefined });
  });

  /** Hidden, maximised or in full screen, it goes back to a place on displays that were there before. */
  let isPlaceOld = false;
  const recenter = () => {
    if (window.isDestroyed()) return;
    // A maximised window stays marked although it is placed now. Once it is restored and its
    // bounds have rested for 100 ms, this runs again and clears the mark.
    isPlaceOld = window.isMaximized() || window.isFullScreen();
    recenterWindow(host.screen, window, isLauncher(name) ? launcherMargin : 0);
  };
  // A show is answered at once, moves and resizes after they have come to rest.
  merge(window.show$, window.bounds$.pipe(debounceTime(restTimeMs)))
    .pipe(
      filter(() => isPlaceOld && window.isVisible()),
      takeUntil(window.closed$),
    )
    .subscribe(recenter);
  followDisplays(host.screen)
    .pipe(takeUntil(window.closed$))
    .subscribe((change) => {
      // An added or removed display always leads to a new place. For changed metrics
      // isRecenteringDue decides, and if it declines, a hidden window is marked for its next show.
      // `||=` keeps a mark that was set earlier.
      if (change.kind !== 'changed') {
        log.infoRemoteNoPii(`Display ${change.kind} for ${name}`);
        recenter();
      } else if (isRecenteringDue(host, state, change)) recenter();
      else isPlaceOld ||= !window.isVisible();
    });
  host.power.resume$.pipe(takeUntil(window.closed$)).subscribe(() => {
    log.infoRemoteNoPii(`Power resume for ${name}`);
    recenter();
  });
}

function isRecenteringDue(
  host: Host,
  { windowName: name, window }: OpenWindowState,
  { display, changedMetrics }: DisplayChange,
): boolean {
  const event = `Display metrics changed for ${name}`;
  const metrics = `"${changedMetrics.join(', ')}"`;
  log.debug(`${event} with display: ${display.id}, changed metrics: ${metrics}`);
  // On Windows the answer is always no, but the caller still marks a hidden window.
  if (host.app.platform === 'win32') {
    log.infoRemoteNoPii(`${event} on win32, ignoring`);
    return false;
  }
  const { shouldRecenter, reason } = shouldRecenterWindow(
    host.screen,
    window,
    display.id,
    changedMetrics,
  );
  const decision = shouldRecenter ? 'recentering window' : `ignoring recenter (${reason})`;
  log.infoRemoteNoPii(`${event} - ${decision}`);
  return shouldRecenter;
}
