import { readFileSync, writeFileSync } from 'node:fs';

export const languages = ['en', 'en-GB', 'fr-CA', 'ja'] as const;
export type Language = (typeof languages)[number];

/** Message key to text. An empty text is still to be written: English stands in for it. */
export type Texts = Readonly<Record<string, string>>;

export function readCatalogs(): Record<Language, Texts> {
  return {
    en: readTexts(catalogFile('en')),
    'en-GB': readTexts(catalogFile('en-GB')),
    'fr-CA': readTexts(catalogFile('fr-CA')),
    ja: readTexts(catalogFile('ja')),
  };
}

export function writeCatalog(language: Language, texts: Texts): void {
  writeFileSync(catalogFile(language), formatCatalog(texts));
}

/** One text a line, sorted by code point, so that two people's changes merge. */
export function formatCatalog(texts: Texts): string {
  const sorted = Object.fromEntries(
    Object.keys(texts)
      .sort()
      .map((key) => [key, texts[key]]),
  );
  return `${JSON.stringify(sorted, null, 2)}\n`;
}

export function readTexts(file: string | URL): Texts {
  const content: unknown = JSON.parse(readFileSync(file, 'utf8'));
  if (!isTexts(content)) throw new Error(`${file} has to map message keys to texts.`);
  return content;
}

export function catalogFile(language: Language): URL {
  return new URL(`./catalog/${language}.json`, import.meta.url);
}

function isTexts(value: unknown): value is Texts {
  return (
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    Object.values(value).every((text) => typeof text === 'string')
  );
}
