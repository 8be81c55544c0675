/*
 * Translates a brief after it has been written in English, so the code that writes it needs no
 * languages of its own. The user's locale picks the language, then every string inside the brief
 * is looked up line by line among the phrases. A line that fits no phrase stays as it is, which
 * lets the titles and words of the team through.
 */
import type { RequestContext } from '../../request-context.ts';
import { ownLanguage } from '../languages/language.ts';
import type { Phrase } from '../languages/phrases.ts';
import { createTranslation } from '../languages/translate.ts';

/** What a brief says beside the titles and words of the team. */
const phrases: readonly Phrase[] = [
  ['{count}h ago', 'il y a {count} h', '{count} 時間前'],
  ['yesterday', 'hier', '昨日'],
  ['{count} days ago', 'il y a {count} jours', '{count} 日前'],
  ['Waiting for you', 'Vous attend', '返信待ち'],
  ['In progress', 'En cours', '進行中'],
  ['In review', 'En révision', '確認中'],
  ['To do', 'À faire', '未着手'],
  [
    '{name} asks who looks after this: {task}',
    '{name} demande qui s’en occupe : {task}',
    '{name}さんが担当者を探しています：{task}',
  ],
  [
    "**{name}** can't go on without an answer {source}",
    '**{name}** ne peut pas continuer sans réponse {source}',
    '**{name}**さんは返事がないと先に進めません {source}',
  ],
  [
    'These are open in your projects.',
    'En cours dans vos projets.',
    'プロジェクトで残っているタスクです。',
  ],
  ['{project}: what belongs together', '{project} : ce qui va ensemble', '{project}：関連する情報'],
  [
    '{news} One thing to keep in mind: {risk}',
    '{news} À garder à l’esprit : {risk}',
    '{news} 注意点：{risk}',
  ],
  [
    'It is told in several of your apps, and nowhere as a whole.',
    'Plusieurs de vos applications en parlent, mais aucune ne dit tout.',
    '複数のアプリに分かれていて、全体はどこにもまとまっていません。',
  ],
  [
    'Working on {project}, last on “{title}”.',
    'Travaille sur {project}, en dernier sur « {title} ».',
    '{project} を担当。直近の作業：「{title}」',
  ],
  ['Where most is going on', 'Là où ça bouge le plus', '動きの多いプロジェクト'],
  ['New in {project}.', 'Nouveau dans {project}.', '{project} の新着です。'],
  ['Worth reading', 'À lire', '読む価値あり'],
  ['Shared by {name}.', 'Partagé par {name}.', '{name}さんが共有しました。'],
  [
    'You may have missed this meeting',
    'Vous avez peut-être manqué cette réunion',
    '見逃したかもしれない会議',
  ],
  ['Recording of "{meeting}"', 'Enregistrement de « {meeting} »', '「{meeting}」の録画'],
  [
    'It is time for your weekly update',
    'C’est le moment de votre point hebdomadaire',
    '週次報告の時間です',
  ],
  [
    'You have written one about {project} each week.',
    'Vous en écrivez un sur {project} chaque semaine.',
    '{project} について毎週書いています。',
  ],
  ['From the company', 'De l’entreprise', '会社から'],
  ['Devices that measure right now', 'Appareils qui mesurent en ce moment', '現在測定中の機器'],
  ['Rivers', 'Rivières', '河川'],
  ['Harbours', 'Ports', '港'],
  ['Keep in mind: {risk}', 'À garder à l’esprit : {risk}', '注意点：{risk}'],
];

/**
 * The English side must keep the exact wording of the code that writes briefs. tellAge gives "3h
 * ago", which fits "{count}h ago" with a count of 3; if only one of the two changes, that line
 * stays in English.
 */
const { fromEnglish } = createTranslation(phrases);

/** All texts of a brief in the user's language. */
export function inOwnLanguage<Part>(brief: Part, { user }: Pick<RequestContext, 'user'>): Part {
  const language = ownLanguage(user.locale);
  // Without a language to translate into, the caller gets the same object back, not a copy.
  if (!language) return brief;
  const say = fromEnglish[language];
  const translate = (part: unknown): unknown => {
    // Phrases cover single lines, while a narrative has several. Splitting and joining at the same
    // character keeps its blank lines.
    if (typeof part === 'string')
      return part
        .split('\n')
        .map((line) => say(line) ?? line)
        .join('\n');
    if (Array.isArray(part)) return part.map(translate);
    // Numbers, booleans and undefined pass unchanged. Null needs its own check, as its typeof is
    // "object" too.
    if (typeof part !== 'object' || part === null) return part;
    // Field names stay, but every value is looked up, whatever its field. The copy holds only an
    // object's own enumerable fields, so a brief must be plain data: a Date would end up as an
    // empty object.
    return Object.fromEntries(
      Object.entries(part).map(([name, value]) => [name, translate(value)]),
    );
  };
  return translate(brief) as Part;
}
