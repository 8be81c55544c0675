/*
 * Turns the times in a French or Japanese wish into English phrases such as "every Monday at
 * 09:00" and leaves the rest of the wish in its own language. timesInEnglish first brings variants
 * into one usual form, then looks for an interval, and only without one hides times that mean
 * something else, sets aside repetitions that no rule can say, and applies the table of words.
 * Each table is an ordered list in which a rule reads what the rules before it have left.
 * Replacements are recorded on the way, so that restore can undo them from the last to the first.
 */
import type { OtherLanguage } from '../../assistant/languages/language.ts';

/**
 * The order of rules matters, since each works on the result of the one before. A function gets
 * what String.replace hands over: the match, its groups, then the offset and the whole text.
 */
type Words = readonly (readonly [
  pattern: RegExp,
  english: string | ((...found: string[]) => string),
])[];

/**
 * The three lists of days must run in the same order from Sunday on, because a day is translated
 * by its place: "jeudi" and "木" are both at 4, as is "Thursday".
 */
const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const frenchDays = ['dimanche', 'lundi', 'mardi', 'mercredi', 'jeudi', 'vendredi', 'samedi'];
const frenchDay = `(?:${frenchDays.join('|')})s?`;
const japaneseDays = [...'日月火水木金土'];
const japaneseDay = `[${japaneseDays.join('')}]`;
const partsOfDay: Readonly<Record<string, string>> = {
  matin: 'morning',
  matinée: 'morning',
  'après-midi': 'afternoon',
  soir: 'evening',
  soirée: 'evening',
  午後: 'afternoon',
  朝: 'morning',
  午前中: 'morning',
  夕: 'evening',
  夕方: 'evening',
  夜: 'evening',
  晩: 'evening',
};

/**
 * Serves as a replacer as it is only where the pattern has two groups, the days and a part of the
 * day. With one group the offset would arrive as the part, and a number has no toLowerCase; such
 * rules pass on the first two arguments themselves.
 */
const daysIn = (names: readonly string[]) => (all: string, said: string, part?: string) => {
  // "曜日" has to go first: its "日" is also the sign for Sunday, so "月曜日" would otherwise give
  // Monday and Sunday.
  const named =
    said
      .toLowerCase()
      .replaceAll('曜日', '')
      .match(new RegExp(names.join('|'), 'g')) ?? [];
  const days = named.map((name) => weekdays[names.indexOf(name)]);
  // "Le lundi" may tell of something else where the wish says "chaque vendredi", as "on Mondays" does.
  const told = /^les? /i.test(all) ? `on ${days.join('s and ')}s` : `every ${days.join(' and ')}`;
  // "les lundis et jeudis" becomes "on Mondays and Thursdays", "chaque lundi matin" becomes "every
  // Monday morning". The blanks around it keep it apart from Japanese text, and doubled ones are
  // merged at the end.
  return ` ${told} ${partsOfDay[part?.toLowerCase() ?? ''] ?? ''} `;
};

const rangeIn =
  (names: readonly string[]) =>
  (all: string, ...ends: string[]) => {
    // As a replacer this also gets the offset and the whole text among the ends. Hence toString,
    // as the offset is a number; only the first two results are used. Names are compared by their
    // beginning, so that "lundis" is found too.
    const [first, last] = ends.map(
      (day = '') =>
        weekdays[names.findIndex((name) => day.toString().toLowerCase().startsWith(name))],
    );
    return /^du /i.test(all) ? ` on ${first}s to ${last}s ` : ` every ${first} to ${last} `;
  };

/**
 * The place in this list plus one is the number, which toNumber relies on: "une" is at 0 and gives
 * 1.
 */
const frenchNumbers = 'une deux trois quatre cinq six sept huit neuf dix onze'.split(' ');
/**
 * These are bare alternatives, so a pattern has to put them in a group of its own.
 */
const frenchNumber = `\\d{1,2}|${frenchNumbers.join('|')}`;
/** Also a wide one, as Japanese keyboards write it. */
const toNumber = (said: string) =>
  frenchNumbers.indexOf(said.toLowerCase()) + 1 || Number(said.normalize('NFKC'));

