import {
  BehaviorSubject,
  concat,
  defer,
  filter,
  firstValueFrom,
  from,
  type Observable,
  Subject,
} from 'rxjs';
import type { HostPage, HostWindow } from '#host/host.ts';

export interface BridgedWindow {
  window: HostWindow;
  isLauncher: boolean;
}

const windows = new Set<BridgedWindow>();
const added$ = new Subject<BridgedWindow>();
/** The main window's page, once its bridge script has run. */
const mainPage$ = new BehaviorSubject<HostPage | undefined>(undefined);

/** The windows whose pages have our bridge script: those that are there, then each new one. */
export const bridgedWindows$: Observable<BridgedWindow> = defer(() =>
  concat(from([...windows]), added$),
);

/** To be called for each new window, before it loads its page. */
export function addBridgedWindow(added: BridgedWindow): void {
  const { window, isLauncher } = added;
  windows.add(added);
  window.closed$.subscribe(() => {
    windows.delete(added);
    if (mainPage$.value === window.page) mainPage$.next(undefined);
  });
  if (!isLauncher) window.page.port$.subscribe(() => mainPage$.next(window.page));
  added$.next(added);
}

/** The page that serves the tools of developers: that of the main window, once it listens. */
export function whenMainPageListens(): Promise<HostPage> {
  return firstValueFrom(mainPage$.pipe(filter((page) => page !== undefined)));
}
