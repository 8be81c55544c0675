import { everydayInEnglish } from './languages/everyday-questions.ts';
import { topicInEnglish } from './languages/everyday-words.ts';
import { languageOf } from './languages/language.ts';
import { ownTextInEnglish } from './languages/own-texts.ts';
import { offeredInEnglish } from './languages/translate.ts';

/**
 * Phrases of the languages that the sample users speak, as far as they ask for something that the
 * assistant can do. What the team has written is English.
 */
const phrases: readonly (readonly [pattern: RegExp, english: string])[] = [
  // French
  [/^\s*(?:bonjour|salut)\b/i, 'Hello'],
  [/^\s*merci\b/i, 'Thanks'],
  [
    /(?:qui )?(?:me )?prépar\S* (?:à|pour) (?:mes|ma|la|les) (?:prochaines? )?réunions?/i,
    'Prepare me for my next meeting',
  ],
  [/(?:qui )?(?:me )?(?:liste|montre|rappelle|énumère|dresse)\S* .*?mes tâches/i, 'List my tasks'],
  [/me mettre au courant|mettez-moi au courant/i, 'Catch me up'],
  [/trouver des idées/i, 'Brainstorm ideas'],
  [
    /(?:quelles sont )?les mises à jour les plus récentes|quoi de neuf|qu[’']y a-t-il de neuf/i,
    'What is new',
  ],
  [/sont les plus à jour/i, 'are up-to-date'],
  [/sommaire pour la direction/i, 'executive summary'],
  [/ordre du jour/i, 'agenda'],
  [/résum\S*/i, 'Summarize'],
  [/^\s*range[rz]? (?:ce|le) dossier\W*$/i, 'Tidy up this folder'],
  // What follows is to stay where it is, or asks for another order.
  [/^\s*range[rz]? (?:ce|le) dossier\b(.+)$/is, 'Tidy up this folder except$1'],
  [/^\s*(?:écri|rédige)\S* un rapport d[’']étape/i, 'Write a status report'],
  [/(?:quand est )?(?:ma|la) prochaine réunion/i, 'When is my next meeting'],
  [/qui (?:dirige|s[’']occupe d[eu]|est responsable d[eu])/i, 'Who leads'],
  [/que (?:sait-on|savons-nous)/i, 'What is known'],
  [/quels sont les risques/i, 'What are the risks'],
  [/(?:écri(?:re|s|vez)|rédige[rz]?) un (?:courriel|e-?mail|message)/i, 'Write an e-mail'],
  [/au sujet d(?:es?|u)|à propos d(?:es?|u)/i, 'about'],
  [/ à (?=\p{Lu})/gu, ' to '],
  [/ sur (?:l(?:es?|a) |l[’'])?/gi, ' about '],
  [/ (?:à|au|aux|avec|ce|cette|dans|de|des|du|et|la|le|les|pile|pour|sur|une?)(?= |$)/gi, ' '],
  // Japanese
  [
    /^(.+?)\s*(?:について|に関する)の?\s*(?:メール|メッセージ)を(?:書|作成)\S*$/,
    'Write an e-mail about $1',
  ],
  [
    /^(.+?)\s*(?:について|に関する)の?\s*(?:文書|文章|資料|レポート|報告書)を(?:書|作成)\S*$/,
    'Write a report about $1',
  ],
  [/^\s*(?:こんにちは|おはよう|お疲れ(?:さま|様)).*/, 'Hello'],
  [/ありがとう(?:ございます)?/, 'Thanks'],
  [
    /(?:次の)?(?:会議|ミーティング)の準備(?:を?して(?:ください)?|をする)?/,
    ' Prepare me for my next meeting ',
  ],
  [/(?:私の)?タスクを(?:一覧に?|教えて|リスト|まとめ)\S*/, ' List my tasks '],
  [/最新の状況を教えて/, 'Catch me up'],
  [/アイデアを出し合う/, 'Brainstorm ideas'],
  [/直近の更新内容は何ですか|新しい情報を教えて/, 'What is new'],
  [/最も新しいアイテムはどれですか/, 'up-to-date'],
  [/エグゼクティブ\s?サマリー/, 'executive summary'],
  [/議題/, 'agenda'],
  [/次の会議はいつ(?:ですか)?/, 'When is my next meeting'],
  [/^このフォルダーを(?:片付|整理)[^、。\n]*。?$/, 'Tidy up this folder'],
  [/^このフォルダーを(?:片付|整理)[^、。\n]*[、。\n](.+)$/s, 'Tidy up this folder except $1'],
  [/^(.+)このフォルダーを(?:片付|整理).*$/s, 'Tidy up this folder except $1'],
  [/進捗報告を書\S*/, 'Write a status report'],
  [/(?:を|の)?要約(?:して(?:ください)?)?/, ' Summarize '],
  [/(?:は|を)?誰が(?:担当|リード)(?:して)?(?:いますか|しますか|ですか)?/, ' Who leads '],
  [/リスク(?:は何ですか)?/, 'What are the risks '],
  [/について|の担当(?:者)?は誰(?:ですか)?/, ' '],
];

const isJapanese = /[\u3040-\u30ff\u4e00-\u9fff]/;

/** What isn't to be done, so that nobody reads the opposite: "Ne supprime rien", "片付けないでください". */
const forbidding =
  /^\s*n(?:e |[’'])(?!oubli|est\b|y a).*(?<!\p{L})(?:pas|rien|jamais|plus|aucune?)(?!\p{L})[^?]*$|(?<!忘れ)(?:ない(?:で|こと|ように)|なくて(?:も)?(?:いい|よい|結構))(?:して|(?:くだ|下)さい|ほしい|です|ね|よ)*[。！!\s]*$/isu;

/** What the user asks, in English where it is asked in another language that we know some of. */
export function intoEnglish(text: string): string {
  const offered = offeredInEnglish(text) ?? ownTextInEnglish(text);
  if (offered) return offered;
  if (forbidding.test(text)) {
    const named = isJapanese.test(text)
      ? text.replace(/[\u3040-\u30ff\u4e00-\u9fff、。！？]+/g, ' ')
      : text.replace(/^\s*n(?:e |[’'])/i, '');
    return `Never ${named.trim()}`.trim();
  }
  // "Plus court" and "et mardi?" have no word by which French is known.
  const language =
    /^\s*(?:plus|encore|trop|un peu|et|ajoute[rz]?|retire[rz]?|remplace[rz]?)\s/i.test(text)
      ? 'fr'
      : languageOf(text, 'en');
  const everyday = language && everydayInEnglish(text, language);
  if (everyday) return everyday;
  if (isJapanese.test(text)) {
    const known = translate(text);
    // What is left of it is no word that stands in any document.
    const left = known.replace(/[\u3040-\u30ff\u4e00-\u9fff、。！？]+/g, ' ').trim();
    // Numbers alone stand in documents about anything.
    return /\p{L}/u.test(left) ? left : (topicInEnglish(text, 'ja') ?? text);
  }
  const isKnown = phrases.some(([pattern]) => !pattern.global && pattern.test(text));
  return isKnown ? translate(text).replace(/\s+/g, ' ').trim() : text;
}

function translate(text: string): string {
  return phrases.reduce((result, [pattern, english]) => result.replace(pattern, english), text);
}
