/*
 * Holds the props and callbacks that the drawers share, and builds the class names of a drawer.
 * drawerClasses joins plain tvm names that mirror the state with the generated classes of the
 * drawer recipe.
 */
import type { CSSProperties, HTMLAttributes } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './drawer.css.ts';

/** The edge that a drawer comes from. */
export type DrawerAlignment = 'left' | 'right' | 'bottom';

export interface DrawerEvents {
  onWillOpen?: (() => void) | undefined;
  onDidOpen?: (() => void) | undefined;
  onWillClose?: (() => void) | undefined;
  onDidClose?: (() => void) | undefined;
}

/** What every drawer takes. */
export interface DrawerProps extends DrawerEvents, HTMLAttributes<HTMLDivElement> {
  alignment: DrawerAlignment;
  isOpen: boolean;
  /** Users who prefer less motion never see any. */
  shouldAnimate?: boolean;
  width?: CSSProperties['inlineSize'];
  height?: CSSProperties['blockSize'];
}

export function drawerClasses({
  alignment,
  isOpen = false,
  isElevated = false,
  shouldAnimate,
}: {
  alignment: DrawerAlignment;
  isOpen?: boolean;
  isElevated?: boolean;
  shouldAnimate: boolean;
}): string {
  // Left and right both count as horizontal. An elevated left drawer, not marked open and without
  // animation, gets the plain names tvm-Drawer, tvm-Drawer--horizontal, tvm-Drawer--isElevated and
  // tvm-Drawer--leftAlign.
  const direction = alignment === 'bottom' ? 'vertical' : 'horizontal';
  return joinClasses(
    'tvm-Drawer',
    styles.drawer({ alignment, direction, isElevated }),
    `tvm-Drawer--${direction}`,
    isElevated && 'tvm-Drawer--isElevated',
    isOpen && 'tvm-Drawer--isOpen',
    shouldAnimate && 'tvm-Drawer--shouldAnimate',
    `tvm-Drawer--${alignment}Align`,
  );
}
