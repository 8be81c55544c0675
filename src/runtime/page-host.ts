import { isRecord } from '#mesh/is-record.ts';

// Who shows this page: a window of ours, another application, another page, a browser extension.
// In processes without a page the answer is always no.

/** Whether another desktop application shows the page. */
export function isInsideDesktopAppShell(): boolean {
  return hasPageProperty('__havlundDesktopAppShell');
}

/** Whether the Ostrel shell shows the page. */
export function isOstrelHost(): boolean {
  return hasPageProperty('ostrelInitializationComplete');
}

/** Whether the page belongs to a browser extension. */
export function isBrowserExtensionPage(): boolean {
  const extension: unknown = Reflect.get(globalThis, 'chrome');
  const runtime = isRecord(extension) && extension.runtime;
  return isRecord(runtime) && typeof runtime.getURL === 'function';
}

export function isNotBrowserExtensionPage(): boolean {
  return !isBrowserExtensionPage();
}

/** Whether the page is part of another one. Tests can pretend so. */
export function isInIframe(): boolean {
  if (typeof window === 'undefined') return false;
  return window !== window.top || Boolean(Reflect.get(window, '__TEST_FORCE_IFRAME__'));
}

/** Whether another site holds one of the pages that are made for that. */
export function isEmbeddedIframe(
  path = typeof window === 'undefined' ? '' : window.location.pathname,
): boolean {
  return isInIframe() && path.toLowerCase().startsWith('/embed/');
}

function hasPageProperty(name: string): boolean {
  return typeof window !== 'undefined' && name in window;
}
