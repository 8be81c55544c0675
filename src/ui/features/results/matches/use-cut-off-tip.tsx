import type { ReactNode, RefObject } from 'react';
import type { TooltipControlProps } from '#ui/design/tooltip/tooltip-control.tsx';
import { TooltipControl } from '#ui/design/tooltip/tooltip-control.tsx';
import { useTooltipTiming } from '#ui/design/tooltip/use-tooltip-timing.ts';

export interface CutOffTipOptions extends Pick<TooltipControlProps, 'placement'> {
  /** The element that the tooltip is about. */
  triggerRef: RefObject<HTMLElement | null>;
  /** The whole text. */
  title: ReactNode;
  /** A part of the text doesn't show. */
  isNeeded: boolean;
  /** Milliseconds that the pointer has to rest. */
  openHoverDelay: number;
}

/**
 * A tooltip with the whole of what is cut off. Whether it is needed is known only after the first
 * drawing, when the pointer may be there already: it counts from the start.
 */
export function useCutOffTip({
  triggerRef,
  title,
  isNeeded,
  openHoverDelay,
  placement,
}: CutOffTipOptions) {
  const timing = useTooltipTiming({
    openDelay: 0,
    openHoverDelay,
    closeHoverDelay: 200,
    isDisabled: !isNeeded,
  });
  return {
    triggerProps: { onMouseEnter: timing.openByHover, onMouseLeave: timing.closeByHover },
    tip: (
      <TooltipControl
        open={timing.isOpen}
        triggerRef={triggerRef}
        placement={placement}
        auto
        shouldReturnFocus={false}
        onMouseEnter={timing.keep}
        onMouseLeave={timing.closeByHover}
      >
        {title}
      </TooltipControl>
    ),
  };
}
