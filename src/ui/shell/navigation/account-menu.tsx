import { useNavigate } from 'react-router';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getDisplayName, getInitials } from '#runtime/text/person-name.ts';
import { useAccount } from '#ui/account/use-account.ts';
import { Menu } from '#ui/design/menu/menu.ts';
import { exitApp } from '../exit/exit-clients.ts';
import * as styles from './global-navigation.css.ts';

/** Who is signed in, and what they can do with their account. */
export function AccountMenu({ isCollapsed }: { isCollapsed: boolean }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const account = useAccount();
  const name = account ? getDisplayName(account) : '';

  const choose = (option: string, action: () => void) => () => {
    getp('product-logging')
      .reportQepEvent({
        class: 'vesk',
        action: 'select',
        object: 'avatar_option',
        properties: { veskAvatarOptionType: option, featureLine: 'global_nav' },
      })
      .catch(() => {});
    action();
  };
  const actions: Record<string, () => void> = {
    settings: choose('settings', () => navigate('/settings')),
    help: choose('help_center', () => void getp('platform-actions').openURL(buildSettings.helpUrl)),
    logout: choose('log_out', () => void exitApp('logout', 'user--avatar_button')),
  };

  return (
    <Menu.Wrapper onSelection={(value) => actions[String(value)]?.()}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <button
            type="button"
            className={styles.accountButton}
            data-testid="avatar-container"
            {...getTriggerProps()}
            aria-label={isCollapsed ? t('account') : undefined}
          >
            <span className={styles.avatar} aria-hidden="true">
              {getInitials(name)}
            </span>
            {!isCollapsed && (
              <span className={`${styles.label} ${redactRecordingClassName}`}>
                {name || t('account')}
              </span>
            )}
          </button>
          <Menu.Content {...getContentProps()} placement="top-start" minWidth={240}>
            <Menu.Segment withLabel={account?.email ?? name}>
              <Menu.ActionItem value="settings">{t('open_settings')}</Menu.ActionItem>
              {buildSettings.helpUrl && (
                <Menu.ActionItem value="help">{t('settings_visit_help_center')}</Menu.ActionItem>
              )}
            </Menu.Segment>
            <Menu.Segment>
              <Menu.ActionItem value="logout">{t('logout')}</Menu.ActionItem>
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
