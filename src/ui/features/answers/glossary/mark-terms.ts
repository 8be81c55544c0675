/*
 * Walks the syntax tree of an answer and splits its text nodes around glossary terms. Each term
 * leaves the shared map once it is marked, so later uses stay plain throughout that tree.
 */
import type { Element, ElementContent, Root } from 'hast';
import { escapePattern } from '#runtime/text/escape-pattern.ts';

export interface GlossaryTerm {
  term: string;
  definition: string;
}

/** For the parsed answer: the first use of each term becomes a `dfn` element with its definition. */
export function createTermMarker(terms: readonly GlossaryTerm[]) {
  // Parts of an answer are read one by one, and again when they change.
  return () => {
    // Keys are in lower case, as matching ignores case; of two equal terms the last definition
    // wins.
    const open = new Map(terms.map((it) => [it.term.toLowerCase(), it.definition]));
    // Longer names go first, since a pattern takes the first alternative that fits: 'data' would
    // otherwise win over 'data room'.
    const names = [...open.keys()].sort((a, b) => b.length - a.length).map(escapePattern);
    // Letters and digits are ruled out on both sides instead of using \b, which would fail after
    // the last sign of 'C++'.
    const pattern = new RegExp(
      `(?<![\\p{L}\\p{N}])(?:${names.join('|')})(?![\\p{L}\\p{N}])`,
      'giu',
    );

    return (root: Root) => {
      // Without terms the pattern would match empty strings.
      if (open.size > 0) markWithin(root);
    };

    function markWithin(parent: Root | Element): void {
      parent.children = parent.children.flatMap((child): ElementContent[] => {
        if (child.type === 'element') {
          // Links, citations and code keep their content untouched.
          if (!['a', 'cite', 'code', 'pre'].includes(child.tagName)) markWithin(child);
          return [child];
        }
        if (child.type !== 'text') return child.type === 'comment' ? [child] : [];
        return splitText(child.value);
      });
    }

    function splitText(text: string): ElementContent[] {
      const pieces: ElementContent[] = [];
      let end = 0;
      for (const { 0: word, index } of text.matchAll(pattern)) {
        const definition = open.get(word.toLowerCase());
        // Already explained: the word stays part of the next plain piece, because end doesn't
        // move.
        if (!definition) continue;
        open.delete(word.toLowerCase());
        pieces.push({ type: 'text', value: text.slice(end, index) });
        pieces.push({
          type: 'element',
          tagName: 'dfn',
          properties: { dataDefinition: definition },
          children: [{ type: 'text', value: word }],
        });
        end = index + word.length;
      }
      return [...pieces, { type: 'text', value: text.slice(end) }];
    }
  };
}
