/*
 * Draws the parts that stand in a card: content, link, pictures and actions. They don't call each
 * other or ask for the card's state; they meet in the style sheet, where neighbours get a line
 * between them and an overlay link is layered against the rest. Content and media hand their
 * measures to that sheet through variables set inline, and put the caller's style last so that it
 * wins.
 */
import type { AnchorHTMLAttributes, ComponentPropsWithRef, ReactNode, Ref } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import { stateOverlay } from '../theme/state-overlay.ts';
import { designTokens, type SpacingName, spacingVars } from '../tokens/design-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './card.css.ts';

type CardSurface = 'Base' | 'Subtle' | 'Raised';

export interface CardContentProps extends ComponentPropsWithRef<'div'> {
  /** The room around the content. Each side can have its own. */
  spacing?: keyof typeof styles.contentSpacings;
  padding?: SpacingName;
  paddingLeft?: SpacingName;
  paddingRight?: SpacingName;
  paddingTop?: SpacingName;
  paddingBottom?: SpacingName;
  paddingX?: SpacingName;
  paddingY?: SpacingName;
  /** Tints the part while it is hovered or pressed. */
  hasOverlay?: boolean;
  backgroundColor?: CardSurface;
}

/**
 * Each default reads parameters before it, so their order matters: a side wins over its axis, and
 * an axis over padding. With padding 'Micro Small' and paddingX 'Micro Large', left and right get
 * 'Micro Large', top and bottom 'Micro Small'. A side that ends up undefined falls back to
 * spacing.
 */
export function CardContent({
  spacing = 'xsmall',
  padding,
  paddingX = padding,
  paddingY = padding,
  paddingLeft = paddingX,
  paddingRight = paddingX,
  paddingTop = paddingY,
  paddingBottom = paddingY,
  hasOverlay = false,
  backgroundColor = 'Raised',
  className,
  style,
  ...others
}: CardContentProps) {
  const overlay = hasOverlay ? stateOverlay() : undefined;
  // The class takes its padding on all sides from the variable, and the inline sides override it
  // one by one. The name '0' is a string with a character in it, so it passes the checks and does
  // remove the padding of a side.
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-Card-Content',
        styles.part,
        styles.content,
        overlay?.className,
        className,
      )}
      style={{
        backgroundColor: designTokens.Color[`Background ${backgroundColor}`],
        ...overlay?.style,
        ...inlineVars({ [styles.contentPadding]: styles.contentSpacings[spacing] }),
        ...(paddingLeft && { paddingLeft: spacingVars[paddingLeft] }),
        ...(paddingRight && { paddingRight: spacingVars[paddingRight] }),
        ...(paddingTop && { paddingTop: spacingVars[paddingTop] }),
        ...(paddingBottom && { paddingBottom: spacingVars[paddingBottom] }),
        ...style,
      }}
    />
  );
}
CardContent.displayName = 'Card.Content';

export interface CardLinkProps extends AnchorHTMLAttributes<HTMLAnchorElement> {
  ref?: Ref<HTMLAnchorElement> | undefined;
  /** Makes the only child the link, such as one of the router. */
  asChild?: boolean;
  /** Covers the whole card, below its actions. */
  isOverlay?: boolean;
}

export function CardLink({
  asChild = false,
  isOverlay = false,
  className,
  children,
  ...others
}: CardLinkProps) {
  // The data attribute is written as "false" for an ordinary link, not left out, so a selector has
  // to test its value and not its presence. The caller's class is joined here, since this object
  // also replaces the className of the link.
  const link = {
    'data-tvm-is-overlay-link': isOverlay,
    className: joinClasses(
      'tvm-Card-Link',
      isOverlay && 'tvm-Card-Link--is-overlay',
      styles.link({ isOverlay }),
      className,
    ),
  };
  if (asChild) return <Slot {...link}>{children}</Slot>;
  return (
    <a {...others} {...link}>
      {children}
    </a>
  );
}
CardLink.displayName = 'Card.Link';

export interface CardMediaProps extends ComponentPropsWithRef<'div'> {
  backgroundColor?: CardSurface;
  /** Pixels, or a length. */
  maxHeight?: number | string;
  /** Shown over the pictures. */
  withOverlay?: ReactNode;
}

/** Up to four pictures at the top of a card: one in full, more in two columns. */
export function CardMedia({
  backgroundColor = 'Subtle',
  maxHeight,
  withOverlay,
  className,
  style,
  children,
  ...others
}: CardMediaProps) {
  // A number gets its unit here, because a custom property takes its text as it is: 100 becomes
  // 100px. Without a maximum the variable is none, which max-height reads as no limit, and a value
  // from media further out can't be inherited.
  return (
    <div
      {...others}
      className={joinClasses('tvm-Card-Media', styles.part, styles.media, className)}
      style={{
        backgroundColor: designTokens.Color[`Background ${backgroundColor}`],
        ...inlineVars({
          [styles.maxMediaHeight]:
            typeof maxHeight === 'number' ? `${maxHeight}px` : (maxHeight ?? 'none'),
        }),
        ...style,
      }}
    >
      <div className={styles.mediaItems}>{children}</div>
      {withOverlay && <div className={styles.mediaOverlay}>{withOverlay}</div>}
    </div>
  );
}
CardMedia.displayName = 'Card.Media';

/** Controls, which stay in reach when a link covers the card. */
export function CardActions({ className, ...others }: ComponentPropsWithRef<'div'>) {
  // The caller's class is added to the shared ones instead of replacing them; without those the
  // actions would lie under a link that covers the card.
  return (
    <div
      {...others}
      className={joinClasses('tvm-Card-Actions', styles.part, styles.actions, className)}
    />
  );
}
CardActions.displayName = 'Card.Actions';
