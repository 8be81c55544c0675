import { createRoot, type Root } from 'react-dom/client';
import * as styles from './snackbar.css.ts';
import { SnackbarToast, type SnackbarToastProps } from './snackbar-toast.tsx';

export interface SnackbarOptions extends Omit<SnackbarToastProps, 'onClose' | 'notice'> {
  /** Where the notice is drawn; the lower edge of the window when absent. */
  parentElement?: HTMLElement | null | undefined;
}

interface Host {
  root: Root;
  element: HTMLElement;
}

/** Milliseconds for a notice that asks something. */
const timeoutWithButtons = 20_000;

/** One notice a container, in an element of its own: what else stands there stays. */
const hosts = new Map<HTMLElement, Host>();

let notices = 0;

/**
 * Shows the one transient notice of the window, or of `parentElement`. A later call replaces it in
 * place. An empty title shows nothing.
 */
export function showSnackbar({ parentElement, timeoutMs, ...options }: SnackbarOptions): void {
  if (options.title === undefined || options.title === null || options.title === '') return;
  const container = parentElement ?? document.body;
  const hasButtons = Boolean(options.buttons?.length);
  notices += 1;
  hostIn(container).root.render(
    <SnackbarToast
      {...options}
      timeoutMs={timeoutMs ?? (hasButtons ? timeoutWithButtons : undefined)}
      notice={notices}
      onClose={() => hideSnackbar(container)}
    />,
  );
}

/** Removes the notice of the window, or of an element, at once. */
export function hideSnackbar(parentElement?: HTMLElement | null): void {
  const container = parentElement ?? document.body;
  const host = hosts.get(container);
  if (!host) return;
  hosts.delete(container);
  host.element.remove();
  // The notice may be asking for this while it is drawn.
  queueMicrotask(() => host.root.unmount());
}

function hostIn(container: HTMLElement): Host {
  const known = hosts.get(container);
  if (known?.element.isConnected) return known;
  // Somebody has drawn the container anew.
  hideSnackbar(container);
  const element = document.createElement('div');
  element.className = container === document.body ? styles.windowHost : styles.elementHost;
  container.append(element);
  const host = { root: createRoot(element), element };
  hosts.set(container, host);
  return host;
}
