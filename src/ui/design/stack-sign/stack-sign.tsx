import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { stackColors } from './stack-colors.ts';
import * as styles from './stack-sign.css.ts';

export interface StackSignProps extends Omit<ComponentPropsWithRef<'span'>, 'color'> {
  /** The number of its colour. */
  color?: number;
  /** Pixels. */
  size?: 20 | 24 | 32 | 40 | 56 | 64;
  /** Over a cover the tile has the colour of the page. */
  isOnPicture?: boolean;
  /** The address of a picture, which fills the tile in place of the children. */
  imageUrl?: string | undefined;
  /** An emoji, or a glyph. */
  children?: ReactNode;
}

/** The sign of a stack on a tile of its colour. The name stands beside it. */
export function StackSign({
  color = 0,
  size = 24,
  isOnPicture = false,
  imageUrl,
  className,
  style,
  children,
  ...others
}: StackSignProps) {
  const { bright, dark } = stackColors(color);
  return (
    <span
      aria-hidden="true"
      {...others}
      className={joinClasses('tvm-StackSign', styles.sign({ size, isOnPicture }), className)}
      style={{
        ...inlineVars({
          [styles.background]: `light-dark(${bright.tile}, ${dark.tile})`,
          [styles.ink]: `light-dark(${bright.text}, ${dark.text})`,
        }),
        ...style,
      }}
    >
      {imageUrl ? <img src={imageUrl} alt="" className={styles.image} /> : children}
    </span>
  );
}
StackSign.displayName = 'StackSign';
