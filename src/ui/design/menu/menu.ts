/*
 * Gathers the parts of the menu in one object, so that callers write Menu.Wrapper or
 * Menu.ActionItem. Wrapper and Content are imported directly, while the other parts go through
 * overlayPart with a display name and a function that picks the component from a set of parts. For
 * those parts only types are imported here, so this module does not itself pull in their code. A
 * further part of that kind needs both an entry here and a component under the name its function
 * reads.
 */
import type { ComponentPropsWithRef } from 'react';
import { overlayPart } from '../overlay/late-overlays.ts';
import { MenuContent } from './menu-content.tsx';
import type { MenuItemProps, MenuSelectItemProps } from './menu-items.tsx';
import type { MenuRowProps } from './menu-row.tsx';
import type { MenuSegmentProps } from './menu-segment.tsx';
import { MenuWrapper } from './menu-wrapper.tsx';
import type { SubmenuProps } from './submenu.tsx';

/**
 * Props of a span including its ref, shared by the parts that make up the inside of a row:
 * content, title, subtitle and accessory.
 */
type SpanProps = ComponentPropsWithRef<'span'>;

/**
 * A drop-down menu.
 *
 * ```tsx
 * <Menu.Wrapper onSelection={(value) => sortBy(value)}>
 *   {({ getTriggerProps, getContentProps }) => (
 *     <>
 *       <Button {...getTriggerProps()}>Sort</Button>
 *       <Menu.Content {...getContentProps()}>
 *         <Menu.Segment>
 *           <Menu.ActionItem value="name">Name</Menu.ActionItem>
 *         </Menu.Segment>
 *       </Menu.Content>
 *     </>
 *   )}
 * </Menu.Wrapper>
 * ```
 */
export const Menu = {
  Wrapper: MenuWrapper,
  Content: MenuContent,
  Segment: overlayPart<MenuSegmentProps>('Menu.Segment', (parts) => parts.MenuSegment),
  Row: overlayPart<MenuRowProps>('Menu.Row', (parts) => parts.MenuRow),
  RowContent: overlayPart<SpanProps>('Menu.RowContent', (parts) => parts.MenuRowContent),
  RowTitle: overlayPart<SpanProps>('Menu.RowTitle', (parts) => parts.MenuRowTitle),
  RowSubtitle: overlayPart<SpanProps>('Menu.RowSubtitle', (parts) => parts.MenuRowSubtitle),
  RowAccessory: overlayPart<SpanProps>('Menu.RowAccessory', (parts) => parts.MenuRowAccessory),
  ActionItem: overlayPart<MenuItemProps>('Menu.ActionItem', (parts) => parts.MenuActionItem),
  SelectItem: overlayPart<MenuSelectItemProps>('Menu.SelectItem', (parts) => parts.MenuSelectItem),
  LinkItem: overlayPart<MenuItemProps>('Menu.LinkItem', (parts) => parts.MenuLinkItem),
  Submenu: overlayPart<SubmenuProps>('Menu.Submenu', (parts) => parts.Submenu),
};
