import type { KeyboardEvent, MouseEvent, RefObject } from 'react';
import { useOverlayParts } from '../overlay/late-overlays.ts';
import type { DrawerProps } from './drawer-types.ts';

/** A key of the document: nothing had the keyboard. */
export type LostKey = globalThis.KeyboardEvent;

export interface ModalDrawerProps extends DrawerProps {
  /** The drawer asks to be closed. It never closes by itself. */
  onRequestClose?: ((event: MouseEvent | KeyboardEvent | LostKey) => void) | undefined;
  shouldCloseOnScrimClick?: boolean;
  /** Keeps the page from being scrolled. */
  hasScrollLock?: boolean;
  /** Takes the focus when the drawer closes; what had it before by default. */
  returnFocusRef?: RefObject<HTMLElement | null>;
}

/** A drawer above everything, which has to be closed before the page can be used again. */
export function ModalDrawer(props: ModalDrawerProps) {
  const parts = useOverlayParts({ isOpen: props.isOpen, takesFocus: true });
  return parts && <parts.ModalDrawerPanel {...props} />;
}
ModalDrawer.displayName = 'Drawer.ModalDrawer';
