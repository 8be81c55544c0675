/*
 * Puts together the notice used within a page: an icon or picture, the caller's content, and an
 * optional close button. `Banner` keeps no state and only passes the click on, so the owner
 * decides whether it goes away. `Banner.Message` and `Banner.Actions` are meant as its children
 * and know nothing of its props; the stylesheet adapts them to the variant. Readable class names
 * and the test id appear only while the switch for them is on.
 */
import type { ComponentPropsWithRef, ReactElement } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { shouldRenderHumanReadableAttributes } from '../element/readable-attributes.ts';
import { Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text, type TextProps } from '../text/text.tsx';
import { useTheme } from '../theme/use-theme.ts';
import { atoms } from '../tokens/atoms.ts';
import type { RadiusName } from '../tokens/design-tokens.ts';
import * as styles from './banner.css.ts';
import { BannerIcon, type BannerType, type BannerVariant } from './banner-icon.tsx';

/**
 * Other props go to the outer div after its `role`, so a caller's `role` replaces "alert", and
 * even an explicit undefined removes it.
 */
export interface BannerProps extends ComponentPropsWithRef<'div'> {
  type?: BannerType;
  /** "rich" is roomier and has a picture. */
  variant?: BannerVariant;
  /** The icon of the type, none, or this `UIIcon`. */
  withLeftIcon?: boolean | ReactElement;
  /** Of a rich banner: this `PictogramIcon`, or none; that of its type when absent. */
  withLeftPictogram?: ReactElement | null;
  /** The label of a close button, which is there when this is given. */
  withCloseButton?: string | undefined;
  /**
   * Called by a click on the close button, so it does nothing without `withCloseButton`.
   */
  onRequestClose?: (() => void) | undefined;
  borderRadius?: RadiusName;
}

/** A notice in the page. It stays until its owner removes it. */
export function Banner({
  type = 'neutral',
  variant = 'basic',
  withLeftIcon = true,
  withLeftPictogram,
  withCloseButton,
  onRequestClose,
  borderRadius = 'Large',
  className,
  children,
  ...others
}: BannerProps) {
  const isVis2023 = useTheme().theme === 'vis2023';
  // Tests the label the same way as the rendering of the button below, so that the padding
  // reserved for the button and the button itself come and go together.
  const withCloseBtn = Boolean(withCloseButton);
  const withPictogram = Boolean(withLeftPictogram);
  const withIcon = withLeftIcon !== false;
  // Read on every render, and used for the banner and its close button alike. The icon, message
  // and actions ask for themselves.
  const isReadable = shouldRenderHumanReadableAttributes();
  return (
    <div
      role="alert"
      {...others}
      className={joinClasses(
        isReadable &&
          joinClasses(
            'tvm-Banner',
            `tvm-Banner--${type}`,
            `tvm-Banner--${variant}`,
            withCloseBtn && 'tvm-Banner--withCloseButton',
            withPictogram && 'tvm-Banner--withPictogram',
            withIcon && 'tvm-Banner--withIcon',
          ),
        className,
        styles.banner({ variant, type, withCloseBtn, withPictogram, withIcon, isVis2023 }),
        atoms({ borderRadius }),
      )}
    >
      <BannerIcon
        variant={variant}
        type={type}
        withLeftIcon={withLeftIcon}
        withLeftPictogram={withLeftPictogram}
      />
      <span className={styles.content({ variant })}>{children}</span>
      {withCloseButton && (
        <IconButton
          variant="transparent"
          aria-label={withCloseButton}
          onClick={onRequestClose}
          {...(isReadable && { 'data-testid': 'tvmBannerCloseButton' })}
          className={joinClasses(isReadable && 'tvm-Banner-close', styles.closeButton({ variant }))}
        >
          <UIIcon src={Close} />
        </IconButton>
      )}
    </div>
  );
}
Banner.displayName = 'Banner';

/**
 * `size` stands before the other props, so a caller can change it, while `className` is taken out
 * and joined, so that it adds to the message style instead of replacing it.
 */
export function BannerMessage({ className, ...others }: TextProps) {
  return (
    <Text
      size="small"
      {...others}
      className={joinClasses(
        shouldRenderHumanReadableAttributes() && 'tvm-Banner-message',
        styles.message,
        className,
      )}
    />
  );
}
BannerMessage.displayName = 'Banner.Message';

/** The buttons of a banner. */
export function BannerActions({ className, ...others }: ComponentPropsWithRef<'span'>) {
  // An inline element, because `Banner` puts its children into a span.
  return (
    <span
      {...others}
      className={joinClasses(
        shouldRenderHumanReadableAttributes() && 'tvm-Banner-actions',
        styles.actions,
        className,
      )}
    />
  );
}
BannerActions.displayName = 'Banner.Actions';

// Makes the parts reachable as `Banner.Message` and `Banner.Actions`; they are the same components
// as the named exports.
Banner.Message = BannerMessage;
Banner.Actions = BannerActions;
