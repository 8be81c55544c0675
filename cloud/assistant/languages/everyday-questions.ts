/*
 * Recognises everyday questions in French or Japanese and says them as English sentences of a
 * fixed form. A wish about a draft is looked for first, in the text as it was typed. Otherwise the
 * text is simplified and held against the ordered rules of its language; the words a rule captures
 * are put into English and set into its sentence. A rule whose sentence can't be completed is
 * passed over, and if none is left, the result is undefined.
 */
import { draftWishInEnglish } from './draft-wishes.ts';
import {
  firstNames,
  nameInLatin,
  timeInEnglish,
  timePattern,
  topicInEnglish,
} from './everyday-words.ts';
import type { OtherLanguage } from './language.ts';

/**
 * Each pattern goes with a sentence whose places in braces are filled from the pattern's groups of
 * the same name. The order of the rules carries meaning, so a narrow rule must stand before a
 * broad one. "Résume la dernière réunion" has to reach "List the takeaways of my last meeting"
 * before the later rule that takes whatever follows "resum" as a topic and would say "Tell me
 * about".
 */
type Rules = readonly (readonly [pattern: RegExp, english: string])[];

/**
 * The pattern has to cover the whole text. The outer group is needed for that: without it, the
 * anchors would bind only the first and the last branch of a pattern with "|" at its top level.
 * TIME becomes a group called "time", so it may stand twice only in separate branches, as one name
 * can't be given twice within the same branch. Patterns are built when the module loads, and a
 * malformed one stops the import rather than a single question.
 */
const rule = (language: OtherLanguage, pattern: string, english: string) =>
  [
    new RegExp(`^(?:${pattern.replaceAll('TIME', `(?<time>${timePattern[language]})`)})$`, 'i'),
    english,
  ] as const;
/** NAME is one of the colleagues: tasks "de Haruka" are hers, those "de Harbor Buoy" a project's. */
const fr = (pattern: string, english: string) =>
  rule('fr', pattern.replaceAll('NAME', `(?<who>(?:${firstNames})(?: \\p{Lu}\\p{L}+)?)`), english);
/**
 * NAME has no special meaning in these patterns. People are caught by a group called "who"
 * instead, often because さん or 様 follows, and that ending stays outside the group.
 */
const ja = (pattern: string, english: string) => rule('ja', pattern, english);

/** How people begin who want a draft changed. */
const makeIt = '(?:(?:rend|fai|ecri)\\S* )?(?:encore )?(?:un peu |beaucoup |bien )?';
/**
 * Any number of these words may come first, in any order, or none: "もっと短く" and "文章をもう少し短くして" both
 * become "Make it shorter". The star is needed for the second, which begins with two of them.
 * Since rules are anchored at the start, a sentence that begins with another word doesn't fit
 * here.
 */
const more = '(?:もっと|さらに|まだ|もう少し|少し|より|これを|それを|文章を|下書きを)*';

