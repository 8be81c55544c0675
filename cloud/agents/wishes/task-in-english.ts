/*
 * Turns a French or Japanese task into an English one that readTask can understand. The general
 * translation is kept when it leaves nothing unexplained. Otherwise the task is matched against
 * common orders, and after that rebuilt from the subjects and projects it names. Excepted projects
 * are split off first and put back at the end.
 */
import { intoEnglish } from '../../assistant/into-english.ts';
import { firstNames, withEnglishTopics } from '../../assistant/languages/everyday-words.ts';
import { languageOf, type OtherLanguage } from '../../assistant/languages/language.ts';
import { plainText } from '../../assistant/languages/plain-text.ts';
import { readTask } from './read-task.ts';
import { subjectsIn } from './rule-in-english.ts';

/**
 * The first match wins: "Prepare le rapport de la reunion" fits both the meeting and the report
 * pattern, and becomes the meeting.
 */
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

/**
 * Such a question may keep words that readTask finds specific and still counts as fully
 * translated.
 */
const aboutSomebody = new RegExp(`^What is (?:${firstNames})\\b.* working on\\?$`);

/** "Tous les projets sauf Atlas", "Atlas以外のリスク" */
const exceptions: Readonly<Record<OtherLanguage, RegExp>> = {
  fr: /,? (?:sauf|excepte|hormis|mais pas|a l'exception d\S*)\s+(.+)$/i,
  ja: /(\S+?)(?:以外|を除[くいき])\S{0,2}?の?/,
};

/** What an agent is to do, said in any language, in words by which English tasks are read. */
export function taskInEnglish(task: string): string {
  const known = intoEnglish(task);
  // Left as it is, because the fallback below could turn a ban into an order to list the very
  // thing.
  if (/^Never\b/.test(known)) return known;
  const spoken = languageOf(task, 'en');
  const [except = '', without = ''] = (spoken && exceptions[spoken].exec(plainText(task))) || [];
  const { projects: leftOut } = readTask(spoken ? withEnglishTopics(without, spoken) : '');
  if (leftOut.length > 0) {
    // The rest is translated without the exception, and "except" is a word by which readTask
    // splits off what is left out. An exception that names no project stays in the text.
    return `${taskInEnglish(plainText(task).replace(except, ''))} except ${namesOf(leftOut)}`;
  }
  const language = languageOf(task, 'en');
  // What stayed as it was isn't understood, nor is half of it.
  const isOpen = known === task || languageOf(known, 'en') !== undefined;
  // An empty specific means that readTask could account for each word.
  const isWhole = readTask(known).specific === '' || aboutSomebody.test(known);
  if (!language || (!isOpen && isWhole)) return known;
  const said = plainText(task);
  const { projects } = readTask(withEnglishTopics(said, language));
  const order = orders[language].find(([pattern]) => pattern.test(said));
  if (order) {
    const [, english] = order;
    // Compares with the exact text in the table, so both must change together. The other orders
    // drop the projects.
    const isReport = english === 'Write a status report' && projects.length > 0;
    return isReport ? `Write a status update for ${namesOf(projects)}` : english;
  }
  const subjects = subjectsIn(said, language);
  if (subjects.length === 0 && projects.length === 0) return known;
  // A project alone gives its news, and risks alone give "List the risks of my projects".
  return `List the ${subjects.join(' and ') || 'news'} of ${namesOf(projects) || 'my projects'}`;
}

/**
 * An empty list gives an empty string, on which the fallback to "my projects" relies.
 */
const namesOf = (projects: readonly { name: string }[]) =>
  projects.map(({ name }) => name).join(' and ');
