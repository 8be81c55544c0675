import type { Phrase } from './phrases.ts';

/** What the sample users have made and asked before. */
export const samplePhrases: readonly Phrase[] = [
  ['Week in review', 'Revue de la semaine', '今週の振り返り'],
  [
    'What happened in your projects, every Monday',
    'Ce qui s’est passé dans vos projets, chaque lundi',
    '毎週月曜日に、プロジェクトの出来事をお知らせします',
  ],
  [
    'Only what changed since Friday',
    'Seulement ce qui a changé depuis vendredi',
    '金曜日以降の変更だけ',
  ],
  ['Risk radar', 'Radar des risques', 'リスクレーダー'],
  [
    'Finds what could go wrong before it does',
    'Repère ce qui pourrait mal tourner avant que cela n’arrive',
    '問題になりそうなことを早めに見つけます',
  ],
  [
    'What are the biggest risks of my projects?',
    'Quels sont les plus grands risques de mes projets ?',
    '私のプロジェクトの最大のリスクは何ですか？',
  ],
  ['Meeting helper', 'Aide aux réunions', '会議アシスタント'],
  [
    'Gets you ready for the next meeting',
    'Vous prépare à la prochaine réunion',
    '次の会議の準備をします',
  ],
  ['Prepare me for my next meeting', 'Prépare-moi à ma prochaine réunion', '次の会議の準備をして'],
  ['**{name}** is ready to try.', '**{name}** est prêt à être essayé.', '**{name}** を試せます。'],

  ['News for our partners', 'Des nouvelles pour nos partenaires', 'パートナーへのお知らせ'],
  [
    'Write an update about the River partners programme',
    'Rédige une mise à jour sur River partners programme',
    'River partners programme の近況報告を書いて',
  ],
  ['Tidy up the office folder', 'Ranger le dossier du bureau', 'オフィスのフォルダーを片付ける'],
  ['Tidy up this folder', 'Range ce dossier', 'このフォルダーを片付けて'],
  ['What the budget says', 'Ce que dit le budget', '予算の内容'],
  [
    'Summarize the files in this folder. Ask before running commands.',
    'Résume les fichiers de ce dossier. Demande-moi avant d’exécuter des commandes.',
    'このフォルダーのファイルを要約して。コマンドを実行する前に確認して。',
  ],
];
