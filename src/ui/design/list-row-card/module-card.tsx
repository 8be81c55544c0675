import type { MouseEvent, ReactNode } from 'react';
import { BreakoutContents, type BreakoutContentsProps } from '../card/breakout-contents.tsx';
import { Card, type CardProps } from '../card/card.tsx';
import type { SpacingName } from '../tokens/design-tokens.ts';

export interface ModuleProps extends CardProps {
  /** How far the content reaches into the room around it. */
  breakout: NonNullable<BreakoutContentsProps['breakout']>;
  /** The room itself. */
  paddingX: SpacingName;
  paddingY: SpacingName;
  variant?: 'outline';
  children?: ReactNode;
}

/** A card as wide as its column, for one thing of a page. */
function Module({
  breakout,
  paddingX,
  paddingY,
  variant = 'outline',
  children,
  ...others
}: ModuleProps) {
  return (
    <Card borderRadius="Large" hasBorders={variant === 'outline'} {...others}>
      <Card.Content paddingX={paddingX} paddingY={paddingY} backgroundColor="Base">
        <BreakoutContents breakout={breakout}>{children}</BreakoutContents>
      </Card.Content>
    </Card>
  );
}
Module.displayName = 'Module';

export interface OverlayLinkProps {
  href: string;
  onClick: (event: MouseEvent<HTMLAnchorElement>) => void;
  /** Leaves the way to the click handler. */
  preventDefault?: boolean;
  children?: ReactNode;
}

/** A link that covers the whole card. */
function OverlayLink({ href, onClick, preventDefault = true, children }: OverlayLinkProps) {
  return (
    <Card.Link
      isOverlay
      href={href}
      onClick={(event) => {
        if (preventDefault) event.preventDefault();
        onClick(event);
      }}
    >
      {children}
    </Card.Link>
  );
}
OverlayLink.displayName = 'OverlayLink';

export const ModuleCard = { Module, Contents: BreakoutContents, OverlayLink };
