/*
 * Makes a section something to drag by its head and, at the same time, a place to drop other
 * sections on. The id and index of the dragged section travel in the drag data. The section under
 * the pointer works out the position from its own index and the pointer's height, passes it to
 * `onMove` on a drop, and meanwhile returns the edge at which the section would land.
 */
import {
  draggable,
  dropTargetForElements,
} from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { type RefObject, useEffect, useRef, useState } from 'react';

export interface SectionDragOptions {
  sectionId: string;
  /** Among those that can be moved; -1 for the first section, which stays. */
  index: number;
  canMove: boolean;
  /** The place is one between the sections as they stand. */
  onMove: (sectionId: string, position: number) => void;
}

type Edge = 'top' | 'bottom';

/** Lets a section be dragged by its head, and others be dropped above and below it. */
export function useSectionDrag(
  sectionRef: RefObject<HTMLElement | null>,
  headRef: RefObject<HTMLElement | null>,
  options: SectionDragOptions,
): Edge | undefined {
  const [edge, setEdge] = useState<Edge>();
  // Holds the options of the last render, so that a new index or callback counts without
  // registering the drag again.
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });
  const { canMove, sectionId } = options;
  const isMovable = canMove && options.index >= 0;

  useEffect(() => {
    const [section, head] = [sectionRef.current, headRef.current];
    if (!isMovable || !section || !head) return;
    const end = draggable({
      element: head,
      getInitialData: () => ({ stackSection: sectionId, index: latest.current.index }),
      onDragStart: () => section.setAttribute('data-dragged', ''),
      onDrop: () => section.removeAttribute('data-dragged'),
    });
    const edgeAt = ({ clientY }: { clientY: number }): Edge => {
      const { top, height } = section.getBoundingClientRect();
      return clientY < top + height / 2 ? 'top' : 'bottom';
    };
    // Positions are the gaps between sections: below index 2 is position 3, the same as above
    // index 3.
    const positionOf = (at: Edge) => latest.current.index + (at === 'bottom' ? 1 : 0);
    const endTarget = dropTargetForElements({
      element: section,
      // Dragged suggestions carry `stackItems` instead, and aren't taken here.
      canDrop: ({ source }) => typeof source.data.stackSection === 'string',
      onDrag({ source, location }) {
        const at = edgeAt(location.current.input);
        const from = Number(source.data.index);
        // A section at index 2 lies between the gaps 2 and 3. Both leave it where it is, so no
        // edge is shown for them.
        const stays = [from, from + 1].includes(positionOf(at));
        setEdge(stays ? undefined : at);
      },
      onDragLeave: () => setEdge(undefined),
      onDrop({ source, location }) {
        setEdge(undefined);
        const position = positionOf(edgeAt(location.current.input));
        // Called for each drop that is taken, also where no edge was shown.
        latest.current.onMove(String(source.data.stackSection), position);
      },
    });
    return () => {
      end();
      endTarget();
    };
  }, [sectionRef, headRef, isMovable, sectionId]);

  return isMovable ? edge : undefined;
}
