import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';

/** Escape puts the launcher away, whoever is signed in. */
export function useLauncherEscape(): void {
  useEffect(() => {
    const hide = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      // Dialogs listen on the document too, and later than this.
      if (document.body.classList.contains(openBodyClass)) return;
      void getp('pelloc-window').hide('pelloc-launcher', 'lost_focus');
    };
    document.addEventListener('keydown', hide);
    return () => document.removeEventListener('keydown', hide);
  }, []);
}
