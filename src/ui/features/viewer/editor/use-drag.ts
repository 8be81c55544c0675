import { type PointerEvent, useRef } from 'react';

interface Drag {
  /** Gets how far the pointer has moved since the press, in pixels. */
  onMove: (x: number, y: number) => void;
  /** Gets the whole way. The last move may not have been drawn yet. */
  onEnd: (x: number, y: number) => void;
}

/** Follows the pointer from a press on an element to its release, wherever that happens. */
export function useDrag({ onMove, onEnd }: Drag) {
  const start = useRef<{ x: number; y: number }>(undefined);
  const way = useRef({ x: 0, y: 0 });
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (event.button !== 0) return;
      event.stopPropagation();
      event.currentTarget.setPointerCapture(event.pointerId);
      start.current = { x: event.clientX, y: event.clientY };
      way.current = { x: 0, y: 0 };
    },
    onPointerMove({ clientX, clientY }: PointerEvent<HTMLElement>) {
      if (!start.current) return;
      way.current = { x: clientX - start.current.x, y: clientY - start.current.y };
      onMove(way.current.x, way.current.y);
    },
    onLostPointerCapture() {
      if (!start.current) return;
      start.current = undefined;
      onEnd(way.current.x, way.current.y);
    },
  };
}

/** Steps for the arrow keys; undefined for other keys. */
export function arrowStep(key: string, size: number): { x: number; y: number } | undefined {
  switch (key) {
    case 'ArrowLeft':
      return { x: -size, y: 0 };
    case 'ArrowRight':
      return { x: size, y: 0 };
    case 'ArrowUp':
      return { x: 0, y: -size };
    case 'ArrowDown':
      return { x: 0, y: size };
    default:
      return undefined;
  }
}
