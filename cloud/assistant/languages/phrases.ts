/*
 * Joins the assistant's sentences and the questions it may be asked into one list, each in
 * English, French and Japanese. It is data only: nothing here searches the list or fills in
 * values. The order of the list is part of its meaning, as a row with a value in braces can also
 * fit what a plainer row says word for word. The rows of workPhrases therefore come before all
 * others, then those written here, then the writing, agent and sample phrases. A new row that is
 * more exact than an existing one belongs above it.
 */
import { agentPhrases } from './agent-phrases.ts';
import { samplePhrases } from './sample-phrases.ts';
import { workPhrases } from './work-phrases.ts';
import { writingPhrases } from './writing-phrases.ts';

export type Phrase = readonly [english: string, french: string, japanese: string];

/**
 * What the assistant says in its own words, and may be asked: the same in the languages of the sample users.
 * What stands in braces is a value; `{when}` is a time in words. What documents say stays as it is.
 */
export const phrases: readonly Phrase[] = [
  ...workPhrases,

  // Beside cards
  [
    'The meeting is in your calendar.',
    'La réunion est dans votre calendrier.',
    '会議をカレンダーに追加しました。',
  ],
  ['Then there is no meeting.', 'Aucune réunion n’est créée.', '会議は作成しません。'],
  [
    'Thank you. I go on with that.',
    'Merci. Je continue avec cela.',
    'ありがとうございます。これで進めます。',
  ],
  [
    'Thank you. I go on with {answers}.',
    'Merci. Je continue avec ceci : {answers}.',
    'ありがとうございます。次の内容で進めます：{answers}。',
  ],
  [
    'What else is in this folder?',
    'Qu’y a-t-il d’autre dans ce dossier?',
    'このフォルダーにはほかに何がありますか？',
  ],
  // Found, and not found
  [
    'This is what the agent “{title}” found:',
    'Voici ce que l’agent « {title} » a trouvé :',
    'エージェント「{title}」が見つけた内容：',
  ],
  [
    'Here is what your team has written about it:',
    'Voici ce que votre équipe en a écrit :',
    'チームが書いた内容：',
  ],
  [
    '{person} has written nothing about “{subject}” {when}, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    '{person} n’a rien écrit sur « {subject} » {when}, {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、{person}さんが「{subject}」について書いたもの（{when}）は、私が読めるアプリの中には見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    '{person} has written nothing about “{subject}”, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    '{person} n’a rien écrit sur « {subject} », {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、{person}さんが「{subject}」について書いたものは、私が読めるアプリの中には見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    '{person} has written nothing {when}, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    '{person} n’a rien écrit {when}, {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、{person}さんが書いたもの（{when}）は、私が読めるアプリの中には見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    '{person} has written nothing, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    '{person} n’a rien écrit, {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、{person}さんが書いたものは、私が読めるアプリの中には見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    'I found nothing about “{subject}” {when}, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    'Je n’ai rien trouvé sur « {subject} » {when}, {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、「{subject}」について書いたもの（{when}）は、私が読めるアプリの中には見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    'I found nothing {when}, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    'Je n’ai rien trouvé {when}, {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、該当するもの（{when}）は、私が読めるアプリの中には見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    'I found nothing about “{subject}”, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    'Je n’ai rien trouvé sur « {subject} », {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、「{subject}」については、私が読めるアプリの中に何も見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    'I found nothing, {name}, at least not in the apps that I can read. Try other words, or add a source that could say more.',
    'Je n’ai rien trouvé, {name}, du moins pas dans les applications que je peux lire. Essayez d’autres mots, ou ajoutez une source qui en dit plus.',
    '{name}さん、私が読めるアプリの中には何も見つかりませんでした。別の言葉で試すか、詳しい情報源を追加してください。',
  ],
  [
    'The sample company can’t search the web. Choose “All content” below the text field, and I look at what your team has written.',
    'L’entreprise d’exemple ne peut pas chercher sur le Web. Choisissez « Tout le contenu » sous le champ de texte, et je regarderai ce que votre équipe a écrit.',
    'サンプル会社ではウェブを検索できません。入力欄の下で「すべてのコンテンツ」を選ぶと、チームが書いたものを調べます。',
  ],
  [
    'I am to look only at sources that you attach, and there are none. Attach some, or choose “All content” below the text field.',
    'Je ne dois regarder que les sources que vous joignez, et il n’y en a aucune. Joignez-en, ou choisissez « Tout le contenu » sous le champ de texte.',
    '添付されたソースだけを見ることになっていますが、まだ何も添付されていません。ソースを添付するか、入力欄の下で「すべてのコンテンツ」を選んでください。',
  ],
  [
    'Your sources say nothing about that. Choose “All content” below the text field, and I look everywhere.',
    'Vos sources n’en disent rien. Choisissez « Tout le contenu » sous le champ de texte, et je chercherai partout.',
    'ソースにはそれについて何も書かれていません。入力欄の下で「すべてのコンテンツ」を選ぶと、すべてを調べます。',
  ],
  [
    'That takes a language model, and the sample company has none. I can look up what your team has written, and write texts from it.',
    'Il faudrait pour cela un modèle de langage, et l’entreprise d’exemple n’en a pas. Je peux chercher ce que votre équipe a écrit et en tirer des textes.',
    'それには言語モデルが必要ですが、サンプル会社にはありません。チームが書いたものを探したり、それをもとに文章を書いたりすることはできます。',
  ],
  [
    'Your sources say nothing about “{subject}”. Ask me to summarize them to see what is in them.',
    'Vos sources ne disent rien sur « {subject} ». Demandez-moi de les résumer pour voir ce qu’elles contiennent.',
    '追加した情報源には「{subject}」についての記述がありません。内容を知りたいときは、要約を頼んでください。',
  ],
  [
    'Your sources say nothing about that. Ask me to summarize them to see what is in them.',
    'Vos sources n’en disent rien. Demandez-moi de les résumer pour voir ce qu’elles contiennent.',
    '追加した情報源には、それについての記述がありません。内容を知りたいときは、要約を頼んでください。',
  ],
  [
    'Nobody has written about that in {project}.',
    'Personne n’a écrit à ce sujet dans {project}.',
    '{project} では、それについて誰も書いていません。',
  ],
  ['I looked for “{words}”.', 'J’ai cherché « {words} ».', '「{words}」を探しました。'],
  ['I found this:', 'Voici ce que j’ai trouvé :', '次のものが見つかりました。'],
  [
    'My last answer comes from:',
    'Ma dernière réponse vient de :',
    '前の回答の出典は次のとおりです。',
  ],
  ['I found these pictures:', 'J’ai trouvé ces images :', '次の画像が見つかりました。'],
  ['This is the recording:', 'Voici l’enregistrement :', '録画はこちらです。'],
  ['Also:', 'Aussi :', 'ほかに：'],
  ['In short:', 'En bref :', '要点：'],
  ['{name} wrote:', '{name} a écrit :', '{name}さんの発言：'],
  [
    '{when} in an e-mail: “{quote}”',
    '{when} par courriel : « {quote} »',
    '{when}、メール：「{quote}」',
  ],
  [
    '{when} in #{channel}: “{quote}”',
    '{when} dans #{channel} : « {quote} »',
    '{when}、#{channel}：「{quote}」',
  ],
  [
    '{quote} wrote this in #{channel} {when}.',
    '{quote} l’a écrit dans #{channel} {when}.',
    '{quote}さんが{when}に #{channel} で書きました。',
  ],
  [
    '{quote} wrote this in an e-mail {when}.',
    '{quote} l’a écrit dans un courriel {when}.',
    '{quote}さんが{when}にメールで書きました。',
  ],
  [
    'There is no text in it that I could summarize.',
    'Il n’y a là aucun texte que je puisse résumer.',
    '要約できる文章がありません。',
  ],

  // The user's work
  [
    'This is new in your projects {when}:',
    'Voici du nouveau dans vos projets {when} :',
    'プロジェクトの新しい動き（{when}）：',
  ],
  [
    'Nobody has written anything new in your projects {when}.',
    'Personne n’a rien écrit de nouveau dans vos projets {when}.',
    'プロジェクトに新しい書き込みはありません（{when}）。',
  ],
  [
    'I can’t tell you that exactly, but this is the latest in your projects:',
    'Je ne peux pas vous le dire exactement, mais voici les dernières nouvelles de vos projets :',
    '正確にはわかりませんが、プロジェクトの最新情報は次のとおりです。',
  ],
  [
    'This is the latest in your projects:',
    'Voici les dernières nouvelles de vos projets :',
    'プロジェクトの最新情報は次のとおりです。',
  ],
  [
    'This was decided in your projects:',
    'Voici ce qui a été décidé dans vos projets :',
    'プロジェクトで決まったこと：',
  ],
  [
    'This could hold up your projects:',
    'Voici ce qui pourrait retarder vos projets :',
    'プロジェクトを遅らせるおそれがあること：',
  ],
  [
    'This is what your projects are for:',
    'Voici à quoi servent vos projets :',
    'プロジェクトの目的：',
  ],
  ['The latest from the team:', 'Les dernières nouvelles de l’équipe :', 'チームの最新情報：'],
  ['This waits for you:', 'Voici ce qui vous attend :', '対応を待っていること：'],
  ['Nobody waits for you.', 'Personne ne vous attend.', '対応を待っている人はいません。'],
  [
    '{name} waits for your answer: “{title}”',
    '{name} attend votre réponse : « {title} »',
    '{name}さんが返事を待っています：「{title}」',
  ],
  ['On your list: {task}', 'Sur votre liste : {task}', 'やること：{task}'],
  [
    'Your next meeting: **{title}**, {when}.',
    'Votre prochaine réunion : **{title}**, {when}.',
    '次の会議：**{title}**、{when}。',
  ],
  [
    'You have no open tasks, {name}.',
    'Vous n’avez aucune tâche en cours, {name}.',
    '{name}さん、残っているタスクはありません。',
  ],
  ['You have one open task:', 'Vous avez une tâche en cours :', '残っているタスクは 1 件です。'],
  [
    'You have {count} open tasks:',
    'Vous avez {count} tâches en cours :',
    '残っているタスクは {count} 件です。',
  ],
  ['Files of {project}', 'Fichiers de {project}', '{project} のファイル'],
  [
    'These have written most about {project}:',
    'Voici qui a le plus écrit sur {project} :',
    '{project} について最も多く書いた人：',
  ],
  [
    '{name}, {count} documents and messages',
    '{name}, {count} documents et messages',
    '{name}さん、{count} 件のドキュメントとメッセージ',
  ],
  [
    '{name}, one document or message',
    '{name}, un document ou message',
    '{name}さん、1 件のドキュメントまたはメッセージ',
  ],
  [
    'These have written most about your projects:',
    'Voici qui a le plus écrit sur vos projets :',
    'プロジェクトについて最も多く書いた人：',
  ],
  [
    'I see nothing for you yet. Your e-mails and tasks are in apps that you haven’t connected. Connect them, and I can tell you.',
    'Je ne vois encore rien pour vous. Vos courriels et vos tâches se trouvent dans des applications que vous n’avez pas connectées. Connectez-les, et je pourrai vous en parler.',
    'まだ何も見つかりません。メールとタスクは、まだ接続していないアプリにあります。接続すると、お答えできます。',
  ],
  [
    'I see nothing for you yet. Your e-mails are in an app that you haven’t connected. Connect it, and I can tell you.',
    'Je ne vois encore rien pour vous. Vos courriels se trouvent dans une application que vous n’avez pas connectée. Connectez-la, et je pourrai vous en parler.',
    'まだ何も見つかりません。メールは、まだ接続していないアプリにあります。接続すると、お答えできます。',
  ],
  [
    'I see nothing for you yet. Your tasks are in an app that you haven’t connected. Connect it, and I can tell you.',
    'Je ne vois encore rien pour vous. Vos tâches se trouvent dans une application que vous n’avez pas connectée. Connectez-la, et je pourrai vous en parler.',
    'まだ何も見つかりません。タスクは、まだ接続していないアプリにあります。接続すると、お答えできます。',
  ],
  [
    'I only know what your team has written, and can’t think up anything new. Ask me what there is about your subject, and start from that.',
    'Je ne connais que ce que votre équipe a écrit et je ne peux rien inventer. Demandez-moi ce qui existe sur votre sujet, et partez de là.',
    '私が知っているのはチームが書いたことだけで、新しいことは考え出せません。テーマについて何があるかを聞いて、そこから始めてください。',
  ],
  [
    'Your team has written nothing about “{title}”.',
    'Votre équipe n’a rien écrit sur « {title} ».',
    'チームは「{title}」について何も書いていません。',
  ],

  // Meetings
  ['**What it is about**', '**De quoi il s’agit**', '**テーマ**'],
  [
    '**New since the last time**',
    '**Du nouveau depuis la dernière fois**',
    '**前回からの新しい動き**',
  ],
  ['**To talk about**', '**À discuter**', '**話し合うこと**'],
  ['**Still open**', '**Encore en suspens**', '**残っていること**'],
  [
    'There is no such meeting in your calendar {when}.',
    'Votre calendrier ne contient aucune réunion de ce genre {when}.',
    'そのような会議は予定表にありません（{when}）。',
  ],
  [
    'This is in your calendar {when}:',
    'Voici ce que contient votre calendrier {when} :',
    '予定表の内容（{when}）：',
  ],
  ['And {count} more.', 'Et {count} de plus.', 'ほかに {count} 件あります。'],
  [
    'Your calendar isn’t connected. Connect it, and I can tell you.',
    'Votre calendrier n’est pas connecté. Connectez-le, et je pourrai vous le dire.',
    '予定表が接続されていません。接続すると、お答えできます。',
  ],
  [
    'I am reading what you have just connected. Ask me again in a few seconds.',
    'Je lis ce que vous venez de connecter. Reposez-moi la question dans quelques secondes.',
    '接続されたばかりのアプリを読み込んでいます。数秒後にもう一度お尋ねください。',
  ],

  // Writing
  [
    'Here is a first draft. Tell me what to change.',
    'Voici une première version. Dites-moi ce qu’il faut changer.',
    '最初の下書きです。変えたいところを教えてください。',
  ],
  [
    'Here is an outline. What only you know stands in brackets.',
    'Voici un plan. Ce que vous seul savez figure entre crochets.',
    '構成案です。ご本人しか知らないことは角かっこで示しています。',
  ],
  [
    'Here is an update on your projects. Tell me what to change.',
    'Voici le point sur vos projets. Dites-moi ce qu’il faut changer.',
    'プロジェクトの近況です。変えたいところを教えてください。',
  ],
  [
    'I found nothing about it, so the draft has places for you to fill in. Add a source, and I write from that.',
    'Je n’ai rien trouvé à ce sujet : le brouillon a donc des passages à compléter. Ajoutez une source, et j’écrirai à partir d’elle.',
    '関連する情報が見つからなかったので、下書きに記入欄を設けました。情報源を追加すると、それをもとに書きます。',
  ],
  [
    'What is it about? Tell me, and I fill it in.',
    'De quoi s’agit-il ? Dites-le-moi, et je complète.',
    '何についてですか？教えていただければ、書き込みます。',
  ],
  [
    'These are the notes of “{title}”, from what your team has written about it.',
    'Voici les notes de « {title} », d’après ce que votre équipe en a écrit.',
    '「{title}」のメモです。チームが書いた内容をもとにしています。',
  ],
  [
    'It is as short as I can make it, so I left it as it is.',
    'Je ne peux pas le raccourcir davantage : je l’ai laissé tel quel.',
    'これ以上は短くできないので、そのままにしました。',
  ],
  ['I took “{name}” out.', 'J’ai retiré « {name} ».', '「{name}」を削除しました。'],
  [
    "I don't find “{name}” in the draft.",
    'Je ne trouve pas « {name} » dans le brouillon.',
    '下書きに「{name}」は見つかりません。',
  ],
  ['I made it shorter.', 'Je l’ai raccourci.', '短くしました。'],
  ['It is a list now.', 'C’est maintenant une liste.', '箇条書きにしました。'],
  ['I added it.', 'Je l’ai ajouté.', '追加しました。'],
  ['Make it shorter', 'Raccourcir', '短くする'],
  ['Turn it into a list', 'En faire une liste', '箇条書きにする'],
  ['Make it more informal', 'Rendre plus informel', 'もっとくだけた文章にする'],

  // Small talk
  [
    'Hello {name}! What would you like to know?',
    'Bonjour {name} ! Que voulez-vous savoir ?',
    '{name}さん、こんにちは。何をお調べしましょうか？',
  ],
  ["You're welcome, {name}.", 'Je vous en prie, {name}.', '{name}さん、どういたしまして。'],
  [
    'I can’t do that. I can find out what your team has written, and write texts from it.',
    'Je ne peux pas faire cela. Je peux trouver ce que votre équipe a écrit et en tirer des textes.',
    'それはできません。チームが書いたものを探し、それをもとに文章を書くことはできます。',
  ],
  [
    'I look things up in what your team writes, and tell you where it stands. I can read {apps} and every file that you attach.',
    'Je cherche dans ce que votre équipe écrit et je vous dis où cela se trouve. Je peux lire {apps} et tous les fichiers que vous joignez.',
    'チームが書いたものを調べ、どこに書かれているかをお伝えします。{apps} と、添付されたファイルを読めます。',
  ],
  ['Ask me, for example:', 'Demandez-moi, par exemple :', 'たとえば、次のように聞いてください。'],
  [
    'I’m on it. You can watch, or do something else meanwhile.',
    'Je m’en occupe. Vous pouvez regarder, ou faire autre chose entre-temps.',
    '取りかかりました。見ていても、ほかのことをしていてもかまいません。',
  ],

  // Questions
  ['What is new in {project}?', 'Quoi de neuf dans {project} ?', '{project} の最新情報は？'],
  [
    'What could go wrong with {project}?',
    'Qu’est-ce qui pourrait mal tourner avec {project} ?',
    '{project} で問題になりそうなことは？',
  ],
  [
    'What was decided about {project}?',
    'Qu’a-t-on décidé pour {project} ?',
    '{project} について何が決まりましたか？',
  ],
  [
    'What are the risks of {project}?',
    'Quels sont les risques pour {project} ?',
    '{project} のリスクは？',
  ],
  // Before the pattern that would take "it" for a project.
  ['Who leads it?', 'Qui dirige ce projet ?', '責任者は誰ですか？'],
  ['Who leads {project}?', 'Qui dirige {project} ?', '{project} の責任者は誰ですか？'],
  [
    'Write an e-mail about {project}',
    'Rédiger un courriel sur {project}',
    '{project} についてのメールを書く',
  ],
  ['Write an e-mail to {name}', 'Rédiger un courriel à {name}', '{name}さんにメールを書く'],
  ['Summarize {title}', 'Résumer {title}', '{title} を要約する'],
  ['Summarize them', 'Les résumer', '要約する'],
  ['Summarize my week', 'Résumer ma semaine', '今週をまとめる'],
  ['What did I miss since yesterday?', 'Qu’ai-je manqué depuis hier ?', '昨日から見逃したことは？'],
  ['What can you do?', 'Que savez-vous faire ?', '何ができますか？'],
  ['What are my tasks?', 'Quelles sont mes tâches ?', '私のタスクは？'],
  ['When is my next meeting?', 'Quand est ma prochaine réunion ?', '次の会議はいつですか？'],
  [
    'What needs my attention today?',
    'Qu’est-ce qui demande mon attention aujourd’hui ?',
    '今日、対応が必要なことは？',
  ],
  ['Prepare me for my next meeting', 'Me préparer à ma prochaine réunion', '次の会議の準備をする'],
  ['Write an update for my team', 'Rédiger un point pour mon équipe', 'チームに近況を書く'],
  [
    'What does a {job} at our company work on?',
    'Sur quoi travaille un ou une {job} dans notre entreprise ?',
    '当社の {job} はどんな仕事をしていますか？',
  ],
  [
    'What should I know about “{title}”?',
    'Que dois-je savoir sur « {title} » ?',
    '「{title}」について知っておくべきことは？',
  ],
  [
    'Compare “{one}” with “{other}”',
    'Comparer « {one} » à « {other} »',
    '「{one}」と「{other}」を比較する',
  ],
  [
    'Where do “{one}” and “{other}” disagree?',
    'Où « {one} » et « {other} » se contredisent-ils ?',
    '「{one}」と「{other}」で食い違っている点は？',
  ],
  ['What are the risks?', 'Quels sont les risques ?', 'リスクは何ですか？'],
  [
    'When do we meet about it?',
    'Quand nous réunissons-nous à ce sujet ?',
    'それについての会議はいつですか？',
  ],
  ['Who works on this?', 'Qui y travaille ?', '誰が担当していますか？'],
  ['What are the next steps?', 'Quelles sont les prochaines étapes ?', '次のステップは何ですか？'],
  [
    'What comes next in my projects?',
    'Quelles sont les prochaines étapes de mes projets ?',
    '私のプロジェクトの次のステップは何ですか？',
  ],

  [
    'What are the next steps of {project}?',
    'Quelles sont les prochaines étapes de {project} ?',
    '{project} の次のステップは？',
  ],
  ['And what was decided?', 'Et qu’a-t-on décidé ?', 'それで、何が決まりましたか？'],
  [
    'Explain {project} to somebody new',
    'Expliquer {project} à quelqu’un de nouveau',
    '{project} を新しい人に説明する',
  ],
  ['The next steps are:', 'Les prochaines étapes :', '次のステップ：'],
  ['{name} does.', 'Il s’agit de {name}.', '{name}さんです。'],
  ['What was decided?', 'Qu’a-t-on décidé ?', '何が決まりましたか？'],
  [
    'What did {name} say this week?',
    'Qu’a dit {name} cette semaine ?',
    '{name}さんは今週何と言いましたか？',
  ],
  ['Who is {name}?', 'Qui est {name} ?', '{name}さんは誰ですか？'],
  ['Summarize it', 'Le résumer', '内容を要約する'],
  ['Write an e-mail about it', 'Rédiger un courriel à ce sujet', 'それについてメールを書く'],
  [
    'What was decided in my last meeting?',
    'Qu’a-t-on décidé pendant ma dernière réunion ?',
    '前回の会議で決まったことは？',
  ],
  [
    'Which documents are related to my next meeting?',
    'Quels documents concernent ma prochaine réunion ?',
    '次の会議に関係する文書は？',
  ],
  [
    'Which tasks are still open, and who works on them?',
    'Quelles tâches sont encore en cours, et qui s’en occupe ?',
    '残っているタスクと担当者は？',
  ],
  [
    'What blocks us at the moment?',
    'Qu’est-ce qui nous bloque en ce moment ?',
    '今、妨げになっていることは？',
  ],
  [
    'What decisions were made in the last few days?',
    'Quelles décisions ont été prises ces derniers jours ?',
    'ここ数日で決まったことは？',
  ],
  [
    'What comes next in my projects?',
    'Quelle est la suite de mes projets ?',
    '私のプロジェクトの次のステップは？',
  ],

  // What agents could do, as the page for new ones says
  [
    'Summarize new Korrin video comments every Friday',
    'Résumer chaque vendredi les nouveaux commentaires sur les vidéos Korrin',
    'Korrin の動画に付いた新しいコメントを毎週金曜日に要約して',
  ],
  [
    'Draft a reply when Northwind Travel asks for a quote',
    'Préparer une réponse quand Northwind Travel demande une soumission',
    'Northwind Travel から見積もりの依頼が来たら返信の下書きを作って',
  ],
  ...writingPhrases,
  ...agentPhrases,
  ...samplePhrases,
];
