/*
 * Turns short English wording about times, states and lists of names into French or Japanese
 * through a chain of replacements on one string. sayTime takes the entry of speech for its
 * language and hands what its patterns catch to the functions there, while nameOf supplies
 * weekdays and months that Intl has formatted. Later steps work on the output of earlier ones, so
 * their order matters. Wording that no pattern knows stays in English.
 */
import type { OtherLanguage } from './language.ts';

/** "on Monday at 10:00 AM" as people say it in another language, how far a task is, and who belongs to a team. */
export function sayTime(english: string, language: OtherLanguage): string {
  // Patterns with numbers run before the bare words, or "every 2 hours" would lose its "every"
  // before interval sees it. In French, "on Monday at 3:30 PM" becomes "lundi at 3:30 PM", then 3
  // % 12 + 12 = 15 gives "lundi à 15 h 30"; 12 AM counts as 0 and 12 PM as 12. "since last week"
  // first becomes "depuis last week", and the words finish it.
  const { words, day, date, hour, since, interval, monthDays, and } = speech[language];
  return english
    .replace(/\bon (?!week)(\w+day)s\b/g, 'every $1')
    .replace(/,? and (?=\p{Lu}[^,]*$)/u, and)
    .replace(/\bevery (\d+) (hour|minute)s\b/g, (_, count, unit) => interval(count, unit))
    .replace(/\bon the (\d[^()]*) of every month\b/g, (_, days) => monthDays(days.match(/\d+/g)))
    .replace(/\b[Oo]n (\w+day)\b/g, (_, name) => day(nameOf(name, language)))
    .replace(/\b[Oo]n (\w+) (\d+)\b/g, (_, name, number) => date(nameOf(name, language), number))
    .replace(/(?:\bat )?\b(\d+):(\d+)\s(AM|PM)/g, (_, hours, minutes, half) =>
      hour((Number(hours) % 12) + (half === 'PM' ? 12 : 0), minutes),
    )
    .replace(/\bat (\d\d):(\d\d)\b/g, (_, hours, minutes) => hour(Number(hours), minutes))
    .replace(/\b(\w+day)\b/g, (name) => nameOf(name, language))
    .replace(/\bsince (?!yesterday)(.+)$/i, (_, start) => since(start))
    .replace(wholeWords, (said) => words[said.toLowerCase()] ?? said)
    .replace(/(?<=曜日), (?=.曜日)/g, '・');
}

/** The names of days and months by their English ones: formatters take long to make. */
const names = new Map<OtherLanguage, ReadonlyMap<string, string>>();

function nameOf(english: string, language: OtherLanguage): string {
  let known = names.get(language);
  if (!known) {
    known = new Map([...namesIn('weekday', 7, language), ...namesIn('month', 12, language)]);
    names.set(language, known);
  }
  // Unknown words must come back unchanged: "today" also fits the pattern for days, and the words
  // translate it later. Case counts, so "monday" stays as it is.
  return known.get(english) ?? english;
}

function namesIn(part: 'weekday' | 'month', count: number, language: OtherLanguage) {
  const [own, other] = ['en', language].map(
    (locale) => new Intl.DateTimeFormat(locale, { [part]: 'long', timeZone: 'UTC' }),
  );
  // Both formatters print the same moment, so the two names of a pair belong together. Seven days
  // in a row hold each weekday once, whichever comes first.
  return Array.from({ length: count }, (_, place) => {
    const time = part === 'month' ? Date.UTC(2024, place) : Date.UTC(2024, 0, 1 + place);
    return [own?.format(time) ?? '', other?.format(time) ?? ''] as const;
  });
}

/**
 * Both languages need the same keys in words, since the French ones alone make the pattern.
 */
const speech: Readonly<
  Record<
    OtherLanguage,
    {
      words: Readonly<Record<string, string>>;
      day(name: string): string;
      date(month: string, number: string): string;
      /**
       * Hours arrive on the 24-hour clock, minutes as the text that was matched.
       */
      hour(hours: number, minutes: string): string;
      since(start: string): string;
      interval(count: string, unit: 'hour' | 'minute'): string;
      monthDays(days: readonly string[]): string;
      /** Before the last name of a list. */
      and: string;
    }
  >
