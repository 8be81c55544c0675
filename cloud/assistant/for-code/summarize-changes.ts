import type { Skill } from '../answer.ts';

const mostBullets = 5;

/** A bullet for each line that only one of the two attached versions has: the new ones first. */
export const summarizeChanges: Skill = ({ message }) => {
  const [before = [], after = []] = message.attachments.map(({ body }) => linesOf(body));
  const written = after.filter((line) => !before.includes(line));
  const removed = before
    .filter((line) => !after.includes(line))
    .map((line) => `No longer: ${line}`);
  const bullets = [...written, ...removed].slice(0, mostBullets);
  return { text: bullets.map((line) => `- ${line}`).join('\n') || '- Only the layout has changed' };
};

/** The lines of a text, without the signs of headings and lists. */
function linesOf(text: string): string[] {
  return text
    .split('\n')
    .map((line) => line.replace(/^[\s#*-]+/, '').trim())
    .filter(Boolean);
}
