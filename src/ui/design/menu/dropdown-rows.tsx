/*
 * Turns the menu's data into rows: sections become segments, and each item becomes a plain row, an
 * action row or the trigger of a submenu, depending on which of its fields are set. Items of a
 * submenu go straight to the row step, so menus nest one level deep. `closeMenu` is passed down
 * only for custom submenu content; action rows report their choice to the surrounding menu through
 * its context instead.
 */
import { cloneElement, isValidElement, type ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Check } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import * as styles from './dropdown-menu.css.ts';
import type { DropdownMenuConfig, DropdownMenuItem } from './dropdown-menu.tsx';
import { MenuActionItem } from './menu-items.tsx';
import { MenuRow, MenuRowSubtitle } from './menu-row.tsx';
import { MenuSegment } from './menu-segment.tsx';
import { Submenu } from './submenu.tsx';

export interface DropdownRowsProps {
  config: DropdownMenuConfig;
  closeMenu: () => void;
}

/** What stands in the panel of a `DropdownMenu`. */
export function DropdownRows({ config, closeMenu }: DropdownRowsProps) {
  return (
    <>
      {config.sections.map((items, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a section is known by its place
        <MenuSegment key={index} withLabel={config.sectionLabels?.[index]}>
          {items.map((item) => (
            <Item key={item.key} item={item} closeMenu={closeMenu} />
          ))}
        </MenuSegment>
      ))}
      {config.footer}
    </>
  );
}

/**
 * Content wins over `subItems` when an item has both. An empty `subItems` array still counts as a
 * submenu, as only a missing one is falsy. The item's own `onClick`, `selected` and `tone` play no
 * part once it opens a submenu.
 */
function Item({ item, closeMenu }: { item: DropdownMenuItem; closeMenu: () => void }) {
  const { title, subtitle, leftAccessory, rightAccessory, subItems, submenuContent } = item;
  if (!subItems && !submenuContent) return <ActionRow item={item} />;
  return (
    <Submenu
      withTriggerContent={
        subtitle ? (
          <>
            {title}
            <MenuRowSubtitle>{subtitle}</MenuRowSubtitle>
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
        <MenuSegment>
          {subItems?.map((subItem) => (
            <ActionRow key={subItem.key} item={subItem} />
          ))}
        </MenuSegment>
      )}
    </Submenu>
  );
}

function ActionRow({ item }: { item: DropdownMenuItem }) {
  // The tick appears only where the item brings no right accessory of its own: null or undefined
  // lets it in, while `false` keeps the place empty.
  const row = {
    withTitle: item.title,
    withSubtitle: item.subtitle,
    withLeftAccessory: item.leftAccessory,
    withRightAccessory:
      item.rightAccessory ?? (item.selected && <UIIcon src={Check} size="small" />),
    className: joinClasses(styles.row, item.selected && styles.selectedRow),
    ...(item.tone && { tone: item.tone }),
  };
  // A plain row never registers as a menu item, so it takes no part in choosing and a click on it
  // leaves the menu open.
  if (!item.onClick) return <MenuRow {...row} />;
  // The key doubles as the value that the menu is told on selection. `selected: false` becomes
  // undefined, which leaves `aria-current` off altogether.
  return (
    <MenuActionItem
      {...row}
      value={item.key}
      aria-current={item.selected || undefined}
      onClick={item.onClick}
    />
  );
}

/**
 * Only elements whose type is not a string get the handler, replacing any `closeMenu` they had:
 * `<Panel />` does, while a `<p>` would pass the unknown prop on to the DOM. Text and lists are
 * returned as they are.
 */
function withCloseMenu(content: ReactNode, closeMenu: () => void): ReactNode {
  const isComponent =
    isValidElement<{ closeMenu?: () => void }>(content) && typeof content.type !== 'string';
  return isComponent ? cloneElement(content, { closeMenu }) : content;
}
