import { type ReactElement, type SyntheticEvent, useRef, useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { latePart } from '#ui/page/late-part.tsx';

const StackItemCard = latePart(async () => (await import('./stack-item-card.tsx')).StackItemCard);

export interface StackItemHoverCardProps {
  item: StackItem;
  urlMetadata: UrlMetadata | null | undefined;
  /** Shows no card, as for what the user can't open. */
  isOff?: boolean;
  /** "bottom-start" where the item's name and buttons stand to the right. */
  placement?: 'right-end' | 'bottom-start';
  /** The item: one element that takes handlers and a ref. */
  children: ReactElement;
}

const keepInside = (event: SyntheticEvent) => event.stopPropagation();

/** What an item is, beside it while the pointer rests there: its picture, summary and origin. */
export function StackItemHoverCard({
  item,
  urlMetadata,
  isOff = false,
  placement = 'right-end',
  children,
}: StackItemHoverCardProps) {
  const [isOpen, setIsOpen] = useState(false);
  /** Who presses something has seen enough, until the pointer comes again. */
  const isPressed = useRef(false);
  if (!item.url || isOff) return children;
  return (
    <Popover
      open={isOpen}
      onToggle={(isWanted) => setIsOpen(isWanted && !isPressed.current)}
      triggerStrategy="hover"
      openHoverDelay={200}
      hoverBufferTime={150}
      placement={placement}
      offsetDistance={8}
      trapFocus={false}
      shouldFocusContentOnOpen={false}
      hasScrollLock={false}
      // The card may stand beside the list, which scrolls.
      shouldHideOnEscaped={false}
      withMotion={popoverMotion}
      spacing="none"
    >
      <Popover.Trigger
        asChild
        // The card only says more of what may be a plain picture.
        aria-expanded={undefined}
        onPointerEnter={StackItemCard.prepare}
        onPointerDownCapture={() => {
          isPressed.current = true;
          setIsOpen(false);
        }}
        onPointerLeave={() => {
          isPressed.current = false;
        }}
      >
        {children}
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content
          aria-label={itemDisplayTitle(item)}
          // The item beneath has a meaning of its own for each of them.
          onMouseDown={keepInside}
          onClick={keepInside}
          onDoubleClick={keepInside}
          onContextMenu={keepInside}
        >
          <StackItemCard item={item} metadata={urlMetadata ?? undefined} />
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
StackItemHoverCard.displayName = 'StackItemHoverCard';
