/*
 * Lets the user choose how the calculator writes numbers, by the language or in one of three fixed
 * formats. Each choice is shown as a sample number and stored through the settings store, from
 * which the selected row is read back. The section appears only while its feature flag is on.
 */
import { isSupportedLocale, localeDisplayNames } from '#i18n/locales.ts';
import { useLanguage, useTranslation } from '#i18n/use-translation.ts';
import type { NumberFormat } from '#services/settings/contract.ts';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { RadioRows } from '../rows/radio-rows.tsx';
import { SettingsSection } from '../rows/settings-rows.tsx';
import * as styles from './calculator-section.css.ts';

/**
 * The keys are the values that get stored, so a sample and its option can't be paired by name
 * alone if one is renamed.
 */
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
  // Comes after all the hooks, since the flag may change between renders and React needs the same
  // hooks each time.
  if (!isOffered) return null;
  // The sample for the choice by language: fr-CA gives 1 234 567,89 and other languages give
  // 1,234,567.89. It serves the tooltip and the spoken label, and has no part in what is stored.
  const format = examples[language === 'fr-CA' ? 'space_comma' : 'comma_period'];
  // A language without a display name of its own is shown under the name for en, so the texts
  // below always have a locale to fill in.
  const locale = localeDisplayNames[isSupportedLocale(language) ? language : 'en'];
  // Used twice, as the heading and as the accessible name of the radio group.
  const title = t('settings_section_calculator');
  // Says which locale the default comes from. It stands in the tooltip after the sample and is
  // also the icon's label, so the hint can be had without hovering.
  const source = t('settings_calculator_number_format_locale_default_tooltip', { locale });
  return (
    <SettingsSection title={title}>
      <RadioRows<NumberFormat>
        aria-label={title}
        value={settings?.calculator?.numberFormat ?? 'locale_default'}
        onChange={(numberFormat) => void set('calculator', { numberFormat })}
        options={[
          {
            value: 'locale_default',
            label: (
              <span className={styles.withHint}>
                {t('settings_calculator_number_format_locale_default')}
                <Tooltip title={`${format} · ${source}`} placement="top" ariaDescription="">
                  <span className={styles.hint}>
                    <UIIcon src={Info} size="small" aria-label={source} />
                  </span>
                </Tooltip>
              </span>
            ),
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
