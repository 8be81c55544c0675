/*
 * Builds a label with a second text and an accessory out of LabelLayout and Text. It turns one
 * size into the sizes of both texts and the gap between them, then hands the finished parts to the
 * layout. What it does not use itself passes through to LabelLayout.
 */
import type { JSX, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { LabelLayout, type LabelLayoutProps } from '../label-layout/label-layout.tsx';
import { Text } from '../text/text.tsx';
import { leftAccessory } from './label-group.css.ts';

/**
 * Left out are the layout's props that the group works out itself. They are also set after the
 * spread of the others, so a value that slips past the types has no effect.
 */
export interface LabelGroupProps
  extends Omit<
    LabelLayoutProps,
    | 'children'
    | 'withLabel'
    | 'withSubText'
    | 'withMeta'
    | 'withStartAccessory'
    | 'verticalAlignment'
    | 'labelGap'
    | 'accessoryGap'
  > {
  withText?: ReactNode;
  withSubtext?: ReactNode;
  /** Something small before the texts. */
  withLeftAccessory?: ReactNode;
  /** Where the accessory stands. */
  align?: 'top' | 'center';
  tagName?: keyof JSX.IntrinsicElements;
  size?: 'small' | 'medium' | 'large';
}

/**
 * The second text is one step smaller than the first: with "large" the label is large and the
 * subtext medium.
 */
const subtextSizes = { small: 'xsmall', medium: 'small', large: 'medium' } as const;

/** A label with a quieter text, for lists and settings. */
export function LabelGroup({
  withText,
  withSubtext,
  withLeftAccessory,
  align = 'center',
  direction = 'vertical',
  size = 'medium',
  className,
  ...others
}: LabelGroupProps) {
  // Counts for the vertical direction alone; side by side the texts stand 8 apart at any size.
  const verticalGap = size === 'large' ? '4' : '2';
  // Without a subtext or accessory the layout gets the empty value itself and no wrapper, so no
  // empty element is made for it.
  return (
    <LabelLayout
      {...others}
      className={joinClasses('tvm-LabelGroup', className)}
      direction={direction}
      verticalAlignment={align}
      labelGap={direction === 'horizontal' ? '8' : verticalGap}
      accessoryGap="8"
      _contentClassName={joinClasses(
        'tvm-LabelGroup-content',
        `tvm-LabelGroup-content--direction-${direction}`,
        `tvm-LabelGroup-content--size-${size}`,
      )}
      withLabel={
        <Text variant="label" color="standard" size={size} className="tvm-LabelGroup-text">
          {withText}
        </Text>
      }
      withSubText={
        withSubtext && (
          <Text
            variant="label"
            color="subtle"
            size={subtextSizes[size]}
            className="tvm-LabelGroup-subtext"
          >
            {withSubtext}
          </Text>
        )
      }
      withStartAccessory={
        withLeftAccessory && (
          <span
            className={joinClasses(
              'tvm-LabelGroup-leftAccessory',
              `tvm-LabelGroup-leftAccessory--align-${align}`,
              leftAccessory,
            )}
          >
            {withLeftAccessory}
          </span>
        )
      }
    />
  );
}
LabelGroup.displayName = 'LabelGroup';
