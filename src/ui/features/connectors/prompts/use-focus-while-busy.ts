import { useEffect } from 'react';

/** What is disabled while an app is being connected can't keep the keyboard: its dialog takes it. */
export function useFocusWhileBusy(isBusy: boolean): void {
  useEffect(() => {
    const focused = document.activeElement;
    if (!isBusy || !focused?.matches(':disabled')) return;
    focused.closest<HTMLElement>('[role="dialog"]')?.focus({ preventScroll: true });
  }, [isBusy]);
}
