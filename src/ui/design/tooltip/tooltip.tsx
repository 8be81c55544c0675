import {
  cloneElement,
  type FocusEvent,
  isValidElement,
  type MouseEvent,
  type ReactElement,
  type ReactNode,
  type Ref,
  useEffect,
  useRef,
} from 'react';
import { chainHandlers } from '../element/chain-handlers.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import type { AnchorRef, ElementHandle } from '../overlay/anchor.ts';
import { textOfNode } from '../text/text-of-node.ts';
import {
  TooltipControl,
  type TooltipControlProps,
  type TooltipHandle,
} from './tooltip-control.tsx';
import { TooltipActions, TooltipSubtext, TooltipText, TooltipTitle } from './tooltip-parts.tsx';
import { useTooltipTiming } from './use-tooltip-timing.ts';

export interface TooltipProps
  extends Omit<
    TooltipControlProps,
    'title' | 'open' | 'children' | 'shouldReturnFocus' | 'openDelay'
  > {
  /** What the bubble says. */
  title?: ReactNode;
  /** The trigger: one element. */
  children?: ReactNode;
  /** Milliseconds before any opening; 0 leaves it to hover and focus. */
  openDelay?: number;
  /** Milliseconds that the pointer has to rest. */
  openHoverDelay?: number;
  closeHoverDelay?: number;
  shouldCloseOnClick?: boolean;
  isDisabled?: boolean | undefined;
  /**
   * What assistive technology adds to the trigger; by default the text of `title`, unless that is the
   * trigger's name.
   */
  ariaDescription?: string;
  /** The trigger, where it isn't the child's own element. */
  triggerRef?: AnchorRef | null | undefined;
}

/** The trigger's properties that the tooltip shares with it. */
interface TriggerProps {
  ref?: Ref<Element | ElementHandle>;
  onMouseEnter?: (event: MouseEvent<HTMLElement>) => void;
  onMouseLeave?: (event: MouseEvent<HTMLElement>) => void;
  onFocus?: (event: FocusEvent<HTMLElement>) => void;
  onBlur?: (event: FocusEvent<HTMLElement>) => void;
  onClick?: (event: MouseEvent<HTMLElement>) => void;
  'aria-label'?: string | undefined;
  'aria-description'?: string | undefined;
  children?: ReactNode;
}

const letsPointerThrough = { shouldDisablePointerEvents: true };

/** A short text beside an element while the pointer rests on it or it has the keyboard. */
export function Tooltip({
  ref,
  title,
  children,
  placement = 'top',
  auto = true,
  openDelay = 0,
  openHoverDelay = 300,
  closeHoverDelay = 200,
  shouldCloseOnClick = false,
  isDisabled = false,
  ariaDescription,
  triggerRef: givenTriggerRef,
  onMouseEnter,
  onMouseLeave,
  ...others
}: TooltipProps) {
  const controlRef = useRef<TooltipHandle>(null);
  const childRef = useRef<Element | ElementHandle>(null);
  const timing = useTooltipTiming({ openDelay, openHoverDelay, closeHoverDelay, isDisabled });
  const trigger = isValidElement<TriggerProps>(children) ? children : undefined;
  const mergedRef = useMergedRef(childRef, trigger?.props.ref);
  const name = trigger?.props['aria-label'] ?? textOfNode(trigger?.props.children);
  const description = ariaDescription ?? textOfNode(title);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has another size
  useEffect(() => controlRef.current?.update(), [title]);

  return (
    <>
      {trigger &&
        withTriggerProps(trigger, {
          ref: mergedRef,
          ...(description && description !== name && { 'aria-description': description }),
          ...(!isDisabled && {
            onMouseEnter: timing.openByHover,
            onMouseLeave: timing.closeByHover,
            onFocus: (event) => {
              // A click moves the focus too, but there the pointer decides.
              if (event.target.matches(':focus-visible')) timing.openByFocus();
            },
            onBlur: timing.close,
            ...(shouldCloseOnClick && { onClick: timing.close }),
          }),
        })}
      <TooltipControl
        {...others}
        ref={useMergedRef(controlRef, ref)}
        open={timing.isOpen}
        triggerRef={givenTriggerRef ?? childRef}
        placement={placement}
        auto={auto}
        shouldReturnFocus={false}
        // The keyboard has opened it over something else, which can still be pressed.
        {...(!timing.isByPointer && typeof title === 'string' && letsPointerThrough)}
        onMouseEnter={(event) => {
          timing.keep();
          onMouseEnter?.(event);
        }}
        onMouseLeave={(event) => {
          timing.closeByHover();
          onMouseLeave?.(event);
        }}
      >
        {title}
      </TooltipControl>
    </>
  );
}
Tooltip.displayName = 'Tooltip';
Tooltip.Control = TooltipControl;
Tooltip.Title = TooltipTitle;
Tooltip.Text = TooltipText;
Tooltip.Subtext = TooltipSubtext;
Tooltip.Actions = TooltipActions;

/** The trigger with the tooltip's properties; its own handlers run after the tooltip's. */
function withTriggerProps(
  trigger: ReactElement<TriggerProps>,
  props: TriggerProps,
): ReactElement<TriggerProps> {
  const own = trigger.props;
  return cloneElement(trigger, {
    ...props,
    ...(props.onMouseEnter && {
      onMouseEnter: chainHandlers(props.onMouseEnter, own.onMouseEnter),
    }),
    ...(props.onMouseLeave && {
      onMouseLeave: chainHandlers(props.onMouseLeave, own.onMouseLeave),
    }),
    ...(props.onFocus && { onFocus: chainHandlers(props.onFocus, own.onFocus) }),
    ...(props.onBlur && { onBlur: chainHandlers(props.onBlur, own.onBlur) }),
    ...(props.onClick && { onClick: chainHandlers(props.onClick, own.onClick) }),
  });
}
