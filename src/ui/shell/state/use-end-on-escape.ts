import { useEffect } from 'react';
import { isTextField } from '#ui/design/element/is-text-field.ts';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';

/** Escape ends something, such as a selection, wherever the keyboard is, before it leads away from the page. */
export function useEndOnEscape(clear: () => void, isOn = true): void {
  useEffect(() => {
    if (!isOn) return;
    const endByKey = (event: KeyboardEvent) => {
      const { target } = event;
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      if (document.body.classList.contains(openBodyClass) || !(target instanceof Element)) return;
      const isCheckbox = target instanceof HTMLInputElement && target.type === 'checkbox';
      if (isTextField(target) && !isCheckbox) return;
      if (target.closest('[role="menu"], [role="dialog"]')) return;
      event.preventDefault();
      clear();
    };
    // Below the document, where the page itself listens.
    document.body.addEventListener('keydown', endByKey);
    return () => document.body.removeEventListener('keydown', endByKey);
  }, [clear, isOn]);
}
