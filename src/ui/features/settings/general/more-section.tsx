/*
 * Lists actions on the application as a whole, from the check for updates to quitting. The rows
 * hand their work to services and helpers and keep no state here. The update check and the export
 * of logs share one way of failing: a line in the local log and a snackbar with a text fitting the
 * action.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { tagged } from '#runtime/logging/logger.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { copyText } from '#ui/page/copy-text.ts';
import { exitApp, manualCheckForUpdates } from '#ui/shell/exit/exit-clients.ts';
import { openFeedback } from '#ui/shell/feedback/open-feedback.tsx';
import { ButtonRow, SettingsSection } from '../rows/settings-rows.tsx';

const log = tagged('settings');

/** What else can be done with the application. */
export function MoreSection() {
  const { t } = useTranslation();
  const { version } = useEnvironmentContext();
  // Either address may be empty in a build; its row is then left out.
  const { helpUrl, privacyPolicyUrl } = buildSettings;
  // The version is put into a translated text first, so what is copied depends on the language of
  // the interface.
  const copyVersion = () =>
    copyText(
      t('settings_vesk_version_copy_text', { appVersion: version }),
      t('settings_version_snackbar_copied_to_clipboard'),
    );
  // Takes the text first and gives back the handler for catch. The text is translated at the
  // click, before the action has settled, and the error itself goes to the log but not into the
  // snackbar.
  const failed = (text: string) => (error: unknown) => {
    log.warnLocal('An action of the settings has failed', error);
    showSnackbar({ title: text });
  };
  return (
    <SettingsSection title={t('settings_section_more')}>
      <ButtonRow
        label={t('settings_check_for_updates')}
        onClick={() => void manualCheckForUpdates().catch(failed(t('error_checking_update')))}
      />
      <ButtonRow
        label={t('settings_version_label', { appVersion: version })}
        tooltip={t('settings_version_tooltip_click_to_copy')}
        onClick={() => void copyVersion()}
      />
      <ButtonRow
        label={t('package_log_files')}
        onClick={() =>
          void getp('logging')
            .exportLogs()
            .catch(failed(t('generic_error_message')))
        }
      />
      <ButtonRow label={t('settings_send_feedback')} onClick={() => openFeedback()} />
      {helpUrl && (
        <ButtonRow
          label={t('settings_visit_help_center')}
          onClick={() => openExternalUrl(helpUrl)}
        />
      )}
      {privacyPolicyUrl && (
        <ButtonRow
          label={t('settings_privacy_policy')}
          onClick={() => openExternalUrl(privacyPolicyUrl)}
        />
      )}
      <ButtonRow label={t('quit_vesk')} tone="alert" onClick={() => void exitApp('quit')} />
    </SettingsSection>
  );
}
