import type { ReactNode } from 'react';
import { type ChunkFinder, HighlightedText } from '#ui/features/results/entry.ts';

type Emphasis = 'bold' | 'italic' | 'strikethrough' | 'code';

export interface EmphasisSegment {
  text: string;
  emphasis?: Emphasis;
}

/** The shortest runs between two equal marks. They don't nest. */
const marks: Readonly<Record<string, Emphasis>> = {
  '*': 'bold',
  _: 'italic',
  '~': 'strikethrough',
  '`': 'code',
};
const runs = /\*([^*]+)\*|_([^_]+)_|~([^~]+)~|`([^`]+)`/g;

/** Takes apart what is written as in a chat app: "*soon* or _never_". */
export function parseInlineEmphasis(text: string): EmphasisSegment[] {
  const segments: EmphasisSegment[] = [];
  let end = 0;
  for (const run of text.matchAll(runs)) {
    if (run.index > end) segments.push({ text: text.slice(end, run.index) });
    const emphasis = marks[run[0].charAt(0)];
    segments.push({ text: run[0].slice(1, -1), ...(emphasis && { emphasis }) });
    end = run.index + run[0].length;
  }
  if (end < text.length) segments.push({ text: text.slice(end) });
  return segments;
}

const elements = { bold: 'strong', italic: 'em', strikethrough: 's', code: 'code' } as const;

export interface EmphasisedTextProps {
  text: string;
  /** Finds the words that stand out. */
  find: ChunkFinder;
}

/** The text of a chat message, with what was typed standing out. */
export function EmphasisedText({ text, find }: EmphasisedTextProps): ReactNode {
  return parseInlineEmphasis(text).map(({ text: part, emphasis }, index) => {
    const Element = emphasis ? elements[emphasis] : 'span';
    // The pieces of a text never change places.
    const key = `${index}`;
    return (
      <Element key={key}>
        <HighlightedText text={part} find={find} />
      </Element>
    );
  });
}
