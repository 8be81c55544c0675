import type { Phrase } from './phrases.ts';

/** What the assistant says while somebody writes drafts, templates and tones with it. */
export const writingPhrases: readonly Phrase[] = [
  ['I wrote a first draft.', 'J’ai rédigé une première version.', '最初の下書きを書きました。'],
  ['I filled it in.', 'J’ai complété le texte.', '書き込みました。'],
  [
    'Still to be filled in: {names}.',
    'Reste à compléter : {names}.',
    'まだ空いている欄：{names}。',
  ],
  [
    'Here is a first draft, in the tone “{voice}”. Tell me what to change.',
    'Voici une première version, dans le ton « {voice} ». Dites-moi ce qu’il faut changer.',
    '「{voice}」のトーンで書いた最初の下書きです。変えたいところを教えてください。',
  ],
  [
    'Tell me what you would like to write about.',
    'Dites-moi sur quoi vous aimeriez écrire.',
    '何について書きたいか教えてください。',
  ],
  [
    'I can make the draft shorter, turn it into a list, change its tone, and add or take out what you name. What would you like?',
    'Je peux raccourcir le brouillon, en faire une liste, changer son ton, et ajouter ou retirer ce que vous nommez. Que souhaitez-vous ?',
    '下書きを短くする、箇条書きにする、トーンを変える、指定したものを加える・削ることができます。どうしますか？',
  ],
  [
    'I made it longer. What stands in brackets is for you to fill in.',
    'Je l’ai allongé. Ce qui est entre crochets est à compléter.',
    '長くしました。[ ] の中はご自身でご記入ください。',
  ],
  [
    'Fill in what stands in brackets, and it is longer.',
    'Complétez ce qui est entre crochets, et il sera plus long.',
    '[ ] の中をご記入いただくと、長くなります。',
  ],
  ['For example: [example].', 'Par exemple : [exemple].', '例：[例]。'],
  ['The reason: [reason].', 'La raison : [raison].', '理由：[理由]。'],
  ['What follows from it: [result].', 'Ce qui en découle : [résultat].', 'その結果：[結果]。'],
  ['[details]', '[précisions]', '[詳細]'],
  ['I improved its writing.', 'J’en ai amélioré le style.', '文章を整えました。'],
  [
    'It reads well, so I left it as it is.',
    'Il se lit bien : je l’ai laissé tel quel.',
    '読みやすいので、そのままにしました。',
  ],
  ['It follows the template now.', 'Il suit maintenant le modèle.', 'テンプレートに合わせました。'],
  [
    'It follows the template “{name}” now.',
    'Il suit maintenant le modèle « {name} ».',
    'テンプレート「{name}」に合わせました。',
  ],
  [
    '“{old}” is “{next}” now.',
    '« {old} » est devenu « {next} ».',
    '「{old}」を「{next}」に変えました。',
  ],
  [
    'I rewrote it in the tone “{voice}”.',
    'Je l’ai réécrit dans le ton « {voice} ».',
    '「{voice}」のトーンに書き換えました。',
  ],
  [
    'I rewrote it in a more {tone} tone.',
    'Je l’ai réécrit dans un ton plus {tone}.',
    'トーンを変えました：{tone}。',
  ],
  [
    'It sounds {tone} already, so I left it as it is.',
    'Le ton est déjà {tone} : je l’ai laissé tel quel.',
    'すでにそのトーンなので、そのままにしました：{tone}。',
  ],

  // Templates
  ['Here is your template.', 'Voici votre modèle.', 'テンプレートです。'],
  ['I changed the template.', 'J’ai modifié le modèle.', 'テンプレートを変更しました。'],
  [
    'Here is a template to begin with.',
    'Voici un modèle pour commencer.',
    'まずはこのテンプレートからどうぞ。',
  ],
  ['For texts like "{title}"', 'Pour des textes comme « {title} »', '「{title}」のような文章に'],
  [
    'Add a section for next steps',
    'Ajouter une section pour les prochaines étapes',
    '次のステップの欄を加える',
  ],

  // Tones of the user's own
  ['Friendly', 'Chaleureux', '親しみやすい'],
  [
    'Warm and close, as among colleagues',
    'Proche, comme entre collègues',
    '同僚同士のような温かさ',
  ],
  ['Brief', 'Bref', '簡潔'],
  [
    'The point first, and little else',
    'L’essentiel d’abord, et peu de choses ensuite',
    '要点から始め、余計なことは書かない',
  ],
  ['Formal', 'Soutenu', '改まった'],
  ['Polite and exact', 'Poli et précis', '丁寧で正確'],
  [
    'The samples sound friendly now.',
    'Les exemples sont maintenant chaleureux.',
    '例文を親しみやすくしました。',
  ],
  ['The samples sound brief now.', 'Les exemples sont maintenant brefs.', '例文を簡潔にしました。'],
  [
    'The samples sound formal now.',
    'Les exemples sont maintenant soutenus.',
    '例文を改まった文章にしました。',
  ],
  ['More formal', 'Plus soutenu', 'もっと改まった文章に'],
  ['More friendly', 'Plus chaleureux', 'もっと親しみやすく'],
  ['Shorter sentences', 'Des phrases plus courtes', '文をもっと短く'],
];
