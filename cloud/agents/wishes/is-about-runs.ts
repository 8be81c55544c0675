/*
 * Sorts a wish by regular expressions alone: does it ask for an earlier version, say when an agent
 * runs, or say what its user does with the agent? The string fragments at the top are built into
 * larger patterns, so they double their backslashes and use no capturing groups. Those with \p{L}
 * work only in patterns that have the u flag. isAboutRuns rewrites and shortens the wish before it
 * tries its patterns, while the other two readers only trim it. Nothing is kept between calls.
 */
import { clocksInDigits } from './read-clock.ts';

/**
 * May match nothing or several words in a row, as in "Please, can you run it at 10". It takes the
 * spaces and commas after them, so a verb can follow directly.
 */
const polite =
  '(?:(?:please|now|also|just|actually|can you|could you|s’il (?:te|vous) pla[iî]t)[\\s,]+)*';
/** "Move to 3 columns" names no hour. */
const hour =
  "\\d{1,2}(?:[:.]\\d{2})?(?: ?[ap]\\.?m\\b| o[’']clock| (?:hours?|minutes?))?(?=$|[,.!?]| (?:instead|rather|on|earlier|later|from|every|tomorrow)\\b)";
/**
 * Three letters of a month are enough: "in Feb" also finds "in February".
 */
const time =
  '(?:noon|midnight|(?:to)?morrow|today|tonight|once|twice|earlier|later|(?:on|next|instead of) \\p{L}+day|(?:on|in) (?:Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec)|next (?:week|month))';

/**
 * Stems only: whoever uses them adds "day" or "days".
 */
const days = 'Sun|Mon|Tues|Wednes|Thurs|Fri|Satur';
const joursFrancais = 'dimanche|lundi|mardi|mercredi|jeudi|vendredi|samedi';
/**
 * Takes 10, １０ and 十 alike, for the Japanese pattern.
 */
const number = '[\\d０-９一二三四五六七八九十]+';

/** What people say around a time. */
const idle =
  "please|rather|instead|make|move|change|set|put|shift|schedule|it|this|that|the|time|start|run|send|deliver|come|arrive|do|have|get|want|need|like|prefer|can|could|should|would|will|i(?:[’']d)?|we|me|us|be|is|better|fine|ok|good|great|enough|too|late|early|so|only|also|just|but|now|to|at|on|by|for";
/** "Tokyo time" */
const zone = /(?<=\d.*)\b(?:\p{Lu}\p{L}+ ){1,2}time(?!\p{L})/u;
/**
 * Ends a pattern. "Pause it until February" fits, as "until" may open up to 60 characters without
 * a full stop. Other words after the verb keep the pattern from matching, and the wish stays one
 * about answers.
 */
const untilWhen =
  '(?: (?:again|for now|now|completely))?(?: (?:until|till|for|from|during|in|over|while|on) [^.]{1,60})?[.!]?$';
/**
 * Covers "public holidays", "next week", "Mondays" and "24th of December". The pattern that uses
 * it lets several follow each other, as in "Skip Christmas, Easter and Mondays".
 */
const whichDays = `(?:(?:public|bank|national|school|summer) )?(?:holidays?|vacations?|weekends?|Christmas|Easter|(?:next |this )?(?:week|month|(?:${days})days?)|\\d{1,2}(?:st|nd|rd|th)(?: of \\w+)?)`;

/** Nothing but a time and what one does with it: "one hour later", "plutôt à 10 h", "10時に変更して". */
const onlyTimes: readonly RegExp[] = [
  new RegExp(
    `^(?=.*(?:\\d ?[ap]\\.?m\\b|\\d:\\d\\d|\\b(?:at|by|for) \\d|\\b\\d+ (?:is|would be) (?:fine|better|enough)|\\btime to \\d|\\b(?:late|early)\\b|\\bhours?\\b|\\b(?:noon|midnight|earlier|later)\\b|\\b(?:${days})day))(?:(?:${idle}|hours?|minutes|half|quarter|past|an?|one|two|three|not|except|from|in|and|morning|afternoon|evening|earlier|later|noon|midnight|\\d{1,2}(?:[:.]\\d{2})?(?: ?[ap]\\.?m)?|(?:${days})days?)(?![\\p{L}\\d])[\\s,.!?]*)+$`,
    'iu',
  ),
  new RegExp(
    `^(?=.*(?:\\d ?h|\\d:\\d\\d|midi|minuit|heures?|t[ôa]r?[td]|${joursFrancais}))(?:(?:(?:décale|déplace|reporte|mets|mettez|change|avance|retarde|fais|faites|programme|planifie)[rz]?(?:-l[ea])?|plutôt|finalement|pas|sauf|c[’']est|trop|mieux|serait|sera|est|(?:envoie|lance)[rz]?(?:-l[ea])?|peux-tu|pouvez-vous|faire|les?|la|l[’']|heures?|minutes|horaire|à|au|de|pour|vers|et|une|deux|trois|demi-|plus|tôt|tard|matin|après-midi|soir|midi|minuit|\\d{1,2}(?: ?h(?: ?\\d\\d)?|:\\d\\d)?|(?:${joursFrancais})s?)(?:(?<=[’'-])|(?![\\p{L}\\d]))[\\s,.!?]*)+$`,
    'iu',
  ),
  new RegExp(
    `^(?=.*(?:${number}(?:時|[:：])|曜|早く|遅く))(?:やっぱり|やはり|代わりに|時間|時刻|もっと|もう少し|少し|[月火水木金土日]曜日?|午前|午後|朝|昼|夕方|夜|${number}(?:時間?|分)半?|${number}[:：]${number}|[をにへでは、。！のから]|開始|実行|変更|して|変えて|ずらして|遅らせて|遅く|早めて|早く|お願いします|ください|下さい|ほしい)+$`,
  ),
];

