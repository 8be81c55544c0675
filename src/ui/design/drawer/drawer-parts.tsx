import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { atoms } from '../tokens/atoms.ts';
import type { SpacingName } from '../tokens/design-tokens.ts';
import * as styles from './drawer.css.ts';

type BlockProps = ComponentPropsWithRef<'div'>;

/** The content of a drawer, from edge to edge. It scrolls where there is too much. */
export function DrawerContainer({ className, ...others }: BlockProps) {
  return (
    <div {...others} className={joinClasses('tvm-Drawer-container', styles.container, className)} />
  );
}
DrawerContainer.displayName = 'Drawer.Container';

export interface DrawerSectionProps extends BlockProps {
  isBorderHidden?: boolean;
  padding?: SpacingName;
  paddingX?: SpacingName;
  paddingY?: SpacingName;
}

/** The top row: what the drawer is about, and how to close it. */
export function DrawerHeader({ isBorderHidden = false, ...props }: DrawerSectionProps) {
  return drawSection(props, [
    'tvm-Drawer-header',
    styles.header({ isBorderHidden, ...customPaddings(props) }),
    !isBorderHidden && 'tvm-Drawer-header--borderBottom',
  ]);
}
DrawerHeader.displayName = 'Drawer.Header';

/** The bottom row, with the buttons. */
export function DrawerFooter({ isBorderHidden = false, ...props }: DrawerSectionProps) {
  return drawSection(props, [
    'tvm-Drawer-footer',
    styles.footer({ isBorderHidden, ...customPaddings(props) }),
    !isBorderHidden && 'tvm-Drawer-footer--borderTop',
  ]);
}
DrawerFooter.displayName = 'Drawer.Footer';

function customPaddings({ padding, paddingX, paddingY }: DrawerSectionProps) {
  return {
    hasCustomPaddingX: (paddingX ?? padding) !== undefined,
    hasCustomPaddingY: (paddingY ?? padding) !== undefined,
  };
}

function drawSection(
  { padding, paddingX, paddingY, className, children, ...others }: DrawerSectionProps,
  classNames: readonly (string | false)[],
) {
  return (
    <div
      {...others}
      className={joinClasses(atoms({ padding, paddingX, paddingY }), ...classNames, className)}
    >
      <div className={joinClasses('tvm-Drawer-section', styles.section)}>{children}</div>
    </div>
  );
}

export interface DrawerLayoutItemProps extends BlockProps {
  /** As wide as its content, or all the room that is left. */
  width?: 'hug' | 'fill';
  /** The end of the row that it moves to. */
  shift?: 'left' | 'right';
}

/** One of several things in a header or footer. */
export function DrawerLayoutItem({
  width = 'hug',
  shift,
  className,
  ...others
}: DrawerLayoutItemProps) {
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-Drawer-layout-item',
        styles.layoutItem({ width, shift: shift && (shift === 'left' ? 'start' : 'end') }),
        shift === 'left' && 'tvm-Drawer-layout-item--shiftLeft',
        shift === 'right' && 'tvm-Drawer-layout-item--shiftRight',
        width === 'fill' && 'tvm-Drawer-layout-item--fill',
        className,
      )}
    />
  );
}
DrawerLayoutItem.displayName = 'Drawer.LayoutItem';
