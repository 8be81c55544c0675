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
  午後: 'afternoon',
  朝: 'morning',
  午前中: 'morning',
  夕: 'evening',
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
    (/^(?:深?夜|晩)$/.test(part) && hour > 4 && hour < 12) ||
    (/昼/.test(part) && hour < 6);
  const whole = /^(?:深?夜|晩|午前)$/.test(part) && hour === 12 ? 0 : hour + (isLate ? 12 : 0);
  const minute = toNumber(minutes).toString().padStart(2, '0');
  return whole > 11 && whole < 24
    ? `at ${whole % 12 || 12}:${minute} PM`
    : `at ${whole % 24}:${minute}`;
}

const digits = '[\\d０-９]{1,2}';
const japanesePart = '午前|午後|早朝|朝|お?昼|夕方|深夜|夜|晩';
const japaneseHour = `(?:(${japanesePart})の?)?(${digits})`;
/** "The meeting at 9", "a meeting of 3 hours" and "mail that came after 6" say nothing of when to start. */
const japaneseClock = `${japaneseHour}(?:時(?!間)(?:(半)|(${digits})分)?|[:：]([\\d０-９]{2}))(?![半の\\d０-９]|以[降後前]|まで(?!に)|からの)`;
const beforeClock = `(?=の?(?:${japanesePart})?の?${digits}[時:：])`;

const kanjiDigits = '一二三四五六七八九';
const kanjiNumber = `[${kanjiDigits}十]{1,3}`;
/** An hour in signs of its own. "一時的" is none. */
const kanjiClock = new RegExp(
  `${kanjiNumber}(?=時(?:[半にのと、]|から|まで|${kanjiNumber}分))|(?<=時)${kanjiNumber}(?=分)`,
  'g',
);

function kanjiToDigits(said: string): string {
  const [tens = '', ones = ''] = said.includes('十') ? said.split('十') : ['〇', said];
  const ten = tens ? kanjiDigits.indexOf(tens) + 1 : 1;
  return `${ten * 10 + (ones ? kanjiDigits.indexOf(ones) + 1 : 0)}`;
}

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
      `(?!(?:une|1) )(?:${frenchNumber}) fois par (?:jour|semaine|mois|an)`,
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
      `[週月]に?(?![1１一][度回])${japaneseNumber}[度回]`,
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

const frenchMonthDays = '\\d+(?:er)?(?:(?:,| et) (?:le )?\\d+(?:er)?)*';
const onMonthDays = (_: string, said = '') => {
  const days = said.match(/[\d０-９]+/g) ?? [];
  return ` on the ${days.map((day) => `${toNumber(day)}th`).join(' and ')} of every month `;
};

const englishClock = 'at \\d{1,2}:\\d{2}(?: PM)?';
/** Whose clocks are meant by "heure de l’Est" and "日本時間", where their own names say nothing in English. */
const places: Readonly<Record<string, string>> = {
  Est: 'Eastern',
  Centre: 'Central',
  Rocheuses: 'Mountain',
  Pacifique: 'Pacific',
  Londres: 'London',
  Bruxelles: 'Brussels',
  Genève: 'Geneva',
  Japon: 'Japan',
  Pékin: 'Beijing',
  日本: 'Japan',
  東京: 'Tokyo',
  ロンドン: 'London',
  英国: 'British',
  イギリス: 'British',
  パリ: 'Paris',
  フランス: 'French',
  ベルリン: 'Berlin',
  ドイツ: 'German',
  ニューヨーク: 'New York',
  米国東部: 'Eastern',
  東部: 'Eastern',
  米国太平洋: 'Pacific',
  太平洋: 'Pacific',
  サンフランシスコ: 'San Francisco',
  トロント: 'Toronto',
  モントリオール: 'Montreal',
  シンガポール: 'Singapore',
  上海: 'Shanghai',
  中国: 'Chinese',
  韓国: 'Korean',
  インド: 'Indian',
  シドニー: 'Sydney',
};
const japanesePlaces = Object.keys(places)
  .filter((name) => !/^\p{Script=Latin}/u.test(name))
  .join('|');

