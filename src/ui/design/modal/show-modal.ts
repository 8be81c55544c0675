import type { ReactElement } from 'react';
import { findOpener } from './opener.ts';

/** A place in a page that draws the window's modal. */
export type ModalHostId = object;

/** A dialog, or what makes one with a way to close it that closes no other. */
export type WindowModal = ReactElement | ((close: () => void) => ReactElement);

interface ShownModal {
  element: ReactElement;
  /** What `close` knows it by. */
  mark: object;
  id: string | undefined;
  /** Another number is another dialog, even one of the same component. */
  key: number;
  /** What had the keyboard when it was asked for. */
  opener: Element | null;
  host: ModalHostId | undefined;
}

const hosts: ModalHostId[] = [];
const listeners = new Set<() => void>();
let shown: ShownModal | undefined;
let hiddenCount = 0;

/**
 * Shows a modal over the window, from anywhere: `showModal((close) => <RenameDialog onClose={close} />)`.
 * There is one at a time, so it replaces the one that is shown; the same component in its place
 * keeps its state and gets the new properties.
 */
export function showModal(modal: WindowModal, id?: string): void {
  let mark = {};
  const close = () => {
    if (shown?.mark === mark) hide(id);
  };
  const element = typeof modal === 'function' ? modal(close) : modal;
  if (shown && shown.id !== id) hiddenCount += 1;
  else if (shown?.element.type === element.type) mark = shown.mark;
  const host = shown?.host ?? hosts.at(-1);
  change({ element, mark, id, key: hiddenCount, opener: shown?.opener ?? findOpener(), host });
}

/** Takes away the modal that was shown without an id, whichever that is by now. */
export function hideModal(): void {
  hide(undefined);
}

export function showModalById(modal: WindowModal, id: string): void {
  showModal(modal, id);
}

/** Takes away the modal of this id; another one stays. */
export function hideModalById(id: string): void {
  hide(id);
}

const windowModal = { showModal, hideModal, showModalById, hideModalById };

/** The same by a hook. It always gives the same object. */
export function useModal(): typeof windowModal {
  return windowModal;
}

function hide(id: string | undefined): void {
  if (!shown || shown.id !== id) return;
  hiddenCount += 1;
  change(undefined);
}

/** What this host has to draw. */
export function modalOf(host: ModalHostId): ShownModal | undefined {
  return shown?.host === host ? shown : undefined;
}

export function followWindowModal(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** The last host draws what is shown from now on. A modal goes with the host that it stands in. */
export function addModalHost(host: ModalHostId): () => void {
  hosts.push(host);
  if (shown && !shown.host) change({ ...shown, host });
  return () => {
    hosts.splice(hosts.indexOf(host), 1);
    if (shown?.host === host) change(undefined);
  };
}

function change(next: ShownModal | undefined): void {
  shown = next;
  for (const listener of listeners) listener();
}