/** Without accents, courtesies and the signs at their end. The first that fits says what is meant. */
const questions: Readonly<Record<OtherLanguage, Rules>> = {
  fr: [
    fr('(?:et )?(?:pour )?TIME', 'What meetings do I have {time}?'),
    // What the text is to say names other things: "pour reporter notre réunion de demain".
    fr(
      '(?:ecri\\S*|redige\\S*) une? (?:courriel|e-?mail|message|mot|lettre)(?: de \\S+)? a NAME (?:pour|afin|disant|qui|et)\\b.*',
      'Write an e-mail to {who}',
    ),
    fr(
      '(?:ecri\\S*|redige\\S*) une? (?:\\S+ )?(?:courriel|e-?mail|message|mot|lettre)(?: \\S+){0,2}? a NAME (?:sur|a propos d[eu]s?|au sujet d[eu]s?|concernant) (?<topic>.+)',
      'Write an e-mail to {who} about {topic}',
    ),
    fr(
      'ajout\\S* (?:un paragraphe|une partie|une section|une phrase|quelque chose) (?:sur|a propos d[eu]s?) (?<topic>.+)',
      'Add a paragraph about {topic}',
    ),
    fr(
      '(?:annul|report|deplac|decal|declin|supprim|effac)\\S* .*(?:reunions?|rencontres?|rendez-vous|evenements?|taches?)(?![\\w.]\\w).*',
      'Cancel my meeting',
    ),
    fr('rappel\\S*(?!.*\\bmes taches\\b) .*(?:de |d.|que ).+', 'Remind me'),
    fr(
      "(?!.*\\bmes )(?:.* )?taches .*(?:de |dans )?(?:l'|notre |mon )equipe",
      'What are the tasks of the team?',
    ),
    fr('(?:.* )?taches (?:(?:de|pour|a) )?NAME(?: .*)?', 'What is {who} working on?'),
    fr(
      '(?:ou (?:a lieu|est|se tient)|qui (?:participe|assiste|vient|sera) a) (?:ma|la) prochaine (?:reunion|rencontre)',
      'When is my next meeting?',
    ),
    fr(
      '(?:dis-moi )?qui (?:travaille|est|participe) (?:sur|a) (?<topic>.+)',
      'Who works on {topic}?',
    ),
    fr(
      "(?:qu'a|qu'est-ce qu'a) (?:dit|ecrit) NAME (?:sur|de|a propos d[eu]s?|au sujet d[eu]s?) (?<topic>.+?) TIME",
      'What did {who} say about {topic} {time}?',
    ),
    fr(
      "(?:qu'a|qu'est-ce qu'a) (?:dit|ecrit) NAME (?:sur|de|a propos d[eu]s?|au sujet d[eu]s?) (?<topic>.+)",
      'What did {who} say about {topic}?',
    ),
    fr(
      'resum\\S* (?:les? |la |ma |mes |ce |cette )?(?:reunions?|rencontres?|messages?|courriels?) (?:de )?TIME',
      'What happened {time}?',
    ),
    fr('(?:ecri\\S*|redige\\S*|prepar\\S*) une reponse a NAME .+', 'Draft a reply to {who}'),
    fr("(?:qu'ai-je|qu'est-ce que j'ai) (?:manque|rate) TIME", 'What did I miss {time}?'),
    fr("(?:qu'ai-je|qu'est-ce que j'ai) (?:manque|rate)", 'What did I miss since yesterday?'),
    fr('resum\\S* (?:les |ses )?(?:courriels?|messages?|e-?mails?) de NAME', 'What did {who} say?'),
    fr(
      '(?:quels? |les )(?:documents?|fichiers?) (?:que )?NAME .*(?:modifi|chang|ecri)\\S* TIME',
      'Which documents did {who} change {time}?',
    ),
    fr("qu'est-ce que (?:je dois|j'ai a) faire(?: TIME)?", 'What are my tasks?'),
    fr(
      'resum\\S* (?:la|ma) derniere (?:reunion|rencontre)',
      'List the takeaways of my last meeting',
    ),
    fr(
      "(?:quel(?:le)? est |donne\\S* )(?:le courriel|l'adresse(?: courriel| e-?mail)?|les coordonnees) (?:de )?(?<who>.+)",
      'Who is {who}?',
    ),
    fr(
      '(?:montre|quels|liste|trouve)\\S* .*(?:documents?|fichiers?) .*(?:modifie|change|mis a jour|recent).*',
      'Which documents have changed this week?',
    ),
    fr(
      '(?:y a-t-il|ai-je) des (?:messages|courriels) (?:non lus|sans reponse)|quels (?:messages|courriels|clients) attendent.*',
      'Which messages still wait for my answer?',
    ),
    fr(
      '(?:est-ce que )?(?<topic>.+?) (?:a ete|ont ete|est|sont) (?:approuve|accepte|valide|decide)\\S*',
      'What was decided about {topic}?',
    ),
    fr(
      '(?:planifi|organis|programm|cre|prevo)\\S* une (?:reunion|rencontre).*',
      'Schedule a meeting',
    ),
    fr('explique\\S* (?<topic>.+)', 'Tell me about {topic}'),
    fr(
      "(?:quoi de neuf|qu'est-ce qui (?:est nouveau|a change)|qu'y a-t-il de neuf)(?: ici| la-dedans)?",
      'What are the most recent updates?',
    ),
    fr('quelle est la date d[eu] (?<topic>.+)', 'What is new in {topic}?'),
    fr('combien (?:a|ont|avons-nous) depense.*', 'How much of our budget have we spent?'),
    fr(
      '(?:ecri|redige|prepare)\\S* (?:une |mon |l.)invitation\\b.*',
      'Write an invitation to a meeting',
    ),
    fr(
      '(?:ecri|redige|fai)\\S* (?:un|le) (?:compte rendu|compte-rendu|proces-verbal)\\b.* reunion.*',
      'Write the notes of my last meeting',
    ),
    fr(
      '(?:me )?prepar\\S*(?:-moi)? (?:(?:a|pour) )?(?:ma|la) prochaine (?:reunion|rencontre)',
      'Prepare me for my next meeting',
    ),
    fr(
      "(?:qu'a-t-on decide|qu'avons-nous decide|qu'est-ce (?:qu'on a|que nous avons|qui a ete) decide|quelles decisions (?:a-t-on|avons-nous) prises) TIME",
      'What was decided {time}?',
    ),
    fr('(?:quelles?|combien de) (?:sont )?(?:mes )?taches .+', 'What are my tasks?'),
    fr(
      "(?:sur quoi travaille|a quoi travaille|que fait|qu'est-ce que fait|de quoi s'occupe) (?<who>\\S+(?: \\p{L}+)?)(?: en ce moment| maintenant)?",
      'What is {who} working on?',
    ),
    fr(
      "(?:(?:quand|a quelle heure) est |c'est quand )(?:ma|la) (?:prochaine )?(?:reunion|rencontre) avec (?<who>.+)",
      'When is my next meeting with {who}?',
    ),
    fr(
      '(?:est-ce que )?(?:je suis|suis-je) (?:libre|disponible|occupee?) TIME(?: .*)?',
      'Am I free {time}?',
    ),
    fr(
      '(?:quand|a quelle heure) est (?:ma|la) prochaine (?:reunion|rencontre)',
      'When is my next meeting?',
    ),
    fr(
      "(?!.*\\b(?:resum|prepar|decid|discut|dit\\b|notes?\\b|ecri|redig|envo|invit))(?:.* )?(?:reunions?|rencontres?|rendez-vous|programme|agenda|horaire)(?: ai-je| j'ai| prevue?s?)*(?: pour| de| d')? ?TIME(?: matin| apres-midi| soir)?",
      'What meetings do I have {time}?',
    ),
    fr(
      "(?:qu'ai-je|qu'est-ce que j'ai|quoi) (?:de prevu )?TIME",
      'What meetings do I have {time}?',
    ),
    fr(
      "(?:quelles sont |montre\\S* |liste\\S* )?(?:mes taches|que dois-je faire|qu'ai-je a faire)(?: (?:avant |pour |d'ici (?:a )?|de ici )?TIME)?",
      'What are my tasks?',
    ),
    fr(
      'prepar\\S* (?:(?:pour|a) )?(?:ma|la) (?:reunion|rencontre)(?: de)? TIME',
      'Prepare me for my meeting {time}',
    ),
    fr(
      "(?:que s'est-il passe|qu'est-ce qui (?:s'est passe|a change)|quoi de neuf) depuis TIME",
      'What happened since {time}?',
    ),
    fr(
      "(?:que s'est-il passe|qu'est-ce qui s'est passe|quoi de neuf) (?:depuis )?TIME",
      'What happened {time}?',
    ),
    fr(
      "(?:qu'est-ce qu(?:e |')|qu')(?<who>.+?) (?:a|a-t-il|a-t-elle) (?:dit|ecrit)(?:-(?:il|elle))? (?:sur|de|du|a propos d[eu]s?|au sujet d[eu]s?) (?<topic>.+)",
      'What did {who} say about {topic}?',
    ),
    fr(
      '(?:(?:dis\\S* |montr\\S* )?ce qui (?:a change|est nouveau) dans|comment (?:avance|va|se passe)|ou en (?:est|sont|sommes-nous)(?: (?:avec|dans|sur))?|quoi de neuf (?:dans|sur|pour|avec)|quelles sont les nouvelles d[eu]s?) (?<topic>.+)',
      'What is new in {topic}?',
    ),
    fr(
      '(?:qui (?:dirige|gere|s.occupe d[eu]s?|est responsable d[eu]s?)) (?<topic>.+)',
      'Who leads {topic}?',
    ),
    fr(
      "(?:qui (?:s'y connait|en sait|connait)(?: le (?:plus|mieux))?(?: en| sur| a propos d[eu]s?)?|a qui (?:puis-je |dois-je )?(?:demander|m'adresser) (?:pour|sur|a propos d[eu]s?)) (?<topic>.+)",
      'Who knows most about {topic}?',
    ),
    fr('qui est (?<who>.+)', 'Who is {who}?'),
    fr(
      "(?:combien (?:coute\\S*|vaut|est)|quel(?:le)? est le (?:prix|montant) d[eu]s?|a combien s'eleve) (?<topic>.+)|quel est (?<topic2>(?:le |notre )?budget.*)",
      'How much is {topic}?',
    ),
    fr(
      "(?:quelle est l'echeance|quelle est la date limite|pour quand est|quand finit) (?:d[eu]s? )?(?<topic>.+)",
      'When is the deadline for {topic}?',
    ),
    fr(
      '(?:quels sont|\\S+) les risques (?:d[eu]s?|pour) (?<topic>.+)',
      'What are the risks of {topic}?',
    ),
    fr(
      '(?:quelles sont|\\S+) les decisions (?:d[eu]s?|pour|sur) (?<topic>.+)',
      'What was decided about {topic}?',
    ),
    fr(
      '(?:quelles sont|\\S+) les (?:prochaines etapes|taches)(?: ouvertes| en cours| restantes)? (?:d[eu]s?|pour) (?<topic>.+)',
      'What are the next steps of {topic}?',
    ),
    fr(
      "(?:qu'a-t-on decide|qu'avons-nous decide|qu'est-ce qui a ete decide) (?:sur|pour|a propos d[eu]s?|au sujet d[eu]s?) (?<topic>.+)",
      'What was decided about {topic}?',
    ),
    fr(
      'resum\\S* (?:(?:l(?:es?|a) )?(?:nouvelles|progres|avancement) de )?mes projets',
      'What is new in my projects?',
    ),
    fr(
      "qu'est-ce qu(?:e |')(?<who>.+?) (?:a|m'a|nous a) (?:dit|ecrit|envoye) TIME",
      'What did {who} say {time}?',
    ),
    fr("(?:qu'a|que dit) (?:dit |ecrit )?(?<who>.+?) TIME", 'What did {who} say {time}?'),
    fr("qu'a (?:dit|ecrit) (?<who>\\S+)", 'What did {who} say?'),
    fr(
      "(?:ou (?:est|sont)|(?:trouve|cherche|montre)\\S*) (?:les? |la |l')?(?:rapports?|documents?|fichiers?|notes?|presentations?) (?:sur|de|du|des|a propos d[eu]s?) (?<topic>.+)",
      'Find documents about {topic}',
    ),
    fr('resum\\S* (?:l(?:es?|a) nouvelles d[eu]s? )?(?<topic>.+)', 'Tell me about {topic}'),
    fr(
      '(?:ecri\\S*|redige\\S*) une? (?:courriel|e-?mail|message|mot|lettre)(?: de \\S+)? a (?!(?:une?|mon|ma|mes|notre|nos|les?|la|l|des) )(?<who>.+?) (?:sur|a propos d[eu]s?|au sujet d[eu]s?|concernant) (?<topic>.+)',
      'Write an e-mail to {who} about {topic}',
    ),
    fr(
      '(?:ecri\\S*|redige\\S*) un (?:courriel|e-?mail|message) (?:sur|a propos d[eu]s?|au sujet d[eu]s?|concernant) (?<topic>.+)',
      'Write an e-mail about {topic}',
    ),
    fr(
      '(?:ecri\\S*|redige\\S*) une? .*?(?:courriel|e-?mail|message|mot|lettre)\\b.* (?:sur|a propos d[eu]s?|au sujet d[eu]s?|concernant) (?<topic>.+)',
      'Write an e-mail about {topic}',
    ),
    fr(
      '(?:ecri\\S*|redige\\S*) une? (?:courriel|e-?mail|message|mot|lettre)(?: de \\S+)? a (?!(?:une?|mon|ma|mes|notre|nos|les?|la|l|des) )(?<who>.+)',
      'Write an e-mail to {who}',
    ),
    fr('(?:ecri\\S*|redige\\S*) une .*?lettre\\b.*', 'Write an e-mail'),
    fr(
      "(?:quand (?:a lieu|aura lieu|est|commence)|c'est quand) (?<topic>.+)",
      'What is new in {topic}?',
    ),
    fr(
      'combien (?:il )?(?:nous )?reste(?:-t-il)? (?:dans|d[eu]|sur) (?<topic>.+)',
      'How much is {topic}?',
    ),
    fr(
      '(?:ecri\\S*|redige\\S*) un (?:rapport|document|texte) (?:sur|a propos d[eu]s?|au sujet d[eu]s?|concernant) (?<topic>.+)',
      'Write a report about {topic}',
    ),
    fr(
      '(?:ecri\\S*|redige\\S*) une reponse a (?<who>.+)|repond\\S* a (?<who2>.+)',
      'Draft a reply to {who}',
    ),
    fr(
      "(?:parle\\S*(?:-moi)? d|que (?:sais-tu|sait-on|savons-nous) (?:sur|d)|dis\\S*(?:-moi)? (?:tout )?sur|c'est quoi|qu'est-ce que)(?:[eu]s?|') ?(?<topic>.+)",
      'Tell me about {topic}',
    ),
    fr(
      '(?:(?:d\\W*)?ou (?:ca )?(?:vien|sor)\\S*(?: cela| ca)?|(?:es-tu|etes-vous) surs?|(?:(?:donne|montre)\\S*-moi |quelles sont )?(?:les|tes|vos) sources?)',
      'Where is that from?',
    ),
    fr('(?:que (?:peux-tu|pouvez-vous|sais-tu|savez-vous) faire|aide)', 'What can you do?'),
    fr(
      `${makeIt}plus (?:court|bref|concis)|(?:c'est )?(?:encore )?trop long|raccourci\\S*(?:-l[ea])?`,
      'Make it shorter',
    ),
    fr(`${makeIt}plus (?:formel|poli|professionnel)`, 'Make it more formal'),
    fr(`${makeIt}plus (?:informel|amical|decontracte|chaleureux)`, 'Make it more informal'),
    fr('(?:fais|mets|mettez|faites)\\S* (?:en|une) (?:liste|puces)', 'Turn it into a list'),
  ],
  ja: [
    ja(
      '(?!.*(?:メール|手紙|メッセージ)).*(?:会議|ミーティング|打ち合わせ|予定|タスク)を.*(?:キャンセル|中止|延期|取り消|削除|ずらし|(?:変更|移動)して).*',
      'Cancel my meeting',
    ),
    ja(
      '(?<topic>.+?)(?:について|に関する)の?(?:段落|文|文章|部分|節)を?(?:追加|書き足|書き加え|付け加え|入れ).*',
      'Add a paragraph about {topic}',
    ),
    // Else it would be about nothing but what it leaves out.
    ja(
      '(?<topic>.+?)(?:以外|を除[くい]\\S?)の?.*(?:リスク|懸念|問題).*',
      'What are the risks of my projects except {topic}?',
    ),
    ja(
      '(?<topic>.+?)(?:以外|を除[くい]\\S?)の?.*(?:プロジェクト|最新|状況|進捗|ニュース|近況).*',
      'What is new in my projects except {topic}?',
    ),
    ja('.*(?:リマインド|思い出させ|アラーム).*', 'Remind me'),
    ja('(?:うちの|私たちの)?(?:チーム|みんな|全員)の.*タスク.*', 'What are the tasks of the team?'),
    ja('(?<who>[^のは]+?)(?:さん|様)の.*タスク.*', 'What is {who} working on?'),
    ja(
      '(?<who>[^のは]+?)(?:さん|様)の(?:メール|メッセージ|連絡)[をの](?:要約|まとめ).*',
      'What did {who} say?',
    ),
    ja(
      '(?<who>[^のは]+?)(?:さん|様)がTIMEに?(?:変更|更新|作成|編集|書)\\S*(?:文書|資料|ドキュメント|ファイル).*',
      'Which documents did {who} change {time}?',
    ),
    ja(
      '(?<who>[^のは]+?)(?:さん|様)[はが](?<topic>.+?)についてTIMEに?(?:言|話|書|伝).*',
      'What did {who} say about {topic} {time}?',
    ),
    ja('TIMEまでに?(?:何|なに)を.*', 'What are my tasks?'),
    ja(
      '次の(?:会議|ミーティング|打ち合わせ)の(?:参加者|出席者|場所).*',
      'When is my next meeting?',
    ),
    ja(
      '(?<topic>.+?)(?:に|で)は?(?:誰|だれ)が.*(?:関わ|参加|携わ|働|取り組).*',
      'Who works on {topic}?',
    ),
    ja(
      'TIMEの?(?:会議|ミーティング|打ち合わせ|メッセージ|メール)[をの]?(?:要約|まとめ|内容).*',
      'What happened {time}?',
    ),
    ja(
      '.*(?:会議|ミーティング|打ち合わせ)の?(?:招待状|案内状?)を?(?:書|作|下書).*',
      'Write an invitation to a meeting',
    ),
    ja(
      '.*(?:会議|ミーティング|打ち合わせ)の?議事録を?(?:書|作|まとめ|下書).*',
      'Write the notes of my last meeting',
    ),
    ja('TIMEの?.*(?:会議|ミーティング|打ち合わせ)の?準備.*', 'Prepare me for my meeting {time}'),
    ja('.*(?:会議|ミーティング|打ち合わせ)を(?:設定|予約|入れ|作|セット).*', 'Schedule a meeting'),
    ja('何が(?:新しい|変わ|更新).*', 'What are the most recent updates?'),
    ja('TIMEは?(?:誰|だれ|どなた)と.*', 'What meetings do I have {time}?'),
    ja(
      '(?:前回|この前|先日|最後)の(?:会議|ミーティング|打ち合わせ)[をの]?(?:まとめ|要約|内容).*',
      'List the takeaways of my last meeting',
    ),
    ja('(?<who>[^のは]+?)(?:さん|様)?の(?:メール ?アドレス|連絡先)(?:[はを].*)?', 'Who is {who}?'),
    ja(
      '.*(?:更新|変更)された(?:ドキュメント|文書|資料|ファイル).*',
      'Which documents have changed this week?',
    ),
    ja('.*(?:未読|未返信|返信待ち|返[信事]を待って).*', 'Which messages still wait for my answer?'),
    ja('(?<topic>.+?)は(?:承認|決定|了承)され.*', 'What was decided about {topic}?'),
    ja('.*(?:終わらせる|残っている|未完了の)タスク.*', 'What are my tasks?'),
    ja('(?:じゃあ|では|それでは)?、?TIMEは(?:どう.*)?', 'What meetings do I have {time}?'),
    ja(
      'TIMEに?(?:決(?:まった|めた)(?:こと|事項|内容)|の決定事項).*|TIMEは?何[がを]決.*',
      'What was decided {time}?',
    ),
    ja('(?:私|自分)の.*タスク.*', 'What are my tasks?'),
    ja(
      '(?<who>[^はの]+?)(?:さん|様)?は(?:今|いま|現在)?、?何[をに](?:して|やって|担当|取り組).*',
      'What is {who} working on?',
    ),
    ja(
      '(?:それの?|その)?(?:出典|情報源|ソース)(?:は.*|を.*)?|(?:それは)?(?:本当|確か)ですか',
      'Where is that from?',
    ),
    ja(
      '(?:あなたは)?(?:何が(?:できる|できます).*|できること(?:は.*)?|使い方(?:は.*)?|ヘルプ)',
      'What can you do?',
    ),
    ja(
      '(?:私の|自分の)?プロジェクトの?(?:進捗|状況|最新情報|ニュース)?[をの](?:まとめ|要約).*',
      'What is new in my projects?',
    ),
    ja(
      '(?<who>[^はの]+?)(?:さん|様)?はTIME何[とをか]?(?:言|話|書|伝).*',
      'What did {who} say {time}?',
    ),
    ja(
      'TIMEの?、?(?<who>[^はの]+?)(?:さん|様)から(?:の|来た|届いた|もらった)(?:メッセージ|メール|連絡).*',
      'What did {who} say {time}?',
    ),
    ja('(?<who>[^はの]+?)(?:さん|様)?は何[とをか]?(?:言|話|書|伝).*', 'What did {who} say?'),
    ja(
      '(?<topic>.+?)(?:に関する|についての|の)(?:資料|文書|ドキュメント|ファイル|レポート)(?:は?どこ|を(?:探|見せ|見つけ|教)).*',
      'Find documents about {topic}',
    ),
    ja(
      '(?<who>.+?)(?:さん|様)?との次の(?:会議|ミーティング|打ち合わせ|予定)(?:[はを].*)?',
      'When is my next meeting with {who}?',
    ),
    ja(
      'TIMEの?(?:(?:午前中?|午後|朝|夕方|夜)?(?:[\\d:]+時?(?:半|\\d+分)?)?)(?:から)?[はに、]*(?:空いて|暇|ひま).*',
      'Am I free {time}?',
    ),
    ja('次の(?:会議|ミーティング|打ち合わせ|予定)(?:[はを].*)?', 'When is my next meeting?'),
    ja(
      '(?:私の)?TIME[のはに、]*(?:私の)?(?:(?:午前中?|午後|朝|夕方|最初|最後)の?)?(?:何か)?(?:会議|ミーティング|打ち合わせ|予定|スケジュール)(?:[はをが].*)?',
      'What meetings do I have {time}?',
    ),
    ja(
      '(?:TIMEの?)?(?:私の|自分の)?(?:やること|タスク|ToDo|\\S*べきこと)(?:[はをが].*)?',
      'What are my tasks?',
    ),
    ja(
      'TIME(?:は|に|、)?(?:あと)?(?:何|なに)があ(?:る|ります)(?:か.*)?',
      'What meetings do I have {time}?',
    ),
    ja('(?<topic>.+?)(?:は|って)(?:いくら|何円|何ユーロ).*', 'How much is {topic}?'),
    ja(
      'TIME(?:から|以降)、?(?:何|なに)(?:が|か)?(?:あ|起き|起こ|変わ).*',
      'What happened since {time}?',
    ),
    ja('TIME(?:は|に|、)?(?:何|なに)(?:が|か)?(?:あ|起き|起こ|変わ).*', 'What happened {time}?'),
    ja(
      '(?<who>.+?)(?:さん|様)?は(?<topic>.+?)について何[とをか]?(?:言|話|書|伝).*',
      'What did {who} say about {topic}?',
    ),
    ja(
      '(?<topic>.+?)(?:について|に|のことを?)(?:最も|一番|いちばん)?(?:詳しい|知っている)(?:人|の)?は.*',
      'Who knows most about {topic}?',
    ),
    ja(
      '(?<topic>.+?)の?(?:担当者?|責任者|リーダー)(?:は(?:誰|だれ|どなた).*)?|(?<topic2>.+?)[はを](?:誰|だれ)が.+|(?:誰|だれ)が(?<topic3>.+?)を.+',
      'Who leads {topic}?',
    ),
    ja(
      '(?<topic>.+?)の?(?:締め?切り?|期限|納期)(?:[はを].*)?',
      'When is the deadline for {topic}?',
    ),
    ja('(?<topic>.+?)の?(?:リスク|懸念点?|問題点?)(?:[はを].*)?', 'What are the risks of {topic}?'),
    ja('(?<topic>.+?)(?:について|では?)何[がを]決.*', 'What was decided about {topic}?'),
    ja(
      '(?:(?<who>.+?)(?:さん|様)(?:に|へ|宛てに|宛に)、?)(?<topic>.+?)(?:について|に関する|の件で?)の?(?:手紙|メール|メッセージ)を?(?:書|作|下書).*',
      'Write an e-mail to {who} about {topic}',
    ),
    ja(
      '(?<topic>.+?)(?:について|に関して|の件で?)、?(?<who>[^、]+?)(?:さん|様)(?:に|へ|宛てに|宛に)、?(?:手紙|メール|メッセージ)を?(?:書|作|下書).*',
      'Write an e-mail to {who} about {topic}',
    ),
    ja(
      '(?<topic>.+?)(?:について|に関する)の?(?:メール|メッセージ)を?(?:書|作|下書).*',
      'Write an e-mail about {topic}',
    ),
    ja(
      '(?<topic>.+?)(?:について|に関する)の?(?:文書|文章|資料|レポート|報告書)を?(?:書|作).*',
      'Write a report about {topic}',
    ),
    ja(
      '(?<topic>.+?)(?:について|に関する|に関して|の件で?)の?、?.*(?:手紙|メール|お?詫び状|お?礼状|案内状|招待状)を?(?:書|作|下書).*',
      'Write an e-mail about {topic}',
    ),
    ja(
      '(?<who>[^、の]+?)(?:さん|様)(?:に|へ|宛てに|宛に)、?.*?(?<topic>[A-Z][\\w ]*\\w).*(?:手紙|メール|メッセージ)を?(?:書|作|下書).*',
      'Write an e-mail to {who} about {topic}',
    ),
    ja(
      '(?<who>[^、の]+?)(?:さん|様)(?:に|へ|宛てに|宛に)、?.+(?:手紙|メール|メッセージ|お?礼状|お?詫び状)を?(?:書|作|下書).*',
      'Write an e-mail to {who}',
    ),
    // What it is about may have its own name: "Harbor Buoy 2の遅れをお詫びする手紙".
    ja(
      '.*?(?<topic>[A-Z][\\w ]*\\w) ?(?!さん|様|\\w| ).*(?:手紙|メール|お?詫び状|お?礼状|案内状|招待状)を?(?:書|作|下書).*',
      'Write an e-mail about {topic}',
    ),
    ja(
      '(?<who>[^、の]+?)(?:さん|様)(?:に|へ|宛てに|宛に)、?(?:手紙|メール|メッセージ)を?(?:書|作|下書).*',
      'Write an e-mail to {who}',
    ),
    ja('.*(?:手紙|メール|お?詫び状|お?礼状|案内状|招待状)を?(?:書|作|下書).*', 'Write an e-mail'),
    ja('(?<topic>.+?)はいつ.*', 'What is new in {topic}?'),
    ja('(?<who>.+?)(?:さん|様)?(?:への|に)返信(?:を.*|文.*|)', 'Draft a reply to {who}'),
    ja(
      '(?<topic>.+?)の?(?:進捗|進み具合|状況|最新情報|近況|ニュース)をまとめ.*|(?<topic2>.+?)[をの](?:要約|まとめ).*',
      'Tell me about {topic}',
    ),
    ja(
      '(?<topic>.+?)の?(?:進捗|進み具合|状況|最新情報|近況|ニュース)(?:[はを].*)?|(?<topic2>.+?)はどう.*',
      'What is new in {topic}?',
    ),
    ja('(?<who>[^のを]+?)(?:さん)?(?:とは|って|は)(?:誰|だれ|どなた|どんな人).*', 'Who is {who}?'),
    ja('(?<topic>.+?)(?:について.*|のこと.*|とは.*|って何.*|は何.*)', 'Tell me about {topic}'),
    ja(`${more}(?:短く|短縮|簡潔).*`, 'Make it shorter'),
    ja(`${more}(?:丁寧|フォーマル|かしこま|改まった).*`, 'Make it more formal'),
    ja(`${more}(?:くだけ|カジュアル|親しみ|柔らかく).*`, 'Make it more informal'),
    ja(`${more}箇条書き.*`, 'Turn it into a list'),
  ],
};

