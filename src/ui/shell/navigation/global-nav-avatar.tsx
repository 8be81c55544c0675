/*
 * Joins the account button to its menu and hands the menu its handlers. An entry that is not on
 * offer gets `undefined` in place of a handler, decided by the build settings for the admin
 * console and by the props for the developer and published content pages. The menu reports opening
 * and closing through `onToggle`, and that state goes back to the button to hold its tooltip off.
 */
import { type ComponentPropsWithRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { getDisplayName } from '#runtime/text/person-name.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { signOut } from '../exit/exit-clients.ts';
import { AccountMenu } from './account-menu.tsx';
import * as styles from './global-navigation.css.ts';
import { NavigationTooltip } from './navigation-tooltip.tsx';
import { openNativePreferences } from './open-native-preferences.ts';
import { OwnAvatar } from './own-avatar.tsx';

const log = tagged('account-menu');

export interface GlobalNavAvatarProps {
  /** Whether the button is an icon alone, which a tooltip names. */
  showTooltip: boolean;
  hasAdminConsoleWarning?: boolean;
  /** For those who work on the product: their pages in the settings. */
  enableDevFeatures?: boolean;
  enableAdminPublishedContentFeature?: boolean;
}

/** The user's picture at the end of the navigation, which opens the account menu. */
export function GlobalNavAvatar({
  showTooltip,
  hasAdminConsoleWarning = false,
  enableDevFeatures = false,
  enableAdminPublishedContentFeature = false,
}: GlobalNavAvatarProps) {
  const navigate = useNavigate();
  const [isOpen, setIsOpen] = useState(false);
  // Builds a click handler rather than navigating: `goTo('/settings')` gives a function, while
  // `goTo('/settings/features', false)` gives `undefined`.
  const goTo = (path: string, isOffered = true) =>
    isOffered ? () => void navigate(path) : undefined;
  const { adminConsoleUrl } = buildSettings;
  return (
    <AccountMenu
      anchor={<AvatarButton showTooltip={showTooltip && !isOpen} isCollapsed={showTooltip} />}
      menuPlacement="top-start"
      ariaRole="listitem"
      onToggle={setIsOpen}
      hasAdminConsoleWarning={hasAdminConsoleWarning}
      onAdminConsole={adminConsoleUrl ? () => openExternalUrl(adminConsoleUrl) : undefined}
      onSettings={
        isEmbeddedDesktopExperience() ? () => void openNativePreferences() : goTo('/settings')
      }
      onFeatures={goTo('/settings/features', enableDevFeatures)}
      onDeveloper={goTo('/settings/developer', enableDevFeatures)}
      onPublishedContent={goTo('/published_content', enableAdminPublishedContentFeature)}
      onSignOut={() => {
        // Nothing awaits this promise, so a failure is caught and logged here instead of surfacing
        // as an unhandled rejection.
        signOut('user--avatar_button').catch((error: unknown) =>
          log.errorRemoteNoPii('The sign-out did not start', error),
        );
      }}
    />
  );
}

interface AvatarButtonProps extends ComponentPropsWithRef<'button'> {
  showTooltip: boolean;
  /**
   * Kept apart from `showTooltip`, which turns false while the menu is open; in a collapsed
   * navigation the text must stay hidden then too.
   */
  isCollapsed: boolean;
}

/**
 * `others` passes on to the button whatever else the anchor is given, a ref included. The class,
 * test id and label come after the spread and so win over it.
 */
function AvatarButton({ showTooltip, isCollapsed, ...others }: AvatarButtonProps) {
  const { t } = useTranslation();
  const account = useAccount();
  // Without an account the name is empty, and `trim` below drops the space left after the word.
  const name = account ? getDisplayName(account) : '';
  return (
    <NavigationTooltip title={t('account')} ariaDescription="" isDisabled={!showTooltip}>
      <StylelessButton
        {...others}
        className={styles.globalNavAvatarButton}
        data-testid="avatar-container"
        aria-label={`${t('account')} ${name}`.trim()}
      >
        <OwnAvatar size="small" />
        {!isCollapsed && <span className={styles.accountNameSection}>{t('account')}</span>}
      </StylelessButton>
    </NavigationTooltip>
  );
}
