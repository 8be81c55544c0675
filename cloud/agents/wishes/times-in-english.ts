import type { OtherLanguage } from '../../assistant/languages/language.ts';

type Words = readonly (readonly [
  pattern: RegExp,
  english: string | ((...found: string[]) => string),
])[];

const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const frenchDays = ['dimanche', 'lundi', 'mardi', 'mercredi', 'jeudi', 'vendredi', 'samedi'];
const dayIn = (names: readonly string[]) => (_: string, name: string, part?: string) =>
  ` every ${weekdays[names.indexOf(name.toLowerCase())]} ${partsOfDay[part?.toLowerCase() ?? ''] ?? ''} `;
const partsOfDay: Readonly<Record<string, string>> = {
  matin: 'morning',
  'après-midi': 'afternoon',
  soir: 'evening',
  朝: 'morning',
  午前中: 'morning',
  夕方: 'evening',
  夜: 'evening',
  晩: 'evening',
};

/** No word of it needs to stand alone: the times are taken out of a wish, and the rest stays as it is. */
const words: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    [/\ble (\d+)(?:er)? (?:de chaque|du) mois(?!\p{L})/giu, 'on the $1th of every month'],
    [
      /(?<!\p{L})(?:chaque|tous les|les?) (jours? ouvrables?|jours? de semaine)(?!\p{L})/giu,
      'every weekday',
    ],
    [
      new RegExp(
        `(?<!\\p{L})(?:chaque|tous les|les?) (${frenchDays.join('|')})s?(?: (matin|après-midi|soir)s?)?(?!\\p{L})`,
        'giu',
      ),
      dayIn(frenchDays),
    ],
    [/(?<!\p{L})(?:chaque|tous les) matins?(?!\p{L})/giu, 'every morning'],
    [/(?<!\p{L})(?:chaque|tous les) (?:après-midis?)(?!\p{L})/giu, 'every afternoon'],
    [/(?<!\p{L})(?:chaque|tous les) soirs?(?!\p{L})/giu, 'every evening'],
    [/(?<!\p{L})(?:chaque|tous les) jours?(?!\p{L})/giu, 'every day'],
    [/(?<!\p{L})(?:chaque|toutes les) semaines?(?!\p{L})/giu, 'every week'],
    [/(?<!\p{L})(?:chaque|tous les) mois(?!\p{L})/giu, 'every month'],
    [/(?<!\p{L})(?:chaque|toutes les) heures?(?!\p{L})/giu, 'every hour'],
    [/(?<!\p{L})à midi(?!\p{L})/giu, 'at noon'],
    [
      /(?<!\p{L})à (\d{1,2}) ?(?:h|heures?)(?: ?(\d{2}))?(?!\p{L})/giu,
      (_, hour, minute) => `at ${hour}:${minute ?? '00'}`,
    ],
  ],
  ja: [
    [/毎月(\d+)日/g, ' on the $1th of every month '],
    [
      /毎週の?([日月火水木金土])曜日?(?:の?(朝|午前中|夕方|夜|晩))?[のに]?、?/g,
      dayIn([...'日月火水木金土']),
    ],
    [/平日[のに]?、?/g, ' every weekday '],
    [/毎朝、?/g, ' every morning '],
    [/(?:毎晩|毎夕)、?/g, ' every evening '],
    [/毎日、?/g, ' every day '],
    [/毎週、?/g, ' every week '],
    [/毎月、?/g, ' every month '],
    [/毎時間?/g, ' every hour '],
    [
      /(午前|午後)?(\d{1,2})時(?:(半)|(\d{1,2})分)?に?、?/g,
      (_, part, hour, half, minute) => {
        const isLate = part === '午後' && Number(hour) < 12;
        const minutes = half ? '30' : (minute ?? '0').padStart(2, '0');
        return ` at ${Number(hour) + (isLate ? 12 : 0)}:${minutes} `;
      },
    ],
  ],
};

/** Says in English when an agent is to run, as far as a wish in another language tells it. */
export function timesInEnglish(wish: string, language: OtherLanguage | undefined): string {
  if (!language) return wish;
  return words[language].reduce(
    (text, [pattern, english]) =>
      typeof english === 'string'
        ? text.replace(pattern, english)
        : text.replace(pattern, (...found) => english(...found)),
    wish,
  );
}
