import { tabbableElements } from '../element/tabbable-elements.ts';
import { surroundingsOf } from './opener.ts';

/** On the page body while any dialog is open; keyboard handling elsewhere leaves keys alone then. */
export const openBodyClass = 'tvm-Modal-body--open';

interface OpenedModal {
  overlay: HTMLElement;
  /** What gets the focus when the dialog goes. */
  returnTo: Element | null;
}

/** All open dialogs, the topmost last. */
const modals: OpenedModal[] = [];

let appElement: HTMLElement | null = null;

/** Names the root of the interface, which is hidden while a dialog is open. */
export function setAppElement(element: HTMLElement | null): void {
  appElement = element;
  applyHiding();
}

/**
 * Adds a dialog on top of the others. Returns how to take it away, which gives the focus back to
 * `returnTo`.
 */
export function addModal(overlay: HTMLElement, returnTo: Element | null): () => void {
  const modal: OpenedModal = { overlay, returnTo };
  modals.push(modal);
  applyHiding();
  return () => {
    const position = modals.indexOf(modal);
    modals.splice(position, 1);
    hide(overlay, false);
    applyHiding();
    const above = modals[position];
    if (!above) {
      giveFocusBack(modal);
    } else if (!above.returnTo?.isConnected) {
      // The modal above was opened from this one, and is now all that leads back.
      above.returnTo = modal.returnTo;
    }
  };
}

/** For a field of a page that comes behind a dialog: it gets the focus when that goes, and else at once. */
export function focusBehindModals(field: HTMLElement): void {
  field.focus();
  const [lowest] = modals;
  if (lowest && field.closest('[inert]')) lowest.returnTo = field;
}

/** The button may have gone with what the dialog deleted, or with the focus: the nearest place gets it. */
function giveFocusBack({ returnTo }: OpenedModal): void {
  if (!(returnTo instanceof HTMLElement)) return;
  returnTo.focus({ preventScroll: true });
  if (returnTo.isConnected || document.activeElement !== document.body) return;
  for (const element of surroundingsOf(returnTo)) {
    if (!element.isConnected || element === appElement) continue;
    const place = element.hasAttribute('tabindex') ? element : tabbableElements(element)[0];
    if (!place) continue;
    place.focus({ preventScroll: true });
    return;
  }
}

export function isTopmostModal(overlay: HTMLElement | null): boolean {
  return overlay !== null && modals.at(-1)?.overlay === overlay;
}

/** Only the topmost dialog, and what floats above it, can be used and is read aloud. */
function applyHiding(): void {
  document.body.classList.toggle(openBodyClass, modals.length > 0);
  if (appElement) hide(appElement, modals.length > 0);
  for (const { overlay } of modals) hide(overlay, !isTopmostModal(overlay));
}

function hide(element: HTMLElement, isHidden: boolean): void {
  element.inert = isHidden;
  if (isHidden) element.setAttribute('aria-hidden', 'true');
  else element.removeAttribute('aria-hidden');
}