const patterns: readonly RegExp[] = [
  ...onlyTimes,
  // "Run it only for Atlas" is about its answers.
  new RegExp(
    `^${polite}(?:run|start|launch|move|shift)(?: (?:it|this|the agent))?(?: only)? (?:(?:at|to|for|by|an?|the|on|hours?|minutes?) )*(?:${hour}|${time})`,
    'iu',
  ),
  new RegExp(
    `^${polite}(?:(?:stop|don[’']t|do not|never|no longer) (?:ever )?(?:run|start|launch)(?:n?ing)?\\b(?! with\\b)|(?:pause|stop|cancel|delete|remove|disable|resume|enable|change|set|turn (?:on|off)) (?:the |its |this |my )?schedule(?=$|[,.!?]| (?:to|for|at|now|again|until)\\b)|not (?:every|on) \\p{L}+day)`,
    'iu',
  ),
  new RegExp(
    `^${polite}(?:(?:arrête|cesse)[rz]? (?:de |d[’'])?(?:l[ea] |l[’'])?(?:lancer|exécuter|démarrer)|n(?:e |[’'])(?:l[ea] |l[’'])?(?:lance|exécute|démarre)[rz]? (?:pas|plus)|(?:lance|exécute|démarre)[rz]?(?:-l[ea]| l[’']agent)? (?:plutôt )?(?:demain|aujourd|plus t|(?:à|le|vers) \\d|(?:à|vers) (?:midi|minuit))|(?:arrête|suspend|désactive|annule|supprime|change|modifie)[rsz]? (?:l[’']horaire|la planification))`,
    'iu',
  ),
  new RegExp(
    `^${polite}(?:(?:pause|suspend|halt|stop|disable|deactivate|resume|restart|take a (?:break|rest))(?: (?:it|this|the agent|the schedule|running))?|(?:turn|switch) (?:it|this|the agent|the schedule)(?: back)? (?:on|off)|(?:turn|switch) (?:on|off) (?:the agent|the schedule))${untilWhen}`,
    'iu',
  ),
  new RegExp(
    `^${polite}(?:skip|leave out|omit|no|not|never|(?:don[’']t|do not) (?:do|send|run|start)(?: (?:it|this))?)(?: (?:on|in|over|during|the|my|our))* ${whichDays}(?:(?:,| and| or) ${whichDays})*[.!]?$`,
    'iu',
  ),
  new RegExp(
    `^${polite}(?:(?:met[sz]?|mettez|mettre)(?:-l[ea]| l[’']agent)? en pause|(?:arrête|désactive|réactive|suspend|reprend)[rsz]?(?:-l[ea]| l[’']agent| tout)|(?:sauf|pas) (?:(?:pendant|durant|les?|la|l[’']|mes|nos) ?)*(?:vacances|congés|jours? fériés?|week-ends?|fins? de semaine|semaine prochaine|(?:${joursFrancais})s?))(?!\\p{L})(?: (?:jusqu|pendant|pour|en|à partir|d[èe]s)[^.]{1,60})?[.!]?$`,
    'iu',
  ),
  /^(?:しばらく|.{1,12}まで)?(?:一時)?(?:停止|中断)して(?:ください)?。?$|^(?:しばらく|.{1,12}まで)?(?:止めて|休んで)(?:ください)?。?$|^(?:祝日|休日|週末|土日|休暇中?|連休中?)[はを](?:除いて|除外して|休んで|やめて|不要)(?:ください)?(?:です)?。?$/,
  // Who asks when it runs is told where that stands.
  /^it (?:didn[’']t|did not|doesn[’']t|does not|never) (?:run|ran|start)/i,
  /^(?:does|did|is|will|has|why) .{0,20}\b(?:it|this|the agent)\b.{0,20}\b(?:runs?|ran|running|start(?:s|ed)?)\b[^.]{0,40}\?$/i,
  /^(?:when|(?:at )?what time|how often|on which days?)\b[^.]{0,20}\b(?:runs?|starts?)\b/i,
  /^(?:quand|à quelle heure|à quelle fréquence|quels? jours?)(?!\p{L})[^.]{0,30}(?:exécut|lanc|démarr)/iu,
  /^[^。]{0,15}(?:いつ|何時|何曜日|どのくらいの頻度)[^。]{0,10}(?:実行|起動|動|始ま)/,
  /^[^。]{0,30}(?:実行|起動)を?(?:して|しないで|止め|停止|やめ|変更)[^。]{0,8}。?$/,
  /^[^。]{0,10}スケジュール[をは][^。]{0,15}(?:止め|停止|やめ|変更|変えて|オフ|オン|削除|消して)[^。]{0,8}。?$/,
];

