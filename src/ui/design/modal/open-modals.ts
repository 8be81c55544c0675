/** On the page body while any dialog is open; keyboard handling elsewhere leaves keys alone then. */
export const openBodyClass = 'tvm-Modal-body--open';

/** The overlays of all open dialogs, the topmost last. */
const overlays: HTMLElement[] = [];

let appElement: HTMLElement | null = null;

/** Names the root of the interface, which is hidden while a dialog is open. */
export function setAppElement(element: HTMLElement | null): void {
  appElement = element;
  applyHiding();
}

/** Adds a dialog on top of the others; returns how to take it away. */
export function addModal(overlay: HTMLElement): () => void {
  overlays.push(overlay);
  applyHiding();
  return () => {
    overlays.splice(overlays.indexOf(overlay), 1);
    hide(overlay, false);
    applyHiding();
  };
}

export function isTopmostModal(overlay: HTMLElement | null): boolean {
  return overlay !== null && overlays.at(-1) === overlay;
}

/** Only the topmost dialog, and what floats above it, can be used and is read aloud. */
function applyHiding(): void {
  document.body.classList.toggle(openBodyClass, overlays.length > 0);
  if (appElement) hide(appElement, overlays.length > 0);
  for (const overlay of overlays) hide(overlay, !isTopmostModal(overlay));
}

function hide(element: HTMLElement, isHidden: boolean): void {
  element.inert = isHidden;
  if (isHidden) element.setAttribute('aria-hidden', 'true');
  else element.removeAttribute('aria-hidden');
}
