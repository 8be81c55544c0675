import { createContext, type RefObject, useContext } from 'react';
import type { AnchorRef } from '../overlay/anchor.ts';
import type { Placement } from '../overlay/use-floating-box.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import type { MenuRows } from './menu-rows.ts';
import type { CloseOptions } from './menu-state.ts';
import type { MenuSelectionEvent } from './use-menu.ts';

export type MenuSize = 'small' | 'medium' | 'large';

export type CloseSubmenu = (options?: CloseOptions) => void;

/** What a menu hands to its parts. */
export interface MenuContextValue {
  isPortaled: boolean;
  /** The panel. */
  contentRef: RefObject<HTMLElement | null>;
  value: unknown;
  setSelected: (
    value: unknown,
    event: MenuSelectionEvent,
    options?: { stayOpen?: boolean },
  ) => void;
  setFocused: (value: unknown, index?: number) => void;
  /** Pixels that the window has room for. */
  maxHeight: number | undefined;
  setMaxMenuHeight: (height: number) => void;
  isSubmenu: boolean;
  hasActiveSubmenu: boolean;
  /** The trigger of the outermost menu. */
  topLevelTriggerRef: RefObject<HTMLElement | null>;
  /** Absent in the outermost menu. */
  parentMenuContext: MenuContextValue | null;
  menuRows: MenuRows;
  registerActiveSubmenu: (close: CloseSubmenu) => void;
  closeActiveSubmenu: CloseSubmenu;
  closeMenu: CloseSubmenu;
  hasMaxHeight: boolean;
  shouldMatchContainerWidth: boolean;
  slideSubmenu: boolean;
  inverse: boolean;
  closeOnSelection: boolean;
  size: MenuSize;
}

export const MenuContext = createContext<MenuContextValue | null>(null);

export function useMenuContext(part: string): MenuContextValue {
  const context = useContext(MenuContext);
  if (!context)
    throw new Error(`tvm-components - Invariant: ${part} has to stand in a Menu.Wrapper`);
  return context;
}

/** Milliseconds of every motion of a panel. */
export const panelMotionTime = motionTokens.Duration.XXFast;

/** Pixels between a panel and its trigger, along and across the side it stands on. */
export type TriggerOffset =
  number | { mainAxis?: number; alignmentAxis?: number; crossAxis?: number };

/** What a panel hands to the submenus inside it. */
export interface MenuContentContextValue {
  placement: Placement;
  offset: TriggerOffset;
  triggerRef: AnchorRef | null | undefined;
  /** Whether the outermost menu is open. */
  isRootMenuOpen: boolean;
}

export const MenuContentContext = createContext<MenuContentContextValue | null>(null);
