import { MenuContent } from './menu-content.tsx';
import { MenuActionItem, MenuLinkItem, MenuSelectItem } from './menu-items.tsx';
import {
  MenuRow,
  MenuRowAccessory,
  MenuRowContent,
  MenuRowSubtitle,
  MenuRowTitle,
} from './menu-row.tsx';
import { MenuSegment } from './menu-segment.tsx';
import { MenuWrapper } from './menu-wrapper.tsx';
import { Submenu } from './submenu.tsx';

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
  Segment: MenuSegment,
  Row: MenuRow,
  RowContent: MenuRowContent,
  RowTitle: MenuRowTitle,
  RowSubtitle: MenuRowSubtitle,
  RowAccessory: MenuRowAccessory,
  ActionItem: MenuActionItem,
  SelectItem: MenuSelectItem,
  LinkItem: MenuLinkItem,
  Submenu,
};
