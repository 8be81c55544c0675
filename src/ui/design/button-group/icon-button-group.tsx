/*
 * Lays icon buttons out in a row and hands the caller a function for the props of each button.
 * That function adds the size of the group and a class for the button's shape, from which the
 * stylesheet works out the distance to the next one.
 */
import type { ComponentPropsWithRef, ReactNode } from 'react';
import type { IconButtonProps } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './button-group.css.ts';

type IconButtonChoice = Pick<IconButtonProps, 'isRounded' | 'shape' | 'className'>;

export interface IconButtonGroupProps extends Omit<ComponentPropsWithRef<'div'>, 'children'> {
  /** Of all its buttons. */
  size?: IconButtonProps['size'];
  /** Draws the buttons: `<IconButton {...getButtonProps()} aria-label="Close">…`. */
  children: (group: {
    getButtonProps: (button?: IconButtonChoice) => IconButtonProps;
  }) => ReactNode;
}

/** Icon buttons in a row. */
export function IconButtonGroup({ size, className, children, ...others }: IconButtonGroupProps) {
  // A class for a single button has to be passed in here: set on the element after the spread, it
  // would replace the classes that keep the distances.
  function getButtonProps({
    className: buttonClass,
    ...shape
  }: IconButtonChoice = {}): IconButtonProps {
    // Either prop makes a button circular. Both are still passed on, so the button and its
    // distance follow the same choice.
    const isCircular = shape.isRounded === true || shape.shape === 'circular';
    return {
      ...shape,
      ...(size && { size }),
      className: joinClasses(
        'tvm-ButtonGroup-iconButton',
        isCircular && 'tvm-ButtonGroup-iconButton--circular',
        styles.iconButton({ circular: isCircular }),
        buttonClass,
      ),
    };
  }

  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-ButtonGroup',
        'tvm-IconButtonGroup',
        styles.group({ isFullWidth: false, isVertical: false }),
        className,
      )}
    >
      {children({ getButtonProps })}
    </div>
  );
}
IconButtonGroup.displayName = 'IconButtonGroup';