/** A rule that counts minutes has neither days nor hours: what a wish says of them stays in the task. */
const intervals: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    [/(?<!\p{L})(?:chaque|toutes les) demi-heures?(?!\p{L})/iu, 'every 30 minutes'],
    [
      new RegExp(`(?<!\\p{L})toutes les (${frenchNumber}) (heure|minute)s(?!\\p{L})`, 'iu'),
      (_, count = '', unit) => `every ${toNumber(count)} ${unit === 'heure' ? 'hour' : 'minute'}s`,
    ],
    [/(?<!\p{L})(?:chaque|toutes les) heures?(?!\p{L})/iu, 'every hour'],
  ],
  ja: [
    [
      new RegExp(`(${digits})(時間|分)(?:ごと|おき|毎)に?、?`),
      (_, count = '', unit) => ` every ${toNumber(count)} ${unit === '分' ? 'minute' : 'hour'}s `,
    ],
    [/毎時間?に?、?/, ' every hour '],
  ],
};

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
    [
      /(?<!\p{L})à (?:la fin de chaque|chaque fin de) mois(?!\p{L})/giu,
      'at the end of every month',
    ],
    [
      new RegExp(
        `(?<!\\p{L})(?:le|tous les) (${frenchMonthDays}) (?:de chaque|du) mois(?!\\p{L})`,
        'giu',
      ),
      onMonthDays,
    ],
    [
      new RegExp(`(?<!\\p{L})(?:chaque|tous les) mois,? le (${frenchMonthDays})(?!\\p{L})`, 'giu'),
      onMonthDays,
    ],
    [
      /(?<!\p{L})(?:en semaine(?=,| à )|(?:chaque|tous les|les?) (?:jours? ouvrables?|jours? de semaine)(?!\p{L}))/giu,
      'every weekday',
    ],
    [
      new RegExp(
        `(?<!\\p{L})(?:(?:chaque|tous les) (?:jour|matin|après-midi|soir)s?,? )?du (${frenchDay}) au (${frenchDay})(?:(?= à )|,? (?:chaque|tous les) (?:jour|matin|après-midi|soir)s?(?!\\p{L}))`,
        'giu',
      ),
      (all, first = '', last = '') => {
        const [part = ''] = /matin|après-midi|soir/i.exec(all) ?? [];
        return `${rangeIn(frenchDays)(all, first, last)}${partsOfDay[part.toLowerCase()] ?? ''}`;
      },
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
    [/(?<!\p{L})(?:chaque|tous les) matins?(?!\p{L})/giu, 'every morning'],
    [/(?<!\p{L})(?:chaque|tous les) (?:après-midis?)(?!\p{L})/giu, 'every afternoon'],
    [/(?<!\p{L})(?:chaque|tous les) soirs?(?!\p{L})/giu, 'every evening'],
    [
      /(?<!\p{L})(?:(?:chaque|tous les|une fois par) jours?(?: de la semaine)?|quotidiennement)(?!\p{L})/giu,
      'every day',
    ],
    [/(?<!\p{L})(?:chaque|toutes les|une fois par) semaines?(?!\p{L})/giu, 'every week'],
    [/(?<!\p{L})(?:chaque|tous les|une fois par) mois(?!\p{L})/giu, 'every month'],
    [/(?<!\p{L})à midi et demie?(?!\p{L})/giu, 'at 12:30 PM'],
    [/(?<!\p{L})à midi(?!\p{L})/giu, 'at noon'],
    [/(?<!\p{L})à minuit(?!\p{L})/giu, 'at midnight'],
    [/(?<=\d ?h(?: ?\d\d)?|\d:\d\d) et (?:à )?(?=\d{1,2}(?: ?h|:\d))/giu, ' and à '],
    [
      new RegExp(
        `(?<!\\p{L})(?:à|vers|dès) (${frenchNumber})(?: ?(?:heures?|h)(?: ?(\\d{2})| (et demie|et quart|moins (?:le )?quart))?|:(\\d{2}))(?: (?:du |de l['’])(matin|après-midi|soir))?(?![\\p{L}\\d])`,
        'giu',
      ),
      (_, hour = '', minutes, quarters = '', others, part) => {
        const isBefore = /^moins/i.test(quarters);
        const more = { 'et demie': '30', 'et quart': '15' }[quarters.toLowerCase()];
        return tellClock(
          isBefore ? `${toNumber(hour) - 1}` : hour,
          isBefore ? '45' : (more ?? minutes ?? others ?? '0'),
          part,
        );
      },
    ],
    [
      new RegExp(
        `(?<=${englishClock}),? \\(?(?:à l['’])?heure (?:normale |avancée )?(?:de |d['’]|du )(?:l['’])?(\\p{Lu}[\\p{L}-]+(?: \\p{Lu}[\\p{L}-]+)?)\\)?`,
        'u',
      ),
      (_, place = '') => ` ${places[place] ?? place} time`,
    ],
    [
      /^(?!.*\bevery )(.*?(?:résumé|rapport|bilan|aperçu|compte rendu|récapitulatif)) (quotidien|hebdomadaire|mensuel)(?!\p{L})/isu,
      (_, before, often = '') =>
        `${before} every ${{ quotidien: 'day', hebdomadaire: 'week' }[often.toLowerCase()] ?? 'month'}`,
    ],
  ],
  ja: [
    // "Every Monday at 9 and Friday at 5" is one more start.
    [new RegExp(`(?<=[時分半\\d０-９]と)(?=${japaneseDay}曜日?${beforeClock})`, 'g'), '毎週'],
    [new RegExp(`${japaneseTwoWeeks}[のにで]?、?`, 'g'), ' every two weeks '],
    [/土日(?:祝日?)?(?:以外|を除[くい]た?)の?(?:毎日)?[のに]?、?/g, ' every weekday '],
    [/毎週末[のに]?、?/g, ' every weekend '],
    [/毎月の?(?:末|月末|最終日)[のに]?、?/g, ' at the end of every month '],
    [/毎月の?((?:[\d０-９]+日?[と、・])*[\d０-９]+)日[のに]?、?/g, onMonthDays],
    // "Monday to Friday each morning": the days say more.
    [
      new RegExp(`(?:${japaneseRange}|平日)の?、?毎(?:日|([朝晩夕]))の?、?`, 'g'),
      (all, first = '', last = '', part) => {
        const days = first ? rangeIn(japaneseDays)(all, first, last) : ' every weekday ';
        return `${days}${partsOfDay[part ?? ''] ?? ''} `;
      },
    ],
    [
      new RegExp(`毎週の?${workdays}[のに]?、?|${workdays}の?(?=${japaneseClock})`, 'g'),
      ' every weekday ',
    ],
    [new RegExp(`毎週の?${japaneseRange}[のに]?、?`, 'g'), rangeIn(japaneseDays)],
    [new RegExp(`${japaneseRange}の?(?=${japaneseClock})`, 'g'), rangeIn(japaneseDays)],
    // "Mon, Wed, Fri" by their first signs. "毎週日報を" is none of them.
    [
      new RegExp(
        `毎週[の、]?((?:${japaneseDay}[・、と]?)*${japaneseDay})(?:${beforeClock}|(?=[に、])|(?<=土日)(?=の))[のに]?、?`,
        'g',
      ),
      (all, said = '') => daysIn(japaneseDays)(all, said),
    ],
    [
      new RegExp(
        `毎週[の、]?((?:${japaneseDay}(?:曜日?)?[と、・や]?)*${japaneseDay})曜日?(?:の?(朝|午前中|午後|夕方|夜|晩)(?!の?${digits}[時:：]))?[のに]?、?`,
        'g',
      ),
      daysIn(japaneseDays),
    ],
    [/平日[のに]?、?/g, ' every weekday '],
    [/毎朝の?、?/g, ' every morning '],
    [/(?:毎晩|毎夕)の?、?/g, ' every evening '],
    [
      /(毎日|平日)の?(朝|午前中|午後|夕方|夜|晩)に、?/g,
      (_, days, part = '') => ` every ${days === '平日' ? 'weekday ' : ''}${partsOfDay[part]} `,
    ],
    [/毎日の?、?/g, ' every day '],
    [/(?:毎週の?|週に?[1１一][度回])、?/g, ' every week '],
    [/(?:毎月の?|月に?[1１一][度回])、?/g, ' every month '],
    [/(?:正午|お?昼(?=に))に?、?/g, ' at noon '],
    [
      new RegExp(`((?<=[時分半\\d０-９])と)?${japaneseClock}(?:までに|から|に)?、?`, 'g'),
      (_, and, part, hour = '', half, minutes, others) => {
        const clock = tellClock(hour, half ? '30' : (minutes ?? others ?? '0'), part);
        return and ? ` and ${clock}, ` : ` ${clock} `;
      },
    ],
    [
      new RegExp(`(${japanesePlaces})時間[のでに]? ?(${englishClock})`),
      (_, place = '', clock) => `${clock} ${places[place]} time`,
    ],
    [
      new RegExp(`(?<=${englishClock}) ?[（(](${japanesePlaces})時間[)）]に?、?`),
      (_, place = '') => ` ${places[place]} time `,
    ],
    [
      /^(?!.*\bevery )(.*?)([日週月])次の?(?=レポート|報告|要約|まとめ)/su,
      (_, before, unit = '') => `${before} every ${{ 日: 'day', 週: 'week' }[unit] ?? 'month'} `,
    ],
  ],
};

/**
 * Says in English when an agent is to run, as far as a wish in another language tells it. One that tells of no
 * repetition stays as it is: its hours belong to the task.
 */
export function timesInEnglish(wish: string, language: OtherLanguage | undefined): string {
  if (!language) return wish;
  const interval = intervals[language].find(([pattern]) => pattern.test(wish));
  if (interval) return replaceWords(wish, interval).replace(/ {2,}/g, ' ');
  const kept: string[] = [];
  const inOwnDigits = language === 'ja' ? wish.replace(kanjiClock, kanjiToDigits) : wish;
  const regular = inOwnDigits.replace(irregular[language], (found) => {
    kept.push(found);
    return ` every ${irregularStart}${irregularEnd}`;
  });
  const said = words[language]
    .reduce(replaceWords, regular)
    .replaceAll(irregularStart, () => `${irregularStart}${kept.shift()}`);
  return /\bevery /.test(said) ? said.replace(/ {2,}/g, ' ') : wish;
}

function replaceWords(text: string, [pattern, english]: Words[number]): string {
  return typeof english === 'string'
    ? text.replace(pattern, english)
    : text.replace(pattern, (...found) => english(...found));
}
