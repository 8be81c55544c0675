import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import * as styles from './list.css.ts';

export interface ListCellProps extends ComponentPropsWithRef<'span'> {
  /** The only child is the cell's element. */
  asChild?: boolean;
}

/** The main cell of a row, which takes the room that the others leave. */
export function ListContent({ asChild = false, className, ...others }: ListCellProps) {
  const Element = asChild ? Slot : 'span';
  return (
    <Element
      {...others}
      className={joinClasses(
        'tvm-List-content tvm-List-item-element',
        styles.element,
        styles.content,
        className,
      )}
    />
  );
}
ListContent.displayName = 'Content';

/** A cell beside the content: an icon, a count, a button. */
export function ListAccessory({ asChild = false, className, ...others }: ListCellProps) {
  const Element = asChild ? Slot : 'span';
  return (
    <Element
      {...others}
      className={joinClasses(
        'tvm-List-accessory tvm-List-item-element',
        styles.element,
        styles.accessory,
        className,
      )}
    />
  );
}
ListAccessory.displayName = 'Accessory';
