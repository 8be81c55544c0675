import { useSyncExternalStore } from 'react';
import { i18n, type Translation } from './i18n.ts';

/**
 * The texts for a component, which draws itself anew when the user chooses another language:
 * `const { t } = useTranslation()`.
 */
export function useTranslation(): Translation {
  return useSyncExternalStore(i18n.onChange, i18n.getTranslation);
}

/** The current language's code, for components that format or load something by it. */
export function useLanguage(): string {
  return useTranslation().language;
}
