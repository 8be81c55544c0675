/*
 * Draws a list row as a card: a label with optional badge, meta text and accessory, then actions
 * beside or below it, then a footer. A click handler decides whether the label is wrapped in a
 * link that covers the card. The actions and the footer stay outside that link in the tree, and
 * their styles lift the actions, and any links or buttons in the footer, above it.
 */
import type { CSSProperties, MouseEvent, ReactNode } from 'react';
import { Badge } from '../badge/badge.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { LabelLayout, type LabelLayoutProps } from '../label-layout/label-layout.tsx';
import { Split } from '../layout/split.tsx';
import * as styles from './list-row-card.css.ts';
import { ModuleCard, type ModuleProps } from './module-card.tsx';

export interface ListRowCardProps {
  /** A dot that says: not seen yet. */
  showBadge?: boolean;
  withLabel?: ReactNode;
  withMeta?: ReactNode;
  withStartAccessory?: ReactNode;
  /** Controls at the end of the row. */
  withActions?: ReactNode;
  /** Below the row. */
  withFooter?: ReactNode;
  /**
   * Can change the layout of the label, but not its label, meta text or start accessory, which are
   * set after it.
   */
  labelGroupProps?: Partial<LabelLayoutProps>;
  paddingSize?: keyof typeof paddings;
  /** Makes the whole card a link. */
  onClick?: ((event: MouseEvent<HTMLAnchorElement>) => void) | undefined;
  /** False: the link is followed as well. */
  preventDefault?: boolean;
  /** The address that the link shows. */
  visibleUrl?: string | undefined;
  /** The actions stand below the label. */
  isMobile?: boolean;
  variant?: ModuleProps['variant'];
  className?: string;
  style?: CSSProperties;
}

/**
 * Pairs each size with a breakout and a padding, so the two change together: "small" gives "small"
 * and "Micro Small". The literal types kept by `as const` let them fit the card's properties.
 */
const paddings = {
  small: { breakout: 'small', padding: 'Micro Small' },
  medium: { breakout: 'standard', padding: 'Micro Medium' },
  large: { breakout: 'large', padding: 'Micro Large' },
} as const;

/** One row of a list as a card of its own. */
export function ListRowCard({
  showBadge = false,
  withLabel,
  withMeta,
  withStartAccessory,
  withActions,
  withFooter,
  labelGroupProps,
  paddingSize = 'large',
  onClick,
  preventDefault = true,
  visibleUrl,
  isMobile = false,
  variant = 'outline',
  className,
  style,
}: ListRowCardProps) {
  const { breakout, padding } = paddings[paddingSize];
  // A span, because it stands inside another span and perhaps a link, where a div would not be
  // valid HTML.
  const label = (
    <LabelLayout
      tagName="span"
      verticalAlignment="center"
      accessoryGap="Micro XLarge"
      {...labelGroupProps}
      withLabel={withLabel}
      withMeta={withMeta}
      withStartAccessory={withStartAccessory}
    />
  );
  // Without onClick the label stands bare, and visibleUrl and preventDefault have no effect. With
  // it, a missing visibleUrl becomes "#", which is not followed as long as preventDefault keeps
  // its default.
  return (
    <ModuleCard.Module
      breakout={breakout}
      paddingX={padding}
      paddingY={padding}
      isLink={onClick !== undefined}
      variant={variant}
      className={className}
      style={style}
    >
      <Split direction={isMobile ? 'vertical' : 'horizontal'} alignX="center" alignY="center">
        <Split.Item width="fill" willCollapse paddingX={padding}>
          <span className={styles.label}>
            {showBadge && <Badge size="xsmall" tone="attention" />}
            {onClick ? (
              <ModuleCard.OverlayLink
                onClick={onClick}
                href={visibleUrl ?? '#'}
                preventDefault={preventDefault}
              >
                {label}
              </ModuleCard.OverlayLink>
            ) : (
              label
            )}
          </span>
        </Split.Item>
        {withActions && (
          <Split.Item
            paddingX={padding}
            className={joinClasses(styles.actions, isMobile && styles.mobileActions)}
          >
            {withActions}
          </Split.Item>
        )}
      </Split>
      {withFooter && <div className={styles.footer}>{withFooter}</div>}
    </ModuleCard.Module>
  );
}
ListRowCard.displayName = 'ListRowCard';