/** Hours of the afternoon say so: a part of the day that stands elsewhere changes only those of the morning. */
function tellClock(said: string, minutes: string, part = ''): string {
  const hour = toNumber(said);
  // "午後3時" gives 15 and "夜8時" gives 20, but "深夜2時" stays 2, as hours up to 4 at night belong to
  // the early morning. With "昼" only hours below 6 move: 1 becomes 13, while 11 stays.
  const isLate =
    (/^(?:après-midi|soir|p\.?m\.?|午後|夕方)$/i.test(part) && hour < 12) ||
    (/^(?:深?夜|真?夜中|晩)$/.test(part) && hour > 4 && hour < 12) ||
    (/昼/.test(part) && hour < 6);
  // Twelve at night or with "午前" is the start of the day, so it becomes 0. Twelve with "午後" stays
  // 12.
  const whole =
    /^(?:深?夜|真?夜中|晩|午前)$/.test(part) && hour === 12 ? 0 : hour + (isLate ? 12 : 0);
  const minute = toNumber(minutes).toString().padStart(2, '0');
  // Hours from 12 to 23 are told with PM and without a leading zero, the others with two digits:
  // 15 gives "at 3:00 PM", 9 gives "at 09:00". An hour of 24 or more starts over, so 24 gives "at
  // 00:00". englishClock has to match both forms.
  return whole > 11 && whole < 24
    ? `at ${whole % 12 || 12}:${minute} PM`
    : `at ${`${whole % 24}`.padStart(2, '0')}:${minute}`;
}

/**
 * Wide digits are listed because \d matches only ASCII ones. toNumber makes them plain before it
 * counts.
 */
const digits = '[\\d０-９]{1,2}';
const japanesePart = '午前|午後|早朝|朝|お?昼|夕方|深夜|真?夜中|夜|晩';
/**
 * Its two groups, part and hour, come first in japaneseClock, followed by the half, the minutes
 * before "分" and those after a colon. The replacer of the clock rule takes them in this order, so
 * a group added here shifts its arguments.
 */
const japaneseHour = `(?:(${japanesePart})の?)?(${digits})`;
/** "The meeting at 9", "a meeting of 3 hours" and "mail that came after 6" say nothing of when to start. */
const japaneseClock = `${japaneseHour}(?:時(?!間)(?:(半)|(${digits})分)?|[:：]([\\d０-９]{2}))(?![半の\\d０-９]|以[降後前]|まで(?!に)|からの)`;
/**
 * Only looks ahead and captures nothing: the clock behind the days is left for the clock rule, and
 * the groups of the surrounding pattern keep their numbers.
 */
const beforeClock = `(?=の?(?:${japanesePart})?の?${digits}[時:：])`;

const kanjiDigits = '一二三四五六七八九';
/**
 * Three signs reach up to 99, as in "二十三".
 */
const kanjiNumber = `[${kanjiDigits}十]{1,3}`;
/** An hour, a day of a month or an interval in signs of its own. "一時的" is none. */
const kanjiTime = new RegExp(
  [
    `${kanjiNumber}(?=時(?:[半にのと、]|から|まで|${kanjiNumber}分))`,
    `(?<=時)${kanjiNumber}(?=分)`,
    `${kanjiNumber}(?=(?:時間|分)(?:ごと|おき|毎))`,
    `(?<=毎月の?(?:[\\d０-９${kanjiDigits}十]+日?[と、・])*)${kanjiNumber}(?=日)`,
  ].join('|'),
  'g',
);

function kanjiToDigits(said: string): string {
  // "二十三" splits into "二" and "三" and gives 23. "十五" has nothing before its ten, which counts as
  // one ten and gives 15. "九" has no ten at all: "〇" isn't among the digits, so its index of -1
  // plus one makes 0 tens.
  const [tens = '', ones = ''] = said.includes('十') ? said.split('十') : ['〇', said];
  const ten = tens ? kanjiDigits.indexOf(tens) + 1 : 1;
  return `${ten * 10 + (ones ? kanjiDigits.indexOf(ones) + 1 : 0)}`;
}

/**
 * Alone this becomes "every two weeks", but next to a weekday it is irregular. The irregular
 * patterns run first and leave out a bare fortnight, such as "tous les 15 jours", so that the
 * table of words still gets it.
 */
const frenchTwoWeeks =
  '(?:une semaine sur deux|toutes les (?:deux|2) semaines|tous les (?:quinze|15) jours)(?!\\p{L})';
/**
 * The kanji for one and two are accepted here because kanjiTime turns only hours, minutes and days
 * of a month into digits: "二週間ごと" arrives unchanged.
 */
