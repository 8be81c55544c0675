import type { OtherLanguage } from '../../assistant/languages/language.ts';

type Words = readonly (readonly [
  pattern: RegExp,
  english: string | ((...found: string[]) => string),
])[];

const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const frenchDays = ['dimanche', 'lundi', 'mardi', 'mercredi', 'jeudi', 'vendredi', 'samedi'];
const frenchDay = `(?:${frenchDays.join('|')})s?`;
const japaneseDays = [...'日月火水木金土'];
const japaneseDay = `[${japaneseDays.join('')}]`;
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

const daysIn = (names: readonly string[]) => (_: string, said: string, part?: string) => {
  const named =
    said
      .toLowerCase()
      .replaceAll('曜日', '')
      .match(new RegExp(names.join('|'), 'g')) ?? [];
  const days = named.map((name) => weekdays[names.indexOf(name)]).join(' and ');
  return ` every ${days} ${partsOfDay[part?.toLowerCase() ?? ''] ?? ''} `;
};

const rangeIn =
  (names: readonly string[]) =>
  (_: string, ...ends: string[]) => {
    const [first, last] = ends.map(
      (day = '') =>
        weekdays[names.findIndex((name) => day.toString().toLowerCase().startsWith(name))],
    );
    return ` every ${first} to ${last} `;
  };

const frenchNumbers = 'une deux trois quatre cinq six sept huit neuf dix onze'.split(' ');
const frenchNumber = `\\d{1,2}|${frenchNumbers.join('|')}`;
/** Also a wide one, as Japanese keyboards write it. */
const toNumber = (said: string) =>
  frenchNumbers.indexOf(said.toLowerCase()) + 1 || Number(said.normalize('NFKC'));

/** Hours of the afternoon say so: a part of the day that stands elsewhere changes only those of the morning. */
function tellClock(said: string, minutes: string, part = ''): string {
  const hour = toNumber(said);
  const isLate =
    (/^(?:après-midi|soir|午後|夕方)$/i.test(part) && hour < 12) ||
    (/^[夜晩]$/.test(part) && hour > 4 && hour < 12) ||
    (/昼/.test(part) && hour < 6);
  const whole = /^(?:[夜晩]|午前)$/.test(part) && hour === 12 ? 0 : hour + (isLate ? 12 : 0);
  const minute = toNumber(minutes).toString().padStart(2, '0');
  return whole > 11 && whole < 24
    ? `at ${whole % 12 || 12}:${minute} PM`
    : `at ${whole % 24}:${minute}`;
}

const digits = '[\\d０-９]{1,2}';
const japaneseHour = `(?:(午前|午後|朝|お?昼|夕方|夜|晩)の?)?(${digits})`;
/** "The meeting at 9" and "a meeting of 3 hours" say nothing of when to start. */
const japaneseClock = `${japaneseHour}(?:時(?!間)(?:(半)|(${digits})分)?|[:：]([\\d０-９]{2}))(?![半の\\d０-９])`;

const frenchTwoWeeks =
  '(?:une semaine sur deux|toutes les (?:deux|2) semaines|tous les (?:quinze|15) jours)(?!\\p{L})';
const japaneseTwoWeeks = '(?:隔週|[2２二]週間?(?:ごと|おき|毎|に[1１一][度回]))';
const japaneseNumber = '[\\d０-９一二三四五六七八九十]+';

/** What no rule can say, such as "un lundi sur deux". */
const irregular: Readonly<Record<OtherLanguage, RegExp>> = {
  fr: new RegExp(
    `(?<!\\p{L})(?:${[
      `${frenchTwoWeeks},? (?:les?|chaque) ${frenchDay}`,
      `(?:les?|chaque) ${frenchDay},? ${frenchTwoWeeks}`,
      `(?:une?|les?) (?:${frenchDay}|mois|jour) sur deux`,
      `(?:les?|chaque|tous les|à la) (?:(?:premi|derni|avant-derni)(?:er|ère)|(?:deux|trois|quatr)ième)s? (?:jours? ouvr(?:able|é)s?|${frenchDay}|semaine) (?:du|de chaque|de tous les) mois`,
      'le dernier jour (?:du|de chaque) mois',
      // "Les chiffres de chaque trimestre" are no time.
      `(?<!(?:de|pour|dans) )(?:chaque (?:trimestre|année)|tous les (?:trimestres|ans)|tous les (?!(?:15|quinze) )(?:${frenchNumber}) (?:jours|mois|ans)|toutes les (?!(?:2|deux) )(?:${frenchNumber}) semaines)`,
    ].join('|')})(?!\\p{L})`,
    'giu',
  ),
  ja: new RegExp(
    `(?:${[
      `${japaneseTwoWeeks}の?${japaneseDay}曜日?`,
      `毎月の?(?:第?${japaneseNumber}|最終|最後の?|最初の?)の?(?:${japaneseDay}曜日?|営業日|平日)`,
      '毎?四半期(?:ごと|毎)?(?=に)|毎年|隔月|隔日',
      `[週月]に?${japaneseNumber}[度回]`,
      `(?!${japaneseTwoWeeks})${japaneseNumber}(?:週間|日|か月|ヶ月|カ月)(?:ごと|おき|毎)`,
    ].join('|')})`,
    'g',
  ),
};

