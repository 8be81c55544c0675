import type { ComponentPropsWithRef, ReactNode } from 'react';
import { Chip } from '#ui/design/chip/chip.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './filters.css.ts';

export interface FilterChipProps extends Omit<ComponentPropsWithRef<typeof Chip>, 'variant'> {
  /** It narrows the search. */
  isSelected: boolean;
  children: ReactNode;
}

/** Steps back until it filters. */
export function FilterChip({
  isSelected,
  withDropdownIcon = true,
  className,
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
      <Chip.Content>{children}</Chip.Content>
    </Chip>
  );
}
