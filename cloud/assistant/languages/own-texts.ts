import english from '#i18n/languages/en.ts';
import french from '#i18n/languages/fr-CA.ts';
import japanese from '#i18n/languages/ja.ts';
import { escapePattern } from '#runtime/text/escape-pattern.ts';

type Catalog = Readonly<Record<string, string>>;

interface Template {
  pattern: RegExp;
  english: string;
  /** The names of the template's values, in their order. */
  names: readonly string[];
}

/** A template with fewer letters between its values would fit any text. */
const fewestLetters = 6;

/** Wishes of users begin like such labels: "Tous les jours à 18h30, liste mes tâches". */
const tellsTime = /^(?:schedule_desc_|today_at_time$)/;

/**
 * In signs, with its values. Looking for several values takes a time that grows with the cube of the length: a
 * pasted report would hold up everybody for a minute.
 */
const longestText = 8000;

/**
 * What the application itself offers its users to ask, in English. A language model would understand it
 * without knowing it. Undefined for words of the user's own.
 */
export function ownTextInEnglish(text: string): string | undefined {
  const asked = text.trim();
  found ??= collect([english, french, japanese]);
  const whole = found.texts.get(asked);
  if (whole) return whole;
  if (asked.length > longestText) return undefined;
  for (const template of found.templates) {
    const match = template.pattern.exec(asked);
    if (!match) continue;
    const values = new Map(template.names.map((name, place) => [name, match[place + 1] ?? '']));
    return template.english.replace(/\{\{(\w+)\}\}/g, (_, name) => values.get(name) ?? '');
  }
  return undefined;
}

/** Whether the application says it, in any language. */
export function isOwnText(text: string): boolean {
  englishTexts ??= new Set(Object.values(english).map((own) => own.trim()));
  return englishTexts.has(text.trim()) || ownTextInEnglish(text) !== undefined;
}

let found: ReturnType<typeof collect> | undefined;
let englishTexts: ReadonlySet<string> | undefined;

function collect(catalogs: readonly Catalog[]) {
  const meanings: Catalog = english;
  const texts = new Map<string, string>();
  const templates: Template[] = [];
  for (const catalog of catalogs) {
    for (const [key, text] of Object.entries(catalog)) {
      const meaning = meanings[key];
      if (!text || !meaning || text === meaning || tellsTime.test(key)) continue;
      if (!text.includes('{{')) texts.set(text.trim(), meaning.trim());
      else if (countLetters(text) >= fewestLetters) {
        templates.push(toTemplate(text.trim(), meaning.trim()));
      }
    }
  }
  return { texts, templates };
}

function countLetters(text: string): number {
  return text.replace(/\{\{\w+\}\}/g, '').match(/\p{L}/gu)?.length ?? 0;
}

function toTemplate(text: string, meaning: string): Template {
  const names = [...text.matchAll(/\{\{(\w+)\}\}/g)].map(([, name = '']) => name);
  const pieces = text.split(/\{\{\w+\}\}/).map((piece) => escapePattern(piece));
  return { pattern: new RegExp(`^${pieces.join('(.+?)')}$`, 's'), english: meaning, names };
}