/** Around such words in the English text: users are told them as they have said them. */
const [irregularStart, irregularEnd] = ['\u{e003}', '\u{e004}'];
export const irregularPattern = new RegExp(
  `every ${irregularStart}(.*?)${irregularEnd}[のにで]?、?`,
);

const japaneseRange = `(${japaneseDay})曜日?(?:から|[〜～])(${japaneseDay})曜日?(?:まで)?`;
const workdays = '月曜日?(?:から|[〜～])金曜日?(?:まで)?';

/** No word of it needs to stand alone: the times are taken out of a wish, and the rest stays as it is. */
const words: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    [new RegExp(`(?<!\\p{L})${frenchTwoWeeks}`, 'giu'), 'every two weeks'],
    [
      new RegExp(
        `,? sauf (?:les? )?(week-ends?|fins? de semaine|${frenchDay}(?:(?:,| et) (?:les? )?${frenchDay})*)(?!\\p{L})`,
        'giu',
      ),
      (_, days = '') =>
        ` except${/^(?:week|fin)/i.test(days) ? ' weekends' : daysIn(frenchDays)('', days).replace('every ', '')}`,
    ],
    [/(?<!\p{L})(?:chaque|tous les) week-ends?(?!\p{L})/giu, 'every weekend'],
    [/(?<!\p{L})à la fin de chaque mois(?!\p{L})/giu, 'at the end of every month'],
    [/\ble (\d+)(?:er)? (?:de chaque|du) mois(?!\p{L})/giu, 'on the $1th of every month'],
    [
      /(?<!\p{L})(?:(?:chaque|tous les|les?) (?:jours? ouvrables?|jours? de semaine)(?!\p{L})|du lundi au vendredi(?= à ))/giu,
      'every weekday',
    ],
    [
      new RegExp(`(?<!\\p{L})du (${frenchDay}) au (${frenchDay})(?= à )`, 'giu'),
      rangeIn(frenchDays),
    ],
    // The day says more than the week.
    [
      new RegExp(
        `(?<!\\p{L})(?:chaque|toutes les) semaines?,? (?=les? ${frenchDay}(?!\\p{L}))`,
        'giu',
      ),
      '',
    ],
    [
      new RegExp(
        `(?<!\\p{L})(?:chaque|tous les|les?) (${frenchDay}(?:(?:,| et|, et) (?:chaque |tous les |les? )?${frenchDay})*)(?: (matin|après-midi|soir)s?)?(?!\\p{L})`,
        'giu',
      ),
      daysIn(frenchDays),
    ],
    [
      new RegExp(`(?<!\\p{L})toutes les (${frenchNumber}) (heure|minute)s(?!\\p{L})`, 'giu'),
      (_, count = '', unit) => `every ${toNumber(count)} ${unit === 'heure' ? 'hour' : 'minute'}s`,
    ],
    [/(?<!\p{L})(?:chaque|tous les) matins?(?!\p{L})/giu, 'every morning'],
    [/(?<!\p{L})(?:chaque|tous les) (?:après-midis?)(?!\p{L})/giu, 'every afternoon'],
    [/(?<!\p{L})(?:chaque|tous les) soirs?(?!\p{L})/giu, 'every evening'],
    [/(?<!\p{L})(?:chaque|tous les|une fois par) jours?(?!\p{L})/giu, 'every day'],
    [/(?<!\p{L})(?:chaque|toutes les|une fois par) semaines?(?!\p{L})/giu, 'every week'],
    [/(?<!\p{L})(?:chaque|tous les|une fois par) mois(?!\p{L})/giu, 'every month'],
    [/(?<!\p{L})(?:chaque|toutes les) heures?(?!\p{L})/giu, 'every hour'],
    [/(?<!\p{L})à midi(?!\p{L})/giu, 'at noon'],
    [/(?<!\p{L})à minuit(?!\p{L})/giu, 'at midnight'],
    [/(?<=\d ?h(?: ?\d\d)?|\d:\d\d) et (?:à )?(?=\d{1,2}(?: ?h|:\d))/giu, ' and à '],
    [
      new RegExp(
        `(?<!\\p{L})(?:à|vers) (${frenchNumber})(?: ?(?:heures?|h)(?: ?(\\d{2})| et (demie))?|:(\\d{2}))(?: (?:du |de l['’])(matin|après-midi|soir))?(?![\\p{L}\\d])`,
        'giu',
      ),
      (_, hour = '', minutes, half, others, part) =>
        tellClock(hour, half ? '30' : (minutes ?? others ?? '0'), part),
    ],
  ],
  ja: [
    [new RegExp(`${japaneseTwoWeeks}[のにで]?、?`, 'g'), ' every two weeks '],
    [/土日(?:祝日?)?(?:以外|を除[くい]た?)の?(?:毎日)?[のに]?、?/g, ' every weekday '],
    [/毎週末[のに]?、?/g, ' every weekend '],
    [/毎月の?(?:末|月末|最終日)[のに]?、?/g, ' at the end of every month '],
    [
      /毎月の?([\d０-９]+)日[のに]?、?/g,
      (_, day = '') => ` on the ${toNumber(day)}th of every month `,
    ],
    [
      new RegExp(`毎週の?${workdays}[のに]?、?|${workdays}の?(?=${japaneseClock})`, 'g'),
      ' every weekday ',
    ],
    [new RegExp(`毎週の?${japaneseRange}[のに]?、?`, 'g'), rangeIn(japaneseDays)],
    [new RegExp(`${japaneseRange}の?(?=${japaneseClock})`, 'g'), rangeIn(japaneseDays)],
    [
      new RegExp(
        `毎週[の、]?((?:${japaneseDay}(?:曜日?)?[と、・や]?)*${japaneseDay})曜日?(?:の?(朝|午前中|夕方|夜|晩))?[のに]?、?`,
        'g',
      ),
      daysIn(japaneseDays),
    ],
    [
      new RegExp(`(${digits})(時間|分)(?:ごと|おき|毎)に?、?`, 'g'),
      (_, count = '', unit) => ` every ${toNumber(count)} ${unit === '分' ? 'minute' : 'hour'}s `,
    ],
    [/平日[のに]?、?/g, ' every weekday '],
    [/毎朝の?、?/g, ' every morning '],
    [/(?:毎晩|毎夕)の?、?/g, ' every evening '],
    [/毎日の?、?/g, ' every day '],
    [/毎週の?、?/g, ' every week '],
    [/毎月の?、?/g, ' every month '],
    [/毎時間?/g, ' every hour '],
    [/正午に?、?/g, ' at noon '],
    [
      new RegExp(`((?<=[時分半\\d０-９])と)?${japaneseClock}に?、?`, 'g'),
      (_, and, part, hour = '', half, minutes, others) => {
        const clock = tellClock(hour, half ? '30' : (minutes ?? others ?? '0'), part);
        return and ? ` and ${clock}, ` : ` ${clock} `;
      },
    ],
  ],
};

/**
 * Says in English when an agent is to run, as far as a wish in another language tells it. One that tells of no
 * repetition stays as it is: its hours belong to the task.
 */
export function timesInEnglish(wish: string, language: OtherLanguage | undefined): string {
  if (!language) return wish;
  const kept: string[] = [];
  const regular = wish.replace(irregular[language], (found) => {
    kept.push(found);
    return ` every ${irregularStart}${irregularEnd}`;
  });
  const said = words[language]
    .reduce(
      (text, [pattern, english]) =>
        typeof english === 'string'
          ? text.replace(pattern, english)
          : text.replace(pattern, (...found) => english(...found)),
      regular,
    )
    .replaceAll(irregularStart, () => `${irregularStart}${kept.shift()}`);
  return /\bevery /.test(said) ? said.replace(/ {2,}/g, ' ') : wish;
}
