/*
 * Builds the menu that opens from the user's avatar and hands it as data to the dropdown. Entries
 * depend on which handlers the caller passes, on the account and on the build settings, and
 * sections left without entries are dropped. Many of the clicks pass through a wrapper that
 * reports them to analytics before acting. The code for browser extensions loads on demand, for
 * its icon when that is rendered and for the store when the entry is chosen. With an account, a
 * row with the user's name and email stands on top.
 */
import { useAtomValue } from 'jotai';
import { Smartphone } from 'lucide-react';
import { type AriaRole, lazy, type ReactElement, Suspense } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { getDisplayName, getShortDisplayName } from '#runtime/text/person-name.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu, type DropdownMenuItem } from '#ui/design/menu/dropdown-menu.tsx';
import type { Placement } from '#ui/design/overlay/use-floating-box.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { featureRingAtom } from '#ui/page/flags/feature-ring.ts';
import { isTeamAdmin } from '#ui/page/sign-in/is-team-admin.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { featureRingDescription } from '../banners/feature-ring-description.ts';
import { openFeedback } from '../feedback/open-feedback.tsx';
import { isMobileAppOffered } from '../mobile-app/mobile-app.ts';
import { openMobileAppDownload } from '../mobile-app/open-mobile-app-download.tsx';
import * as styles from './global-navigation.css.ts';
import { OwnAvatar } from './own-avatar.tsx';

const Phone = createGlyph(Smartphone);

// Most who open the menu want something else.
const loadConnectors = () => import('#ui/features/connectors/entry.ts');

/**
 * React's lazy wants a module with a default export, so the icon that fits the browser is wrapped
 * into one. The promise is kept, so the icon is looked up once for all renderings.
 */
const BrowserLogo = lazy(async () => {
  const Logo = (await loadConnectors()).getCurrentBrowserIcon();
  return { default: () => <Logo size={20} /> };
});

/**
 * The boundary is kept this small so that the menu itself never waits for the icon: its entry
 * shows without one until the code has arrived.
 */
function BrowserIcon() {
  return (
    <Suspense fallback={null}>
      <BrowserLogo />
    </Suspense>
  );
}

/**
 * The module system keeps what it has loaded, so this shares the download with the icon if that
 * has been shown before.
 */
async function openExtensionStore(): Promise<void> {
  (await loadConnectors()).openBrowserExtensionStore();
}

export interface AccountMenuProps {
  anchor: ReactElement;
  menuPlacement?: Placement;
  /** Something in the admin console needs to be looked at. */
  hasAdminConsoleWarning?: boolean;
  /** Each of these brings its entry into the menu. Only admins see the one of the admin console. */
  onAdminConsole?: (() => void) | undefined;
  /**
   * This handler and the one for signing out are wrapped for analytics. The other optional ones
   * are called as they are passed.
   */
  onSettings?: (() => void) | undefined;
  /**
   * Its entry shows the name of the user's feature ring, with an explanation at the right.
   */
  onFeatures?: (() => void) | undefined;
  onDeveloper?: (() => void) | undefined;
  onPublishedContent?: (() => void) | undefined;
  onSignOut?: (() => void) | undefined;
  onToggle?: (isOpen: boolean) => void;
  ariaRole?: AriaRole;
}

