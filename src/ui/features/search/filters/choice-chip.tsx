/*
 * Shows a filter chip that opens a menu of choices, each with its own title and click handler; the
 * caller decides which of them is selected.
 */
import type { ReactNode } from 'react';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { FilterChip } from './filter-chip.tsx';

export interface Choice {
  key: string;
  title: string;
  selected: boolean;
  onClick: () => void;
}

export interface ChoiceChipProps {
  /** What the menu is for. */
  'aria-label': string;
  isSelected: boolean;
  choices: readonly Choice[];
  onOpen?: () => void;
  'data-testid'?: string;
  children: ReactNode;
}

/** A filter of which one can be chosen. */
export function ChoiceChip({ choices, onOpen, children, ...chip }: ChoiceChipProps) {
  // The menu reports closing as well as opening, and onOpen is called for opening alone.
  return (
    <DropdownMenu
      anchor={<FilterChip {...chip}>{children}</FilterChip>}
      placement="bottom-end"
      minWidth={200}
      closeOnMouseLeave
      onToggle={(isOpen) => isOpen && onOpen?.()}
      config={{ sections: [choices] }}
    />
  );
}
