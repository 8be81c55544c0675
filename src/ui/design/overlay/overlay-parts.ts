/** What is drawn when something opens over the page. It all comes in one file, by `late-overlays.ts`. */
export { ModalDrawerPanel } from '../drawer/modal-drawer-panel.tsx';
export { DropdownRows } from '../menu/dropdown-rows.tsx';
export { MenuActionItem, MenuLinkItem, MenuSelectItem } from '../menu/menu-items.tsx';
export { MenuPanel } from '../menu/menu-panel.tsx';
export {
  MenuRow,
  MenuRowAccessory,
  MenuRowContent,
  MenuRowSubtitle,
  MenuRowTitle,
} from '../menu/menu-row.tsx';
export { MenuSegment } from '../menu/menu-segment.tsx';
export { Submenu } from '../menu/submenu.tsx';
export { PopoverBox } from '../popover/popover-box.tsx';
export { PopoverBody, PopoverContent } from '../popover/popover-content.tsx';
export { TooltipBubble } from '../tooltip/tooltip-bubble.tsx';
export { OverlayBox } from './overlay-box.tsx';
