/*
 * Translates agent instructions between English and the language their user reads, line by line,
 * from one list of fixed phrases. sayInstructions goes from English to the user's language.
 * readInstructions finds out which language the builder's lines are in and gives the English
 * together with a function that leads back. understandInstructions builds on that and also puts
 * the user's own rules and task into English where it can.
 */
import { eachLine } from '../assistant/languages/draft-language.ts';
import { languageOf, type OtherLanguage } from '../assistant/languages/language.ts';
import type { Phrase } from '../assistant/languages/phrases.ts';
import { createTranslation } from '../assistant/languages/translate.ts';
import { ruleInEnglish } from './wishes/rule-in-english.ts';
import { taskInEnglish } from './wishes/task-in-english.ts';

/** What the builder writes into instructions, without the signs before a line. */
const phrases: readonly Phrase[] = [
  ['Task', 'Tâche', 'タスク'],
  ['How to work', 'Façon de travailler', '進め方'],
  [
    'Find out which documents and messages belong to the task.',
    'Trouve les documents et les messages qui concernent la tâche.',
    'タスクに関係する文書とメッセージを見つける。',
  ],
  [
    'Read the newest ones first, and go back as far as the task says.',
    'Lis d’abord les plus récents, et remonte aussi loin que la tâche le demande.',
    '新しいものから読み、タスクが求めるところまでさかのぼる。',
  ],
  [
    'Leave out what was settled before.',
    'Laisse de côté ce qui est déjà réglé.',
    '解決済みのことは省く。',
  ],
  [
    'Put together what is about the same thing.',
    'Regroupe ce qui porte sur le même sujet.',
    '同じ話題のものはまとめる。',
  ],
  [
    'Look once more whether anything contradicts the result.',
    'Vérifie encore une fois que rien ne contredit le résultat.',
    '結果と食い違うものがないか、もう一度確かめる。',
  ],
  ['Answer', 'Réponse', '回答'],
  [
    'Begin with the result, in one sentence.',
    'Commence par le résultat, en une phrase.',
    '最初に結果を 1 文で伝える。',
  ],
  [
    'Use a list when there are more than two things to tell.',
    'Fais une liste dès qu’il y a plus de deux choses à dire.',
    '伝えることが 3 つ以上あれば箇条書きにする。',
  ],
  [
    'Name the document behind each statement.',
    'Indique le document qui appuie chaque affirmation.',
    '根拠となる文書を示す。',
  ],
  ['Answer in at most ten sentences.', 'Réponds en dix phrases au plus.', '10 文以内で答える。'],
  ['Answer in at most three sentences.', 'Réponds en trois phrases au plus.', '3 文以内で答える。'],
  [
    'Answer in at most thirty sentences.',
    'Réponds en trente phrases au plus.',
    '30 文以内で答える。',
  ],
  ['Write in a friendly tone.', 'Écris sur un ton amical.', '親しみやすい文体で書く。'],
  ['Write in a formal tone.', 'Écris sur un ton soutenu.', '改まった文体で書く。'],
  ['Rules', 'Règles', 'ルール'],
  [
    'What should the agent look at? team',
    'Regarde ce que l’équipe écrit.',
    'チームが書いたものを見る。',
  ],
  [
    'What should the agent look at? customers',
    'Regarde ce que les clients demandent.',
    'お客様からの質問を見る。',
  ],
  ['What should the agent look at? meetings', 'Regarde les réunions.', '会議を見る。'],
  ['What should the agent look at? {value}', 'À consulter : {value}', '見るもの：{value}'],
  [
    'How long may its answer be? short',
    'La réponse tient en quelques lignes.',
    '回答は数行にする。',
  ],
  [
    'How long may its answer be? long',
    'La réponse est aussi longue qu’il le faut.',
    '回答は必要なだけ長くする。',
  ],
  [
    'How long may its answer be? {value}',
    'Longueur de la réponse : {value}',
    '回答の長さ：{value}',
  ],
  [
    'Say so when there is nothing to tell.',
    'S’il n’y a rien à dire, dis-le.',
    '伝えることがなければ、そう伝える。',
  ],
  [
    'Never guess a number, a name or a date.',
    'Ne devine jamais un chiffre, un nom ou une date.',
    '数字、名前、日付を推測しない。',
  ],
];

/**
 * Both directions come from the same rows, so the English column has to match, word for word, what
 * writeInstructions and the replacements in instructions.ts write. A line that differs there is no
 * longer found here.
 */
const { fromEnglish, toEnglish } = createTranslation(phrases);

/** Instructions as their user reads them. The user's own lines stay as they are. */
export function sayInstructions(english: string, language: OtherLanguage | undefined): string {
  return language ? eachLine(english, fromEnglish[language]) : english;
}

/** What the builder has written in them, in English, so that a further wish finds it; and the way back. */
export function readInstructions(instructions: string) {
  // The language is the first one whose phrases change anything: "Réponds en dix phrases au plus."
  // becomes English, so the answer is French. Text without a single known phrase counts as
  // English, whatever it is written in.
  const language = (['fr', 'ja'] as const).find(
    (one) => eachLine(instructions, toEnglish[one]) !== instructions,
  );
  return {
    english: language ? eachLine(instructions, toEnglish[language]) : instructions,
    isEnglish: language === undefined,
    // The language found above is kept for the way back, so a caller can change the English
    // without knowing it. For English instructions this returns the changed text as it is.
    restore: (changed: string) => sayInstructions(changed, language),
  };
}

/** All that is in them, for the agent to work by. */
export function understandInstructions(instructions: string): string {
  const { english, isEnglish } = readInstructions(instructions);
  // The lines before translation. One that starts with "- " and is still the same afterwards was
  // not a phrase of a French or Japanese builder, so it is the user's. In English instructions
  // nothing changes, so there the builder's rules pass this test as well.
  const written = new Set(instructions.split('\n'));
  return english
    .split('\n')
    .map((line) => {
      // A rule of the user's own. One in a few words of French has none that tells its language.
      const isOwn = line.startsWith('- ') && written.has(line);
      // Among French or Japanese instructions an own rule is taken as foreign without asking for
      // its language. Among English ones languageOf has to recognise it, which also keeps the
      // builder's English rules out.
      const isForeign = isOwn && (!isEnglish || languageOf(line, 'en') !== undefined);
      // The slice takes off "- ", which is put back below. When no rule comes of it, the line goes
      // the same way as the task and all other lines.
      const rule = isForeign && ruleInEnglish(line.slice(2));
      return rule ? `- ${rule}` : eachLine(line, understand);
    })
    .join('\n');
}

/**
 * Gives undefined for a line that is not recognised as another language, so English never reaches
 * taskInEnglish.
 */
function understand(line: string): string | undefined {
  return languageOf(line, 'en') ? taskInEnglish(line) : undefined;
}
