/*
 * Keeps the left pane's share of the width as a ratio and returns it with the props for the
 * separator. Pointer, keyboard and double click all end in one clamping setter, so neither side
 * falls below its least share.
 */
import { type KeyboardEvent, type PointerEvent, type RefObject, useState } from 'react';

const even = 0.5;
/** The share that each side keeps. */
const least = 0.25;
const keyStep = 0.05;

/** How two panes share the width of their container, and the line between them that changes it. */
export function useResizableSplit(containerRef: RefObject<HTMLElement | null>) {
  const [ratio, setRatio] = useState(even);
  const [isDragging, setIsDragging] = useState(false);
  // Clamps to 0.25–0.75: a wanted 0.9 becomes 0.75.
  const share = (next: number) => setRatio(Math.min(1 - least, Math.max(least, next)));
  const keys: Readonly<Record<string, number>> = {
    ArrowLeft: ratio - keyStep,
    ArrowRight: ratio + keyStep,
    Home: least,
    End: 1 - least,
    Enter: even,
  };
  const stop = () => setIsDragging(false);
  return {
    /** The share of the left side. */
    ratio,
    handleProps: {
      tabIndex: 0,
      'aria-orientation': 'vertical',
      'aria-valuemin': Math.round(least * 100),
      'aria-valuemax': Math.round((1 - least) * 100),
      'aria-valuenow': Math.round(ratio * 100),
      'data-is-dragging': isDragging,
      onPointerDown({ currentTarget, pointerId }: PointerEvent<HTMLElement>) {
        // With the pointer captured, moves still arrive here when it runs ahead of the narrow line
        // or leaves it.
        currentTarget.setPointerCapture(pointerId);
        setIsDragging(true);
      },
      onPointerMove({ clientX }: PointerEvent) {
        const box = containerRef.current?.getBoundingClientRect();
        // In a container 800 wide that begins at 100, a pointer at 500 gives (500 - 100) / 800 =
        // 0.5. A width of zero is skipped, as it would divide by zero.
        if (isDragging && box?.width) share((clientX - box.left) / box.width);
      },
      onPointerUp: stop,
      onLostPointerCapture: stop,
      onDoubleClick: () => share(even),
      onKeyDown(event: KeyboardEvent) {
        const next = keys[event.key];
        // Other keys keep their default, so Tab still moves the focus on.
        if (next === undefined) return;
        event.preventDefault();
        share(next);
      },
    },
  } as const;
}
