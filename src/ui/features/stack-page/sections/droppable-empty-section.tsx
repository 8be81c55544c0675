/*
 * Offers the gap below a section as a drop target for dragged items. Entering it marks the gap,
 * and staying there replaces the mark with a text about the new section. A drop passes the item
 * ids to the caller, which has to make the section: nothing is created here.
 */
import { dropTargetForElements } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { draggedItemsOf } from '../items/use-item-drop.ts';
import * as styles from './stack-section-block.css.ts';

/** Milliseconds until the gap says what a drop would do. */
const hintDelay = 500;

export interface DroppableEmptySectionProps {
  isLast: boolean;
  canCreate: boolean;
  /** Items were dropped here: they want a section of their own. */
  onDropItems: (itemIds: readonly string[]) => void;
}

/** The room below a section. Items that are dropped there make a new one. */
export function DroppableEmptySection({
  isLast,
  canCreate,
  onDropItems,
}: DroppableEmptySectionProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  const [isOver, setIsOver] = useState(false);
  const [isHinted, setIsHinted] = useState(false);
  // Holds the newest callback, so that the drop target below needn't be registered again whenever
  // the parent passes another function.
  const latest = useRef(onDropItems);
  useEffect(() => {
    latest.current = onDropItems;
  });

  useEffect(() => {
    const element = ref.current;
    if (!element || !canCreate) return;
    return dropTargetForElements({
      element,
      canDrop: ({ source }) => draggedItemsOf(source.data).length > 0,
      onDragEnter: () => setIsOver(true),
      onDragLeave: () => setIsOver(false),
      onDrop({ source }) {
        // A drop isn't reported as leaving, so the mark has to be taken away here too.
        setIsOver(false);
        latest.current(draggedItemsOf(source.data));
      },
    });
  }, [canCreate]);

  useEffect(() => {
    if (!isOver) return;
    const timer = setTimeout(() => setIsHinted(true), hintDelay);
    // Leaving after 300 ms clears the timer before the hint shows. Leaving later, or dropping,
    // takes the shown hint away.
    return () => {
      clearTimeout(timer);
      setIsHinted(false);
    };
  }, [isOver]);

  return (
    <div
      ref={ref}
      className={styles.between}
      data-is-last={isLast || undefined}
      data-is-over={(isOver && !isHinted) || undefined}
    >
      {isHinted && <div className={styles.newSection}>{t('create_section')}</div>}
    </div>
  );
}
