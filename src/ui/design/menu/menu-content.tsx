import type { ComponentPropsWithoutRef, ComponentType, CSSProperties, ReactNode, Ref } from 'react';
import type { AnchorRef, ElementHandle } from '../overlay/anchor.ts';
import { useOverlayParts } from '../overlay/late-overlays.ts';
import type { Placement } from '../overlay/use-floating-box.ts';
import type { TriggerOffset } from './menu-context.ts';
import type { PanelMotion } from './menu-motion.ts';

export interface MenuContentHandle extends ElementHandle {
  /** Places the panel again. */
  update: () => void;
}

/** What a component needs that moves the panel in its own way. */
export interface MenuMotionProviderProps {
  animationDirection: 'up' | 'down';
  offset: TriggerOffset;
  isOpen: boolean;
  isSubmenu: boolean;
  /** The state of the panel's motion; opening and closing count as rest. */
  submenuMotion: PanelMotion;
  slideSubmenu: boolean;
  isRootMenuOpen: boolean;
  onTransitionComplete: (event: { isOpen: boolean }) => void;
  children: (styles: { canvasStyle?: CSSProperties; overlayStyle?: CSSProperties }) => ReactNode;
}

export interface MenuContentProps extends Omit<ComponentPropsWithoutRef<'nav'>, 'children'> {
  ref?: Ref<MenuContentHandle> | undefined;
  open?: boolean;
  /** What the panel stands next to. */
  triggerRef?: AnchorRef | null;
  placement?: Placement;
  /** Flips and shifts to stay in view. */
  auto?: boolean;
  triggerOffset?: TriggerOffset;
  positioningStrategy?: 'absolute' | 'fixed';
  /** Pixels, or the width of the trigger. */
  minWidth?: number | 'matchContainingWidth';
  onContentOpened?: () => void;
  onTransitionComplete?: (event: { isOpen: boolean }) => void;
  /** Takes over the motion of the panel, which it is then handed in every render. */
  motionProvider?: ComponentType<MenuMotionProviderProps>;
  children?: ReactNode;
}

/** The floating panel of a menu. */
export function MenuContent(props: MenuContentProps) {
  const { open = false, motionProvider } = props;
  const parts = useOverlayParts({ isOpen: open || motionProvider !== undefined });
  return parts && <parts.MenuPanel {...props} />;
}
MenuContent.displayName = 'Menu.Content';
