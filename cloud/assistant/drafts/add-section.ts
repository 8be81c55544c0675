import { capitalize } from '#runtime/text/capitalize.ts';
import { closing } from './rewrite-in-tone.ts';
import { splitParagraphs } from './split-draft.ts';

const asksForSection =
  /^\W*(?:please )?add (?:an?|another) (?:new )?section (?:about|called|for|named|on|with) (?:the )?["“]?(.+?)["”]?[.!]?$/i;

/**
 * The template with another heading and places below it, above the end of a letter. Undefined when that isn't what is
 * wished for.
 *
 * @param say gives the language of the user.
 */
export function addSection(
  template: string,
  wish: string,
  say: (text: string) => string,
): string | undefined {
  const [, name] = asksForSection.exec(wish) ?? [];
  if (!name) return undefined;
  const paragraphs = splitParagraphs(template);
  const isLetter = closing.test(paragraphs.at(-1) ?? '');
  const heading = `## ${capitalize(name)}`;
  const section = say(`${heading}\n\n- [First point]\n- [Second point]`);
  return paragraphs.toSpliced(isLetter ? -1 : paragraphs.length, 0, section).join('\n\n');
}