/** In signs. Who says more has pasted something, in which the patterns would look for minutes. */
const longestQuestion = 500;

/**
 * What somebody asks in words of their own, in English, as far as it is something that people ask every day.
 * Undefined for all else.
 */
export function everydayInEnglish(text: string, language: OtherLanguage): string | undefined {
  // Comes before both tables, because the patterns for wishes have open-ended parts as well. The
  // length is that of the raw text in UTF-16 units, spaces at its ends included; exactly 500 still
  // pass.
  if (text.length > longestQuestion) return undefined;
  // Must see the text before it is simplified, or the words to be added would lose their accents:
  // "Ajoute que le café est prêt" becomes "Add that le café est prêt". It also has to precede the
  // rules, since some of them say less. "Planifie une réunion sur Atlas" keeps its title here,
  // while the rule for meetings would leave only "Schedule a meeting".
  const wish = draftWishInEnglish(text, language);
  if (wish) return wish;
  // Done once for all rules. Whatever they capture comes from this simplified text, so a French
  // name reaches the next step without its accents: "Élise" is captured as "Elise".
  const asked = plain(text, language);
  // The first rule that both fits and can be completed wins, so a new rule can take questions away
  // from those below it. Put it above the broader ones that would catch the same words, and below
  // the narrower ones.
  for (const [pattern, english] of questions[language]) {
    const groups = pattern.exec(asked)?.groups;
    // A pattern without named groups has no groups even when it matches, as with "Make it
    // shorter", so a second look tells a match from a miss. The patterns have no global flag, so
    // testing one twice starts from the beginning both times.
    if (!groups && !pattern.test(asked)) continue;
    const said = fill(english, groups ?? {}, language);
    // A fitting pattern isn't enough: if a value that its sentence needs is missing, the search
    // goes on, and a broader rule further down may still answer.
    if (said) return said;
  }
  return undefined;
}

