import { useState } from 'react';
import { isSupportedLocale, localeDisplayNames } from '#i18n/locales.ts';
import { unlocalizableString } from '#i18n/text-classes.ts';
import { useLanguage, useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { RadioGroup } from '#ui/design/radio/radio-group.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { useCloudChange } from '#ui/page/queries/cloud-query.ts';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { exitApp } from '#ui/shell/exit/exit-clients.ts';
import { SettingsSection } from '../rows/settings-rows.tsx';

const log = tagged('language-section');
const pseudoLanguage = 'debugMissingStrings';

/** The language of the interface, which belongs to the user's account. */
export function LanguageSection() {
  const { t } = useTranslation();
  const current = useLanguage();
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  const offered = useFeatureValue('vesk_2025_04_01_language_picker_languages');
  const [changedTo, setChangedTo] = useState<string>();
  const { mutateAsync: store, isPending } = useCloudChange('veskSettingsUpdateUserLocale', {
    async show({ locale }) {
      await apply(toLanguage(locale));
      return () => apply(current);
    },
  });
  const codes: readonly unknown[] = Array.isArray(offered) ? offered : [];
  if (codes.length === 0) return null;

  const choose = async (language: string) => {
    try {
      if (language === pseudoLanguage) await apply(language);
      else await store({ locale: language.replaceAll('-', '_') });
      setChangedTo(language);
    } catch (error) {
      log.errorRemoteNoPii('The language was not changed', error);
      showSnackbar({ title: t('settings_locale_update_error_message') });
    }
  };
  return (
    <SettingsSection title={t('settings_section_locale')}>
      <RadioGroup
        value={current}
        disabled={isPending}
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
      <Modal open={changedTo !== undefined} onRequestClose={() => setChangedTo(undefined)}>
        <Modal.Header>
          <Modal.Title>
            {t('changed_language_modal_title', {
              language: isSupportedLocale(changedTo) ? localeDisplayNames[changedTo] : '',
            })}
          </Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <Text>{t('changed_language_modal_description_desktop')}</Text>
        </Modal.Body>
        <Modal.Footer>
          <Button variant="outline" onClick={() => setChangedTo(undefined)}>
            {t('changed_language_modal_action_later')}
          </Button>
          <Button variant="primary" onClick={() => void exitApp('restart')}>
            {t('changed_language_modal_action_desktop')}
          </Button>
        </Modal.Footer>
      </Modal>
    </SettingsSection>
  );
}

/** This one route writes them its own way. */
const toLanguage = (locale: string) => locale.replaceAll('_', '-');

/** All windows follow the account and the setting. */
async function apply(language: string): Promise<void> {
  const isPseudo = language === pseudoLanguage;
  if (!isPseudo) await getp('vesk-auth').setCurrentAccountLocale(language);
  await setSetting('devLocaleOverride', isPseudo ? language : '');
}
