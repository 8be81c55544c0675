/** Languages with texts of their own. English stands in for whatever the others lack. */
export const uiLocales = ['en', 'en-GB', 'fr-CA', 'ja'] as const;
export type UiLocale = (typeof uiLocales)[number];

/** Shows English and marks every text on screen that doesn't come from the catalog. */
export const pseudoLocale = 'debugMissingStrings';

export const supportedLocales = [...uiLocales, pseudoLocale] as const;
export type SupportedLocale = (typeof supportedLocales)[number];

/** Each in its own language: these names are never translated. */
export const localeDisplayNames: Readonly<Record<SupportedLocale, string>> = {
  en: 'English (United States)',
  'en-GB': 'English (United Kingdom)',
  'fr-CA': 'Français (Canada)',
  ja: '日本語',
  debugMissingStrings: '(Debug) Highlight unlocalized strings',
};

export function isSupportedLocale(code: string | undefined): code is SupportedLocale {
  return supportedLocales.some((locale) => locale === code);
}

export function isPseudoLocale(code: string | undefined): code is typeof pseudoLocale {
  return code === pseudoLocale;
}

/** "fr_CA", as the cloud and embedding pages write it, is "fr-CA" here. */
export function toLocaleTag(code: string): string {
  return code.replaceAll('_', '-');
}
