import { type ComponentPropsWithRef, type KeyboardEvent, type MouseEvent, useMemo } from 'react';
import { StylelessButton } from '../button/styleless-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown, Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import * as styles from './chip.css.ts';
import { ChipContext, type ChipSize, useChipSize } from './chip-context.ts';
import {
  ChipAccessory,
  ChipAvatarAccessory,
  ChipContent,
  ChipIconAccessory,
} from './chip-parts.tsx';

export interface ChipProps extends ComponentPropsWithRef<'button'> {
  /** 16, 24 and 32 pixels high. */
  size?: ChipSize;
  variant?: 'standard' | 'attention' | 'success' | 'warning' | 'transparent' | 'alert';
  /** Absent where pressing it only does something: then it isn't read as a switch. */
  isSelected?: boolean | undefined;
  /** Whether a selected chip is filled or framed. */
  selectedStyle?: 'fill' | 'stroke';
  /** A chevron after the text, for a chip that opens a menu. */
  withDropdownIcon?: boolean;
  /** Adds a cross; the keys Delete and Backspace do the same. */
  onDelete?: ((event: KeyboardEvent | MouseEvent) => void) | undefined;
}

/** A compact token: a filter, a person, a choice. */
export function Chip({
  size: ownSize = 'medium',
  variant = 'standard',
  isSelected,
  selectedStyle = 'fill',
  withDropdownIcon = false,
  onDelete,
  disabled = false,
  'aria-disabled': ariaDisabled,
  onKeyUp,
  onClick,
  className,
  children,
  ...others
}: ChipProps) {
  const size = useChipSize(ownSize);
  const isDisabled = disabled || ariaDisabled === true || ariaDisabled === 'true';
  const isSelectable = onClick !== undefined && !isDisabled;
  const context = useMemo(() => ({ size, isDisabled }), [size, isDisabled]);

  function handleKeyUp(event: KeyboardEvent<HTMLButtonElement>) {
    if (!isDisabled && (event.key === 'Delete' || event.key === 'Backspace')) onDelete?.(event);
    onKeyUp?.(event);
  }

  function remove(event: MouseEvent) {
    // The chip isn't meant.
    event.stopPropagation();
    onDelete?.(event);
  }

  return (
    <StylelessButton
      aria-pressed={isSelected}
      {...others}
      // The platform's own way would take the chip out of the reach of the keyboard.
      aria-disabled={isDisabled || undefined}
      onClick={isDisabled ? undefined : onClick}
      onKeyUp={onKeyUp || onDelete ? handleKeyUp : undefined}
      className={joinClasses(
        'tvm-Chip',
        `tvm-Chip--size-${size}`,
        `tvm-Chip--${variant}`,
        isSelected && `tvm-Chip--isSelected tvm-Chip--isSelected-${selectedStyle}`,
        onDelete && 'tvm-Chip--isRemovable',
        isSelectable && 'tvm-Chip--isSelectable',
        isDisabled && 'tvm-Chip--isDisabled',
        styles.chip({
          size,
          variant,
          selected: isSelected ? selectedStyle : 'none',
          isSelectable,
          isDisabled,
        }),
        className,
      )}
    >
      <ChipContext value={context}>
        {children}
        {withDropdownIcon && (
          <ChipIconAccessory>
            <UIIcon src={ChevronDown} size="small" />
          </ChipIconAccessory>
        )}
        {onDelete && (
          <ChipIconAccessory>
            {/* biome-ignore lint/a11y/noStaticElementInteractions: a button can't hold another; the keys do the same */}
            {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
            <span
              data-testid="tvmInputChipCloseIcon"
              className={joinClasses(
                'tvm-Chip-remove-button',
                isDisabled && 'tvm-Chip-remove-button--isDisabled',
                styles.removeButton({ isDisabled }),
              )}
              onClick={isDisabled ? undefined : remove}
            >
              <UIIcon src={Close} size="small" className="tvm-Chip-item-remove-icon" />
            </span>
          </ChipIconAccessory>
        )}
      </ChipContext>
    </StylelessButton>
  );
}
Chip.displayName = 'Chip';
Chip.Content = ChipContent;
Chip.Accessory = ChipAccessory;
Chip.IconAccessory = ChipIconAccessory;
Chip.AvatarAccessory = ChipAvatarAccessory;
