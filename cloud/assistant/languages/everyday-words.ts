/*
 * Puts French and Japanese words for topics, times and colleagues into English by running small
 * tables of patterns over a text. Topics are replaced wherever they stand in a sentence, while a
 * time or a name has to fit an entry as a whole. topicInEnglish builds on withEnglishTopics and
 * gives up when Japanese letters are left over, so undefined means "not understood". The French
 * patterns are written without accents, so accents must be gone from a text before it comes here.
 * The tables are built once when the module loads and do not change afterwards.
 */
import type { OtherLanguage } from './language.ts';

/**
 * The first part is the source of a regular expression, not plain text, so signs such as "." or
 * "?" keep their special meaning. Groups are written as (?:…), so that joining entries adds no
 * numbered groups to a larger pattern.
 */
type Words = readonly (readonly [pattern: string, english: string])[];

/** What the sample company works on. Its documents are English. */
const topics: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    ['projets', 'my projects'],
    ['projet', ''],
    ['certification de securite', 'security certification'],
    ['securite', 'security'],
    ['bouees?', 'buoy'],
    ['port', 'harbor'],
    ['(?:tarifs|prix|tarification)', 'pricing'],
    ['alertes', 'alerts'],
    ['tableau de bord', 'dashboard'],
    ['(?:demenagement|bureaux?)', 'Pine Street office'],
    ['partenaires', 'partners'],
    ['(?:batteries|batterie|piles?)', 'battery'],
    ['lancement', 'launch'],
    ['clients?', 'customers'],
    ['barrage', 'dam'],
    ['capteurs?', 'sensors'],
    ['antenne', 'antenna'],
    ['factures', 'invoices'],
    ['risques?', 'risks'],
    ['formations?', 'training'],
    ['fournisseurs?', 'suppliers'],
  ],
  ja: [
    ['(?:私の|自分の)?(?:全)?プロジェクト', 'my projects'],
    ['予算', 'budget'],
    ['セキュリティ(?:の)?認証', 'security certification'],
    ['ブイ', 'buoy'],
    ['港', 'harbor'],
    ['(?:価格|料金|値段)(?:設定)?', 'pricing'],
    ['(?:アラート|警報|通知)', 'alerts'],
    ['ダッシュボード', 'dashboard'],
    ['(?:オフィスの?)?(?:引っ越し|引越し|移転)|オフィス', 'Pine Street office'],
    ['パートナー', 'partners'],
    ['(?:電池|バッテリー)', 'battery'],
    ['(?:ローンチ|発売)日?', 'launch'],
    ['(?:お客様|顧客)', 'customers'],
    ['ダム', 'dam'],
    ['センサー', 'sensors'],
    ['アンテナ', 'antenna'],
    ['請求書', 'invoices'],
    ['リスク', 'risks'],
    ['研修', 'training'],
    ['(?:サプライヤー|仕入れ先|仕入先)', 'suppliers'],
  ],
};

/**
 * Several wordings may share one meaning, and detail is dropped: "ce soir" and "今日の午後" both become
 * "today". The dot in "aujourd.hui" accepts a straight or a curly apostrophe.
 */
const times: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    ['(?:aujourd.hui|ce (?:matin|soir)|cet apres-midi)', 'today'],
    ['apres-demain', 'the day after tomorrow'],
    ['demain', 'tomorrow'],
    ['hier', 'yesterday'],
    ['cette semaine', 'this week'],
    ['(?:la )?semaine prochaine', 'next week'],
    ['(?:la )?semaine (?:derniere|passee)', 'last week'],
    ['ce mois(?:-ci)?', 'this month'],
    ['(?:le )?lundi(?: prochain)?', 'on Monday'],
    ['(?:le )?mardi(?: prochain)?', 'on Tuesday'],
    ['(?:le )?mercredi(?: prochain)?', 'on Wednesday'],
    ['(?:le )?jeudi(?: prochain)?', 'on Thursday'],
    ['(?:le )?vendredi(?: prochain)?', 'on Friday'],
    ['(?:le )?samedi(?: prochain)?', 'on Saturday'],
    ['(?:le )?dimanche(?: prochain)?', 'on Sunday'],
  ],
  ja: [
    ['(?:今日|本日)(?:の?(?:朝|午前中?|午後|夕方|夜))?', 'today'],
    ['(?:明後日|あさって)', 'the day after tomorrow'],
    ['明日', 'tomorrow'],
    ['昨日', 'yesterday'],
    ['今週', 'this week'],
    ['来週', 'next week'],
    ['先週', 'last week'],
    ['今月', 'this month'],
    // All of that week, as the days that are told with it say the rest.
    ['今週の[日月火水木金土]曜日?', 'this week'],
    ['来週の[日月火水木金土]曜日?', 'next week'],
    ['先週の[日月火水木金土]曜日?', 'last week'],
    ['月曜日?', 'on Monday'],
    ['火曜日?', 'on Tuesday'],
    ['水曜日?', 'on Wednesday'],
    ['木曜日?', 'on Thursday'],
    ['金曜日?', 'on Friday'],
    ['土曜日?', 'on Saturday'],
    ['日曜日?', 'on Sunday'],
  ],
};

