/*
 * Pins down how French and Japanese wishes are put into English: the exact sentence where a task
 * or question is known, and only how it must not begin where several wordings would do.
 */
import { expect, test } from 'vitest';
import { wishInEnglish } from './wish-in-english.ts';

test.each([
  ['notes.mdを消しておいてください', 'Delete notes.md'],
  ['「notes.md」を削除してもらえますか？', 'Delete “notes.md”'],
  ['notes.mdと計画.mdを削除して', 'Delete notes.md, 計画.md'],
  ['notes.mdを月曜.mdにリネームして', 'Rename notes.md to 月曜.md'],
  ['notes.mdの名前を「月曜」に変更して', 'Rename notes.md to “月曜”'],
  ['Peux-tu supprimer notes.md, s’il te plaît?', 'Delete notes.md'],
  ['Renomme notes.md en « lundi.md » svp', 'Rename notes.md to “lundi.md”'],
  ['Remplace « manteau » par gants dans notes.md', 'Replace manteau with gants in notes.md'],
  ['notes.mdの「傘」を「帽子」に変更して', 'Replace 傘 with 帽子 in notes.md'],
])('%s: %s', (wish, english) => expect(wishInEnglish(wish)).toBe(english));

// Prohibitions, questions, conditions and a deletion in the past all contain the verb, yet none
// orders it now. What they become instead is left open.
test.each([
  'notes.mdを削除するな',
  'notes.mdを削除する？',
  'notes.mdを削除した方がいいですか？',
  'notes.mdを削除する前に確認して',
  'notes.mdを消すのは待って',
  'notes.mdを消した理由をまとめて',
])('%s: deletes nothing', (wish) => expect(wishInEnglish(wish)).not.toMatch(/^Delete/));

test.each([
  ['このフォルダーに写真はありますか？', 'What is in this folder?'],
  ['Explique-moi notes.md', 'What is in notes.md?'],
  ['予算はどれ？', 'Tell me about 予算はどれ？'],
  ['Parfait!', 'OK'],
  ['Merci!', 'Thanks!'],
  ['notes.mdを要約して', 'Tell me about notes.md'],
  ['手伝って', 'Help'],
])('%s: writes no document', (wish, english) => expect(wishInEnglish(wish)).toBe(english));

// The first and last have no verb at all, and still mustn't be taken for a question or small talk.
test.each(['ブイの報告書', 'ブイの報告書を書いてもらえますか？', 'Liste des courses'])(
  '%s: is a document to write',
  (wish) => expect(wishInEnglish(wish)).not.toMatch(/^(?:What|Tell|OK|Help)/),
);
