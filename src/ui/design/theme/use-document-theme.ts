import { useSyncExternalStore } from 'react';
import { defaultMode, defaultTheme, type ThemeMode, type ThemeName } from './theme-definitions.ts';

interface DocumentTheme {
  theme: ThemeName;
  mode: ThemeMode;
}

const withoutDocument: DocumentTheme = { theme: defaultTheme, mode: defaultMode };

const listeners = new Set<() => void>();
let observer: MutationObserver | undefined;
let latest = withoutDocument;

/** Theme and mode by the classes of the document element, followed only while `isObserving`. */
export function useDocumentTheme(isObserving: boolean): DocumentTheme {
  return useSyncExternalStore(
    isObserving ? subscribe : subscribeToNothing,
    isObserving ? readDocumentTheme : () => withoutDocument,
    () => withoutDocument,
  );
}

/** All components share one observer, which goes with the last of them. */
function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  if (!observer) {
    observer = new MutationObserver(() => {
      for (const notify of listeners) notify();
    });
    observer.observe(document.documentElement, { attributes: true });
  }
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    observer?.disconnect();
    observer = undefined;
  };
}

function subscribeToNothing() {
  return () => {};
}

/** The same object until one of the two changes, as the subscribers compare by identity. */
function readDocumentTheme(): DocumentTheme {
  const root = document.documentElement;
  const mode = root.matches('.tvm-Theme--dark, .tvm-Mode--dark') ? 'dark' : 'bright';
  const theme = root.classList.contains('tvm-Theme-vis2023') ? 'vis2023' : 'vis2020';
  if (latest.mode !== mode || latest.theme !== theme) latest = { theme, mode };
  return latest;
}
