import type { AriaRole, ReactElement, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import { overlayPart } from '../overlay/late-overlays.ts';
import type { Placement } from '../overlay/use-floating-box.ts';
import type { DropdownRowsProps } from './dropdown-rows.tsx';
import { Menu } from './menu.ts';
import type { MenuRowProps } from './menu-row.tsx';

export interface DropdownMenuItem {
  /** Unique within its section. */
  key: string;
  title: ReactNode;
  subtitle?: ReactNode;
  leftAccessory?: ReactNode;
  rightAccessory?: ReactNode;
  /** A row without it only tells something. */
  onClick?: (() => void) | undefined;
  selected?: boolean | undefined;
  tone?: MenuRowProps['tone'] | undefined;
  /** Makes the row open a further menu of these rows. */
  subItems?: readonly DropdownMenuItem[] | undefined;
  /** Makes the row open this. An element of a component gets `closeMenu`, which closes everything. */
  submenuContent?: ReactNode;
  submenuCloseOnSelection?: boolean | undefined;
}

export interface DropdownMenuConfig {
  /** Each is a group of its own. */
  sections: readonly (readonly DropdownMenuItem[])[];
  /** Texts above the sections, by their places. */
  sectionLabels?: readonly ReactNode[];
  footer?: ReactNode;
}

export interface DropdownMenuProps {
  /** Opens the menu. */
  anchor: ReactElement;
  /** Without it there is only the anchor. */
  config?: DropdownMenuConfig | undefined;
  placement?: Placement;
  onToggle?: ((isOpen: boolean) => void) | undefined;
  closeOnMouseLeave?: boolean;
  /** Pixels. */
  minWidth?: number;
  onClick?: (() => void) | undefined;
  className?: string | undefined;
  ariaRole?: AriaRole | undefined;
  /** As wide as its container, so that the anchor can be. */
  isBlock?: boolean;
}

/**
 * A menu that is described by data.
 *
 * ```tsx
 * <DropdownMenu
 *   anchor={<Button withDropdownIcon>More</Button>}
 *   config={{ sections: [[{ key: 'rename', title: 'Rename', onClick: rename }]] }}
 * />
 * ```
 */
export function DropdownMenu({
  anchor,
  config,
  placement = 'bottom-end',
  onToggle,
  closeOnMouseLeave = false,
  minWidth = 240,
  onClick,
  className,
  ariaRole,
  isBlock = false,
}: DropdownMenuProps) {
  return (
    <Menu.Wrapper
      closeOnBlur
      isBlock={isBlock}
      shouldPropagateClickOutsideMouseEvents
      role={ariaRole}
      className={joinClasses('tvm-DropdownMenu', className)}
      onClick={onClick}
      onToggle={({ isOpen }) => onToggle?.(isOpen)}
    >
      {({ getTriggerProps, getContentProps, closeMenu }) => (
        <>
          <Slot {...getTriggerProps()}>{anchor}</Slot>
          {config && (
            <Menu.Content
              {...getContentProps(
                closeOnMouseLeave ? { onMouseLeave: () => closeMenu() } : undefined,
              )}
              placement={placement}
              minWidth={minWidth}
            >
              <DropdownRows config={config} closeMenu={() => closeMenu()} />
            </Menu.Content>
          )}
        </>
      )}
    </Menu.Wrapper>
  );
}
DropdownMenu.displayName = 'DropdownMenu';

const DropdownRows = overlayPart<DropdownRowsProps>('DropdownRows', (parts) => parts.DropdownRows);
