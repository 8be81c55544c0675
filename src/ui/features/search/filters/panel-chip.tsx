/*
 * Ties a filter chip to a popover whose content the caller draws. One piece of state says whether
 * it is open. The popover and the arrow keys change it through `toggle`, which reports openings,
 * while the panel is handed `close`.
 */
import { type ReactNode, useRef, useState } from 'react';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { FilterChip, type FilterChipProps } from './filter-chip.tsx';

export interface PanelChipProps extends FilterChipProps {
  'aria-label': string;
  onOpen: () => void;
  /** Draws the panel. */
  renderPanel: (close: () => void) => ReactNode;
}

/** A filter whose values are searched for. The panel closes to where it was opened. */
export function PanelChip({ onOpen, renderPanel, ...chip }: PanelChipProps) {
  const [isOpen, setIsOpen] = useState(false);
  const chipRef = useRef<HTMLButtonElement>(null);
  const toggle = (willOpen: boolean) => {
    setIsOpen(willOpen);
    if (willOpen) onOpen();
  };
  const close = () => {
    // The focus may be inside the panel and would be lost with it, so the chip takes it back.
    // Closing by way of `toggle` doesn't do this.
    setIsOpen(false);
    chipRef.current?.focus();
  };
  return (
    <Popover
      open={isOpen}
      onToggle={toggle}
      placement="bottom-start"
      spacing="none"
      closeOnOutsideClick
      hasScrollLock={false}
      // The panel's field takes the keyboard by itself, and Tab leads out.
      shouldFocusContentOnOpen={false}
      trapFocus={false}
      shouldHideOnAnchorHidden
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>
        <FilterChip
          {...chip}
          ref={chipRef}
          aria-expanded={isOpen}
          onKeyDown={(event) => {
            if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
            // Keeps the page from scrolling, even if the panel is open already; in that case
            // nothing is toggled, so `onOpen` isn't called a second time.
            event.preventDefault();
            if (!isOpen) toggle(true);
          }}
        />
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={chip['aria-label']}>{renderPanel(close)}</Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
