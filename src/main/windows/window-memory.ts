import { debounceTime, filter, merge, takeUntil } from 'rxjs';
import type { Host, HostWindow, Rectangle } from '#host/host.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { fitToDisplay } from './placement.ts';

export interface WindowPlace {
  /** Where it stands when it isn't maximised. */
  bounds: Rectangle;
  isMaximized: boolean;
}

const log = tagged('windows/memory');
/** Milliseconds of rest after which a window that is dragged counts as placed. */
const restTimeMs = 500;

/** What of the windows outlives a run: where the main window stands, and that there was a run. */
export class WindowMemory {
  readonly #host: Host;
  readonly #store: KvNamespace;

  constructor(host: Host, store: KvNamespace) {
    this.#host = host;
    this.#store = store;
  }

  /** True until the application has once started to its end. */
  async isFirstLaunch(): Promise<boolean> {
    return (await this.#read('hasLaunched')) !== true;
  }

  markAsLaunched(): Promise<void> {
    return this.#store.set('hasLaunched', true);
  }

  /** Where the main window stood last, on a display that is still there. */
  async mainWindowPlace(): Promise<WindowPlace | undefined> {
    const place = await this.#read('mainWindow');
    if (!isWindowPlace(place)) return undefined;
    return { ...place, bounds: fitToDisplay(this.#host.screen, place.bounds) };
  }

  followMainWindow(window: HostWindow): void {
    let { bounds } = this.#placeOf(window);
    const store = () => {
      const place = this.#placeOf(window);
      if (!place.isMaximized) bounds = place.bounds;
      this.#store
        .set('mainWindow', { ...place, bounds })
        .catch((error: unknown) => log.warn('The place of the window was not stored', error));
    };
    merge(window.bounds$.pipe(debounceTime(restTimeMs)), window.hide$, this.#host.app.beforeQuit$)
      .pipe(
        filter(() => !window.isDestroyed() && !window.isFullScreen()),
        takeUntil(window.closed$),
      )
      .subscribe(store);
  }

  /** The application has to start without it, too. */
  #read(key: string): Promise<unknown> {
    return this.#store.get(key).catch((error: unknown) => {
      log.warn('What windows were like is not readable', error);
    });
  }

  #placeOf(window: HostWindow): WindowPlace {
    return { bounds: window.getBounds(), isMaximized: window.isMaximized() };
  }
}

function isWindowPlace(value: unknown): value is WindowPlace {
  if (!isRecord(value) || !isRecord(value.bounds)) return false;
  const { x, y, width, height } = value.bounds;
  return [x, y, width, height].every(Number.isFinite) && typeof value.isMaximized === 'boolean';
}
