import { DrawerContainer, DrawerFooter, DrawerHeader, DrawerLayoutItem } from './drawer-parts.tsx';
import { InlineDrawer } from './inline-drawer.tsx';
import { InlineDrawerFrame } from './inline-drawer-frame.tsx';
import { ModalDrawer } from './modal-drawer.tsx';
import { OverlayDrawer } from './overlay-drawer.tsx';

/**
 * Panels that slide in from an edge: over everything, over a part of the page, or as a part of it.
 *
 * ```tsx
 * <Drawer.InlineDrawerFrame
 *   withDrawer={<Drawer.InlineDrawer alignment="right" isOpen={isOpen} width={320}>…</Drawer.InlineDrawer>}
 * >
 *   The page, which makes room
 * </Drawer.InlineDrawerFrame>
 * ```
 */
export const Drawer = {
  ModalDrawer,
  OverlayDrawer,
  InlineDrawer,
  InlineDrawerFrame,
  Container: DrawerContainer,
  Header: DrawerHeader,
  Footer: DrawerFooter,
  LayoutItem: DrawerLayoutItem,
};
