import { type FocusEvent, type KeyboardEvent, type MouseEvent, type Ref, useRef } from 'react';
import { isTextField } from '../element/is-text-field.ts';
import { Check } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { useMenuContext } from './menu-context.ts';
import { MenuRow, type MenuRowHandle, type MenuRowProps } from './menu-row.tsx';

export interface MenuItemProps extends Omit<MenuRowProps, 'interactive'> {
  ref?: Ref<MenuRowHandle> | undefined;
  /** Handed to the menu's `onSelection` when the row is chosen. */
  value?: unknown;
}

/** A row that does something. */
export function MenuActionItem({ value, ...others }: MenuItemProps) {
  return <MenuRow {...useMenuItem(value, others)} />;
}
MenuActionItem.displayName = 'Menu.ActionItem';

export interface MenuSelectItemProps extends MenuItemProps {
  selected?: boolean;
}

/** A row that is one of several to choose from. */
export function MenuSelectItem({
  value,
  selected = false,
  role = 'menuitemradio',
  withRightAccessory,
  ...others
}: MenuSelectItemProps) {
  return (
    <MenuRow
      role={role}
      {...(role === 'menuitemradio' && { 'aria-checked': selected })}
      withRightAccessory={withRightAccessory ?? (selected && <UIIcon src={Check} size="small" />)}
      {...useMenuItem(value, others)}
    />
  );
}
MenuSelectItem.displayName = 'Menu.SelectItem';

/** A row that leads somewhere. */
export function MenuLinkItem({ value, href, disabled, ...others }: MenuItemProps) {
  return (
    <MenuRow
      tagName="a"
      href={disabled ? undefined : href}
      {...useMenuItem(value, { ...others, disabled })}
    />
  );
}
MenuLinkItem.displayName = 'Menu.LinkItem';

/** The row of an item: it tells the menu what it stands for, and when it is chosen. */
function useMenuItem(
  value: unknown,
  { disabled, onClick, onFocus, onKeyDown, onKeyUp, onMouseMove, ...others }: MenuRowProps,
): MenuRowProps {
  const { menuRows, setFocused, setSelected, closeActiveSubmenu } = useMenuContext('A menu item');
  const isChosenByKey = useRef(false);

  /** The menu makes the choice, as it knows of the key; the caller's handler runs as for a click. */
  function clickByKey(row: HTMLElement) {
    if (disabled || !onClick || row instanceof HTMLAnchorElement) return;
    isChosenByKey.current = true;
    row.click();
    isChosenByKey.current = false;
  }

  return {
    ...others,
    interactive: true,
    disabled,
    onFocus(event: FocusEvent<HTMLElement>) {
      const position = [...menuRows.items.keys()].indexOf(event.currentTarget);
      setFocused(value, position);
      if (position >= 0) menuRows.setSelectedIndex(position);
      closeActiveSubmenu();
      onFocus?.(event);
    },
    onMouseMove(event: MouseEvent<HTMLElement>) {
      // One row is marked, whether the pointer or the keyboard came last.
      const focused = document.activeElement;
      if (focused !== event.currentTarget && !(focused && isTextField(focused))) {
        event.currentTarget.focus({ preventScroll: true });
      }
      onMouseMove?.(event);
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      if (event.key === 'Enter' && event.target === event.currentTarget) {
        clickByKey(event.currentTarget);
      }
      onKeyDown?.(event);
    },
    onKeyUp(event: KeyboardEvent<HTMLElement>) {
      if (event.key === ' ' && event.target === event.currentTarget) {
        clickByKey(event.currentTarget);
      }
      onKeyUp?.(event);
    },
    onClick(event: MouseEvent<HTMLElement>) {
      onClick?.(event);
      if (!isChosenByKey.current) setSelected(value, event);
    },
  };
}
