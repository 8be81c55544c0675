/*
 * Draws a frame along the top or bottom edge of the window, with a title bar and a body that the
 * user can resize by dragging or fold away. Pointer events on the handle change the height state
 * by way of a ref that holds the last pointer position, and the section's style caps that height
 * by the window. Minimizing takes the handle, the extra actions and the children out of the tree,
 * so state inside the children is lost, while the chosen height is kept.
 */
import { type PointerEvent, type ReactNode, useRef, useState } from 'react';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Maximize, Minimize } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { floatingElevation, Layer } from '#ui/design/layout/layer.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './panels.css.ts';

/** Pixels. */
const leastHeight = 160;
const edge = 80;

export interface DebugPanelProps {
  title: string;
  /** Stands beside the title. */
  note?: ReactNode;
  /** Buttons that stand before those that every panel has. */
  actions?: ReactNode;
  isAtTop?: boolean;
  /** The height at first, in pixels. The user draws the panel larger or smaller. */
  height?: number;
  onClose: () => void;
  children: ReactNode;
}

/** Over the page, along an edge of the window. */
export function DebugPanel({
  title,
  note,
  actions,
  isAtTop = false,
  height: firstHeight = 600,
  onClose,
  children,
}: DebugPanelProps) {
  const [isMinimized, setIsMinimized] = useState(false);
  // The prop counts on the first render only; a later change of it does not resize an open panel.
  const [height, setHeight] = useState(firstHeight);
  /** Where the pointer was when the panel's height last followed it. */
  const grip = useRef<number>(undefined);

  const resize = ({ clientY }: PointerEvent) => {
    if (grip.current === undefined) return;
    // The free edge follows the pointer. From 700 to 650 a panel at the bottom grows by 50, and
    // one at the top shrinks by 50.
    const moved = isAtTop ? clientY - grip.current : grip.current - clientY;
    const next = height + moved;
    // A refused step leaves the grip where it was, so the panel moves again only when the pointer
    // is back in range. In a window 900 pixels high, the height stays between 160 and 820, both
    // excluded.
    if (next <= leastHeight || next >= innerHeight - edge) return;
    setHeight(next);
    grip.current = clientY;
  };
  return (
    <Layer _elevateByZ={floatingElevation}>
      <section
        aria-label={title}
        className={styles.panel}
        data-edge={isAtTop ? 'top' : 'bottom'}
        style={{ height: isMinimized ? undefined : `min(${height}px, calc(100vh - ${edge}px))` }}
      >
        {!isMinimized && (
          <div
            className={styles.handle}
            data-testid="panel-handle"
            onPointerDown={(event) => {
              event.preventDefault();
              // Capture keeps the moves coming when the pointer leaves the thin handle. Its loss,
              // on release or cancel, ends the drag.
              event.currentTarget.setPointerCapture(event.pointerId);
              grip.current = event.clientY;
            }}
            onPointerMove={resize}
            onLostPointerCapture={() => {
              grip.current = undefined;
            }}
          />
        )}
        <header className={styles.header}>
          <Text isBold>{title}</Text>
          <div className={styles.note}>{note}</div>
          {!isMinimized && actions}
          <PanelButton
            name={isMinimized ? 'Expand' : 'Minimize'}
            icon={isMinimized ? Maximize : Minimize}
            onClick={() => setIsMinimized(!isMinimized)}
          />
          <PanelButton name="Close" icon={Close} onClick={onClose} />
        </header>
        {!isMinimized && <div className={styles.content}>{children}</div>}
      </section>
    </Layer>
  );
}

export interface PanelButtonProps {
  name: string;
  icon: Glyph;
  onClick: () => void;
}

export function PanelButton({ name, icon, onClick }: PanelButtonProps) {
  return (
    <Tooltip title={name}>
      <IconButton variant="borderless" size="small" aria-label={name} onClick={onClick}>
        <UIIcon src={icon} size="small" />
      </IconButton>
    </Tooltip>
  );
}
