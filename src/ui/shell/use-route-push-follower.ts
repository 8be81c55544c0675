import { useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { parsePath, useLocation, useNavigate, useNavigationType } from 'react-router';
import { normalizeRouteForLogging } from '#analytics/events/normalize-route.ts';
import { isRecord } from '#mesh/is-record.ts';
import { get, getp } from '#mesh/services.ts';
import { setupErrorHandlingContext } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { standsAlone } from './stand-alone-pages.ts';
import { isLauncherWindow } from './start/window-kind.ts';

const log = tagged('app-navigation');

/** Where the main window is sent once nobody has had the keyboard in it for some minutes. */
const afterPause = '/?resetTypeahead=true';

/** Somebody sees or hears a recording while they write elsewhere, or comes back to a dialog that they have begun. */
function isInUse(): boolean {
  const recordings = [...document.querySelectorAll<HTMLMediaElement>('audio, video')];
  const isDialogOpen = document.querySelector('[role="dialog"][aria-modal="true"]') !== null;
  return isDialogOpen || recordings.some(({ paused }) => !paused);
}

/** Goes where other processes send this window. */
export function useRoutePushFollower(): void {
  const navigate = useNavigate();
  const { pathname: current } = useLocation();
  // Others send it home after a pause, or when they show it.
  const isStaying = useEffectEvent(
    (target: string) =>
      (parsePath(target).pathname === '/' && standsAlone(current)) ||
      (target === afterPause && !isLauncherWindow && isInUse()),
  );
  useLayoutEffect(() => {
    const subscription = followStream(() =>
      get('route-navigation').listenPushRoute(isLauncherWindow),
    ).subscribe(({ pathname, search = '', hash = '', state }) => {
      const target = `${pathname}${search}${hash}`;
      if (!pathname || isStaying(target)) return;
      const pushed = isRecord(state) ? state : {};
      // With another number the same place is another navigation.
      navigate(target, { state: { ...pushed, doNotIntercept: true, __random: Math.random() } });
      const ownName = isLauncherWindow ? 'launcher' : 'persistent';
      log.debug(`navigation complete to ${target} in ${ownName} via pushRoute`);
    });
    return () => subscription.unsubscribe();
  }, [navigate]);
}

/** The launcher shows results only: where the user goes from there opens in the main window. */
export function useLauncherNavigationIntercept(): void {
  const { pathname, search, hash, state } = useLocation();
  const navigationType = useNavigationType();
  const isHandedOver = useIsHandedOver();
  useLayoutEffect(() => {
    if (!isLauncherWindow) return;
    if (!isHandedOver) {
      log.debug(
        `Skipping navigation intercept: doNotIntercept=${hasStayMark(state)}, ` +
          `navigationType=${navigationType}, route=${pathname}`,
      );
      return;
    }
    const windows = getp('pelloc-window');
    const navigation = getp('route-navigation');
    const reason = isRecord(state) ? state.foregroundReason : undefined;
    Promise.all([
      windows.hide('pelloc-launcher', 'lost_focus'),
      navigation.pushRoute({ pathname, search, hash, state }, false),
      windows.show('pelloc-persistent', typeof reason === 'string' ? reason : 'focus'),
      navigation.pushRoute('/?resetTypeahead=true', true),
    ]).catch((error: unknown) => {
      log.errorRemoteNoPii('Error pushing route to persistent window', error);
    });
    log.debug(
      'Intercepted navigation in launcher and pushing route to persistent window: ' +
        `${pathname}${search}${hash}`,
    );
  }, [pathname, search, hash, state, navigationType, isHandedOver]);
}

/** Whether the launcher gives its location to the main window: not the way back, nor what was pushed. */
export function useIsHandedOver(): boolean {
  const { state } = useLocation();
  return useNavigationType() !== 'POP' && !hasStayMark(state);
}

function hasStayMark(state: unknown): boolean {
  return isRecord(state) && state.doNotIntercept === true;
}

/** Error reports say on which page they arose. */
export function useErrorContextPath(): void {
  const { pathname } = useLocation();
  useEffect(
    () => setupErrorHandlingContext({ path: normalizeRouteForLogging(pathname) }),
    [pathname],
  );
}
