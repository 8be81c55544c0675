import { flip, limitShift, offset, shift, size } from '@floating-ui/react';
import { type CSSProperties, type ReactNode, type Ref, useImperativeHandle } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { floatingElevation, Layer } from '../layout/layer.tsx';
import type { AnchorRef } from '../overlay/anchor.ts';
import { type Placement, useFloatingBox } from '../overlay/use-floating-box.ts';
import { overlay } from './menu.css.ts';
import type { TriggerOffset } from './menu-context.ts';
import { slideDistance } from './menu-motion.ts';

export interface MenuOverlayProps {
  ref: Ref<{ update: () => void }>;
  triggerRef: AnchorRef | null | undefined;
  placement: Placement;
  positioningStrategy: 'absolute' | 'fixed';
  triggerOffset: TriggerOffset;
  auto: boolean;
  /** Keeps the room free that a panel needs to slide in. */
  slides: boolean;
  isPortaled: boolean;
  /** Told how many pixels the window has for the panel. */
  onAvailableHeight: (height: number) => void;
  className?: string | undefined;
  style?: CSSProperties | undefined;
  children?: ReactNode;
}

/** Pixels that stay free between the end of a long panel and the edge of the window. */
const edgeDistance = 8;

/** Keeps the panel of a menu next to its trigger. */
export function MenuOverlay({
  ref,
  triggerRef,
  placement,
  positioningStrategy,
  triggerOffset,
  auto,
  slides,
  isPortaled,
  onAvailableHeight,
  className,
  style,
  children,
}: MenuOverlayProps) {
  const box = useFloatingBox({
    anchorRef: triggerRef,
    placement,
    strategy: positioningStrategy,
    followsSizes: true,
    middleware: [
      offset(triggerOffset),
      auto && flip({ fallbackStrategy: 'bestFit' }),
      size({
        padding: edgeDistance,
        apply: ({ placement: side, availableHeight }) =>
          // Beside its trigger the panel is shifted to where it has room.
          onAvailableHeight(/^(left|right)/.test(side) ? window.innerHeight : availableHeight),
      }),
      auto &&
        shift({ limiter: limitShift(), ...(slides && { padding: { right: slideDistance } }) }),
    ].filter((step) => step !== false),
  });
  const { update } = box;
  useImperativeHandle(ref, () => ({ update }), [update]);

  return (
    <Layer isPortaled={isPortaled} _elevateByZ={floatingElevation}>
      <div
        ref={box.setBox}
        className={joinClasses(
          'tvm-Menu-Overlay',
          `tvm-Menu-Overlay--${box.placement}`,
          overlay,
          className,
        )}
        style={{ ...style, ...box.boxStyle }}
      >
        {children}
      </div>
    </Layer>
  );
}
