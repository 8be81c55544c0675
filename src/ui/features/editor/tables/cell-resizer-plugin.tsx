/*
 * Lets the user drag the right edge of a table column. Pointer moves over the document decide
 * which cell is hovered, and a narrow zone is drawn over that cell's right edge, through a portal
 * into the controls element of its table. Pressing the zone starts a drag, during which moves only
 * shift a line. The release hands the distance in pixels to applyColumnResize, so the table
 * changes at most once per drag and not at all when it is cancelled.
 */
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { useLexicalEditable } from '@lexical/react/useLexicalEditable';
import { $findTableNode, $isTableCellNode } from '@lexical/table';
import { $getNearestNodeFromDOMNode, type LexicalEditor } from 'lexical';
import { type CSSProperties, type PointerEvent, useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { applyColumnResize } from './column-resize.ts';
import { findTableElements, type TableElements } from './framed-table-node.ts';
import * as styles from './table-handles.css.ts';

/** Pixels. */
const zoneWidth = 10;

interface HoveredCell {
  cell: HTMLElement;
  elements: TableElements;
}

/**
 * Hovering leads from idle to ready, a press to resizing, and a release or cancel back to idle.
 * From is fixed at the press, to follows the pointer.
 */
type ResizerState =
  | { is: 'idle' }
  | ({ is: 'ready' } & HoveredCell)
  /** Both in pixels of the window. */
  | ({ is: 'resizing'; from: number; to: number } & HoveredCell);

/**
 * One shared object, so that setting it again while idle is no change for React.
 */
const idle: ResizerState = { is: 'idle' };

/** Columns get wider and narrower by their right edges. */
export function CellResizerPlugin() {
  const [editor] = useLexicalComposerContext();
  const isEditable = useLexicalEditable();
  return isEditable ? <CellResizer editor={editor} /> : null;
}

function CellResizer({ editor }: { editor: LexicalEditor }) {
  const [state, setState] = useState<ResizerState>(idle);
  const zone = useRef<HTMLDivElement>(null);
  useTableCellHover(editor, zone, setState);

  // The editor may have replaced the cell's element since it was hovered, and a detached one has
  // no position to measure.
  if (state.is === 'idle' || !state.cell.isConnected) return null;
  const { elements } = state;

  const start = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return;
    // The selection stays where it is.
    event.preventDefault();
    // Keeps the moves and the release coming to the narrow zone when the pointer leaves it.
    event.currentTarget.setPointerCapture(event.pointerId);
    setState({ ...state, is: 'resizing', from: event.clientX, to: event.clientX });
  };
  const follow = ({ clientX }: PointerEvent) =>
    setState((now) => (now.is === 'resizing' ? { ...now, to: clientX } : now));
  const end = ({ clientX }: PointerEvent) => {
    if (state.is !== 'resizing') return;
    setState(idle);
    // Pressed at 300 and released at 350, the column gets 50 wider. A press without movement
    // changes nothing.
    if (clientX !== state.from) applyColumnResize(editor, state.cell, clientX - state.from);
  };

  return createPortal(
    <>
      <div
        ref={zone}
        className={styles.resizeZone}
        data-table-handle="resize"
        style={zoneStyle(state)}
        onPointerDown={start}
        onPointerMove={follow}
        onPointerUp={end}
        onPointerCancel={() => setState(idle)}
      />
      {state.is === 'resizing' && (
        <div className={styles.resizeLine} style={lineStyle(state.to, elements)} />
      )}
    </>,
    elements.controls,
  );
}

/** Follows the pointer over cells. Each move is looked at when its event is over. */
function useTableCellHover(
  editor: LexicalEditor,
  zone: { current: HTMLElement | null },
  setState: (change: (now: ResizerState) => ResizerState) => void,
): void {
  useEffect(() => {
    let lastTarget: EventTarget | null = null;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const look = (target: EventTarget | null) => {
      // The zone lies outside the cell's element, so without this check reaching for it would
      // count as leaving the cell and remove it.
      const isOwn = target instanceof Node && zone.current?.contains(target);
      if (isOwn || target === lastTarget) return;
      lastTarget = target;
      const cell = target instanceof Element ? target.closest<HTMLElement>('td, th') : null;
      const isHere = cell && editor.getRootElement()?.contains(cell);
      setState((now) => {
        // A drag keeps its cell, whatever the pointer passes over.
        if (now.is === 'resizing') return now;
        if (!isHere) return idle;
        return now.is === 'ready' && now.cell === cell ? now : findHoveredCell(editor, cell);
      });
    };
    const onMove = ({ target }: globalThis.PointerEvent) => {
      clearTimeout(timer);
      timer = setTimeout(() => look(target));
    };
    document.addEventListener('pointermove', onMove);
    return () => {
      clearTimeout(timer);
      document.removeEventListener('pointermove', onMove);
    };
  }, [editor, zone, setState]);
}

function findHoveredCell(editor: LexicalEditor, cell: HTMLElement): ResizerState {
  const elements = editor.read(() => {
    const node = $getNearestNodeFromDOMNode(cell);
    const table = $isTableCellNode(node) ? $findTableNode(node) : null;
    return table ? findTableElements(editor.getElementByKey(table.getKey())) : undefined;
  });
  return elements ? { is: 'ready', cell, elements } : idle;
}

/**
 * Positions are relative to the frame: with the cell's right edge at 400 and the frame's left at
 * 100, left is 295, and the zone reaches 5 pixels to either side of the edge.
 */
function zoneStyle({ cell, elements }: HoveredCell): CSSProperties {
  const origin = elements.frame.getBoundingClientRect();
  const box = cell.getBoundingClientRect();
  return {
    left: box.right - origin.left - zoneWidth / 2,
    top: box.top - origin.top,
    height: box.height,
  };
}

/**
 * As tall as the whole table, while the zone is only as tall as its cell.
 */
function lineStyle(pointerX: number, { frame, table }: TableElements): CSSProperties {
  const origin = frame.getBoundingClientRect();
  const box = table.getBoundingClientRect();
  return { left: pointerX - origin.left, top: box.top - origin.top, height: box.height };
}
