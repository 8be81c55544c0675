import type { Phrase } from './phrases.ts';

/** What agents say, and who builds them. */
export const agentPhrases: readonly Phrase[] = [
  // Building
  [
    '**{name}** is ready to try. Run it beside this chat, and tell me what it should do differently.',
    '**{name}** est prêt à être essayé. Lancez-le à côté de cette conversation, et dites-moi ce qu’il devrait faire autrement.',
    '**{name}** を試せます。このチャットの横で実行して、直したいところを教えてください。',
  ],
  [
    'Its schedule says {when} now, and is still off.',
    'Son horaire indique maintenant {when}, mais il est encore désactivé.',
    'スケジュールは{when}になりましたが、まだオフです。',
  ],
  [
    'It runs {when} as soon as it is published.',
    'Il s’exécutera {when} dès sa publication.',
    '公開すると実行されます：{when}。',
  ],
  ['It runs {when}.', 'Il s’exécute {when}.', '実行：{when}。'],
  [
    'It can’t run {when}: you have as many schedules as one person may have.',
    'Il ne peut pas s’exécuter {when} : vous avez atteint le nombre maximal d’horaires.',
    '実行できません（{when}）。スケジュールの数が上限に達しています。',
  ],
  [
    'It can’t start by itself “{when}”. It can on days of the week or of the month, or every few hours.',
    'Il ne peut pas démarrer seul à ce rythme : « {when} ». Il le peut certains jours de la semaine ou du mois, ou toutes les quelques heures.',
    '「{when}」には自動で実行できません。曜日、毎月の日付、または数時間ごとなら実行できます。',
  ],
  [
    'Months without that day are left out.',
    'Les mois qui n’ont pas ce jour sont omis.',
    'その日がない月には実行されません。',
  ],
  [
    'I don’t know what time it is in “{place}”, so it goes by your time.',
    'Je ne connais pas l’heure de « {place} » : c’est donc la vôtre qui compte.',
    '「{place}」の時刻がわからないため、お使いの時刻で実行します。',
  ],
  [
    'It starts once a day, so “{when}” is left out.',
    'Il démarre une fois par jour : « {when} » est donc omis.',
    '実行は 1 日 1 回なので、「{when}」は含まれません。',
  ],
  [
    'No schedule can say “{when}”, so that is left out.',
    'Aucun horaire ne peut tenir compte de « {when} » : c’est donc omis.',
    'スケジュールでは「{when}」を指定できないため、含まれません。',
  ],
  [
    'One schedule has one time. You can add “{when}” under “Schedule”.',
    'Un horaire n’a qu’une heure. Vous pouvez ajouter « {when} » sous « Planifier ».',
    '1 つのスケジュールの時刻は 1 つです。「{when}」は「スケジュール」で追加できます。',
  ],
  [
    'I can’t read “{name}” any more: it was deleted or moved.',
    'Je ne peux plus lire « {name} » : ce document a été supprimé ou déplacé.',
    '「{name}」を読めなくなりました。削除または移動されています。',
  ],
  [
    '**{name}** was deleted, or is no longer shared with you. Its schedule has stopped.',
    '**{name}** a été supprimé ou n’est plus partagé avec vous. Son horaire est arrêté.',
    '**{name}** は削除されたか、共有が解除されました。スケジュールは停止しました。',
  ],
  [
    'This agent was deleted, or is no longer shared with you. Its schedule has stopped.',
    'Cet agent a été supprimé ou n’est plus partagé avec vous. Son horaire est arrêté.',
    'このエージェントは削除されたか、共有が解除されました。スケジュールは停止しました。',
  ],
  [
    'You can choose under “Schedule” when it runs.',
    'Vous pouvez choisir sous « Planifier » quand il s’exécute.',
    '実行する日時は「スケジュール」で選べます。',
  ],
  [
    'Its earlier versions are in the list beside its name.',
    'Ses versions antérieures sont dans la liste à côté de son nom.',
    '以前のバージョンは、名前の横の一覧にあります。',
  ],
  [
    'I only change how it works. You can run, rename and publish it on this page, and share or delete it where your agents are.',
    'Je ne change que sa façon de travailler. Vous pouvez l’exécuter, le renommer et le publier sur cette page, et le partager ou le supprimer là où sont vos agents.',
    '変更できるのは働き方だけです。実行、名前の変更、公開はこのページで、共有と削除はエージェントの一覧でできます。',
  ],
  ['I changed nothing.', 'Je n’ai rien changé.', '何も変更していません。'],
  [
    'I work by your instructions now.',
    'Je suis maintenant vos instructions.',
    'これからはその指示に従います。',
  ],
  [
    'I know these documents now.',
    'Je connais maintenant ces documents.',
    'これらの文書を読みました。',
  ],
  ['Done.', 'C’est fait.', '変更しました。'],
  [
    'Done. From now on: Answer in at most three sentences.',
    'C’est fait. Désormais : trois phrases au plus.',
    '変更しました。これからは 3 文以内で答えます。',
  ],
  [
    'Done. From now on: Answer in at most thirty sentences.',
    'C’est fait. Désormais : trente phrases au plus.',
    '変更しました。これからは 30 文以内で答えます。',
  ],
  [
    'Done. From now on: Write in a formal tone.',
    'C’est fait. Désormais : un ton soutenu.',
    '変更しました。これからは改まった文章で書きます。',
  ],
  ['Done. From now on: {rule}', 'C’est fait. Désormais : {rule}', '変更しました。これから：{rule}'],
  [
    'Two questions, so that it does what you need:',
    'Deux questions, pour qu’il fasse ce qu’il vous faut :',
    'ご希望に合わせるため、2 つ質問があります。',
  ],
  [
    'What should the agent look at?',
    'Que doit consulter l’agent ?',
    'エージェントは何を見ますか？',
  ],
  ['What my team writes', 'Ce que mon équipe écrit', 'チームが書くこと'],
  ['What customers ask', 'Ce que les clients demandent', 'お客様からの質問'],
  ['My meetings', 'Mes réunions', '自分の会議'],
  ['How long may its answer be?', 'Quelle longueur sa réponse peut-elle avoir ?', '回答の長さは？'],
  ['A few lines', 'Quelques lignes', '数行'],
  ['As long as it takes', 'Autant qu’il le faut', '必要なだけ'],

  // Progress
  ['Understanding what you need', 'Compréhension de votre besoin', 'ご希望を確認しています'],
  ['Writing the instructions', 'Rédaction des instructions', '指示を書いています'],
  ['Looking through your documents', 'Recherche dans vos documents', '文書を調べています'],
  ['Reading {title}', 'Lecture de {title}', '{title} を読んでいます'],
  ['Writing', 'Rédaction', '書いています'],
  ['Writing the draft', 'Rédaction du brouillon', '下書きを書いています'],
  ['Choosing a tool', 'Choix d’un outil', 'ツールを選んでいます'],

  // Answers of agents
  [
    'This could go wrong in {about}:',
    'Voici ce qui pourrait mal tourner dans {about} :',
    '{about} で起こりうる問題：',
  ],
  [
    'This is still to do in {about}:',
    'Voici ce qui reste à faire dans {about} :',
    '{about} でまだすること：',
  ],
  [
    'This was decided in {about}:',
    'Voici ce qui a été décidé dans {about} :',
    '{about} での決定：',
  ],
  [
    'These colleagues work on {about}:',
    'Ces collègues travaillent sur {about} :',
    '{about} の担当者：',
  ],
  ['This was spent:', 'Voici ce qui a été dépensé :', '支出：'],
  ['This is what customers say:', 'Voici ce que disent les clients :', 'お客様の声：'],
  ['This is what {about} is for:', 'Voici à quoi sert {about} :', '{about} の目的：'],
  [
    'This is what our projects are for:',
    'Voici à quoi servent nos projets :',
    '全プロジェクトの目的：',
  ],
  [
    'Nobody has commented on the videos lately. This is said in those of {about}:',
    'Personne n’a commenté les vidéos récemment. Voici ce qui se dit dans celles de {about} :',
    '動画に新しいコメントはありません。{about} の動画の内容：',
  ],
  [
    'This is new {when} in {about}:',
    'Voici du nouveau {when} dans {about} :',
    '{about} の新しい動き（{when}）：',
  ],
  [
    'Nobody has written anything new in {about} {when}.',
    'Personne n’a rien écrit de nouveau dans {about} {when}.',
    '{when}、{about} に新しい投稿はありません。',
  ],
  ['This is new in {about}:', 'Voici du nouveau dans {about} :', '{about} の新しい動き：'],
  [
    'Your team has written nothing about that yet.',
    'Votre équipe n’a encore rien écrit à ce sujet.',
    'それについて、チームはまだ何も書いていません。',
  ],
  [
    'Your team has written nothing about “{subject}” yet.',
    'Votre équipe n’a encore rien écrit sur « {subject} ».',
    '「{subject}」について、チームはまだ何も書いていません。',
  ],
  [
    'Ask me what you want to know.',
    'Demandez-moi ce que vous voulez savoir.',
    '知りたいことを聞いてください。',
  ],

  // Asking for leave
  [
    'It waits for your answer before it goes on.',
    'Il attend votre réponse avant de continuer.',
    '続けるには、あなたの返答が必要です。',
  ],
  ['I want to see what is there.', 'Je veux voir ce qui s’y trouve.', '中身を確認するためです。'],
  [
    'This changes what others read.',
    'Cela modifie ce que d’autres lisent.',
    'ほかの人が読む内容が変わります。',
  ],
  [
    'Other folders may know more about it.',
    'D’autres dossiers en disent peut-être plus.',
    'ほかのフォルダーに詳しい情報があるかもしれません。',
  ],
  [
    'The user lets me find no documents.',
    'Je n’ai pas le droit de chercher des documents.',
    'ドキュメントの検索が許可されていません。',
  ],

  // Replies that agents draft
  [
    'No e-mail waits for your answer.',
    'Aucun courriel n’attend votre réponse.',
    '返信を待っているメールはありません。',
  ],
  [
    'One e-mail waits for your answer:',
    'Un courriel attend votre réponse :',
    '1 通のメールが返信を待っています。',
  ],
  [
    '{count} e-mails wait for your answer:',
    '{count} courriels attendent votre réponse :',
    '{count} 通のメールが返信を待っています。',
  ],
  ['**{title}**, from {name}', '**{title}**, de {name}', '**{title}**、{name}さんから'],
  [
    'Nobody has asked yet. This is how I would answer:',
    'Personne n’a encore demandé. Voici comment je répondrais :',
    'まだ問い合わせはありません。届いたら次のように返信します。',
  ],
  ['Hello,', 'Bonjour,', 'こんにちは。'],
  ['Hello {name} team,', 'Bonjour à l’équipe de {name},', '{name} の皆さま、'],
  ['Hi {name},', 'Bonjour {name},', '{name}さん、'],
  [
    'Thank you for asking about our prices.',
    'Merci de votre intérêt pour nos prix.',
    '料金についてのお問い合わせ、ありがとうございます。',
  ],
  [
    'Thank you for asking about {subject}.',
    'Merci de votre question sur {subject}.',
    '{subject} についてのお問い合わせ、ありがとうございます。',
  ],
  [
    'Please tell us how many sites you have and how large they are. You get our quote then.',
    'Dites-nous combien de sites vous avez et quelle est leur taille. Vous recevrez alors notre soumission.',
    '拠点の数と規模をお知らせください。お見積もりをお送りします。',
  ],
  [
    'Please tell us if you need to know more.',
    'N’hésitez pas à nous écrire pour en savoir plus.',
    'ほかに知りたいことがあればお知らせください。',
  ],
  [
    'I do, and it is {state}. Do start on it, and let us talk about it first.',
    'C’est moi, et c’est {state}. Commencez, mais parlons-en d’abord.',
    '私が担当で、状況は「{state}」です。着手していただいて大丈夫ですが、先に話しましょう。',
  ],
  [
    '{name} does, and it is {state}. Do start on it, and let us talk about it first.',
    '{name} s’en occupe, et c’est {state}. Commencez, mais parlons-en d’abord.',
    '{name}さんが担当で、状況は「{state}」です。着手していただいて大丈夫ですが、先に話しましょう。',
  ],
  ['[Your answer]', '[Votre réponse]', '[ご返信の内容]'],
  ['Best regards,\\', 'Cordialement,\\', 'よろしくお願いいたします。\\'],
];
