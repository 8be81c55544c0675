/*
 * Offers the languages that a feature value lists and switches the interface to the chosen one. A
 * real language goes through store, which applies it on this device at once and takes it back if
 * the cloud refuses; the pseudo language is applied here alone. Both ways meet in apply, which
 * writes the account and the setting, and the radio rows follow through useLanguage. After a
 * success the cached answers are invalidated and a dialog proposes a restart or a reload; after a
 * failure a snackbar tells of it.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { isSupportedLocale, localeDisplayNames } from '#i18n/locales.ts';
import { unlocalizableString } from '#i18n/text-classes.ts';
import { useLanguage, useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { CircleX } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { useCloudChange } from '#ui/page/queries/cloud-query.ts';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { exitApp } from '#ui/shell/exit/exit-clients.ts';
import { RadioRows } from '../rows/radio-rows.tsx';
import { SettingsSection } from '../rows/settings-rows.tsx';

const log = tagged('language-section');
/**
 * Has to be a key of localeDisplayNames as well, since the options are built from those entries.
 */
const pseudoLanguage = 'debugMissingStrings';

/** The language of the interface, which belongs to the user's account. */
export function LanguageSection() {
  const { t } = useTranslation();
  const { surface } = useEnvironmentContext();
  const current = useLanguage();
  // Nothing but a definite true brings the pseudo language into the list.
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  const offered = useFeatureValue('vesk_2025_04_01_language_picker_languages');
  const client = useQueryClient();
  const [isChanging, setIsChanging] = useState(false);
  const [changedTo, setChangedTo] = useState('');
  const [asksForRestart, setAsksForRestart] = useState(false);
  const { mutateAsync: store } = useCloudChange('veskSettingsUpdateUserLocale', {
    async show({ locale }) {
      await apply(toLanguage(locale));
      // Goes back to the language this closure took when show was called. That the page has
      // switched since then doesn't alter it.
      return () => apply(current);
    },
  });
  // A value that is no list counts as an empty one, which hides the section.
  const codes: readonly unknown[] = Array.isArray(offered) ? offered : [];
  // Stands after the hooks, which have to run in the same order on each render. Without offered
  // languages employees don't get the pseudo language either.
  if (codes.length === 0) return null;

  const choose = async (language: string) => {
    setIsChanging(true);
    try {
      // The cloud is not told of the pseudo language. Others change their form for the route, so
      // fr-CA is sent as fr_CA, and show turns it back with toLanguage.
      if (language === pseudoLanguage) await apply(language);
      else await store({ locale: language.replaceAll('-', '_') });
      // Some of what the cloud has answered is in the former language.
      void client.invalidateQueries();
      // Kept apart from the open state, so the title still names the language after the dialog has
      // been told to close.
      setChangedTo(language);
      setAsksForRestart(true);
    } catch (error) {
      log.errorRemoteNoPii('The language was not changed', error);
      showSnackbar({
        title: t('settings_locale_update_error_message'),
        accessory: <UIIcon src={CircleX} />,
      });
    } finally {
      setIsChanging(false);
    }
  };
  const isDesktop = surface === 'desktop';
  const title = t('settings_section_locale');
  return (
    <SettingsSection title={title}>
      <RadioRows
        aria-label={title}
        value={current}
        isBusy={isChanging}
        onChange={(language) => void choose(language)}
        options={Object.entries(localeDisplayNames)
          .filter(([code]) => codes.includes(code) || (code === pseudoLanguage && isEmployee))
          .map(([value, name]) => ({
            value,
            'aria-label': name,
            label: (
              <span lang={value} className={unlocalizableString}>
                {name}
              </span>
            ),
          }))}
      />
      <ConfirmationDialog
        isOpen={asksForRestart}
        title={t('changed_language_modal_title', {
          language: isSupportedLocale(changedTo) ? localeDisplayNames[changedTo] : '',
        })}
        description={t(
          isDesktop
            ? 'changed_language_modal_description_desktop'
            : 'changed_language_modal_description_web',
        )}
        primaryButtonText={t(
          isDesktop ? 'changed_language_modal_action_desktop' : 'changed_language_modal_action_web',
        )}
        onPrimaryButtonClick={() => (isDesktop ? void exitApp('restart') : location.reload())}
        secondaryButtonText={t('changed_language_modal_action_later')}
        onSecondaryButtonClick={() => setAsksForRestart(false)}
      />
    </SettingsSection>
  );
}

/** This route writes languages its own way. */
const toLanguage = (locale: string) => locale.replaceAll('_', '-');

/** All windows follow the account and the setting. */
async function apply(language: string): Promise<void> {
  const isPseudo = language === pseudoLanguage;
  if (!isPseudo) await getp('vesk-auth').setCurrentAccountLocale(language);
  // Written for real languages too, so that one replaces a pseudo language chosen earlier. The
  // account comes first: if that call fails, the setting stays as it was.
  await setSetting('devLocaleOverride', isPseudo ? language : '');
}
