/*
 * Draws the bar on the Windows desktop only and publishes its height as a CSS variable on the root
 * element for as long as it is shown.
 */
import { useLayoutEffect } from 'react';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import * as styles from './app-shell.css.ts';
import { isLauncherWindow } from './start/window-kind.ts';

const heightVariable = '--vesk-win32-app-titlebar-height';

/** Room at the top for the buttons that Windows draws over our windows. */
export function Win32TitleBar() {
  const { platform, surface } = useEnvironmentContext();
  const isShown = platform === 'win32' && surface === 'desktop';
  // A layout effect sets the height before the browser paints, so the content doesn't jump.
  useLayoutEffect(() => {
    if (!isShown) return;
    const { style } = document.documentElement;
    style.setProperty(heightVariable, isLauncherWindow ? '0px' : '32px');
    return () => void style.removeProperty(heightVariable);
  }, [isShown]);
  return isShown && <div className={styles.win32TitleBar} data-testid="win32-title-bar" />;
}
