import { useEffect, useState } from 'react';

// The extension leaves these in every page of ours that its browser shows.
const installedCookie = 'HavlundVeskBrowserExtensionInstalled';
const versionCookie = 'VeskExtVersion';
const markerElement = 'save-to-havlund-container';

/** Milliseconds between two looks for it. */
const lookIntervalMs = 2000;

export function isBrowserExtensionInstalled(): boolean {
  return Boolean(readCookie(installedCookie)) || document.querySelector(markerElement) !== null;
}

/** Turns true as soon as the user has installed it, and stays so. */
export function useIsBrowserExtensionInstalled(): boolean {
  const [isInstalled, setInstalled] = useState(isBrowserExtensionInstalled);
  useEffect(() => {
    if (isInstalled) return;
    const timer = setInterval(() => setInstalled(isBrowserExtensionInstalled()), lookIntervalMs);
    return () => clearInterval(timer);
  }, [isInstalled]);
  return isInstalled;
}

/** Such as "5.401.0". Whoever embeds the page may know it better than the page. */
export function getBrowserExtensionVersion(): string | null {
  const { getExtensionVersion } = globalThis as { getExtensionVersion?: () => unknown };
  const told = getExtensionVersion?.();
  if (typeof told === 'string' && told) return told;
  if (typeof document === 'undefined') return null;
  const marker = document.querySelector(markerElement);
  return readCookie(versionCookie) || marker?.getAttribute('data-version') || null;
}

/** Whether the page stands beside a site, in the extension's own panel. */
export function isBrowserExtensionSidePanel(): boolean {
  return (
    ['chrome-extension:', 'edge-extension:'].includes(location.protocol) &&
    document.body.dataset.context === 'sidepanel'
  );
}

function readCookie(name: string): string | undefined {
  const cookie = document.cookie.split(/;\s*/).find((it) => it.startsWith(`${name}=`));
  return cookie?.slice(name.length + 1);
}
