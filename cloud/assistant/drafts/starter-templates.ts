import english from '#i18n/languages/en.ts';
import french from '#i18n/languages/fr-CA.ts';
import japanese from '#i18n/languages/ja.ts';
import type { OtherLanguage } from '../languages/language.ts';

const catalogs: Record<OtherLanguage | 'en', Readonly<Record<string, string>>> = {
  en: english,
  fr: french,
  ja: japanese,
};

/** What the user has seen in the library. Clients name these templates only by their ids. */
export function starterTemplate(id = '', language: OtherLanguage | 'en' = 'en'): string {
  return catalogs[language][`assist_templates_${id}_content`] ?? '';
}

/** All of them, in all languages. */
export function starterTemplates(): string[] {
  return Object.values(catalogs).flatMap((catalog) =>
    Object.entries(catalog).flatMap(([key, text]) =>
      /^assist_templates_.+_content$/.test(key) ? text : [],
    ),
  );
}
