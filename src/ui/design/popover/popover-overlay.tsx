/*
 * Draws the content in `PopoverBox` as soon as `useOverlayParts` hands that out, and nothing
 * before, telling the hook whether the popover is open and takes the keyboard.
 */
import type { ReactNode } from 'react';
import { useOverlayParts } from '../overlay/late-overlays.ts';
import { takesFocusOnOpen, usePopover } from './popover-context.ts';

/** Puts the content next to the anchor. */
export function PopoverOverlay({ children }: { children?: ReactNode }) {
  const popover = usePopover('Popover.Overlay');
  const parts = useOverlayParts({ isOpen: popover.open, takesFocus: takesFocusOnOpen(popover) });
  return parts && <parts.PopoverBox>{children}</parts.PopoverBox>;
}
PopoverOverlay.displayName = 'Popover.Overlay';
