import { escapePattern } from '#runtime/text/escape-pattern.ts';
import { type OtherLanguage, ownLanguage } from './language.ts';
import { type Phrase, phrases } from './phrases.ts';
import { sayTime } from './time-words.ts';

interface Template {
  pattern: RegExp;
  names: readonly string[];
  text: string;
}

/** What the assistant says, line by line. What it quotes stays as it is, and so does all that it can't say. */
export function fromEnglish(text: string, language: OtherLanguage): string {
  return text
    .split('\n')
    .map((line) => {
      const [, start = '', said = '', end = ''] =
        /^((?:- )?)(.*?)((?: \[\d+\])*)$/.exec(line) ?? [];
      const translated = own.fromEnglish[language](said);
      return start + (translated ?? sayTimesOfQuotes(said, language)) + end;
    })
    .join('\n');
}

/** The same in the language of a user. */
export function sayTo({ locale }: { locale: string }, text: string): string {
  const language = ownLanguage(locale);
  return language ? fromEnglish(text, language) : text;
}

/** A question that the assistant has offered. Undefined for others. */
export function offeredInEnglish(text: string): string | undefined {
  const asked = text.trim();
  return own.toEnglish.fr(asked) ?? own.toEnglish.ja(asked);
}

/**
 * Times beside what is quoted: "…a light coat of algae. (Lukas Weber, today)", "Audit, on Monday at 9:15
 * AM" and "**Audit** today, 9:15 AM to 10:00 AM, with Maya and 3 more".
 */
function sayTimesOfQuotes(line: string, language: OtherLanguage): string {
  const say = (time: string) => sayTime(time, language);
  return line
    .replace(/\(([^()]+, )([^(),]+)\)$/, (_, name, time) => `(${name}${say(time)})`)
    .replace(/, ([^,]+ at \d+:\d+\s[AP]M)$/, (_, time) => `, ${say(time)}`)
    .replace(/^(\*\*.+?\*\* )(.+?) to (\d+:\d+\s[AP]M)(.*)$/, (_, title, start, end, others) => {
      const company = {
        fr: [', avec ', ' et ', '$1 de plus'],
        ja: ['、参加者：', '、', 'ほか $1 名'],
      };
      const [beside = '', and = '', more = ''] = company[language];
      const who = others
        .replace(', with ', beside)
        .replace(/ and (?=[^,]*$)/, and)
        .replace(/(\d+) more$/, more);
      return `${title}${say(start)} – ${say(end).replace(/^à /, '')}${who}`;
    });
}

/** Values that the assistant has put into words itself. */
const spoken: ReadonlySet<string> = new Set(['about', 'people', 'state', 'tone', 'when']);

function apply(
  templates: readonly Template[],
  text: string,
  say: (time: string) => string,
): string | undefined {
  for (const template of templates) {
    const match = template.pattern.exec(text);
    if (!match) continue;
    const values = new Map(template.names.map((name, place) => [name, match[place + 1] ?? '']));
    // A name or a time with a citation in it is the end of another sentence.
    const isOfSeveral = [...values].some(
      ([name, value]) => (name === 'name' || spoken.has(name)) && /\[\d+\]/.test(value),
    );
    if (isOfSeveral) continue;
    return template.text.replace(/\{(\w+)\}/g, (_, name) => {
      const value = values.get(name) ?? '';
      return spoken.has(name) ? say(value) : value;
    });
  }
  return undefined;
}

export interface Translation {
  /** Undefined for what isn't among the phrases. */
  fromEnglish: Readonly<Record<OtherLanguage, (text: string) => string | undefined>>;
  toEnglish: Readonly<Record<OtherLanguage, (text: string) => string | undefined>>;
}

/** Says whole lines that are among the phrases in another language, and back. */
export function createTranslation(phrases: readonly Phrase[]): Translation {
  // A whole sentence goes before one with a value in it: "it" is no project in "Who leads it?".
  const exactFirst = [
    ...phrases.filter(([english]) => !english.includes('{')),
    ...phrases.filter(([english]) => english.includes('{')),
  ];
  const between = (from: 0 | 1 | 2, to: 0 | 1 | 2, language?: OtherLanguage) => {
    const templates = exactFirst.map((phrase) =>
      toTemplate(
        from === 1 ? asTyped(phrase[from]) : phrase[from],
        to === 1 ? asPrinted(phrase[to]) : phrase[to],
      ),
    );
    const say = (time: string) => (language ? sayTime(time, language) : time);
    return (text: string) => {
      const said = apply(templates, from === 1 ? asTyped(text) : text, say);
      // Japanese has spaces only beside names in Latin letters.
      return language === 'ja' ? said?.replace(/(?<=[ぁ-龯]) (?=[ぁ-龯])/g, '') : said;
    };
  };
  return {
    fromEnglish: { fr: between(0, 1, 'fr'), ja: between(0, 2, 'ja') },
    toEnglish: { fr: between(1, 0), ja: between(2, 0) },
  };
}

/** French as Canadians print it: no blank before ? and !, and no line that begins with » or a colon. */
function asPrinted(french: string): string {
  return asTyped(french).replace(/(?<=«) | (?=[»:])/g, '\u00a0');
}

/** People put blanks before ? and ! or leave them out. */
function asTyped(french: string): string {
  return french.replace(/\s+(?=[?!])/g, '').replaceAll('\u00a0', ' ');
}

function toTemplate(from: string, text: string): Template {
  const names = [...from.matchAll(/\{(\w+)\}/g)].map(([, name = '']) => name);
  const pieces = from.split(/\{\w+\}/).map((piece) => escapePattern(piece));
  return { pattern: new RegExp(`^${pieces.join('(.+?)')}$`), names, text };
}

const own = createTranslation(phrases);
