/*
 * Keeps a drop target where the first section's items would be, so that items can be dragged back
 * into it. A monitor follows each drag of items, wherever the pointer is, and decides whether the
 * label shows. The drop itself goes through the shared item drop hook, which tells whether
 * something is over the place.
 */
import { monitorForElements } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { draggedItemsOf, useItemDrop } from '../items/use-item-drop.ts';
import * as styles from './stack-section-block.css.ts';

export interface EmptiedFirstSectionProps {
  onDropItems: (sectionId: string, itemIds: readonly string[], position: number) => void;
}

/**
 * Where the items without a heading were. It only shows while something is dragged, and has its room
 * before: nothing may move below the pointer.
 */
export function EmptiedFirstSection({ onDropItems }: EmptiedFirstSectionProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  const [isDragging, setIsDragging] = useState(false);
  useEffect(
    () =>
      monitorForElements({
        canMonitor: ({ source }) => draggedItemsOf(source.data).length > 0,
        onDragStart: () => setIsDragging(true),
        // The monitor hears this at the end of a drag that was cancelled or ended elsewhere, too,
        // so the label doesn't stay behind.
        onDrop: () => setIsDragging(false),
      }),
    [],
  );
  const drop = useItemDrop(ref, {
    isDisabled: false,
    ids: [],
    // There are no items here to drop between: what is dropped goes to the start of the section.
    placeAt: () => ({ position: 0 }),
    onDrop: (itemIds, position) => onDropItems(defaultSectionId, itemIds, position),
  });
  return (
    <div
      ref={ref}
      className={styles.emptied}
      data-testid="EmptiedFirstSection"
      data-is-offered={isDragging || undefined}
      data-is-over={drop !== undefined || undefined}
    >
      {isDragging && t('default_section')}
    </div>
  );
}
