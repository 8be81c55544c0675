import type { Passage } from '../find-passages.ts';
import type { Material } from '../project-material.ts';
import { endSentence } from '../words.ts';

/** Which part of the material belongs below a heading with these words, in the languages of the templates. */
const places: readonly {
  pattern: RegExp;
  part: 'goal' | 'news' | 'decisions' | 'risks' | 'tasks';
}[] = [
  { pattern: /\bwhy we\b|\bpourquoi ce projet\b|取り組む理由/i, part: 'goal' },
  {
    pattern:
      /\b(?:risks?|risques?|blockers?|obstacles|problems?|problèmes|challenges?)\b|リスク|課題/i,
    part: 'risks',
  },
  {
    pattern:
      /\b(?:next|tasks?|actions?|to-?dos?|follow|milestones?|steps?|jalons|tâches|prochaines?|venir)\b|次|タスク|マイルストーン/i,
    part: 'tasks',
  },
  {
    pattern: /\b(?:deci\w+|décisions?|agreed|scope|portée|how we)\b|決定|範囲/i,
    part: 'decisions',
  },
  {
    pattern:
      /\b(?:done|news?|status|short|bref|summary|happened|results?|highlights?|details?|findings?|discuss\w*|terminé)\b|概要|要点|完了/i,
    part: 'news',
  },
];

/** Below it, a letter begins. */
export const greeting =
  /^(?:dear|hello|hi|hey|good (?:morning|afternoon|day)|bonjour|bonsoir|chère?s?|madame|monsieur)\b|(?:様|さん|皆さま|御中)[、，]?$/i;

/** "Dear [Client]," */
export const greetedPlace = /^(?:dear|hello|hi|hey) \[([^\]\n]+)\](?=[,!]\s*$)/im;

const anyPlace = /\[[^\]\n]+\](?!\()|［[^］\n]+］/;

/** Teams also have places for the customer or the date in their titles. */
const subjectPlace =
  /[[［][^\]］\n]*(?:\b(?:topic|subject|title|project|about|sujet|objet|titre|projet)\b|件名|題名|テーマ|プロジェクト)[^\]］\n]*[\]］](?!\()/i;

/** Nothing but a place to fill in. */
const isOpen = /^\s*(?:[-*+]\s+|\d+[.)]\s+)?(?:\[[^\]\n]+\]|［[^］\n]+］)?[.。\s]*$/;

export interface DraftMaterial extends Material {
  /** What the user has written themselves, as Markdown. It stays in one piece. */
  written?: string;
  /** The name in its greeting. */
  addressee?: string | undefined;
}

/**
 * The template with what is known in its sections. Where nothing is, its own words stay, for the user
 * to fill in.
 *
 * @param isOfUser what the user's team has written, such as its terms and the end of its letters, stays everywhere.
 * The words of the others only tell what belongs there.
 */
export function fillTemplate(
  template: string,
  subject: string,
  material: DraftMaterial,
  { isOfUser = false } = {},
): string {
  const { addressee } = material;
  const addressed = addressee
    ? template.replace(greetedPlace, (found, place) => found.replace(`[${place}]`, () => addressee))
    : template;
  const sections = addressed.trim().split(/\n(?=#{1,6} )/);
  const used = new Set<Passage>();
  const filled = sections.map((section) => {
    const [heading = '', ...lines] = section.split('\n');
    const place = isOfUser ? subjectPlace : anyPlace;
    const named =
      subject && !greeting.test(heading) ? heading.replace(place, () => subject) : heading;
    const about = /^#{2,6} /.test(heading) && places.find(({ pattern }) => pattern.test(heading));
    const known = about ? [material[about.part] ?? []].flat() : [];
    const found = known.filter((passage) => !used.has(passage));
    if (found.length === 0) return [named, ...lines].join('\n');
    for (const passage of found) used.add(passage);
    const told = found.map((passage) => {
      return passage === material.goal ? passage.text : `- ${passage.text}`;
    });
    const ownFrom = lines.findIndex((line) => !isOpen.test(line));
    const own = isOfUser && ownFrom >= 0 ? ['', ...lines.slice(ownFrom)] : [];
    return [named, ...told, ...own, ''].join('\n');
  });
  // Headings stand alone, or a change of what is below them would take them along.
  const text = filled
    .join('\n\n')
    .replace(/^(#{1,6} .+)\n+/gm, '$1\n\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
  const rest = used.size > 0 ? [] : material.news.filter((passage) => !used.has(passage));
  // No heading asked for it: it stands at the beginning, but nobody writes above "Dear Ms Brandt".
  const told = [rest.map((passage) => endSentence(passage.text)).join(' '), material.written]
    .filter(Boolean)
    .join('\n\n');
  if (!told) return text;
  const [first = '', ...others] = text.split('\n');
  const greeted = [first, ...others].findIndex((line) => greeting.test(line.trim()));
  if (greeted >= 0) {
    return [first, ...others]
      .toSpliced(greeted + 1, 0, '', told, '')
      .join('\n')
      .replace(/\n{3,}/g, '\n\n');
  }
  return /^#/.test(first)
    ? [first, '', told, '', ...others].join('\n').replace(/\n{3,}/g, '\n\n')
    : `${told}\n\n${text}`;
}