const japaneseTwoWeeks = '(?:隔週|[2２二]週間?(?:ごと|おき|毎|に[1１一][度回]))';
const japaneseNumber = '[\\d０-９一二三四五六七八九十]+';

/**
 * Weekdays or working days counted within a month, as in "le premier lundi du mois", stay in the
 * words of the user. "Le premier jour du mois" is not among them, as the table of words can say
 * it.
 */
const frenchOrdinal =
  '(?:(?:premi|derni|avant-derni)(?:er|ère)|(?:deux|trois|quatr)ième|seconde?)s?';

/** What no rule can say, such as "un lundi sur deux". */
const irregular: Readonly<Record<OtherLanguage, RegExp>> = {
  fr: new RegExp(
    `(?<!\\p{L})(?:${[
      `${frenchTwoWeeks},? (?:les?|chaque) ${frenchDay}`,
      `(?:les?|chaque) ${frenchDay},? ${frenchTwoWeeks}`,
      `(?:une?|les?) (?:${frenchDay}|mois|jour) sur deux`,
      `tous les (?:deux|2) ${frenchDay}`,
      `(?:les?|chaque|tous les|à la) ${frenchOrdinal} (?:jours? ouvr(?:able|é)s?|${frenchDay}|semaine) (?:du|de chaque|de tous les) mois`,
      `(?:chaque|tous les) mois,? (?:les?|au) ${frenchOrdinal} (?:jours? ouvr(?:able|é)s?|${frenchDay})`,
      `(?:chaque|tous les) ${frenchOrdinal} (?:jours? ouvr(?:able|é)s?|${frenchDay})`,
      'le dernier jour (?:du|de chaque) mois',
      `(?!(?:une|1) )(?:${frenchNumber}) fois par (?:jour|semaine|mois|an)`,
      // "Les chiffres de chaque trimestre" are no time.
      `(?<!(?:de|pour|dans) )(?:chaque (?:trimestre|année)|tous les (?:trimestres|ans)|tous les (?!(?:15|quinze) )(?:${frenchNumber}) (?:jours|mois|ans)|toutes les (?!(?:2|deux) )(?:${frenchNumber}) semaines)`,
    ].join('|')})(?!\\p{L})`,
    'giu',
  ),
  ja: new RegExp(
    `(?:${[
      `${japaneseTwoWeeks}[のにで]?、?(?:毎週の?)?${japaneseDay}曜日?`,
      `${japaneseDay}曜日?(?:の?(?:${japanesePart})?の?${digits}時半?)?[にの]?、?${japaneseTwoWeeks}`,
      `毎月の?${digits}日の(?:前日|翌日|${digits}日[前後])`,
      `毎月の?(?:第?${japaneseNumber}|最終|最後の?|最初の?)の?(?:${japaneseDay}曜日?|営業日|平日)`,
      '毎?四半期(?:ごと|毎)?(?=に)|毎年|隔月|隔日',
      `[週月]に?(?![1１一][度回])${japaneseNumber}[度回]`,
      `[1１一]日に?(?![1１一][度回])${japaneseNumber}[度回]`,
      `(?!${japaneseTwoWeeks}|[1１一]日)${japaneseNumber}(?:週間|日|か月|ヶ月|カ月)に[1１一][度回]`,
      `(?!${japaneseTwoWeeks})${japaneseNumber}(?:週間|日|か月|ヶ月|カ月)(?:ごと|おき|毎)`,
    ].join('|')})`,
    'g',
  ),
};

/** Around such words in the English text: users are told them as they have said them. */
const [irregularStart, irregularEnd] = ['\u{e003}', '\u{e004}'];
/**
 * Finds such a repetition with the user's own words as its group. Behind the end mark it also
 * takes a Japanese particle and a comma, which would otherwise be left hanging in the text.
 */
export const irregularPattern = new RegExp(
  `every ${irregularStart}(.*?)${irregularEnd}[のにで]?、?`,
);

/** "今日から" begins with no Sunday. */
const japaneseRange = `(?<![今明昨本平祝\\d０-９])(${japaneseDay})(?:曜日?)?(?:から|[〜～])(${japaneseDay})(?:曜日?)?(?:まで)?`;
/**
 * Monday to Friday has a pattern of its own so that it can become "every weekday". Its rule stands
 * before those that read "毎週" with a range or a range before a clock, which would match it as
 * well.
 */
const workdays = '月曜日?(?:から|[〜～])金曜日?(?:まで)?';

