import {
  type AriaRole,
  cloneElement,
  isValidElement,
  type ReactElement,
  type ReactNode,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import { Check } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import type { Placement } from '../overlay/use-floating-box.ts';
import * as styles from './dropdown-menu.css.ts';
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
              {config.sections.map((items, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a section is known by its place
                <Menu.Segment key={index}>
                  {items.map((item) => (
                    <Item key={item.key} item={item} closeMenu={() => closeMenu()} />
                  ))}
                </Menu.Segment>
              ))}
              {config.footer}
            </Menu.Content>
          )}
        </>
      )}
    </Menu.Wrapper>
  );
}
DropdownMenu.displayName = 'DropdownMenu';

function Item({ item, closeMenu }: { item: DropdownMenuItem; closeMenu: () => void }) {
  const { title, subtitle, leftAccessory, rightAccessory, subItems, submenuContent } = item;
  if (!subItems && !submenuContent) return <ActionRow item={item} />;
  return (
    <Menu.Submenu
      withTriggerContent={
        subtitle ? (
          <>
            {title}
            <Menu.RowSubtitle>{subtitle}</Menu.RowSubtitle>
          </>
        ) : (
          title
        )
      }
      {...(leftAccessory ? { withLeftAccessory: leftAccessory } : undefined)}
      {...(rightAccessory ? { withRightAccessory: rightAccessory } : undefined)}
      closeOnSelection={item.submenuCloseOnSelection ?? true}
    >
      {submenuContent ? (
        withCloseMenu(submenuContent, closeMenu)
      ) : (
        <Menu.Segment>
          {subItems?.map((subItem) => (
            <ActionRow key={subItem.key} item={subItem} />
          ))}
        </Menu.Segment>
      )}
    </Menu.Submenu>
  );
}

function ActionRow({ item }: { item: DropdownMenuItem }) {
  const row = {
    withTitle: item.title,
    withSubtitle: item.subtitle,
    withLeftAccessory: item.leftAccessory,
    withRightAccessory:
      item.rightAccessory ?? (item.selected && <UIIcon src={Check} size="small" />),
    className: joinClasses(styles.row, item.selected && styles.selectedRow),
    ...(item.tone && { tone: item.tone }),
  };
  if (!item.onClick) return <Menu.Row {...row} />;
  return (
    <Menu.ActionItem
      {...row}
      value={item.key}
      aria-current={item.selected || undefined}
      onClick={item.onClick}
    />
  );
}

function withCloseMenu(content: ReactNode, closeMenu: () => void): ReactNode {
  const isComponent =
    isValidElement<{ closeMenu?: () => void }>(content) && typeof content.type !== 'string';
  return isComponent ? cloneElement(content, { closeMenu }) : content;
}
