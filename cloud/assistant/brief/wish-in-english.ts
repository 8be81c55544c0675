/*
 * Turns French and Japanese wishes into the few English phrasings that the brief understands. The
 * text is made plain, the patterns are tried in order, and the first that yields a topic decides
 * between leaving out and beginning with. A separate check for negation then turns the result
 * round.
 */
import { topicInEnglish } from '../languages/everyday-words.ts';
import { languageOf } from '../languages/language.ts';
import { plainText } from '../languages/plain-text.ts';

/** What cards of a brief are about, beside the projects. */
const subjects: readonly (readonly [pattern: RegExp, english: string])[] = [
  [/\btaches?\b|タスク|作業/gi, ' tasks '],
  [/\btendances?\b|トレンド|傾向/gi, ' trends '],
  [/\b(?:collegues?|equipe)\b|同僚|チーム/gi, ' teammate '],
  [/\bquestions?\b|質問/gi, ' question '],
  [/\b(?:documents?|fichiers?)\b|文書|ドキュメント|ファイル/gi, ' documents '],
  [/\b(?:nouvelles|infos?)\b|の?(?:話題?|こと|情報|ニュース|カード)/gi, ' '],
];

/**
 * Takes in any run of articles before the name, so that "mes taches" is captured as "taches".
 */
const articles = "(?:(?:les?|la|l'|des?|du|mes|ma|mon) ?)*";
const wishes: readonly (readonly [pattern: RegExp, english: string])[] = [
  [
    new RegExp(
      `\\b(?:sans|pas d[eu']s?|moins d[eu']s?|laisse\\S* de cote|(?:masqu|cach|retir|enlev|supprim|ignor)\\S*|(?:ne (?:me )?(?:montre|parle)|n'affiche)\\S* (?:pas|plus)(?: d[eu']s?)?|ne veux (?:pas|plus)(?! que )(?: voir)?(?: d[eu']s?)?|arrete\\S* de (?:me )?(?:montrer|parler)(?: d[eu']s?)?) ${articles}(.+?)(?= mais |$)`,
      'i',
    ),
    'Leave out',
  ],
  [
    new RegExp(
      `\\b(?:commence\\S*(?: pas)? par|d'abord|concentre\\S* sur|met\\S*(?= .* en premier)) ${articles}(.+?)(?: en premier| d'abord)?$`,
      'i',
    ),
    'Begin with',
  ],
  [
    /^(.+?)(?:は|を|に関する.*を|の.*を)?(?:除|省|外し|隠|非表示|表示しない|出さない|見せない|(?:もう)?(?:見たくない|い[らり](?:ない|ません)|要[らり](?:ない|ません))|もういい|不要|なし)/,
    'Leave out',
  ],
  [/^(.+?)(?:を|から)(?:最初|先|始め|優先|一番上|重視)/, 'Begin with'],
];

/** "Ne masque pas les tâches", "タスクを隠さないで". Not to show something is to leave it out. */
const forbidding =
  /^n(?:e |')(?!me (?:montre|parle)|montre|parle|affiche|veux).*\b(?:pas|plus)\b|^pas sans\b|\bne veux (?:pas|plus) que\b|(?:[除省外し隠]\S*|(?:最初|先|始め|優先|一番上|重視)\S*)ない(?:で|こと)/i;

/** What a brief is to leave out or to begin with, said in French or Japanese. Undefined for all else. */
export function wishInEnglish(wish: string): string | undefined {
  // The patterns are written without accents and with a straight apostrophe, so they have to be
  // matched against the plain text, not the wish as typed.
  const said = plainText(wish);
  const language = languageOf(said, 'fr') ?? 'fr';
  if (said.endsWith('?')) return undefined;
  for (const [pattern, english] of wishes) {
    const [, named] = pattern.exec(said) ?? [];
    if (!named) continue;
    // The English names come with spaces around them because Japanese puts none between a noun and
    // what follows it.
    const subject = subjects.reduce((text, [one, name]) => text.replace(one, name), named);
    // In "Ne masque plus les tâches" the capture starts behind the verb, as "plus les taches". The
    // negation is cut off here, and forbidding finds it again in the whole sentence.
    const topic = topicInEnglish(subject.replace(/^(?:pas|plus) /, ''), language);
    if (topic)
      return forbidding.test(said)
        ? `Do not ${english.toLowerCase()} ${topic}`
        : `${english} ${topic}`;
  }
  return undefined;
}
