import {
  autoUpdate,
  type Middleware,
  type MiddlewareData,
  type Placement,
  type Strategy,
  useFloating,
} from '@floating-ui/react';
import { useCallback, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { roundToDevicePixel } from '../tokens/round-to-device-pixel.ts';
import { type AnchorRef, anchorElement } from './anchor.ts';

export type { Placement };

export interface FloatingBoxOptions {
  anchorRef: AnchorRef | null | undefined;
  placement: Placement;
  strategy: Strategy;
  /** The steps that find the place, in their order. */
  middleware: Middleware[];
  /** Also looks again when the anchor or the box changes its size. */
  followsSizes: boolean;
}

export interface FloatingBox {
  /** To be attached to the box. */
  setBox: (element: HTMLElement | null) => void;
  boxStyle: { position: Strategy; top: string; left: string; transform: string };
  /** Where the box ended up. */
  placement: Placement;
  middlewareData: MiddlewareData;
  /** Takes the anchor again and computes the place now. */
  update: () => void;
}

/** Keeps a box next to its anchor while the page moves. It moves by a transform, without layout. */
export function useFloatingBox({
  anchorRef,
  placement,
  strategy,
  middleware,
  followsSizes,
}: FloatingBoxOptions): FloatingBox {
  const [anchor, setAnchor] = useState<Element | null>(null);
  const floating = useFloating({
    elements: { reference: anchor },
    placement,
    strategy,
    middleware,
    whileElementsMounted: useCallback(
      (reference: Element | object, box: HTMLElement, update: () => void) =>
        autoUpdate(reference as Element, box, update, { elementResize: followsSizes }),
      [followsSizes],
    ),
  });

  useLayoutEffect(() => setAnchor(anchorElement(anchorRef)), [anchorRef]);

  // The anchor may appear later than the box.
  useEffect(() => {
    if (!anchor) setAnchor(anchorElement(anchorRef));
  });

  const { update: compute } = floating;
  const update = useCallback(() => {
    setAnchor(anchorElement(anchorRef));
    compute();
  }, [anchorRef, compute]);

  const x = roundToDevicePixel(floating.x);
  const y = roundToDevicePixel(floating.y);
  const boxStyle = useMemo(
    () => ({
      position: strategy,
      top: '0',
      left: '0',
      transform: `translate3d(${x}px, ${y}px, 0)`,
    }),
    [strategy, x, y],
  );
  return {
    setBox: floating.refs.setFloating,
    boxStyle,
    placement: floating.placement,
    middlewareData: floating.middlewareData,
    update,
  };
}
