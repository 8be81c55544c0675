import {
  type HTMLAttributes,
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useRef,
  useState,
} from 'react';
import { chainHandlers } from '../element/chain-handlers.ts';
import { type MotionStates, useMotion } from '../motion/use-motion.ts';
import { type AnchorRef, anchorElement, type ElementHandle } from '../overlay/anchor.ts';
import { ClickOutside } from '../overlay/click-outside.tsx';
import { Overlay } from '../overlay/overlay.tsx';
import type { Placement } from '../overlay/use-floating-box.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import { isSameDay } from './calendar-days.ts';
import { dayInView, type PickerSelection, pickedDay } from './date-selection.ts';
import type { PopoverSettings } from './picker-settings.ts';
import type { CalendarView } from './use-calendar-view.ts';

interface FocusOptions {
  /** Picked and focused; by default the day that is selected. */
  autoFocusDate?: Date | undefined;
}

/** What the trigger of a calendar is drawn with. */
export interface DatePickerHandles {
  /** For the element that opens the calendar: a click on it does, and gives it the keyboard. */
  getTriggerProps: (extra?: HTMLAttributes<HTMLElement>) => HTMLAttributes<HTMLElement> & {
    ref: (trigger: HTMLElement | ElementHandle | null) => void;
  };
  triggerRef: AnchorRef;
  open: (options?: FocusOptions) => void;
  /** Gives the focus to the element of `autoFocusRef`. */
  close: (options?: { autoFocusRef?: AnchorRef | undefined }) => void;
  toggle: () => void;
  /** As `open`, but leaves the calendar open or closed as it is. */
  forceUpdate: (options?: FocusOptions) => void;
}

export interface PopoverHandles extends DatePickerHandles {
  /** Opens and focuses the day, or leaves the focus where it is. Picks nothing. */
  show: (focusedDay: Date | null) => void;
}

export interface PickerPopoverProps extends PopoverSettings {
  anchorRef: RefObject<Element | null> | undefined;
  view: CalendarView;
  selection: PickerSelection;
  onPick: (date: Date) => void;
  renderPanel: (close: () => void) => ReactNode;
  children: (popover: PopoverHandles) => ReactNode;
}

/** A calendar that opens next to its trigger. */
export function PickerPopover({
  anchorRef,
  view,
  selection,
  onPick,
  renderPanel,
  placement = 'bottom-start',
  auto = true,
  positioningStrategy = 'absolute',
  isPortaled = true,
  isBlock = false,
  closeOnBlur = true,
  shouldPropagateClickOutsideMouseEvents = false,
  onToggle,
  children,
}: PickerPopoverProps) {
  const triggerRef = useRef<Element | ElementHandle>(null);
  const panelRef = useRef<HTMLDivElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const { direction, setActualPlacement } = useDirection(placement);
  const { isMotionRunning } = useMotion({
    elementRef: panelRef,
    states: motionByDirection[direction],
    currentState: isOpen ? 'open' : 'close',
  });

  const reportedOpen = useRef(isOpen);
  useEffect(() => {
    if (reportedOpen.current === isOpen) return;
    reportedOpen.current = isOpen;
    onToggle?.({ isOpen });
  }, [isOpen, onToggle]);

  function close(returnTo?: AnchorRef) {
    setIsOpen(false);
    const element = anchorElement(returnTo);
    if (element instanceof HTMLElement) element.focus();
  }
  const closeToTrigger = () => close(triggerRef);

  function update({ autoFocusDate }: FocusOptions = {}) {
    if (autoFocusDate && !isSameDay(autoFocusDate, pickedDay(selection))) onPick(autoFocusDate);
    // Also where nothing is selected: the keyboard has no other way into the calendar.
    view.focusDay(autoFocusDate ?? dayInView(selection));
  }

  function toggle() {
    if (isOpen) closeToTrigger();
    else {
      update();
      setIsOpen(true);
    }
  }

  function closeByKey(event: KeyboardEvent) {
    if (event.key !== 'Escape' || !isOpen) return;
    // What lies around the calendar closes with the next press.
    event.preventDefault();
    event.stopPropagation();
    closeToTrigger();
  }

  const trigger = children({
    getTriggerProps: (extra) => ({
      'aria-haspopup': 'dialog',
      'aria-expanded': isOpen,
      ...extra,
      ref(element) {
        triggerRef.current = element;
      },
      onClick: chainHandlers(toggle, extra?.onClick),
      onKeyDown: chainHandlers(closeByKey, extra?.onKeyDown),
    }),
    triggerRef,
    open(options) {
      update(options);
      setIsOpen(true);
    },
    close: ({ autoFocusRef } = {}) => close(autoFocusRef),
    toggle,
    forceUpdate: update,
    show(focusedDay) {
      if (focusedDay) view.focusDay(focusedDay);
      else view.showMonth(dayInView(selection));
      setIsOpen(true);
    },
  });

  return (
    <ClickOutside
      className="tvm-DatePicker-backdrop"
      isActive={isOpen}
      isBlock={isBlock}
      shouldPropagateMouseEvents={shouldPropagateClickOutsideMouseEvents}
      isClickThroughPortaled={isPortaled}
      onClickOutside={() => {
        if (closeOnBlur) close();
      }}
    >
      {trigger}
      {(isOpen || isMotionRunning) && (
        <Overlay
          data-testid="tvmDatePickerOverlay"
          className={`tvm-DatePicker-overlay--${direction}`}
          anchorRef={anchorRef ?? triggerRef}
          placement={placement}
          auto={auto}
          onChangePlacement={setActualPlacement}
          positioningStrategy={positioningStrategy}
          isPortaled={isPortaled}
          onKeyDown={closeByKey}
        >
          <div ref={panelRef}>{renderPanel(closeToTrigger)}</div>
        </Overlay>
      )}
    </ClickOutside>
  );
}

type Direction = 'up' | 'down';

/** Where the panel lies from its trigger, also after it has been flipped to stay in view. */
function useDirection(placement: Placement) {
  const [actual, setActual] = useState({ wanted: placement, placement });
  if (actual.wanted !== placement) setActual({ wanted: placement, placement });
  const direction: Direction = actual.placement.startsWith('bottom') ? 'down' : 'up';
  return {
    direction,
    setActualPlacement(computed: Placement) {
      if (computed !== actual.placement) setActual({ wanted: placement, placement: computed });
    },
  };
}

/** Pixels between the trigger and the panel, which it moves away by. */
const distance = 4;

const motionByDirection = { up: motionTo(-distance), down: motionTo(distance) };

function motionTo(offset: number): MotionStates<'open' | 'close'> {
  const { Duration, Easing } = motionTokens;
  return {
    open: {
      keyFrames: {
        transform: ['translateY(0)', `translateY(${offset}px)`],
        opacity: [0, 1],
      },
      options: { duration: Duration.XXFast, ease: Easing.Enter },
    },
    close: {
      keyFrames: { opacity: 0 },
      options: { duration: Duration.XXFast, ease: Easing.Exit },
    },
  };
}
