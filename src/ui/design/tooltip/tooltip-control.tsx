import {
  type ComponentPropsWithoutRef,
  type ReactNode,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { type AnchorRef, anchorElement, type ElementHandle } from '../overlay/anchor.ts';
import { useOverlayParts } from '../overlay/late-overlays.ts';
import type { Placement } from '../overlay/use-floating-box.ts';

export interface TooltipHandle extends ElementHandle {
  /** Places the bubble again. */
  update: () => void;
}

export type TooltipVariant = 'basic' | 'rich';

export interface TooltipControlProps
  extends Omit<ComponentPropsWithoutRef<'div'>, 'children' | 'title'> {
  ref?: Ref<TooltipHandle> | undefined;
  open?: boolean | undefined;
  /** What the bubble points at. */
  triggerRef?: AnchorRef | null | undefined;
  placement?: Placement | undefined;
  variant?: TooltipVariant;
  /** Pixels. */
  maxWidth?: number | undefined;
  /** Where a long text may break: anywhere, or inside a word too long for the line. */
  contentBreak?: 'character' | 'word' | undefined;
  /** Milliseconds before the bubble moves in. */
  openDelay?: number;
  /** Drawn in the opposite mode. */
  inverse?: boolean | undefined;
  /** Gives the focus back to the trigger when the bubble has left. */
  shouldReturnFocus?: boolean;
  shouldDisablePointerEvents?: boolean;
  isPortaled?: boolean;
  auto?: boolean | undefined;
  offsetDistance?: number | undefined;
  boundary?: RefObject<Element | null> | undefined;
  /** Hides the bubble while the trigger is out of view. */
  autoHide?: boolean | undefined;
  /** For a trigger in running text that may wrap. */
  hasInlineTrigger?: boolean | undefined;
  /** A picture above the text of a rich bubble. */
  withIllustration?: ReactNode;
  onChangePlacement?: (placement: Placement) => void;
  onDisplayed?: (() => void) | undefined;
  onHidden?: () => void;
  /** The caller brings the theme classes. */
  _isUnsafelyOverridingTheme?: boolean;
  children?: ReactNode;
}

/** The bubble of a tooltip. Its owner says when it is open. */
export function TooltipControl({ ref, onHidden, ...others }: TooltipControlProps) {
  const { open = false, triggerRef } = others;
  const bubbleRef = useRef<{ update: () => void }>(null);
  // Most bubbles are never seen: a list with hundreds of them pays for the one that is.
  const [hasBubble, setHasBubble] = useState(open);
  if (open && !hasBubble) setHasBubble(true);
  const parts = useOverlayParts({ isOpen: open });

  useImperativeHandle(
    ref,
    () => ({
      update: () => bubbleRef.current?.update(),
      get contextElement() {
        return anchorElement(triggerRef);
      },
    }),
    [triggerRef],
  );

  if (!hasBubble || !parts) return null;
  return (
    <parts.TooltipBubble
      {...others}
      ref={bubbleRef}
      onHidden={() => {
        setHasBubble(false);
        onHidden?.();
      }}
    />
  );
}
TooltipControl.displayName = 'Control';
