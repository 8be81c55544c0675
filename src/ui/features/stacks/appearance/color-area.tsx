import type { KeyboardEvent, PointerEvent } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import * as styles from './color-picker.css.ts';

export interface ColorAreaProps {
  'aria-label': string;
  /** The position in words. */
  'aria-valuetext': string;
  /** Place of the marker from left to right, between 0 and 1. */
  x: number;
  /** From top to bottom. Without it the marker moves along one line. */
  y?: number;
  /** Colours the marker. */
  markerColor: string;
  /** The CSS background of the surface. */
  background: string;
  onMove: (x: number, y: number) => void;
  className?: string;
}

/** A surface on which a colour is chosen by its place. Arrow keys move by one hundredth. */
export function ColorArea({
  x,
  y,
  markerColor,
  background,
  onMove,
  className,
  ...labels
}: ColorAreaProps) {
  const place = (nextX: number, nextY: number) => onMove(clamp(nextX), clamp(nextY));

  function followPointer(event: PointerEvent<HTMLElement>) {
    const { left, top, width, height } = event.currentTarget.getBoundingClientRect();
    place((event.clientX - left) / width, (event.clientY - top) / height);
  }

  function moveByKey(event: KeyboardEvent<HTMLElement>) {
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    const [right, down] = step;
    const distance = event.shiftKey ? 0.1 : 0.01;
    // Along one line all arrows count.
    if (y === undefined) place(x + (right - down) * distance, 0.5);
    else place(x + right * distance, y + down * distance);
  }

  return (
    <div
      {...labels}
      role="slider"
      tabIndex={0}
      aria-valuenow={Math.round(x * 100)}
      className={joinClasses(styles.area, className)}
      style={inlineVars({
        [styles.surface]: background,
        [styles.markerColor]: markerColor,
        [styles.markerX]: `${x * 100}%`,
        [styles.markerY]: `${(y ?? 0.5) * 100}%`,
      })}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        followPointer(event);
      }}
      onPointerMove={(event) => event.buttons > 0 && followPointer(event)}
      onKeyDown={moveByKey}
    >
      <span className={styles.marker} />
    </div>
  );
}

const steps: Readonly<Record<string, readonly [right: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

function clamp(value: number): number {
  return Math.min(1, Math.max(0, value));
}