/**
 * Completes the English sentence of a rule with what its pattern has captured, each value put into
 * English according to its kind. Returns undefined instead of a sentence with a gap, which the
 * caller takes as a sign to try the next rule.
 */
function fill(
  english: string,
  groups: Readonly<Record<string, string | undefined>>,
  language: OtherLanguage,
): string | undefined {
  // Branches of one pattern number their groups, and at most one of them has matched. For "quel
  // est notre budget", "topic" is undefined and "topic2" holds "notre budget", which is then used
  // as the topic. A fourth branch with a group of its own would need another step here.
  const found = (name: string) => groups[name] ?? groups[`${name}2`] ?? groups[`${name}3`] ?? '';
  // All three are worked out whether the sentence uses them or not, so the helpers are also called
  // with an empty string when nothing was captured. An empty name is turned into undefined and
  // counts as missing. A place with any other name in a sentence would find no value, and its rule
  // could never answer.
  const values: Readonly<Record<string, string | undefined>> = {
    time: timeInEnglish(found('time'), language),
    topic: topicInEnglish(found('topic'), language),
    who: nameInLatin(found('who')) || undefined,
  };
  const names = [...english.matchAll(/\{(\w+)\}/g)].map(([, name = '']) => name);
  // Only places that the sentence really has are checked. "What are my tasks?" has none, so its
  // rules may capture a time or leave it out, and either way the sentence stands. "What happened
  // {time}?" is given up if the time can't be said in English.
  if (names.some((name) => !values[name])) return undefined;
  // The replacement is a function, so a dollar sign in a topic or a name is taken literally. The
  // last step mends times that bring their own preposition: with "on Monday", "What happened since
  // on Monday?" becomes "What happened since Monday?".
  return english
    .replace(/\{(\w+)\}/g, (_, name) => values[name] ?? '')
    .replace('since on ', 'since ');
}