/**
 * One day or several, as in "1er, 10 et 20". The group that a rule puts around it is what
 * onMonthDays reads.
 */
const frenchMonthDays = '(?:premier|\\d+(?:er)?)(?:(?:,| et) (?:le )?\\d+(?:er)?)*';
/**
 * "10 et 25" becomes "on the 10th and 25th of every month". The word "every" in it is also what
 * makes timesInEnglish see a repetition.
 */
const onMonthDays = (_: string, said = '') => {
  const days = said.replace(/premier/i, '1').match(/[\d０-９]+/g) ?? [];
  return ` on the ${days.map((day) => `${toNumber(day)}th`).join(' and ')} of every month `;
};

/**
 * Passes a fixed day, as the patterns that use it have no group with a number in it.
 */
const onFirst = () => onMonthDays('', '1');

/** "月曜日以外の会議" says which meetings are meant, "月曜日以外の9時" when to start. */
const japaneseExcept = `(?:(?:以外[はに]?(?![のを])|[をは]除(?:いて|き))[)）]?|(?:以外の|[をは]除(?:く|いた))[)）]?の?(?=毎日|平日|毎[朝晩夕]|(?:${japanesePart})?の?${digits}[時:：]))`;

/**
 * Matches what tellClock writes. The rules for places look for it next to a place, so they have to
 * come after the clock rules.
 */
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
/**
 * Only the Japanese names go into a pattern. The French rule takes any capitalised name behind
 * "heure de" and keeps it as it stands if the table doesn't have it.
 */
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

const frenchHour = `(?:(?:${frenchNumber}) ?(?:h|heures?)(?: ?\\d{2})?|\\d{1,2}:\\d{2}|midi|minuit)`;
/**
 * The end of frenchDay, its optional "s", is cut off because the group as a whole already allows
 * one. The cut counts on frenchDay ending in exactly these two characters.
 */
const frenchRepeated = `(?:jour|matin|après-midi|soir|semaine|mois|week-end|${frenchDay.slice(0, -2)})s?`;

/** Beyond eleven. Longer ones go first: "vingt-cinq" begins with "vingt". */
const amounts: Readonly<Record<string, number>> = {
  'cinquante-cinq': 55,
  cinquante: 50,
  'quarante-cinq': 45,
  quarante: 40,
  'trente-cinq': 35,
  trente: 30,
  'vingt-cinq': 25,
  'vingt-trois': 23,
  'vingt-deux': 22,
  'vingt et une': 21,
  vingt: 20,
  'dix-neuf': 19,
  'dix-huit': 18,
  'dix-sept': 17,
  seize: 16,
  quinze: 15,
  quatorze: 14,
  treize: 13,
  douze: 12,
};
/**
 * The compounds have to stand before the small numbers: with "dix" ahead of "dix-neuf", the
 * shorter word would be tried first.
 */
const frenchAmounts = [...Object.keys(amounts), ...frenchNumbers.toReversed()];
/**
 * Knows the words from twelve on by the table and leaves those up to eleven, and digits, to
 * toNumber.
 */
const amountOf = (said: string) => amounts[said.toLowerCase()] ?? toNumber(said);

/** Times that tell of something else than when to start: "depuis le 1er du mois", "la réunion qui commence à 10 h". */
const described: Readonly<Record<OtherLanguage, RegExp>> = {
  fr: new RegExp(
    `(?<!\\p{L})(?:${[
      `(?:depuis|après|jusqu['’](?:à|au)|d['’]ici(?: à| au)?)(?: les?)? (?:${frenchDay}|${frenchMonthDays} (?:du|de chaque) mois|${frenchHour})`,
      `(?:de ${frenchHour} à|entre ${frenchHour} et) ${frenchHour}`,
      `(?:qui \\p{L}+|prévue?s?|reçue?s?) à ${frenchHour}`,
    ].join('|')})(?!\\p{L})`,
    'giu',
  ),
  ja: /[\d０-９]+日(?:まで(?!に)|以[降後前])/g,
};
/**
 * A sign of the private use area, which no rule for days or hours matches. While it stands in for
 * "qui commence à 10 h", that hour can't be taken for the start.
 */
const describedMark = '\u{e005}';

