import { intoEnglish } from '../../assistant/into-english.ts';
import { withEnglishTopics } from '../../assistant/languages/everyday-words.ts';
import { languageOf, type OtherLanguage } from '../../assistant/languages/language.ts';
import { plainText } from '../../assistant/languages/plain-text.ts';
import { readTask } from './read-task.ts';
import { subjectsIn } from './rule-in-english.ts';

type Orders = readonly (readonly [pattern: RegExp, english: string])[];

/** What agents are often made for, beside telling of projects. */
const orders: Readonly<Record<OtherLanguage, Orders>> = {
  fr: [
    [
      /\b(?:repon\S*|reponses?)\b.*\b(?:courriels?|e-?mails?|messages?|clients?)\b/i,
      'Find unanswered emails and draft replies',
    ],
    [/\bprepar\S* .*\b(?:reunions?|rencontres?)\b/i, 'Prepare me for my next meeting'],
    [
      /\b(?:ecri|redige|prepar)\S* .*\b(?:rapport|compte rendu|bilan|point)\b/i,
      'Write a status report',
    ],
    [/\bmes (?:taches|echeances)\b/i, 'What are my tasks?'],
  ],
  ja: [
    [/返信|返事/, 'Find unanswered emails and draft replies'],
    [/(?:会議|ミーティング|打ち合わせ).*準備/, 'Prepare me for my next meeting'],
    [/(?:報告書?|レポート|週報|日報).*(?:書|作)/, 'Write a status report'],
    [/(?:私|自分)の.*(?:タスク|締め?切り?|期限)/, 'What are my tasks?'],
  ],
};

/** What an agent is to do, said in any language, in words by which English tasks are read. */
export function taskInEnglish(task: string): string {
  const known = intoEnglish(task);
  const language = languageOf(task, 'en');
  // What stayed as it was isn't understood, nor is half of it.
  const isOpen = known === task || languageOf(known, 'en') !== undefined;
  if (!language || (!isOpen && readTask(known).specific === '')) return known;
  const said = plainText(task);
  const order = orders[language].find(([pattern]) => pattern.test(said));
  if (order) return order[1];
  const { projects } = readTask(withEnglishTopics(said, language));
  const subjects = subjectsIn(said, language);
  if (subjects.length === 0 && projects.length === 0) return known;
  const names = projects.map(({ name }) => name).join(' and ') || 'my projects';
  return `List the ${subjects.join(' and ') || 'news'} of ${names}`;
}