/** "Undo that" */
export function asksForEarlier(wish: string): boolean {
  // Three anchored forms, one for each language. After the verb come only words from a short list,
  // up to the end: "Reviens à la dernière version" passes word by word, and one word from outside
  // the list makes it a wish about something else.
  return /^(?:please )?(?:undo|revert|take back)\b(?: (?:it|that|this|the|my|last|latest|change|changes|please))*[.!]?$|^(?:annule|défais|reviens)[rz]?(?: (?:ça|cela|à|la|les|ma|mes|dernière|dernières|précédente?|version|modification|modifications|changement))*[.!]?$|^(?:(?:今の|最後の|直前の|さっきの)?変更を)?(?:元に戻し|取り消し)て(?:ください)?。?$/i.test(
    wish.trim(),
  );
}

/** "Run it at 10 instead", "stop running it every Monday": says when an agent runs, and nothing of what it does. */
export function isAboutRuns(wish: string): boolean {
  // Has to come first, because the patterns look for hours in digits. "Can it come at quarter to
  // eight?" would match none of them as it stands: "eight" is in no word list.
  const whole = clocksInDigits(wish.trim());
  const said = (reasonPattern.exec(whole)?.[1] ?? whole).replace(zone, '');
  // One match is enough, so the order of the patterns doesn’t change the answer. None has the g
  // flag, which would make test() remember its place from one wish to the next.
  return patterns.some((pattern) => pattern.test(said));
}

/** "I’m in Tokyo next month, so make it 8 am" */
const reasonPattern =
  /^(?:I[’']m|I am|I have|we[’']re|we are|we have|it[’']s|that[’']s|since|as|because) [^,.]{1,80},(?: so| and)? (.+)$/i;

/** "Publish it", "call it Atlas news": what its user does with an agent, not what it does. */
export function isAboutAgent(wish: string): boolean {
  return aboutAgent.some((pattern) => pattern.test(wish.trim()));
}

/**
 * What may follow the verb decides. "Send it to Lukas" is the user’s to do, but "Send it to me" is
 * not matched. "Delete it" and "Run it now" must end there, whereas "Rename it" may go on with a
 * name. A question counts when it opens with a word such as "what" or "how", unless "about" comes
 * next.
 */
const aboutAgent: readonly RegExp[] = [
  new RegExp(
    `^${polite}(?:(?:publish|unpublish|rename|share|duplicate|call|name) (?:it|(?:this|the) agent)(?![’'\\w])|delete (?:it|(?:this|the) agent)[.!]?$|change (?:its|the agent[’']s) (?:name|title|icon|emoji|description)\\b|(?:run|start)(?: (?:it|this|the agent))? (?:right )?now[.!]?$|give \\p{L}+(?: \\p{L}+)? access\\b|(?:send|forward|e-?mail|post) (?:it|this|them|the (?:answer|report|result|summary)) (?:also |directly )?(?:to|in|on) (?!me\\b|us\\b))`,
    'iu',
  ),
  // "What about the risks?" is a wish.
  /^(?:what|why|who|how|where|which)\b(?! about\b).{0,200}\?$/i,
  new RegExp(
    `^${polite}(?:(?:publie|partage|renomme|supprime|appelle)[rz]?(?:-l[ea]| l[’']agent| cet agent)(?!\\p{L})|change[rz]? (?:son|le) (?:nom|titre)(?!\\p{L}))`,
    'iu',
  ),
  /^(?:これを|(?:この)?エージェントを)?(?:公開|共有|削除)して(?:ください)?。?$|^(?:エージェントの)?名前を.{1,40}(?:変えて|変更して|して)(?:ください)?。?$/,
];
