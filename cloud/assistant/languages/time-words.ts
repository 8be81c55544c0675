import type { OtherLanguage } from './language.ts';

/** "on Monday at 10:00 AM" as people say it in another language, and how far a task is. */
export function sayTime(english: string, language: OtherLanguage): string {
  const { words, day, date, hour } = speech[language];
  return english
    .replace(/\bon (\w+day)\b/g, (_, name) => day(nameOf(name, weekdays, language)))
    .replace(/\bon (\w+) (\d+)\b/g, (_, name, number) =>
      date(nameOf(name, months, language), number),
    )
    .replace(/(?:\bat )?\b(\d+):(\d+)\s(AM|PM)/g, (_, hours, minutes, half) =>
      hour((Number(hours) % 12) + (half === 'PM' ? 12 : 0), minutes),
    )
    .replace(/\b(\w+day)\b/g, (name) => nameOf(name, weekdays, language))
    .replace(wholeWords, (said) => words[said.toLowerCase()] ?? said);
}

const weekdays = { weekday: 'long' } as const;
const months = { month: 'long' } as const;

/** Finds an English name among all days of a year. */
function nameOf(
  english: string,
  options: Intl.DateTimeFormatOptions,
  language: OtherLanguage,
): string {
  const say = (locale: string, time: number) =>
    new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' }).format(time);
  for (let day = 0; day < 366; day++) {
    const time = Date.UTC(2024, 0, 1 + day);
    if (say('en', time) === english) return say(language, time);
  }
  return english;
}

const speech: Readonly<
  Record<
    OtherLanguage,
    {
      words: Readonly<Record<string, string>>;
      day(name: string): string;
      date(month: string, number: string): string;
      hour(hours: number, minutes: string): string;
    }
  >
> = {
  fr: {
    words: {
      'since yesterday': 'depuis hier',
      since: 'depuis',
      today: 'aujourd’hui',
      yesterday: 'hier',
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
    },
    day: (name) => name,
    date: (month, number) => `le ${number} ${month}`,
    hour: (hours, minutes) => `à ${hours} h${minutes === '00' ? '' : ` ${minutes}`}`,
  },
  ja: {
    words: {
      'since yesterday': '昨日から',
      since: '以降：',
      today: '今日',
      yesterday: '昨日',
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
    },
    day: (name) => name,
    date: (month, number) => `${month}${number}日`,
    hour: (hours, minutes) => `${hours}:${minutes}`,
  },
};

const wholeWords = new RegExp(`\\b(?:${Object.keys(speech.fr.words).join('|')})\\b`, 'gi');
