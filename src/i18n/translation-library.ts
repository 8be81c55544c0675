import { createInstance, type i18n as I18next } from 'i18next';
import { pseudoLocale } from './locales.ts';
import { catalogToDebugMessages, englishMessageCatalog } from './message-catalog.ts';

export const namespace = 'translation';

/**
 * The catalog library, with English in place: lookups answer at once. Other languages answer in
 * English, by English plural rules, until their texts are added.
 */
export function createTranslationLibrary(): I18next {
  const library = createInstance();
  void library.init({
    initAsync: false,
    lng: 'en',
    fallbackLng: 'en',
    // A key is one name, whatever characters it has.
    keySeparator: false,
    nsSeparator: false,
    // Whoever draws a text escapes it.
    interpolation: { escapeValue: false, ...(keepsPlaceholders() ? unusedMarks : {}) },
    returnEmptyString: false,
    returnNull: false,
    resources: { en: { [namespace]: englishMessageCatalog } },
  });
  leavePseudoLocaleWithoutPlurals(library.services.pluralResolver);
  return library;
}

/** The pseudo-locale's texts are made when somebody looks for untranslated ones: few ever do. */
export function addPseudoLocale(library: I18next): void {
  if (library.hasResourceBundle(pseudoLocale, namespace)) return;
  library.addResourceBundle(pseudoLocale, namespace, catalogToDebugMessages(englishMessageCatalog));
}

const unusedMarks = { prefix: '[[[[', suffix: ']]]]' };

/** End-to-end tests compare texts with the catalog: for them `{{name}}` stays as it is. */
function keepsPlaceholders(): boolean {
  const name = 'PLAYWRIGHT_DISABLE_INTERPOLATION';
  const inPage: unknown = Reflect.get(globalThis, name);
  return (inPage ?? (typeof process === 'undefined' ? undefined : process.env?.[name])) === 'true';
}

interface PluralResolver {
  getSuffix(code: string, count: number, options?: object): string;
  getSuffixes(code: string, options?: object): string[];
}

/** The library picks English plural forms for a code that it doesn't know; no option stops it. */
function leavePseudoLocaleWithoutPlurals(resolver: PluralResolver): void {
  const getSuffix = resolver.getSuffix.bind(resolver);
  const getSuffixes = resolver.getSuffixes.bind(resolver);
  resolver.getSuffix = (code, ...rest) => (code === pseudoLocale ? '' : getSuffix(code, ...rest));
  resolver.getSuffixes = (code, ...rest) =>
    code === pseudoLocale ? [''] : getSuffixes(code, ...rest);
}
