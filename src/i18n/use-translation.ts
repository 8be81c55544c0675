import { useSyncExternalStore } from 'react';
import { getUiLocale, i18n, type Translation } from './i18n.ts';
import type { UiLocale } from './locales.ts';

/**
 * The texts for a component, which draws itself anew when the user chooses another language:
 * `const { t } = useTranslation()`.
 */
export function useTranslation(): Translation {
  return useSyncExternalStore(i18n.onChange, i18n.getTranslation);
}

/** The current language's code, the pseudo-locale included. */
export function useLanguage(): string {
  return useTranslation().language;
}

/** The locale for components that write dates and numbers, or sort names. */
export function useUiLocale(): UiLocale {
  useTranslation();
  return getUiLocale();
}