/**
 * The first of each month at midnight UTC. The formatter below has to use UTC too: in a zone
 * behind it, January 1 would still be December 31, and all names would move by one place.
 */
const months = [...Array(12).keys()].map((place) => new Date(Date.UTC(2024, place)));
/**
 * Splits accented letters and drops the marks, so "février" becomes "fevrier" and "août" becomes
 * "aout", like the other French patterns.
 */
const monthsIn = (locale: string) => {
  const format = new Intl.DateTimeFormat(locale, { month: 'long', timeZone: 'UTC' });
  return months.map((month) => format.format(month).normalize('NFD').replace(/\p{M}/gu, ''));
};
/**
 * Both lists run from January at 0 to December at 11, so a place found in one is the same month in
 * the other.
 */
const [frenchMonths, englishMonths] = [monthsIn('fr'), monthsIn('en')];

/** "Le 5 janvier", "1月5日(火)" */
const dates: Readonly<Record<OtherLanguage, string>> = {
  fr: `(?:le )?\\d{1,2}(?:er)? (?:${frenchMonths.join('|')})`,
  ja: '(?:\\d{1,2}月)?\\d{1,2}日(?!間|以)(?:\\([日月火水木金土]\\))?',
};

/**
 * Alternatives without a group around them: whoever puts this into a longer pattern has to wrap it
 * in (?:…), or the "|" would split the whole pattern. Dates are tried before the fixed words.
 */
export const timePattern: Readonly<Record<OtherLanguage, string>> = {
  fr: [dates.fr, ...times.fr.map(([pattern]) => pattern)].join('|'),
  ja: [dates.ja, ...times.ja.map(([pattern]) => pattern)].join('|'),
};

/**
 * Expects only the time, without accents and without spaces around it. Dates are calculated,
 * everything else is looked up in the table, and what fits neither gives undefined.
 */
export function timeInEnglish(time: string, language: OtherLanguage): string | undefined {
  if (new RegExp(`^(?:${dates[language]})$`, 'i').test(time)) {
    // "1月5日(火)" gives [1, 5], "le 5 janvier" gives [5], and "1er" counts as 1.
    const numbers = (time.match(/\d+/g) ?? []).map(Number);
    // The day is the last number in both languages, as a Japanese month stands before it and a
    // French month is a word.
    const day = numbers.at(-1) ?? 1;
    // The date pattern ignores case, so "Janvier" has to be lowered before it is compared. Without
    // a French month this is -1.
    const named = frenchMonths.findIndex((name) => time.toLowerCase().endsWith(` ${name}`));
    // Two numbers mean a Japanese date with its month: "1月5日" takes place 1 - 1 = 0, January. With
    // one number the French name decides, and -1 finds no month.
    const month = englishMonths[numbers.length > 1 ? (numbers[0] ?? 1) - 1 : named];
    // "le 5 janvier" becomes "on January 5"; "5日", which names no month, becomes "on the 5th".
    return month ? `on ${month} ${day}` : `on the ${day}th`;
  }
  // The group keeps ^ and $ around all alternatives of an entry. As the whole text must fit,
  // "今週の月曜日" passes by the entry "今週" and reaches the longer one.
  return times[language].find(([pattern]) => new RegExp(`^(?:${pattern})$`, 'i').test(time))?.[1];
}

