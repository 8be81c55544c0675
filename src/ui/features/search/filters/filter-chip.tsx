import type { ComponentPropsWithRef, ReactNode } from 'react';
import { Chip } from '#ui/design/chip/chip.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import * as styles from './filters.css.ts';

export interface FilterChipProps extends Omit<ComponentPropsWithRef<typeof Chip>, 'variant'> {
  /** What it is for, in addition to what it shows. */
  'aria-label'?: string;
  /** The filter narrows the search. */
  isSelected: boolean;
  children: ReactNode;
}

/** Steps back until it filters. */
export function FilterChip({
  isSelected,
  withDropdownIcon = true,
  className,
  'aria-label': label,
  children,
  ...others
}: FilterChipProps) {
  return (
    <Chip
      {...others}
      size="small"
      variant={isSelected ? 'attention' : 'transparent'}
      aria-pressed={isSelected}
      withDropdownIcon={withDropdownIcon}
      className={joinClasses(!isSelected && styles.restingChip, className)}
    >
      <Chip.Content>
        {/* Whoever speaks to the machine calls the chip by what it shows. */}
        {label && <span className={visuallyHidden}>{label}: </span>}
        {children}
      </Chip.Content>
    </Chip>
  );
}
