/**
 * Takes the keyboard from a control that goes away and leads back to nothing. The next press of Tab goes into
 * the page. No element has the focus, so that the page gets its own keys, and its field what is typed. While a
 * dialog is open, that has it.
 */
export function leadToPage(): void {
  const dialogs = [...document.querySelectorAll<HTMLElement>('[aria-modal="true"]')];
  const dialog = dialogs.findLast((one) => !one.closest('[inert]'));
  if (dialog) {
    dialog.focus({ preventScroll: true });
    return;
  }
  const page = document.querySelector('main');
  if (page && !page.hasAttribute('tabindex')) {
    page.tabIndex = -1;
    page.focus({ preventScroll: true });
    page.removeAttribute('tabindex');
  }
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
