import {
  Children,
  type ComponentPropsWithRef,
  cloneElement,
  isValidElement,
  type ReactNode,
} from 'react';
import type { ButtonProps } from '../button/button.tsx';
import type { CommonButtonProps } from '../button/button-types.ts';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './button-group.css.ts';

type ButtonSize = NonNullable<CommonButtonProps['size']>;
type ButtonChoice = Pick<ButtonProps, 'variant' | 'className'>;

export interface ButtonGroupProps extends Omit<ComponentPropsWithRef<'div'>, 'children'> {
  /** Of all its buttons. */
  size?: ButtonSize;
  /** The buttons share the width of the container. The largest always do. */
  fullWidth?: boolean;
  layout?: 'horizontal' | 'vertical';
  /** Shows the buttons last to first. */
  reverse?: boolean;
  /** Draws the buttons: `<Button {...getButtonProps({ variant: 'primary' })}>Save</Button>`. */
  children: (group: { getButtonProps: (button?: ButtonChoice) => ButtonProps }) => ReactNode;
}

/** Buttons that belong together, alike in size and width. */
export function ButtonGroup({
  size,
  fullWidth = false,
  layout = 'horizontal',
  reverse = false,
  className,
  children,
  ...others
}: ButtonGroupProps) {
  const isVertical = layout === 'vertical';
  const isFullWidth = size === 'xlarge' || fullWidth || isVertical;

  function getButtonProps({ variant, className: buttonClass }: ButtonChoice = {}): ButtonProps {
    // Other buttons refuse it; the group stretches them as well.
    const canBeFullWidth = variant !== 'transparent' && (size === 'large' || size === 'xlarge');
    return {
      ...(variant && { variant }),
      ...(size && { size }),
      fullWidth: isFullWidth && canBeFullWidth,
      className: joinClasses(
        'tvm-ButtonGroup-button',
        variant && `tvm-ButtonGroup-button--variant-${variant}`,
        styles.button({ transparent: variant === 'transparent' }),
        buttonClass,
      ),
    };
  }

  const buttons = children({ getButtonProps });
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-ButtonGroup',
        isVertical ? 'tvm-ButtonGroup--isVertical' : 'tvm-ButtonGroup--isHorizontal',
        isFullWidth && 'tvm-ButtonGroup--isFullWidth',
        styles.group({ isFullWidth, isVertical }),
        className,
      )}
    >
      {reverse ? reversed(buttons) : buttons}
    </div>
  );
}
ButtonGroup.displayName = 'ButtonGroup';

/** The buttons of a fragment from last to first. A single button stays as it is. */
function reversed(buttons: ReactNode): ReactNode {
  if (!isValidElement<{ children?: ReactNode }>(buttons)) return buttons;
  const inner = Children.toArray(buttons.props.children);
  // A text among them: it is the content of a single button.
  const areButtons = inner.length > 1 && inner.every((child) => isValidElement(child));
  return areButtons ? cloneElement(buttons, undefined, inner.reverse()) : buttons;
}
