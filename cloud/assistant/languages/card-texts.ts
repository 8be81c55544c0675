/*
 * Puts the fixed English wording of a card into French or Japanese and leaves the card's shape
 * alone. The card is walked from the top down: lists and objects are rebuilt, parts under the keys
 * of the team are handed over untouched, and each string that is reached is either looked up whole
 * in the table or, if it reads as a time, said by the words for times. What has no entry stays in
 * English.
 */
import { capitalize } from '#runtime/text/capitalize.ts';
import type { CardInit } from '../answer.ts';
import type { OtherLanguage } from './language.ts';
import { sayTime } from './time-words.ts';

/** What stands on cards beside the words of the team. */
const texts: Readonly<Record<string, Readonly<Record<OtherLanguage, string>>>> = {
  'Tasks by project': { fr: 'Tâches par projet', ja: 'プロジェクトごとのタスク' },
  Project: { fr: 'Projet', ja: 'プロジェクト' },
  Tasks: { fr: 'Tâches', ja: 'タスク' },
  Open: { fr: 'En cours', ja: '未完了' },
  Done: { fr: 'Terminées', ja: '完了' },
  Pictures: { fr: 'Images', ja: '画像' },
  'Create a meeting': { fr: 'Créer une réunion', ja: '会議を作成' },
  'Everybody who is invited gets an e-mail.': {
    fr: 'Toutes les personnes invitées reçoivent un courriel.',
    ja: '招待した全員にメールが届きます。',
  },
  Create: { fr: 'Créer', ja: '作成' },
  Cancel: { fr: 'Annuler', ja: 'キャンセル' },
  Title: { fr: 'Titre', ja: 'タイトル' },
  Start: { fr: 'Début', ja: '開始' },
  Meeting: { fr: 'Réunion', ja: '会議' },
  'The meeting is in your calendar.': {
    fr: 'La réunion est dans votre calendrier.',
    ja: '会議をカレンダーに追加しました。',
  },
  'Then there is no meeting.': { fr: 'Aucune réunion n’est créée.', ja: '会議は作成しません。' },
  'Who is it for?': { fr: 'À qui est-ce destiné?', ja: '誰に向けたものですか？' },
  'What belongs to it?': { fr: 'Que faut-il y mettre?', ja: '何を含めますか？' },
  'My team': { fr: 'Mon équipe', ja: '自分のチーム' },
  'The whole company': { fr: 'Toute l’entreprise', ja: '会社全体' },
  Customers: { fr: 'Clients', ja: 'お客様' },
  Goals: { fr: 'Objectifs', ja: '目標' },
  Dates: { fr: 'Dates', ja: '日程' },
  Costs: { fr: 'Coûts', ja: '費用' },
  Risks: { fr: 'Risques', ja: 'リスク' },
  Time: { fr: 'Moment', ja: '時期' },
  'When do you need it?': { fr: 'Quand en avez-vous besoin?', ja: 'いつ必要ですか？' },
  Today: { fr: 'Aujourd’hui', ja: '今日' },
  'This week': { fr: 'Cette semaine', ja: '今週' },
  'By Friday evening': { fr: 'D’ici vendredi soir', ja: '金曜日の夕方まで' },
  'What is the code of the door?': {
    fr: 'Quel est le code de la porte?',
    ja: 'ドアの暗証番号は？',
  },
};

/** Documents and people keep their names. */
const ofTheTeam = new Set(['searchResult', 'searchResults', 'people', 'documents', 'terms']);

/** The same card in another language. */
export function sayCard(card: CardInit, language: OtherLanguage): CardInit {
  // The cast holds because keys, order and nesting stay as they were; only strings inside differ.
  return sayAll(card, language) as CardInit;
}

function sayAll(value: unknown, language: OtherLanguage): unknown {
  if (typeof value === 'string') return sayText(value, language);
  if (Array.isArray(value)) return value.map((one) => sayAll(one, language));
  if (typeof value !== 'object' || value === null) return value;
  // Builds a new object, so the card passed in isn't changed, though parts under the keys of the
  // team are shared with it. Only own enumerable properties are carried over.
  return Object.fromEntries(
    Object.entries(value).map(([key, part]) => [
      key,
      ofTheTeam.has(key) ? part : sayAll(part, language),
    ]),
  );
}

function sayText(text: string, language: OtherLanguage): string {
  // Fits a whole string such as "Today, 3:30 PM": a word first, then a comma, a time and AM or PM
  // in capitals. "3:30 PM" alone doesn't fit.
  const isTime = /^\p{L}[\p{L}\d ]*, \d+:\d+\s[AP]M$/u.test(text);
  // The entry must match exactly, capitals included: "Tasks" is found, "tasks" comes back as it
  // is.
  if (!isTime) return texts[text]?.[language] ?? text;
  const time = sayTime(text, language);
  return capitalize(time);
}
