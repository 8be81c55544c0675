/*
 * Thin wrappers around a `div`, `Title` or `Text` for what stands in a column of a slide. They
 * hold no state and read no context. Each takes `className` out of the props and joins it after
 * its own classes, so a caller adds to them and doesn't replace them.
 */
import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Text, type TextProps } from '../text/text.tsx';
import { Title, type TitleProps } from '../text/title.tsx';
import * as styles from './carousel.css.ts';

/** What a column says, in the middle of its height. */
export function CarouselContent({ className, ...others }: ComponentPropsWithRef<'div'>) {
  return (
    <div {...others} className={joinClasses('tvm-Carousel-content', styles.content, className)} />
  );
}
CarouselContent.displayName = 'CarouselContent';

/**
 * `size` and `color` stand before the spread and are therefore defaults. With `inherit` the title
 * takes the text colour that its column sets to go with the background.
 */
export function CarouselTitle({ className, ...others }: TitleProps) {
  return (
    <Title
      size="medium"
      color="inherit"
      {...others}
      className={joinClasses('tvm-Carousel-title', styles.title, className)}
    />
  );
}
CarouselTitle.displayName = 'CarouselTitle';

export function CarouselBody({ className, ...others }: TextProps<'div'>) {
  return (
    <Text
      tagName="div"
      color="inherit"
      {...others}
      className={joinClasses('tvm-Carousel-body', className)}
    />
  );
}
CarouselBody.displayName = 'CarouselBody';

/** The row of buttons below the content. */
export function CarouselActionRow({ className, ...others }: ComponentPropsWithRef<'div'>) {
  return (
    <div {...others} className={joinClasses('tvm-Carousel-actions', styles.actions, className)} />
  );
}
CarouselActionRow.displayName = 'CarouselActionRow';