/** The same in the words that are read below. */
const normal: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    // "À tous les lundis" and "aux deux semaines", as Canadians say.
    [
      new RegExp(`(?<!\\p{L})à (?=(?:chaque|tou(?:s|tes) les) ${frenchRepeated}(?!\\p{L}))`, 'giu'),
      '',
    ],
    [
      new RegExp(`(?<!\\p{L})aux (?=(?:${frenchNumber}) (heure|minute|semaine|jour|mois))`, 'giu'),
      (_, unit = '') => (/^(?:jour|mois)/i.test(unit) ? 'tous les ' : 'toutes les '),
    ],
    [/(?<!\p{L})(?:autour|aux (?:alentours|environs)) de(?= \d)/giu, 'vers'],
    // Hours and minutes in words: "à quinze heures trente", "à 9 h moins dix".
    [
      new RegExp(`(?<=(?:à|vers|dès) )(${frenchAmounts.join('|')})(?= heures?(?!\\p{L}))`, 'giu'),
      (_, hour = '') => `${amountOf(hour)}`,
    ],
    [
      new RegExp(
        `(?<=(?:à|vers|dès) )(\\d{1,2}|midi|minuit)(?: ?(?:h|heures?))? (moins |et )?(${frenchAmounts.join('|')})(?! heures?|-?\\p{L}| \\p{L})`,
        'giu',
      ),
      (_, hour = '', sign = '', minutes = '') => {
        // "à 9 h moins dix" gives the minute 60 - 10 = 50 and the hour 8, so "8 h 50". Midnight
        // counts as 24 so that one hour less is 23: "minuit moins dix" becomes "23 h 50". Without
        // "moins" the remainder brings it back to 0, as in "0 h 10".
        const whole = { midi: 12, minuit: 24 }[hour.toLowerCase()] ?? Number(hour);
        const isBefore = /^moins/i.test(sign);
        const minute = isBefore ? 60 - amountOf(minutes) : amountOf(minutes);
        // The minutes need two digits, since the clock rule reads them only that way.
        return `${(whole - Number(isBefore)) % 24} h ${`${minute}`.padStart(2, '0')}`;
      },
    ],
    [/(?<=(?:à|vers|dès) )midi et quart(?!\p{L})/giu, '12 h 15'],
    // Right behind the days it is when to start.
    [
      new RegExp(
        `(?<=${frenchRepeated},? )(avant|après) (?:(?:le )?(?:d[iî]ner|déjeuner|lunch|midi)(?!\\p{L})|(\\d{1,2})(?= ?(?:h|heures)))`,
        'giu',
      ),
      (_, word = '', hour) => {
        const isBefore = /^avant/i.test(word);
        // A meal or noon has no number, so a fixed hour on either side of it is taken: "tous les
        // jours avant midi" becomes "tous les jours à 11 h".
        if (hour === undefined) return isBefore ? 'à 11 h' : 'à 13 h';
        // Before an hour means one hour earlier: "avant 9 h" gives 8, and adding 23 instead of
        // taking 1 away turns 0 into 23. The "h" was only looked at and still stands behind the
        // number.
        return `à ${isBefore ? (Number(hour) + 23) % 24 : hour}`;
      },
    ],
    [
      new RegExp(`(?<=${frenchRepeated},? )entre (${frenchHour}) et ${frenchHour}`, 'giu'),
      (_, start = '') => `à ${start}`,
    ],
  ],
  ja: [
    [/(?:毎週の?)?週末(?=の?日?(?:以外|[をは]除))/g, '土日'],
    [/(?:昼食|ランチ|昼休み)の?後[にの]?、?/g, '13時に'],
    [kanjiTime, kanjiToDigits],
    // "Five to nine"
    [
      new RegExp(`(${digits})時(${digits})分前`, 'g'),
      (_, hour = '', minutes = '') => `${toNumber(hour) - 1}時${60 - toNumber(minutes)}分`,
    ],
    [new RegExp(`毎(?=${japaneseDay}曜)`, 'g'), '毎週'],
    [
      new RegExp(`(${japaneseDay}曜日?)(?:ごと|毎)(?=[にの、])`, 'g'),
      (_, day = '') => `毎週${day}`,
    ],
    // "On Friday at 3 each week"
    [
      new RegExp(
        `(?<!毎週の?)(${japaneseDay}曜日?の?${japaneseClock}に?)、?毎週(?!の?${japaneseDay}曜)の?、?`,
        'g',
      ),
      (_, start = '') => `毎週${start}、`,
    ],
    [
      new RegExp(
        `(?:([AaPp])[Mm] ?(${digits}(?:[:：]\\d\\d)?)|(${digits}(?:[:：]\\d\\d)?) ?([AaPp])[Mm])時?`,
        'g',
      ),
      (_, before, early, late, behind) => {
        // The mark may stand on either side, so only one pair of groups is filled: early with
        // before, or late with behind.
        const clock = early ?? late ?? '';
        // "3pm" becomes "午後3時" and "PM 3:30" becomes "午後3:30". With a colon no "時" is added, as
        // japaneseClock takes one or the other.
        return `${/p/i.test(before ?? behind ?? '') ? '午後' : '午前'}${clock}${/[:：]/.test(clock) ? '' : '時'}`;
      },
    ],
    // The first signs of three days or more are those of every week.
    [
      new RegExp(
        `(?<![\\p{Script=Han}\\d])(?=${japaneseDay}(?:[・、]?${japaneseDay}){2,}${beforeClock})`,
        'gu',
      ),
      '毎週',
    ],
  ],
};