> = {
  fr: {
    words: {
      'since yesterday': 'depuis hier',
      today: 'aujourd’hui',
      yesterday: 'hier',
      'the day after tomorrow': 'après-demain',
      tomorrow: 'demain',
      'this week': 'cette semaine',
      'last week': 'la semaine dernière',
      'next week': 'la semaine prochaine',
      'this month': 'ce mois-ci',
      'last month': 'le mois dernier',
      'in the next two weeks': 'dans les deux prochaines semaines',
      'in progress': 'en cours',
      'in review': 'en révision',
      'to do': 'à faire',
      done: 'terminé',
      'at noon': 'à midi',
      noon: 'midi',
      'at midnight': 'à minuit',
      midnight: 'minuit',
      'every day': 'chaque jour',
      'every hour': 'chaque heure',
      'on weekdays': 'en semaine',
      'at the end of every month': 'à la fin de chaque mois',
      'on the first of every month': 'le premier de chaque mois',
      every: 'chaque',
      'your projects': 'vos projets',
      neutral: 'neutre',
      informal: 'informel',
      formal: 'soutenu',
      persuasive: 'convaincant',
      instructional: 'didactique',
      narrative: 'narratif',
      analytical: 'analytique',
      'our projects': 'nos projets',
    },
    day: (name) => name,
    date: (month, number) => `le ${number} ${month}`,
    // Full hours go without minutes: "à 9 h", but "à 9 h 15". sayTimesOfQuotes cuts off the
    // leading "à " at the end of a time span, so the two must agree.
    hour: (hours, minutes) => `à ${hours} h${minutes === '00' ? '' : ` ${minutes}`}`,
    since: (start) => `depuis ${start}`,
    interval: (count, unit) => `toutes les ${count} ${unit === 'hour' ? 'heures' : 'minutes'}`,
    monthDays(days) {
      // Days 1 and 15 give "le 1er et le 15 de chaque mois".
      const named = days.map((day) => `le ${day === '1' ? '1er' : day}`);
      return `${new Intl.ListFormat('fr').format(named)} de chaque mois`;
    },
    and: ' et ',
  },
  ja: {
    words: {
      'since yesterday': '昨日から',
      today: '今日',
      yesterday: '昨日',
      'the day after tomorrow': '明後日',
      tomorrow: '明日',
      'this week': '今週',
      'last week': '先週',
      'next week': '来週',
      'this month': '今月',
      'last month': '先月',
      'in the next two weeks': 'これから 2 週間',
      'in progress': '進行中',
      'in review': '確認中',
      'to do': '未着手',
      done: '完了',
      'at noon': '正午',
      noon: '正午',
      'at midnight': '0:00',
      midnight: '0:00',
      'every day': '毎日',
      'every hour': '1 時間ごと',
      'on weekdays': '平日',
      'at the end of every month': '毎月末',
      'on the first of every month': '毎月 1 日',
      every: '毎週',
      'your projects': 'あなたのプロジェクト',
      neutral: '中立的',
      informal: 'くだけた',
      formal: '改まった',
      persuasive: '説得力のある',
      instructional: '手順を示す',
      narrative: '物語風',
      analytical: '分析的',
      'our projects': '全プロジェクト',
    },
    day: (name) => name,
    date: (month, number) => `${month}${number}日`,
    hour: (hours, minutes) => `${hours}:${minutes}`,
    since: (start) => `${start}以降`,
    interval: (count, unit) => `${count} ${unit === 'hour' ? '時間' : '分'}ごと`,
    monthDays: (days) => `毎月 ${days.map((day) => `${day} 日`).join('と ')}`,
    and: ', ',
  },
};

/**
 * The first alternative that fits wins, so "every day" has to stand before "every" among the keys.
 * They enter the pattern unescaped: a key with a sign such as "?" or "." would change its meaning.
 */
const wholeWords = new RegExp(`\\b(?:${Object.keys(speech.fr.words).join('|')})\\b`, 'gi');
