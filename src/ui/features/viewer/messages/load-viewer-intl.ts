import { createIntl } from 'react-intl';

/** Formats the viewer's texts and numbers in one language. */
export type ViewerIntl = ReturnType<typeof createIntl>;

type Catalog = Readonly<Record<string, string>>;

/**
 * By locale. Each is loaded when it's first asked for. The English texts stand beside the code that shows
 * them, and in the place of those that a catalog lacks; that of the United Kingdom has only what differs.
 */
const catalogs: Readonly<Record<string, () => Promise<{ default: Catalog }>>> = {
  en: async () => ({ default: {} }),
  'da-DK': () => import('./catalog/da-DK.json'),
  de: () => import('./catalog/de.json'),
  'en-GB': () => import('./catalog/en-GB.json'),
  es: () => import('./catalog/es.json'),
  'es-419': () => import('./catalog/es-419.json'),
  fr: () => import('./catalog/fr.json'),
  'fr-CA': () => import('./catalog/fr-CA.json'),
  id: () => import('./catalog/id.json'),
  it: () => import('./catalog/it.json'),
  ja: () => import('./catalog/ja.json'),
  ko: () => import('./catalog/ko.json'),
  ms: () => import('./catalog/ms.json'),
  'nb-NO': () => import('./catalog/nb-NO.json'),
  'nl-NL': () => import('./catalog/nl-NL.json'),
  pl: () => import('./catalog/pl.json'),
  'pt-BR': () => import('./catalog/pt-BR.json'),
  ru: () => import('./catalog/ru.json'),
  'sv-SE': () => import('./catalog/sv-SE.json'),
  'th-TH': () => import('./catalog/th-TH.json'),
  'uk-UA': () => import('./catalog/uk-UA.json'),
  'zh-Hans-CN': () => import('./catalog/zh-Hans-CN.json'),
  'zh-Hant-TW': () => import('./catalog/zh-Hant-TW.json'),
};

export async function loadViewerIntl(tag: string): Promise<ViewerIntl> {
  const locale = normalizeViewerLocale(tag);
  const load = Object.hasOwn(catalogs, locale) ? catalogs[locale] : undefined;
  if (!load) throw new Error(`Unsupported locale provided to File Viewer: ${locale}`);
  const { default: messages } = await load();
  return createIntl({ locale, defaultLocale: 'en', messages, onError: () => {} });
}

/** Some languages have other names here than elsewhere: "es" alone is what Latin America speaks. */
function normalizeViewerLocale(tag: string): string {
  const locale = tag.replaceAll('_', '-');
  return renamed.get(locale) ?? locale;
}

const renamed: ReadonlyMap<string, string> = new Map([
  ['zh-TW', 'zh-Hant-TW'],
  ['zh-CN', 'zh-Hans-CN'],
  ['es', 'es-419'],
  ['es-ES', 'es'],
]);
