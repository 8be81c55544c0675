import {
  type ComponentPropsWithRef,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { holdDoubleClick } from '../element/hold-double-click.ts';
import { overlayPart } from '../overlay/late-overlays.ts';
import type { Placement } from '../overlay/use-floating-box.ts';
import type { PopoverContentProps } from './popover-content.tsx';
import { PopoverContext, type PopoverContextValue } from './popover-context.ts';
import type { PopoverMotion } from './popover-motion.ts';
import { PopoverOverlay } from './popover-overlay.tsx';
import { PopoverTrigger } from './popover-trigger.tsx';

export interface PopoverProps {
  open: boolean;
  /** The popover asks to be opened or closed. It never does so by itself. */
  onToggle?: ((open: boolean, triggerElement: Element | null) => void) | undefined;
  triggerStrategy?: 'click' | 'hover' | undefined;
  /** With "hover": milliseconds that the pointer has to rest. */
  openHoverDelay?: number | undefined;
  /** With "hover": milliseconds that the pointer may take between trigger and content. */
  hoverBufferTime?: number | undefined;
  closeOnOutsideClick?: boolean | undefined;
  /** Keeps the page from being scrolled. */
  hasScrollLock?: boolean | undefined;
  /** Lets the Tab key go round inside. */
  trapFocus?: boolean | undefined;
  /** Gives the keyboard to the content after an opening by click. */
  shouldFocusContentOnOpen?: boolean | undefined;
  /** Moved to the end of the document. */
  isPortaled?: boolean | undefined;
  placement?: Placement | undefined;
  /** Pixels. */
  offsetDistance?: number | undefined;
  /** What the popover stands next to, if not the trigger. */
  anchorEl?: Element | null | undefined;
  /** Bounds flipping, shifting and hiding; the window when absent. */
  boundaryEl?: Element | null | undefined;
  /** Hides while the anchor is out of view. */
  shouldHideOnAnchorHidden?: boolean | undefined;
  /** Hides while it has left its boundary. */
  shouldHideOnEscaped?: boolean | undefined;
  /** The padding on all sides: 0, 8, 12 or 16 pixels. */
  spacing?: 'none' | 'small' | 'medium' | 'large' | undefined;
  /** Pixels. The narrower name wins: `paddingTop` over `paddingY` over `spacing`. */
  paddingX?: number | undefined;
  paddingY?: number | undefined;
  paddingTop?: number | undefined;
  paddingBottom?: number | undefined;
  paddingLeft?: number | undefined;
  paddingRight?: number | undefined;
  /** The label of a close button, which is there when this is given. */
  withCloseButton?: string | undefined;
  /** An arrow points at the anchor. */
  withArrow?: boolean | undefined;
  /** Puts the arrow at a fixed distance from the aligned edge. */
  hasStaticArrowOffset?: boolean | undefined;
  /** `popoverMotion` as a rule; without it the popover just appears. */
  withMotion?: PopoverMotion | undefined;
  children?: ReactNode;
}

/** Pixels between the anchor and the popover. */
const defaultOffset = 4;
/** The same with an arrow, which takes room of its own. */
const arrowOffset = 2;

/** A floating panel with things to read and use, next to what opened it. */
export function Popover({
  open,
  onToggle,
  triggerStrategy = 'click',
  openHoverDelay = 0,
  hoverBufferTime = 50,
  closeOnOutsideClick = false,
  hasScrollLock = true,
  trapFocus = true,
  shouldFocusContentOnOpen = true,
  isPortaled = true,
  placement = 'bottom',
  withArrow = false,
  offsetDistance = withArrow ? arrowOffset : defaultOffset,
  children,
  ...others
}: PopoverProps) {
  const [triggerEl, setTriggerEl] = useState<Element | null>(null);
  const [containerEl, setContainerEl] = useState<HTMLElement | null>(null);
  const [bodyEl, setBodyEl] = useState<HTMLElement | null>(null);
  const [arrowEl, setArrowEl] = useState<HTMLElement | null>(null);
  const [availableHeight, setAvailableHeight] = useState<number>();
  const isHoveringTrigger = useRef(false);
  const isHoveringContent = useRef(false);
  const isReturningFocus = useRef(false);
  const openTimer = useRef<number>(undefined);
  const closeTimer = useRef<number>(undefined);

  // Timers find what is true when they come.
  const latest = useRef({ open, onToggle, triggerEl });
  useLayoutEffect(() => {
    latest.current = { open, onToggle, triggerEl };
  });

  useEffect(
    () => () => {
      window.clearTimeout(openTimer.current);
      window.clearTimeout(closeTimer.current);
    },
    [],
  );

  // What goes away under the pointer never tells that the pointer has left it.
  useEffect(() => {
    if (!open) isHoveringContent.current = false;
  }, [open]);

  useEffect(() => {
    if (!open || triggerStrategy !== 'click') return;
    holdDoubleClick();
    return holdDoubleClick;
  }, [open, triggerStrategy]);

  const openPopover = useCallback(() => {
    window.clearTimeout(openTimer.current);
    const ask = () => {
      const { onToggle: toggle, triggerEl: trigger } = latest.current;
      if (!latest.current.open) toggle?.(true, trigger);
    };
    if (triggerStrategy === 'hover' && openHoverDelay > 0) {
      openTimer.current = window.setTimeout(ask, openHoverDelay);
    } else ask();
  }, [triggerStrategy, openHoverDelay]);

  const closePopover = useCallback((shouldReturnFocus = true) => {
    window.clearTimeout(openTimer.current);
    const { open: isOpen, onToggle: toggle, triggerEl: trigger } = latest.current;
    if (isOpen) toggle?.(false, trigger);
    if (!shouldReturnFocus || !(trigger instanceof HTMLElement)) return;
    isReturningFocus.current = true;
    trigger.focus();
    window.setTimeout(() => {
      isReturningFocus.current = false;
    });
  }, []);

  const queueClose = useCallback(() => {
    window.clearTimeout(openTimer.current);
    window.clearTimeout(closeTimer.current);
    closeTimer.current = window.setTimeout(() => {
      if (!isHoveringTrigger.current && !isHoveringContent.current) closePopover(false);
    }, hoverBufferTime);
  }, [hoverBufferTime, closePopover]);

  const context: PopoverContextValue = {
    ...others,
    open,
    onToggle,
    triggerStrategy,
    openHoverDelay,
    hoverBufferTime,
    closeOnOutsideClick,
    hasScrollLock,
    trapFocus,
    shouldFocusContentOnOpen,
    isPortaled,
    placement,
    withArrow,
    offsetDistance,
    triggerEl,
    setTriggerEl,
    containerEl,
    setContainerEl,
    bodyEl,
    setBodyEl,
    arrowEl,
    setArrowEl,
    availableHeight,
    setAvailableHeight,
    openPopover,
    closePopover,
    queueClose,
    isHoveringTrigger,
    isHoveringContent,
    isReturningFocus,
  };
  return <PopoverContext value={context}>{children}</PopoverContext>;
}
Popover.displayName = 'Popover';
Popover.Trigger = PopoverTrigger;
Popover.Overlay = PopoverOverlay;
Popover.Content = overlayPart<PopoverContentProps>(
  'Popover.Content',
  (parts) => parts.PopoverContent,
);
Popover.Body = overlayPart<ComponentPropsWithRef<'div'>>(
  'Popover.Body',
  (parts) => parts.PopoverBody,
);
