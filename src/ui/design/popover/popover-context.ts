import { createContext, type RefObject, useContext } from 'react';
import type { PopoverProps } from './popover.tsx';

type RootSettings = Omit<PopoverProps, 'children' | 'offsetDistance'>;

/** What a popover hands to its parts. */
export interface PopoverContextValue extends RootSettings {
  /** Pixels between the anchor and the popover, or its arrow. */
  offsetDistance: number;
  triggerEl: Element | null;
  setTriggerEl: (element: Element | null) => void;
  /** The dialog itself. */
  containerEl: HTMLElement | null;
  setContainerEl: (element: HTMLElement | null) => void;
  /** The part that scrolls, where there is a `Popover.Body`. */
  bodyEl: HTMLElement | null;
  setBodyEl: (element: HTMLElement | null) => void;
  arrowEl: HTMLElement | null;
  setArrowEl: (element: HTMLElement | null) => void;
  /** Pixels that the window has room for. */
  availableHeight: number | undefined;
  setAvailableHeight: (height: number) => void;
  openPopover: () => void;
  closePopover: (shouldReturnFocus?: boolean) => void;
  /** Closes soon, unless the pointer comes back. */
  queueClose: () => void;
  isHoveringTrigger: RefObject<boolean>;
  isHoveringContent: RefObject<boolean>;
  /** The focus that the trigger gets back must not open the popover again. */
  isReturningFocus: RefObject<boolean>;
}

export const PopoverContext = createContext<PopoverContextValue | null>(null);

export function usePopover(part: string): PopoverContextValue {
  const context = useContext(PopoverContext);
  if (!context) throw new Error(`tvm-components - Invariant: ${part} has to stand in a Popover`);
  return context;
}

/** Whether the keyboard goes to the content when that appears. */
export function takesFocusOnOpen(popover: PopoverContextValue): boolean {
  return popover.triggerStrategy !== 'hover' && popover.shouldFocusContentOnOpen === true;
}
