import type { Passage } from '../find-passages.ts';
import type { Material } from '../project-material.ts';

/** Which part of the material belongs below a heading with these words. */
const places: readonly { pattern: RegExp; part: 'news' | 'decisions' | 'risks' | 'tasks' }[] = [
  { pattern: /\b(?:risks?|blockers?|problems?|challenges?)\b/i, part: 'risks' },
  { pattern: /\b(?:next|tasks?|actions?|to-?dos?|follow|milestones?|steps?)\b/i, part: 'tasks' },
  { pattern: /\b(?:deci\w+|agreed|scope|how we)\b/i, part: 'decisions' },
  {
    pattern:
      /\b(?:done|news?|status|short|summary|happened|results?|highlights?|details?|findings?|discuss\w*)\b/i,
    part: 'news',
  },
];

/**
 * The template with what is known in its sections. Where nothing is, its own words stay, for the user
 * to fill in.
 */
export function fillTemplate(template: string, subject: string, material: Material): string {
  const sections = template.trim().split(/\n(?=#{1,6} )/);
  const used = new Set<Passage>();
  const filled = sections.map((section) => {
    const [heading = '', ...lines] = section.split('\n');
    const named = heading.replace(/\[[^\]\n]+\](?!\()/, () => subject);
    const place = /^#{2,6} /.test(heading) && places.find(({ pattern }) => pattern.test(heading));
    const found = place ? material[place.part].filter((passage) => !used.has(passage)) : [];
    if (found.length === 0) return [named, ...lines].join('\n');
    for (const passage of found) used.add(passage);
    return `${named}\n${found.map(({ text }) => `- ${text}`).join('\n')}\n`;
  });
  // Headings stand alone, or a change of what is below them would take them along.
  const text = filled
    .join('\n\n')
    .replace(/^(#{1,6} .+)\n+/gm, '$1\n\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
  const rest = material.news.filter((passage) => !used.has(passage));
  if (used.size > 0 || rest.length === 0) return text;
  // No heading asked for it: it stands at the beginning.
  const told = rest.map((passage) => passage.text).join(' ');
  const [first = '', ...others] = text.split('\n');
  return /^#/.test(first) ? [first, '', told, ...others].join('\n') : `${told}\n\n${text}`;
}
