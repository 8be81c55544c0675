/*
 * Draws the placeholder shapes for loading content. `SkeletonBase` does the work: it limits the
 * size, settles the radius, picks the light for the mode of the theme and joins the classes. `Box`
 * hands its props straight on, while `Text` and `Avatar` add a class for their size, and `Avatar`
 * also a clip path. The limits in `largest` equal the size of the background image in the styles,
 * so the two have to change together.
 */
import type { ComponentPropsWithRef } from 'react';
import { useAvatarShape } from '../avatar/avatar-shape.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { useTheme } from '../theme/use-theme.ts';
import { type Atoms, atoms } from '../tokens/atoms.ts';
import type { RadiusName } from '../tokens/design-tokens.ts';
import * as styles from './skeleton.css.ts';

type Paddings = Pick<
  Atoms,
  | 'padding'
  | 'paddingBottom'
  | 'paddingLeft'
  | 'paddingRight'
  | 'paddingTop'
  | 'paddingX'
  | 'paddingY'
>;

/**
 * `as const` keeps the keys and values literal for the prop type, while `satisfies` makes the
 * compiler refuse a value that is no radius token.
 */
const radiusNames = {
  xsmall: 'XSmall',
  small: 'Small',
  medium: 'Medium',
  large: 'Large',
  xlarge: 'XLarge',
  circular: 'Circular',
} as const satisfies Record<string, RadiusName>;

export interface SkeletonProps extends Paddings, Omit<ComponentPropsWithRef<'div'>, 'children'> {
  withBorderRadius?: keyof typeof radiusNames | false;
  /** A radius token, in place of the one that `withBorderRadius` names. */
  borderRadius?: RadiusName;
  shouldAnimate?: boolean;
  /** Pixels, at most 200. */
  height?: number;
  /** Pixels, at most 330. Without it the shape fills its place, however wide that is. */
  width?: number;
}

type SkeletonSize = 'xsmall' | 'small' | 'medium' | 'large';

export interface SizedSkeletonProps extends SkeletonProps {
  size?: SkeletonSize;
}

/** Pixels: as far as the light on the shapes reaches. */
const largest = { width: 330, height: 200 };

/**
 * The default of `borderRadius` reads `withBorderRadius`, which therefore has to come first.
 * 'large' becomes the token 'Large', and a given `borderRadius` wins over it. The paddings are
 * named one by one so that they go to `atoms` and do not end up as attributes of the div.
 */
function SkeletonBase({
  withBorderRadius = 'xsmall',
  borderRadius = withBorderRadius ? radiusNames[withBorderRadius] : 'XSmall',
  shouldAnimate = true,
  height,
  width,
  padding,
  paddingBottom,
  paddingLeft,
  paddingRight,
  paddingTop,
  paddingX,
  paddingY,
  style,
  className,
  ...others
}: SkeletonProps) {
  const isDark = useTheme().mode === 'dark';
  // `height` is set as it is, but `width` becomes a maximum, so a shape of 240 pixels still
  // shrinks in a narrower place. A size of 0 counts as given; undefined leaves the matter to the
  // classes. The caller's `style` comes last and can replace both.
  return (
    <div
      {...others}
      style={{
        ...(height !== undefined && { height: Math.min(height, largest.height) }),
        ...(width !== undefined && { maxWidth: Math.min(width, largest.width) }),
        ...style,
      }}
      className={joinClasses(
        'tvm-Skeleton',
        atoms({
          padding,
          paddingBottom,
          paddingLeft,
          paddingRight,
          paddingTop,
          paddingX,
          paddingY,
          borderRadius,
        }),
        styles.skeleton({ mode: isDark ? 'dark' : 'bright', shouldAnimate }),
        className,
        isDark && 'tvm-Skeleton--dark',
        shouldAnimate && 'tvm-Skeleton--shouldAnimate',
        withBorderRadius && `tvm-Skeleton--withBorderRadius-${withBorderRadius}`,
      )}
    />
  );
}
SkeletonBase.displayName = 'SkeletonBase';

function Box(props: SkeletonProps) {
  return <SkeletonBase {...props} />;
}
Box.displayName = 'Box';

/**
 * The recipe gives the bar the height of its font size. A `height` prop wins over that, since it
 * becomes an inline style.
 */
function Text({ size = 'medium', className, ...others }: SizedSkeletonProps) {
  return (
    <SkeletonBase
      {...others}
      className={joinClasses(
        'tvm-Skeleton__text',
        `tvm-Skeleton__text--${size}`,
        styles.text({ size }),
        className,
      )}
    />
  );
}
Text.displayName = 'Text';

/**
 * The circular radius and the clip path stand before what the caller passes, so both can be
 * replaced. When the hook gives no `clipPathUrl`, the radius alone shapes the avatar.
 */
function Avatar({ size = 'medium', style, className, ...others }: SizedSkeletonProps) {
  const { clipPathUrl, definition } = useAvatarShape();
  return (
    <>
      {definition}
      <SkeletonBase
        withBorderRadius="circular"
        {...others}
        style={{ ...(clipPathUrl && { clipPath: clipPathUrl }), ...style }}
        className={joinClasses(
          'tvm-Skeleton__avatar',
          `tvm-Skeleton__avatar--${size}`,
          styles.avatar({ size }),
          className,
        )}
      />
    </>
  );
}
Avatar.displayName = 'Avatar';

/** Shapes that stand for content while it loads. Give them the size of what will be there. */
export const Skeleton = { Box, Text, Avatar };
