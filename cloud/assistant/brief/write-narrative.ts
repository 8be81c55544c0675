/*
 * Tells the day in up to three paragraphs, one for a project, and closes with a risk. The
 * paragraphs have the shape of cards, so the same wishes can drop or raise them.
 */
import type { RequestContext } from '../../request-context.ts';
import { readMaterial } from './brief-material.ts';
import { applyWishes } from './brief-wishes.ts';

/** The day as prose, with links to what it is taken from. */
export function writeNarrative(context: RequestContext, wishes: readonly string[]): string {
  const { projects } = readMaterial(context);
  // Four are prepared for three places, so one can be left out without a gap. Projects without a
  // message are skipped, since there would be nothing to link.
  const told = projects.slice(0, 4).flatMap(({ project, items }, priority) => {
    const source = items.find(({ kind }) => kind === 'message');
    if (!source) return [];
    const { name, news, risks } = project;
    const text = `**${name}**: ${source.body || news[0]} [#${project.channel}](${source.url})`;
    return [{ id: name, type: 'sentence', priority, text, risk: risks[0] }];
  });
  // A wish to begin with a project takes 10 from its priority: the one at place 3 gets -7 and
  // comes first.
  const chosen = applyWishes(told, wishes)
    .sort((one, other) => one.priority - other.priority)
    .slice(0, 3);
  // The closing line takes its risk from the first paragraph, so it can't be written without one.
  if (chosen.length === 0) return '';
  return [...chosen.map(({ text }) => text), `Keep in mind: ${chosen[0]?.risk}`].join('\n\n');
}
