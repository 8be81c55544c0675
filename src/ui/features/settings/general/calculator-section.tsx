import { isSupportedLocale, localeDisplayNames } from '#i18n/locales.ts';
import { useLanguage, useTranslation } from '#i18n/use-translation.ts';
import type { NumberFormat } from '#services/settings/contract.ts';
import { RadioGroup } from '#ui/design/radio/radio-group.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { SettingsSection } from '../rows/settings-rows.tsx';

const examples = {
  comma_period: '1,234,567.89',
  period_comma: '1.234.567,89',
  space_comma: '1 234 567,89',
};

/** How the calculator writes numbers. */
export function CalculatorSection() {
  const { t } = useTranslation();
  const language = useLanguage();
  const isOffered = useFeatureEnabled('vesk_2026_04_17_i18n_friendly_calculator');
  const { settings, set } = useSettings('calculator');
  if (!isOffered) return null;
  const format = examples[language === 'fr-CA' ? 'space_comma' : 'comma_period'];
  const locale = localeDisplayNames[isSupportedLocale(language) ? language : 'en'];
  return (
    <SettingsSection title={t('settings_section_calculator')}>
      <RadioGroup<NumberFormat>
        value={settings?.calculator?.numberFormat ?? 'locale_default'}
        onChange={(numberFormat) => void set('calculator', { numberFormat })}
        options={[
          {
            value: 'locale_default',
            label: `${t('settings_calculator_number_format_locale_default')} (${format})`,
            'aria-label': t('settings_calculator_number_format_locale_default_aria_label', {
              locale,
              format,
            }),
          },
          {
            value: 'comma_period',
            label: examples.comma_period,
            'aria-label': t('settings_calculator_number_format_comma_period_aria_label'),
          },
          {
            value: 'period_comma',
            label: examples.period_comma,
            'aria-label': t('settings_calculator_number_format_period_comma_aria_label'),
          },
          {
            value: 'space_comma',
            label: examples.space_comma,
            'aria-label': t('settings_calculator_number_format_space_comma_aria_label'),
          },
        ]}
      />
    </SettingsSection>
  );
}