/** Who is signed in, and what they can do with their account. */
export function AccountMenu({
  anchor,
  menuPlacement = 'bottom-end',
  hasAdminConsoleWarning = false,
  onAdminConsole,
  onSettings,
  onFeatures,
  onDeveloper,
  onPublishedContent,
  onSignOut,
  onToggle,
  ariaRole,
}: AccountMenuProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const account = useAccount();
  // Decides both on the entry of the admin console and on the badge beside the user's name.
  const isAdmin = isTeamAdmin(account);

  // Gives back a click handler and does nothing yet. The report goes out before the action,
  // because an action such as signing out may end the state in which it could be sent. The first
  // argument is the name under which analytics knows the entry, which need not be its key:
  // "browser_extension" is told as "download_extension".
  const told = (veskAvatarOptionType: string, action: () => void) => () => {
    reportQepEvent({
      class: 'vesk',
      action: 'select',
      object: 'avatar_option',
      properties: { veskAvatarOptionType, featureLine: 'global_nav' },
    });
    action();
  };
  // The desktop application is offered just on the web surface, and the one for phones just in the
  // countries served. The browser extension has no condition, so the submenu has at least that
  // entry.
  const downloads: DropdownMenuItem[] = [
    ...(getEnvironmentContext()?.surface === 'web'
      ? [
          {
            key: 'download_desktop',
            title: t('navatar_desktop_app'),
            onClick: told('download_desktop', () =>
              openExternalUrl(buildSettings.successorDesktopUrl),
            ),
          },
        ]
      : []),
    {
      key: 'browser_extension',
      title: t('tab_manager_browser_extension'),
      leftAccessory: <BrowserIcon />,
      onClick: told('download_extension', () => void openExtensionStore()),
    },
    ...(isMobileAppOffered(account)
      ? [
          {
            key: 'download_mobile',
            title: t('navatar_mobile_app'),
            leftAccessory: <UIIcon src={Phone} width={20} height={20} />,
            onClick: told('download_mobile', openMobileAppDownload),
          },
        ]
      : []),
  ];
  // Each inner list is a section. An entry whose condition fails leaves a false or an empty string
  // in its place, which the filter below takes out. This keeps the order of the menu readable
  // here, but such a value must not reach the dropdown.
  const sections: (DropdownMenuItem | false | '')[][] = [
    [
      onAdminConsole !== undefined &&
        isAdmin && {
          key: 'admin-console',
          title: t('admin_console'),
          rightAccessory: hasAdminConsoleWarning && (
            <UIIcon src={Warning} size="small" className={styles.warningIcon} />
          ),
          onClick: onAdminConsole,
        },
      onSettings !== undefined && {
        key: 'settings',
        title: t('open_settings'),
        onClick: told('settings', onSettings),
      },
      onFeatures !== undefined && {
        key: 'features',
        title: <RingName />,
        rightAccessory: <RingInfo />,
        onClick: onFeatures,
      },
      onDeveloper !== undefined && {
        key: 'developer',
        title: <span className={styles.forDevelopers}>{t('developer')}</span>,
        onClick: onDeveloper,
      },
      onPublishedContent !== undefined && {
        key: 'published-content',
        title: t('published_content_title'),
        onClick: onPublishedContent,
      },
    ],
    [
      downloads.length > 0 && { key: 'download', title: t('download'), subItems: downloads },
      {
        key: 'send-feedback',
        title: t('settings_send_feedback'),
        onClick: openFeedback,
      },
      buildSettings.helpUrl && {
        key: 'help-center',
        title: t('settings_visit_help_center'),
        onClick: told('help_center', () => openExternalUrl(buildSettings.helpUrl)),
      },
    ],
    [
      onSignOut !== undefined && {
        key: 'logout',
        title: t('logout'),
        onClick: told('log_out', onSignOut),
      },
    ],
  ];
  // Entries are objects and failed conditions are not, so the type of the value tells them apart.
  // Empty sections go second, after their entries have been filtered: without onSignOut, for
  // example, the last section holds nothing and disappears.
  const shown = sections
    .map((items) => items.filter((item) => typeof item === 'object'))
    .filter((items) => items.length > 0);
  // The profile row is a section of its own, ahead of the others. It is missing while no account
  // is known, but the rest of the menu still works then.
  return (
    <DropdownMenu
      anchor={anchor}
      placement={menuPlacement}
      {...(onToggle && { onToggle })}
      ariaRole={ariaRole}
      isBlock
      config={{
        sections: account ? [[profileRow(account, isAdmin && t('admin'))], ...shown] : shown,
      }}
    />
  );
}

/**
 * A component rather than a string, so that it follows the atom by itself. Until the ring is
 * known, the label stands with nothing after the colon.
 */
function RingName() {
  const { t } = useTranslation();
  const ring = useAtomValue(featureRingAtom);
  return (
    <span className={styles.forDevelopers}>
      {`${t('feature_ring')}: ${ring?.displayName ?? ''}`}
    </span>
  );
}

/** What is to be expected of the user's ring. */
function RingInfo() {
  const { t } = useTranslation();
  const ring = useAtomValue(featureRingAtom);
  // Without a ring there is nothing to explain, so the entry keeps its name and loses the icon.
  // The hooks above have to run before this return.
  if (!ring) return null;
  return (
    <Tooltip
      openHoverDelay={400}
      maxWidth={240}
      title={
        <>
          <b>{t('ring_name_label', { ringName: ring.displayName })}</b>
          <br />
          {t(featureRingDescription(ring.id))}
        </>
      }
    >
      <span>
        <UIIcon src={Info} size="small" />
      </span>
    </Tooltip>
  );
}

/**
 * A plain function, because the dropdown takes its rows as data. It can't use hooks, so the caller
 * passes the badge already translated, or false for those who aren't admins. The row has no click
 * handler. Name and email each carry the class for redaction in recordings, so a new personal
 * detail here needs it too. The badge says nothing personal and goes without.
 */
function profileRow(account: Account, adminBadge: string | false): DropdownMenuItem {
  const name = getDisplayName(account);
  return {
    key: 'avatar-profile',
    title: (
      <span className={styles.profileName}>
        <span className={redactRecordingClassName}>{getShortDisplayName(name, getUiLocale())}</span>
        {adminBadge && <Badge>{adminBadge}</Badge>}
      </span>
    ),
    subtitle: <span className={redactRecordingClassName}>{account.email ?? ''}</span>,
    leftAccessory: <OwnAvatar />,
  };
}
