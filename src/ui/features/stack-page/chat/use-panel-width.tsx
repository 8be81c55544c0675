/*
 * Keeps the panel's width in a stored atom and lets the pointer or the arrow keys change it.
 * During a drag the width lives in local state and is stored once, on release; a key press stores
 * at once. The handle measures its parent element, so it has to be a direct child of the panel.
 */
import { useAtom } from 'jotai';
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackChatSidebarWidthAtom } from '#ui/features/stacks/entry.ts';
import * as styles from './stack-chat.css.ts';

/** Pixels. */
const narrowest = 280;
const keyStep = 24;

/** How wide the panel is, and the handle at its edge that changes it. */
export function usePanelWidth() {
  const { t } = useTranslation();
  const [stored, setStored] = useAtom(stackChatSidebarWidthAtom);
  // Undefined means that no drag is going on, which is also how the move handler tells a drag from
  // mere hovering.
  const [dragged, setDragged] = useState<number>();
  const begin = useRef({ x: 0, width: 0 });
  const width = Math.max(narrowest, dragged ?? stored);

  const handlers = {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      // Moves keep coming to the handle even when the pointer leaves it.
      event.currentTarget.setPointerCapture(event.pointerId);
      const shown = event.currentTarget.parentElement?.offsetWidth ?? width;
      begin.current = { x: event.clientX, width: shown };
      setDragged(shown);
    },
    onPointerMove({ clientX }: PointerEvent) {
      // Moving left widens. From a width of 400 begun at x 900, a move to 850 gives 400 + 900 -
      // 850 = 450.
      if (dragged !== undefined) setDragged(begin.current.width + begin.current.x - clientX);
    },
    onPointerUp({ currentTarget }: PointerEvent<HTMLElement>) {
      // As wide as it was drawn: the page keeps its part of the window.
      setStored(currentTarget.parentElement?.offsetWidth ?? width);
      setDragged(undefined);
    },
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return;
      event.preventDefault();
      // The left arrow widens, as in a drag. From 290 the right arrow would give 266, so 280 is
      // stored.
      setStored(Math.max(narrowest, width + (event.key === 'ArrowLeft' ? keyStep : -keyStep)));
    },
  };
  const handle = (
    // biome-ignore lint/a11y/useSemanticElements: a line that can be dragged
    <div
      role="separator"
      aria-orientation="vertical"
      aria-label={t('chat_label')}
      aria-valuenow={width}
      aria-valuemin={narrowest}
      aria-valuemax={Math.max(width, window.innerWidth)}
      tabIndex={0}
      className={styles.handle}
      {...handlers}
    />
  );
  return { width, handle };
}
