/*
 * Renders a notice for the whole application and works out from its tone and contents how it
 * behaves. The tone decides the default role, whether the icon can be left out and whether there
 * may be a close button. A hook measures whether message and actions ended up in one row, and the
 * stylesheet uses that to place the close button.
 */
import {
  type ComponentPropsWithRef,
  type ReactNode,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { IconButton, type IconButtonProps } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text } from '../text/text.tsx';
import { bannerGlyphs } from './banner-glyphs.tsx';
import * as styles from './system-banner.css.ts';

/**
 * `role` falls back to the one of the tone when it is undefined, unlike the `role` of `Banner`.
 */
export interface SystemBannerProps extends ComponentPropsWithRef<'div'> {
  tone?: 'attention' | 'success' | 'warning' | 'alert';
  withTitle?: ReactNode;
  withActions?: ReactNode;
  /** The icon of the tone. Warnings and alerts always have it. */
  withAccessory?: boolean;
  /** A `SystemBanner.CloseButton`. An alert can't be closed. */
  withCloseButton?: ReactNode;
  /** Puts the actions below the message. */
  shouldWrap?: boolean;
  borderRadius?: 'Large' | 'None';
}

/** A notice about the application as a whole. It stays until its owner removes it. */
export function SystemBanner({
  tone = 'attention',
  withTitle,
  withActions,
  withAccessory = true,
  withCloseButton,
  shouldWrap = false,
  borderRadius = 'Large',
  role,
  className,
  children,
  ...others
}: SystemBannerProps) {
  const contentRef = useRef<HTMLDivElement>(null);
  const isSingleRow = useIsSingleRow(contentRef);
  const isUrgent = tone === 'alert' || tone === 'warning';
  // With actions, `shouldWrap` alone decides. Without them it is ignored, and a title is enough to
  // align everything to the top.
  const mustWrap = withActions ? shouldWrap : Boolean(withTitle);
  // Both the button and the padding for it depend on this value, so an alert reserves no room
  // either.
  const closeButton = tone === 'alert' ? null : withCloseButton;
  return (
    <div
      {...others}
      role={role ?? (isUrgent ? 'alert' : undefined)}
      className={joinClasses(
        styles.systemBanner({ tone, mustWrap, borderRadius, isSingleRow }),
        Boolean(closeButton) && styles.roomForCloseButton,
        className,
      )}
    >
      {(isUrgent || withAccessory) && (
        <div
          data-testid="tvmSystemBannerAccessoryIcon"
          className={styles.accessory({ hasTitle: Boolean(withTitle) })}
        >
          <UIIcon src={bannerGlyphs[tone]} size="medium" />
        </div>
      )}
      <div ref={contentRef} className={styles.content({ mustWrap })}>
        <div className={styles.message}>
          {withTitle && (
            <Text tagName="p" isBold _withMargins={false}>
              {withTitle}
            </Text>
          )}
          {children}
        </div>
        {withActions && <div className={styles.actions}>{withActions}</div>}
      </div>
      {closeButton}
    </div>
  );
}
SystemBanner.displayName = 'SystemBanner';

/** Name it by `aria-label`. */
export function SystemBannerCloseButton(props: IconButtonProps) {
  // The wrapper carries the position, so a `className` in the props styles only the button. It is
  // placed against the banner, its nearest positioned ancestor.
  return (
    <div className={styles.closeButton}>
      <IconButton variant="borderless" size="medium" {...props}>
        <UIIcon src={Close} />
      </IconButton>
    </div>
  );
}
SystemBannerCloseButton.displayName = 'SystemBanner.CloseButton';

SystemBanner.CloseButton = SystemBannerCloseButton;

/** Whether all children stand beside each other. */
function useIsSingleRow(containerRef: { readonly current: HTMLElement | null }): boolean {
  // A guess for the first render; the layout effect corrects it before the browser paints.
  const [isSingleRow, setIsSingleRow] = useState(true);
  useLayoutEffect(() => {
    const container = containerRef.current;
    if (!container) return;
    // The children share a row when each begins above the highest lower edge. With a message from
    // 12 to 36 and actions from 8 to 40, both tops are less than 36. If the actions begin at 44,
    // they have wrapped.
    const look = () => {
      const rects = [...container.children].map((child) => child.getBoundingClientRect());
      const highestEnd = Math.min(...rects.map(({ bottom }) => bottom));
      setIsSingleRow(rects.every(({ top }) => top < highestEnd));
    };
    // Measures at once, so that the button doesn't first show in the wrong place.
    look();
    // Follows later changes in the size of the content. The result may only move the close button,
    // which is out of the flow; if it resized the content, measuring and rendering could chase
    // each other.
    const observer = new ResizeObserver(look);
    observer.observe(container);
    return () => observer.disconnect();
  }, [containerRef]);
  return isSingleRow;
}
