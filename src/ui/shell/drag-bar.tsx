import { type PointerEvent, useRef } from 'react';
import * as styles from './app-shell.css.ts';

export interface DesktopDragBarProps {
  /** Pixels. */
  height: number;
  /** Pixels that stay free for a scroll bar at the strip's end. */
  roomForScroll?: number;
}

/** A strip at the top by which the user moves a window without a frame. */
export function DesktopDragBar({ height, roomForScroll = 0 }: DesktopDragBarProps) {
  /** Where the pointer holds the window. */
  const grip = useRef<{ x: number; y: number }>(null);

  const take = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    grip.current = { x: event.screenX - window.screenX, y: event.screenY - window.screenY };
  };
  const move = ({ screenX, screenY }: PointerEvent) => {
    if (grip.current) window.moveTo(screenX - grip.current.x, screenY - grip.current.y);
  };
  const release = () => {
    grip.current = null;
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: by keyboard the desktop moves windows.
    <div
      className={styles.dragBar}
      style={{ height, width: `calc(100% - ${roomForScroll}px)` }}
      data-testid="drag-bar"
      // The field keeps the focus.
      onMouseDown={(event) => event.preventDefault()}
      onPointerDown={take}
      onPointerMove={move}
      onLostPointerCapture={release}
    />
  );
}