/** No word of it needs to stand alone: the times are taken out of a wish, and the rest stays as it is. */
const words: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    [new RegExp(`(?<!\\p{L})${frenchTwoWeeks}`, 'giu'), 'every two weeks'],
    [
      new RegExp(
        `,? (?:sauf|excepté|hormis|mais pas|à l['’]exception d(?:u|es?))(?: les?| la| en)? (week-ends?|fins? de semaine|${frenchDay}(?:(?:,| et) (?:les? )?${frenchDay})*)(?!\\p{L})`,
        'giu',
      ),
      (_, days = '') =>
        ` except${/^(?:week|fin)/i.test(days) ? ' weekends' : daysIn(frenchDays)('', days).replace('every ', '')}`,
    ],
    [
      /(?<!\p{L})(?:(?:chaque|tous les) week-ends?|(?:chaque|toutes les) fins? de semaine)(?!\p{L})/giu,
      'every weekend',
    ],
    [
      /(?<!\p{L})(?:à la fin de chaque|(?:à )?chaque fin de) mois(?!\p{L})/giu,
      'at the end of every month',
    ],
    [/(?<!\p{L})à la fin de chaque semaine(?!\p{L})/giu, 'at the end of every week'],
    [
      /(?<!\p{L})(?:à la fin de chaque|(?:à )?chaque fin de) (?:jour|journée)(?!\p{L})/giu,
      'at the end of every day',
    ],
    [
      /(?<!\p{L})(?:chaque|tous les) (matin|après-midi|soir)s? de (?:la )?semaine(?!\p{L})/giu,
      (_, part = '') => `every weekday ${partsOfDay[part.toLowerCase()]}`,
    ],
    [/(?<!\p{L})(?:chaque|le) premier jour (?:du|de chaque) mois(?!\p{L})/giu, onFirst],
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
      /(?<!\p{L})(?:en semaine(?=,| à )|(?:chaque|tous les|les?) (?:jours? ouvr(?:able|é)s?|jours? de semaine)(?!\p{L}))/giu,
      'every weekday',
    ],
    [
      new RegExp(
        `(?<!\\p{L})(?:(?:chaque|tous les) (?:jour|matin|après-midi|soir)s?,? )?du (${frenchDay}) au (${frenchDay})(?:(?=,? (?:(?:à|vers|dès) |\\d{1,2} ?h))|,? (?:chaque|tous les) (?:jour|matin|après-midi|soir)s?(?!\\p{L}))`,
        'giu',
      ),
      (all, first = '', last = '') => {
        // The part of the day may stand before or behind the range, so it is searched for in the
        // whole match: "tous les matins du lundi au vendredi" gives "every Monday to Friday
        // morning". A clock that follows is only looked at and isn't part of the match.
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
        `(?<!\\p{L})(?:chaque|tous les|les?) (${frenchDay}(?:(?:,| et|, et) (?:chaque |tous les |les? )?${frenchDay})*)(?:(?:,? (?:en|dans la|dans l['’]|l['’]|le))? ?(matin|matinée|après-midi|soir|soirée)s?)?(?!\\p{L})`,
        'giu',
      ),
      daysIn(frenchDays),
    ],
    [
      /(?<=\b(?:every|on) [\p{L} ]+),? (?:en|à la) fin de (?:la )?journée/giu,
      ' at the end of the day',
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
    [
      /(?<=midi|minuit|\d ?h(?: ?\d\d)?) et (?:à )?(midi|minuit)(?!\p{L})/giu,
      (_, hour = '') => ` and at ${/^midi/i.test(hour) ? 'noon' : 'midnight'}`,
    ],
    [/(?<!\p{L})à midi(?!\p{L})/giu, 'at noon'],
    [/(?<!\p{L})à minuit(?!\p{L})/giu, 'at midnight'],
    [/(?<=\d ?h(?: ?\d\d)?|\d:\d\d|noon|midnight) et (?:à )?(?=\d{1,2}(?: ?h|:\d))/giu, ' and à '],
    [
      new RegExp(
        `(?:(?<!\\p{L})(?:à|vers|dès) |(?<=\\b(?:every|on) [\\p{L} ]+[ ,]+)(?=\\d+ ?(?:h|:\\d)))(${frenchNumber})(?: ?(?:heures?|h)(?: ?(\\d{2})| (et demie|et quart|moins (?:le )?quart))?|[:.](\\d{2})|(?= ?[ap]\\.?m\\b|[,.;!?]|$))(?: ?(?:du |de l['’])?(matin|après-midi|soir|[ap]\\.?m\\b\\.?))?(?: (?:précises?|pile|tapantes?))?(?![\\p{L}\\d])`,
        'giu',
      ),
      (_, hour = '', minutes, quarters = '', others, part) => {
        const isBefore = /^moins/i.test(quarters);
        const more = { 'et demie': '30', 'et quart': '15' }[quarters.toLowerCase()];
        // "9 h moins le quart" is told as 8 and 45, "9 h et demie" as 9 and 30. Otherwise the
        // digits behind "h" count, then those behind a colon or a dot, and without any the hour is
        // full.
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
    [
      new RegExp(
        `(毎週の?)?[（(]?((?:${japaneseDay}(?:曜日?)?[と、・や]?)*${japaneseDay}曜日?)${japaneseExcept}、?`,
        'g',
      ),
      (all, every, said = '', ...where) => {
        // daysIn says "every Monday", of which only the first word is changed to make "except
        // Monday".
        const days = daysIn(japaneseDays)(all, said).replace('every', 'except');
        // The last argument of a replacer is the whole text. This rule has to run before those
        // that translate "毎日" and its like, or it wouldn't find them there.
        const hasOthers = /毎日|平日|毎[朝晩夕]/.test(`${where.at(-1)}`);
        // "毎週月曜日以外の9時" names no other days, so "every day except Monday" is needed to tell of a
        // repetition. If "毎日" stands elsewhere, its own rule will add "every day".
        return every && !hasOthers ? ` every day${days}` : days;
      },
    ],
    // "Every morning at 8, but not on weekends"
    [
      /(?:(?<=毎[日朝晩夕].{0,40})|(?=[^、]{0,40}、?毎[日朝晩夕]))[（(]?(?:ただし、?)?土日(?:祝日?)?(?:以外[はに]?(?![のを])|[をは]除(?:いて|き|く(?=[)）])))[)）]?に?、?/g,
      ' except weekends ',
    ],
    [
      /土日(?:祝日?)?(?:以外|を除[くい][たて]?)[のは]?(?:毎日|毎([朝晩夕]))?[のに]?、?/g,
      (_, part = '') => ` every weekday ${partsOfDay[part] ?? ''} `,
    ],
    [/毎週末[のに]?、?/g, ' every weekend '],
    [/毎月の?(?:末|月末|最終日)[のに]?、?/g, ' at the end of every month '],
    [/毎月の?((?:[\d０-９]+日?[と、・])*[\d０-９]+)日[のに]?、?/g, onMonthDays],
    // "Monday to Friday each morning": the days say more.
    [
      new RegExp(`(?:${japaneseRange}|平日)の?、?毎(?:日|([朝晩夕]))の?、?`, 'g'),
      (all, first = '', last = '', part) => {
        // Without a first day the pattern matched "平日", so "平日の毎朝" becomes "every weekday
        // morning". With "毎日" the part is undefined and nothing is added.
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
    [/(?:毎日の?|[1１一]日に?[1１一][度回])、?/g, ' every day '],
    [/(?:毎週の?|週に?[1１一][度回])、?/g, ' every week '],
    [/毎月の?(?:初め|はじめ|頭|最初の日|月初)[のに]?、?/g, onFirst],
    [/(?:毎月の?|月に?[1１一][度回])、?/g, ' every month '],
    [/(?:正午|お?昼(?=に))に?、?/g, ' at noon '],
    [
      new RegExp(`((?<=[時分半\\d０-９]|noon )と)?${japaneseClock}(?:までに|から|に)?、?`, 'g'),
      (_, and, part, hour = '', half, minutes, others) => {
        // "半" stands for 30 minutes and wins over the two other groups, of which at most one is
        // filled: "午後3時半" gives "at 3:30 PM".
        const clock = tellClock(hour, half ? '30' : (minutes ?? others ?? '0'), part);
        // A "と" is captured only behind another time, which may be "noon" as that rule has already
        // run. "9時と17時" thus gives "at 09:00" and "and at 5:00 PM".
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

export interface TimesInEnglish {
  /**
   * The wish with its times in English, or the very wish as it came if it tells of no repetition
   * or no language is given.
   */
  said: string;
  /** Gives what is left of a wish its own words back. */
  restore(task: string): string;
}

/**
 * Says in English when an agent is to run, as far as a wish in another language tells it. One that tells of no
 * repetition stays as it is: its hours belong to the task.
 */
export function timesInEnglish(wish: string, language: OtherLanguage | undefined): TimesInEnglish {
  const asItIs = { said: wish, restore: (task: string) => task };
  if (!language) return asItIs;
  // Filled by each step that replaces something, in the order of the replacements. Irregular
  // repetitions are not recorded, as their own words are put back between the marks below.
  const replaced: [own: string, english: string][] = [];
  const replaceWords = (text: string, [pattern, english]: Words[number]) =>
    text.replace(pattern, (...found: string[]) => {
      const said = typeof english === 'string' ? english : english(...found);
      replaced.push([found[0] ?? '', said]);
      return said;
    });
  // Goes backwards because a later rule may have read what an earlier one wrote. "à neuf heures"
  // first became "à 9 heures" and then "at 09:00", so the clock has to be undone before "9" can
  // turn into "neuf" again.
  const restore = (task: string) => replaced.reduceRight(putBack, task);
  const usual = normal[language].reduce(replaceWords, wish);
  // The first interval in the order of the table decides, and the steps below are skipped. Its
  // patterns have no "g" flag, so test keeps no position from one wish to the next and only one
  // place is replaced.
  const interval = intervals[language].find(([pattern]) => pattern.test(usual));
  if (interval) return { said: replaceWords(usual, interval).replace(/ {2,}/g, ' '), restore };
  // A queue: the words are taken out from left to right and go back in the same order, one for
  // each start mark.
  const kept: string[] = [];
  // Hiding comes first, so that neither the irregular patterns nor the table of words can read a
  // time that only describes something.
  const regular = usual
    .replace(described[language], (found) => {
      replaced.push([found, describedMark]);
      return describedMark;
    })
    .replace(irregular[language], (found) => {
      kept.push(found);
      // The marks stay empty while the table of words runs. With "un lundi sur deux" between them,
      // its rules could translate parts of what the user is to see unchanged.
      return ` every ${irregularStart}${irregularEnd}`;
    });
  const said = words[language]
    .reduce(replaceWords, regular)
    .replaceAll(irregularStart, () => `${irregularStart}${kept.shift()}`);
  // "chaque lundi à 9 h" passes by its "every", "le lundi à 9 h" by "on Mondays". A wish with
  // nothing but "à 9 h" fails, and all replacements are dropped together with their record.
  return /\bevery |\bon \w+days\b/.test(said)
    ? { said: said.replace(/ {2,}/g, ' '), restore }
    : asItIs;
}

/**
 * Puts the user's words back at the first place where the English ones stand, whether in capitals
 * or not. If they aren't in the task, it stays as it is, so times that were taken out don't
 * return.
 */
function putBack(task: string, [own, english]: readonly [string, string]): string {
  // The blanks are cut off because a translation adds its own and doubled ones were merged since.
  // A rule that only removes words leaves an empty text here; it must not be searched for, as it
  // would be found at 0 and the removed words put at the front.
  const said = english.trim();
  const start = said ? task.toLowerCase().indexOf(said.toLowerCase()) : -1;
  if (start < 0) return task;
  const [before, behind] = [task.slice(0, start), task.slice(start + said.length)];
  // The English words stood between blanks, which Japanese hasn't.
  return /[\u3040-\u30ff\u4e00-\u9fff]/.test(own)
    ? before.trimEnd() + own + behind.trimStart()
    : before + own + behind;
}
