import { createElement, type HTMLAttributes, type JSX, type ReactNode, type Ref } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { SpacingName } from '../tokens/design-tokens.ts';
import * as styles from './breakout-contents.css.ts';

export interface BreakoutContentsProps extends Omit<HTMLAttributes<HTMLElement>, 'children'> {
  /** How far the content reaches into the padding of its container. */
  breakout?: keyof typeof breakoutSpacings;
  /** At the bottom too. */
  breakoutBottom?: boolean;
  as?: keyof JSX.IntrinsicElements;
  contentsRef?: Ref<HTMLElement> | undefined;
  /** A function is told the reach, as the name of a spacing. */
  children?: ReactNode | ((layout: { breakoutSpacing: SpacingName }) => ReactNode);
}

const breakoutSpacings = {
  xsmall: 'Micro XSmall',
  small: 'Micro Small',
  standard: 'Micro Medium',
  large: 'Micro Large',
  xlarge: 'Micro XLarge',
} as const satisfies Record<string, SpacingName>;

/** Lets rows with a hover tint or pictures reach past the padding around them. */
export function BreakoutContents({
  breakout,
  breakoutBottom = false,
  as = 'div',
  contentsRef,
  className,
  children,
  ...others
}: BreakoutContentsProps) {
  const breakoutSpacing = breakout ? breakoutSpacings[breakout] : '0';
  return createElement(
    as,
    {
      ...others,
      ref: contentsRef,
      className: joinClasses(
        styles.steps[breakout ?? 'none'],
        breakoutBottom && styles.bottom,
        styles.contents,
        className,
      ),
    },
    typeof children === 'function' ? children({ breakoutSpacing }) : children,
  );
}
BreakoutContents.displayName = 'BreakoutContents';
