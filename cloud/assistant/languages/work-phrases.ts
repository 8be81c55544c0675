import type { Phrase } from './phrases.ts';

/** What the assistant says about the work of a team, its meetings and its people. */
export const workPhrases: readonly Phrase[] = [
  [
    'Your next briefs will be like that.',
    'Vos prochains résumés seront ainsi.',
    '次回からのブリーフに反映します。',
  ],
  // What a meeting of the calendar offers
  ['Summarize the plan', 'Résumer le plan', '計画を要約'],
  ['Review the risks', 'Examiner les risques', 'リスクを確認'],
  ['Draft talking points', 'Rédiger des points à aborder', '話すポイントを作成'],
  ['Draft a follow-up', 'Rédiger un suivi', 'フォローアップを作成'],
  [
    'What are the risks in {document}?',
    'Quels sont les risques dans {document} ?',
    '{document} にはどんなリスクがありますか？',
  ],
  [
    'Write talking points from {document}',
    'Rédiger des points à aborder à partir de {document}',
    '{document} から話すポイントを書く',
  ],
  [
    'Write an e-mail from {document}',
    'Rédiger un courriel à partir de {document}',
    '{document} をもとにメールを書く',
  ],
  // Meetings to come
  [
    'What has changed since we last met?',
    'Qu’est-ce qui a changé depuis notre dernière rencontre?',
    '前回の会議から何が変わりましたか？',
  ],
  [
    'What could still go wrong?',
    'Qu’est-ce qui pourrait encore mal tourner?',
    'まだ問題になりそうなことは？',
  ],
  [
    'What have we decided so far?',
    'Qu’avons-nous décidé jusqu’ici?',
    'これまでに何を決めましたか？',
  ],

  // Projects and tasks
  [
    'This could go wrong with {project}:',
    'Voici ce qui pourrait mal tourner avec {project} :',
    '{project} で問題になりそうなこと：',
  ],
  [
    'This was decided about {project}:',
    'Voici ce qui a été décidé pour {project} :',
    '{project} について決まったこと：',
  ],
  [
    'These are the next steps of {project}:',
    'Voici les prochaines étapes de {project} :',
    '{project} の次のステップ：',
  ],
  [
    'This comes next in your projects:',
    'Voici la suite de vos projets :',
    'プロジェクトの次のステップ：',
  ],
  [
    'Your projects could do with ideas about this:',
    'Vos projets auraient besoin d’idées à ce sujet :',
    'アイデアが求められていること：',
  ],
  [
    'These tasks are open in your projects:',
    'Voici les tâches en cours dans vos projets :',
    'プロジェクトで残っているタスク：',
  ],
  ['Your team has finished this:', 'Votre équipe a terminé ceci :', 'チームが完了したこと：'],
  [
    'Your team has finished no task lately. This is under way:',
    'Votre équipe n’a terminé aucune tâche récemment. Voici ce qui avance :',
    '最近完了したタスクはありません。進行中のもの：',
  ],
  [
    'Your colleagues work on this:',
    'Vos collègues travaillent à ceci :',
    '同僚が取り組んでいること：',
  ],
  [
    'Nobody has touched these open tasks for the longest time:',
    'Voici les tâches en cours que personne n’a touchées depuis le plus longtemps :',
    '最も長く手つかずのタスク：',
  ],
  [
    'This is how far your projects are:',
    'Voici où en sont vos projets :',
    'プロジェクトの進み具合：',
  ],
  [
    '{project}: {done} of {count} tasks done, {begun} under way',
    '{project} : tâches terminées, {done} sur {count} ; en cours, {begun}',
    '{project}：{count} 件中 {done} 件完了、{begun} 件進行中',
  ],
  [
    'These messages wait for your answer:',
    'Ces messages attendent votre réponse :',
    '返信を待っているメッセージ：',
  ],
  [
    'Nobody waits for an answer of yours.',
    'Personne n’attend de réponse de votre part.',
    'あなたの返信を待っている人はいません。',
  ],

  [
    'Your team writes about that in apps that you haven’t connected. Connect them, and I can tell you.',
    'Votre équipe en parle dans des applications que vous n’avez pas connectées. Connectez-les, et je pourrai vous le dire.',
    'それについては、まだ接続していないアプリに書かれています。接続すると、お答えできます。',
  ],

  // Documents and messages
  [
    'Most was written in #{channel} lately:',
    'C’est dans #{channel} qu’on a le plus écrit ces derniers temps :',
    '最近最も書き込みが多かったのは #{channel} です。',
  ],
  [
    'These documents have changed lately:',
    'Ces documents ont changé récemment :',
    '最近変更された文書：',
  ],
  [
    'The latest document is “{title}”, changed {when}:',
    'Le document le plus récent est « {title} », modifié {when} :',
    '最新の文書は「{title}」です（更新：{when}）。',
  ],
  [
    'These are the plans of your projects:',
    'Voici les plans de vos projets :',
    'プロジェクトの計画書：',
  ],
  [
    'These are the latest presentations of your projects:',
    'Voici les dernières présentations de vos projets :',
    'プロジェクトの最新のプレゼンテーション：',
  ],
  [
    'This was said in the last meetings that were recorded:',
    'Voici ce qui s’est dit dans les dernières réunions enregistrées :',
    '録画のある最近の会議での話：',
  ],
  ['The newest:', 'Les plus récents :', '最も新しいもの：'],
  [
    'Nobody has changed these for the longest time:',
    'Ceux que personne n’a modifiés depuis le plus longtemps :',
    '最も長く変更されていないもの：',
  ],
  ['{title}, changed {when}', '{title}, modifié {when}', '{title}（更新：{when}）'],
  ['These have changed last:', 'Voici les derniers changements :', '直近の変更：'],
  ['This is what they say:', 'Voici ce qu’ils disent :', '書かれていること：'],
  [
    'I can’t judge whether they contradict each other. This is what they say:',
    'Je ne peux pas juger s’ils se contredisent. Voici ce qu’ils disent :',
    '食い違っているかどうかは判断できませんが、書かれているのは次のことです。',
  ],
  [
    'Choose a recording, and I write down what is said in it.',
    'Choisissez un enregistrement, et je transcris ce qui s’y dit.',
    '録画を選んでいただければ、話されていることを書き起こします。',
  ],

  // Meetings
  [
    'This could be the agenda of “{title}”, {when}:',
    'Voici un ordre du jour possible pour « {title} », {when} :',
    '「{title}」（{when}）の議題案：',
  ],
  [
    'This is still open from “{title}”, {when}:',
    'Voici ce qui reste en suspens depuis « {title} », {when} :',
    '「{title}」（{when}）で残っていること：',
  ],
  [
    'This came out of “{title}”, {when}:',
    'Voici ce qui est ressorti de « {title} », {when} :',
    '「{title}」（{when}）の結果：',
  ],
  [
    'These documents belong to your next meeting, “{title}”, {when}:',
    'Ces documents concernent votre prochaine réunion, « {title} », {when} :',
    '次の会議「{title}」（{when}）に関係する文書：',
  ],
  [
    'These people are in your meetings today:',
    'Voici qui participe à vos réunions aujourd’hui :',
    '今日の会議の参加者：',
  ],
  [
    'You have no more meetings today. These people are in your next ones, {when}:',
    'Vous n’avez plus de réunion aujourd’hui. Voici qui participe aux prochaines, {when} :',
    '今日の会議はもうありません。次（{when}）の会議の参加者：',
  ],
  [
    'You have no more meetings {when}. These are your next ones:',
    'Vous n’avez plus de réunion {when}. Voici les prochaines :',
    '会議はもうありません（{when}）。次の会議：',
  ],
  ['**Who does what**', '**Qui fait quoi**', '**担当**'],
  ['**Decided**', '**Décidé**', '**決定事項**'],
  ['**Risks**', '**Risques**', '**リスク**'],
  ['**Next**', '**Ensuite**', '**次のステップ**'],
  ['**Where we are**', '**Où nous en sommes**', '**現状**'],
  ['**To read before**', '**À lire avant**', '**事前に読むもの**'],
  ['**Where we are** (10 minutes)', '**Où nous en sommes** (10 minutes)', '**現状**（10 分）'],
  [
    '**Open questions** (25 minutes)',
    '**Questions ouvertes** (25 minutes)',
    '**未解決の点**（25 分）',
  ],
  ['**Who does what** (10 minutes)', '**Qui fait quoi** (10 minutes)', '**担当**（10 分）'],

  // People
  [
    '{name} leads {project}, together with {people}.',
    '{name} dirige {project}, avec {people}.',
    '{name}さんが {project} の責任者です。メンバー：{people}',
  ],
  ['Leads {projects}', 'Dirige {projects}', '責任者：{projects}'],
  ['Works on {projects}', 'Travaille sur {projects}', '担当：{projects}'],
  [
    'Last message {when}: “{words}”',
    'Dernier message {when} : « {words} »',
    '最後のメッセージ（{when}）：「{words}」',
  ],
  ['You can write to {email}.', 'Vous pouvez écrire à {email}.', '連絡先：{email}'],
  [
    '{count} people work at {company}.',
    '{count} personnes travaillent chez {company}.',
    '{company} では {count} 人が働いています。',
  ],
  ['Whom do you mean?', 'De qui parlez-vous ?', '誰のことですか？'],

  // Small talk, and what cards say
  [
    'what somebody said: “What did Maya say about the launch?”',
    'ce que quelqu’un a dit : « Qu’a dit Maya cette semaine ? »',
    '誰かの発言：「Mayaさんは今週何と言いましたか？」',
  ],
  [
    'what happened: “Summarize my week”',
    'ce qui s’est passé : « Résumer ma semaine »',
    '出来事：「今週をまとめる」',
  ],
  [
    'for a text: “Write an e-mail to Oliver about the budget”',
    'un texte : « Rédiger un courriel sur Atlas pricing »',
    '文章：「Atlas pricing についてのメールを書く」',
  ],
  ['This comes first today:', 'Voici les priorités du jour :', '今日、最初にすること：'],
  [
    'These are the tasks of each project:',
    'Voici les tâches de chaque projet :',
    '各プロジェクトのタスク：',
  ],
  [
    'Connect {app}, and I can look there too.',
    'Connectez {app}, et je pourrai aussi y chercher.',
    '{app} を接続すると、そこも調べられます。',
  ],
  [
    'Shall I put this into your calendar?',
    'Dois-je l’ajouter à votre calendrier ?',
    '予定表に追加しますか？',
  ],
  ['Two questions first:', 'Deux questions d’abord :', '先に 2 つ質問があります。'],
  ['Tell me a little more:', 'Dites-m’en un peu plus :', 'もう少し教えてください。'],
  ['I can do that for you:', 'Je peux le faire pour vous :', '代わりに行えます。'],
  ['I need to know one more thing.', 'Il me manque une information.', 'もう 1 つ教えてください。'],
  [
    'Then I leave everything as it is.',
    'Alors je laisse tout tel quel.',
    'では、このままにしておきます。',
  ],
];