/** A text in which all that the company works on has its English name. */
export function withEnglishTopics(text: string, language: OtherLanguage): string {
  // Each entry works on what the entries before it have left, English words included. A new
  // entry's English must therefore not fit a later pattern, and a longer phrase has to come before
  // a shorter one that it contains.
  return topics[language].reduce(
    (said, [pattern, english]) => {
      // Word boundaries keep "port" from being found inside "rapport". In JavaScript \b knows only
      // unaccented Latin letters, digits and "_", so between Japanese letters it would find
      // nothing. French alternatives need their own group, or each \b would hold for just the
      // outer one.
      const whole = language === 'fr' ? `\\b${pattern}\\b` : pattern;
      // The spaces part words that Japanese writes together: "ダムのセンサー" becomes " dam の sensors ".
      // Callers get these extra spaces as well.
      return said.replace(new RegExp(whole, 'gi'), ` ${english} `);
    },
    language === 'fr' ? text.replace(frenchArticles, ' ') : text,
  );
}

/** Undefined when a part of it has no meaning here. Names stay as they are. */
export function topicInEnglish(topic: string, language: OtherLanguage): string | undefined {
  // For "ダムのセンサー" the steps below turn "の" into a space and shrink the spaces, which leaves "dam
  // sensors". Two words of one meaning, as in "バッテリー電池", first give "battery battery" and then a
  // single "battery".
  const text = withEnglishTopics(topic, language);
  // What joins two words in Japanese.
  const joined = text
    .replace(/[のと・、]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\b(\w+) \1\b/g, '$1');
  // "le projet" ends up empty, as the article goes and "projet" has an empty meaning. Only kana
  // and kanji count as not understood; an unknown French word is in Latin letters and stays in the
  // result.
  return !joined || /[\u3040-\u30ff\u4e00-\u9fff]/.test(joined) ? undefined : joined;
}

/** Somebody as their documents write them: Japanese spells first names by their sound. */
export function nameInLatin(name: string): string {
  // "マヤさん" is looked up as "マヤ". A name that is not in the list comes back without its "さん" or "様"
  // too.
  const said = name.replace(/(?:さん|様)$/, '').trim();
  // The group is needed for entries with two spellings: without it, ^ would hold for the first and
  // $ for the last only.
  return colleagues.find(([pattern]) => new RegExp(`^(?:${pattern})$`).test(said))?.[1] ?? said;
}

/**
 * nameInLatin reads this list only when it is called, so it may stand above it. firstNames reads
 * it while the module loads and has to stay below. It joins the English names with "|" for use in
 * a pattern, so a name here must not contain signs that are special in one.
 */
const colleagues: Words = [
  ['マヤ', 'Maya'],
  ['オリバー', 'Oliver'],
  ['エリーズ', 'Élise'],
  ['はるか|ハルカ', 'Haruka'],
  ['ヤラ', 'Yara'],
  ['ダニエル', 'Daniel'],
  ['イングリッド', 'Ingrid'],
  ['トマス', 'Tomás'],
  ['プリヤ', 'Priya'],
  ['ノア', 'Noah'],
  ['アマラ', 'Amara'],
  ['ルーカス', 'Lukas'],
  ['ソフィア', 'Sofia'],
  ['けんじ|ケンジ', 'Kenji'],
  ['ハンナ', 'Hannah'],
  ['サミュエル', 'Samuel'],
  ['クララ', 'Clara'],
  ['マテオ', 'Mateo'],
  ['フレイヤ', 'Freya'],
  ['アルジュン', 'Arjun'],
  ['ゾーイ', 'Zoe'],
  ['ビクター|ヴィクター', 'Victor'],
  ['ナディア', 'Nadia'],
  ['イーサン', 'Ethan'],
  ['メイ', 'Mei'],
  ['パベル|パヴェル', 'Pavel'],
  ['ローザ|ロサ', 'Rosa'],
  ['カラム', 'Callum'],
  ['サイモン|シモン', 'Simon'],
  ['イマニ', 'Imani'],
];

/** First names of the company, without accents. */
export const firstNames = colleagues
  .map(([, name]) => name.normalize('NFD').replace(/\p{M}/gu, ''))
  .join('|');

/**
 * An article counts only with a space after it, at the end of the text, or when it ends in an
 * apostrophe: "l'antenne" leaves " antenne", while "lancement" keeps its "la". Only the straight
 * apostrophe is known here.
 */
const frenchArticles = /\b(?:les?|la|l'|une?|du|des?|d'|mes|mon|ma|nos|notre)(?: |(?<=')|$)/gi;