/**
 * Brings a question into the one spelling that the patterns are written in. Capitals are kept, as
 * the patterns ignore case and names are captured from this text.
 */
function plain(text: string, language: OtherLanguage): string {
  // Straight apostrophes come first, because the steps below and the patterns know no others. The
  // signs at the end have to go before the courtesies: in "Résume Atlas, svp !" the "svp" is only
  // found once it stands last. Spaces are in the same set, so the one before a French question
  // mark disappears too.
  const whole = text
    .trim()
    .replaceAll('’', "'")
    .replace(/[\s.!?。！？]+$/, '');
  // Japanese mustn't take the French way, where decomposing and dropping marks would turn が into
  // か. NFKC makes full-width letters and digits plain, so "１０時" fits patterns with ordinary
  // digits. Spaces that touch kana or kanji are removed, while those between Latin words stay:
  // "Harbor Buoy 2 の遅れ" becomes "Harbor Buoy 2の遅れ".
  if (language === 'ja')
    return whole
      .normalize('NFKC')
      .replace(/\s+/g, ' ')
      .replace(/(?<=[ぁ-龯ァ-ヶー]) | (?=[ぁ-龯ァ-ヶー])/g, '');
  // Accents go first, so that the patterns after them can do without. Then "d'Atlas" becomes "de
  // Atlas", which lets one pattern serve names with and without a vowel at their start;
  // "aujourd'hui" is spared, as its d doesn't begin a word. Courtesies are cut last: "Bonjour,
  // peux-tu me résumer Atlas" leaves "resumer Atlas". A wished length at the end, such as "en
  // trois phrases", is dropped as well and doesn't reach the English sentence.
  return whole
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/\s+/g, ' ')
    .replace(/\bd'(?=\w)/gi, 'de ')
    .replace(
      /^(?:(?:bonjour|salut|stp|s'il (?:te|vous) plait),? )?(?:(?:peux-tu|pouvez-vous|pourrais-tu|pourriez-vous) (?:me )?)?(?:aide[rz]?-moi a )?/i,
      '',
    )
    .replace(
      /,? en (?:\d+|deux|trois|quatre|cinq|dix|quelques) (?:phrases|lignes|mots|points)$/i,
      '',
    )
    .replace(/,? (?:stp|svp|s'il (?:te|vous) plait|merci)$/i, '');
}
