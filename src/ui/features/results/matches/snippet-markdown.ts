import type { Nodes, Parent, PhrasingContent, Root } from 'mdast';
import { decodeEntities } from './marked-text.ts';

// Private characters take the place of the marks while the text is read as markdown, where tags would
// end emphasis, links and code.
const openMark = '\uE000';
const closeMark = '\uE001';
const marks = /[\uE000\uE001]/g;

/**
 * False for texts that markdown would leave as they are. Most are: reading them as markdown takes longer
 * than everything else in their row.
 */
export function hasMarkdown(text: string): boolean {
  const withoutMarks = text.replace(/<\/?em>/g, '');
  return /[*_`#[\]\\<\n]|^\s*(?:[-+>=]|\d+[.)])/.test(withoutMarks);
}

/** Lines lose their indentation: it would make code of them. */
export function toMarkdown(text: string): string {
  return text
    .replace(marks, '')
    .replaceAll('<em>', openMark)
    .replaceAll('</em>', closeMark)
    .replace(/^[ \t]+/gm, '');
}

/** A step of reading markdown: matches become strong, and leave no trace in addresses and code. */
export function emphasizeMatches() {
  return (tree: Root): void => {
    let isMatch = false;
    visit(tree);

    function visit(node: Nodes): void {
      if (node.type === 'inlineCode' || node.type === 'code') node.value = plain(node.value);
      if (node.type === 'link') node.url = plain(node.url);
      if (!('children' in node)) return;
      const parent: Parent = node;
      parent.children = parent.children.flatMap((child): Parent['children'] => {
        if (child.type === 'text') return split(child.value);
        // Tags are words of the text like any other: nothing makes elements of them.
        if (child.type === 'html') return split(decodeEntities(child.value));
        visit(child);
        return [child];
      });
    }

    function split(value: string): PhrasingContent[] {
      return value.split(/([\uE000\uE001])/).flatMap((text): PhrasingContent[] => {
        if (text === openMark || text === closeMark) {
          isMatch = text === openMark;
          return [];
        }
        if (!text) return [];
        const piece = { type: 'text', value: text } as const;
        return [isMatch ? { type: 'strong', children: [piece] } : piece];
      });
    }
  };
}

/** Emphasis that ended up where there can be none. */
function plain(text: string): string {
  return text.replace(marks, '').replaceAll('*', '');
}
