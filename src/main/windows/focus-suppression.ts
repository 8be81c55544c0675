/*
 * Makes both windows unfocusable while the launcher hides and gives the focus back to them
 * afterwards, whether the hiding worked or not. The pair stored at the start marks a run, and
 * ending it clears the pair. Both steps log the state of the windows.
 */
import type { HostWindow } from '#host/host.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service/window');

/**
 * For macOS, which gives the focus to another window of the same application when one hides. While
 * the launcher hides, the main window can't take it, so that it goes back to where the user was.
 */
export class LauncherFocusSuppression {
  #windows: { launcher: HostWindow; persistent: HostWindow } | undefined;

  get isRunning(): boolean {
    return this.#windows !== undefined;
  }

  /** Lets the launcher hide. */
  async during(
    launcher: HostWindow,
    persistent: HostWindow,
    hide: () => Promise<void>,
  ): Promise<void> {
    // The main window is barred first, so that it can't take the focus once the launcher is
    // changed.
    this.#start(launcher, persistent);
    setFocusable(launcher, false);
    try {
      await hide();
    } catch (error) {
      // Without this a failed hide would leave both windows unfocusable.
      this.end('hide_failed');
      throw error;
    }
    this.end('launcher_hide_completed');
  }

  #start(launcher: HostWindow, persistent: HostWindow): void {
    // Gives an earlier run's windows their focus back before the new pair replaces them; otherwise
    // they would be forgotten.
    this.end('superseded');
    setFocusable(persistent, false);
    this.#windows = { launcher, persistent };
    const details = { targetWindow: 'pelloc-launcher', ...describe(launcher, persistent) };
    log.infoRemoteNoPii(`Starting macOS launcher focus suppression: ${JSON.stringify(details)}`);
  }

  end(reason: string): void {
    // Without a run there is nothing to undo, so a second call neither logs nor touches a window.
    if (!this.#windows) return;
    const { launcher, persistent } = this.#windows;
    this.#windows = undefined;
    setFocusable(launcher, true);
    setFocusable(persistent, true);
    const details = { reason, ...describe(launcher, persistent) };
    log.infoRemoteNoPii(`Ending macOS launcher focus suppression: ${JSON.stringify(details)}`);
  }
}

function setFocusable(window: HostWindow, isFocusable: boolean): void {
  // A window may be destroyed while the hiding is awaited.
  if (!window.isDestroyed()) window.setFocusable(isFocusable);
}

/**
 * The checks for destruction come first, so a destroyed window isn't asked for more and is
 * reported as neither visible nor focused.
 */
function describe(launcher: HostWindow, persistent: HostWindow) {
  const [isLauncherDestroyed, isPersistentDestroyed] = [launcher, persistent].map((window) =>
    window.isDestroyed(),
  );
  return {
    isLauncherDestroyed,
    isLauncherVisible: !isLauncherDestroyed && launcher.isVisible(),
    isLauncherFocused: !isLauncherDestroyed && launcher.isFocused(),
    isPersistentDestroyed,
    isPersistentVisible: !isPersistentDestroyed && persistent.isVisible(),
    isPersistentFocused: !isPersistentDestroyed && persistent.isFocused(),
  };
}
