import { memo, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { codeColors } from '#ui/design/prose/code-colors.css.ts';
import { type CodePiece, splitCode } from '#ui/design/prose/code-pieces.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import * as styles from './text.css.ts';
import type { TextBlock } from './text-blocks.ts';

export interface TextBlockViewProps {
  block: TextBlock;
  /** The programming language by which the text is coloured, once its rules are loaded. */
  language: string | undefined;
}

/** Out of view it is one plain text, which can be selected and copied like the rest. */
export const TextBlockView = memo(function TextBlockView({ block, language }: TextBlockViewProps) {
  const { text, firstLine, lineCount, isContinued } = block;
  const ref = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(false);
  // Before the first frame, in which the browser tells for the first time.
  useLayoutEffect(() => {
    const element = ref.current;
    const follow = (event: Event) => {
      if ('skipped' in event) setIsNear(!event.skipped);
    };
    element?.addEventListener('contentvisibilityautostatechange', follow);
    return () => element?.removeEventListener('contentvisibilityautostatechange', follow);
  }, []);
  const lines = useMemo(
    () => (isNear ? splitLines((language && splitCode(text, language)) || [{ text }]) : undefined),
    [isNear, text, language],
  );
  return (
    <div
      ref={ref}
      className={styles.block}
      style={inlineVars({
        [styles.lineCount]: `${lineCount}`,
        [styles.before]: `${firstLine - 1}`,
      })}
    >
      {lines
        ? lines.map((pieces, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines have no other name
            <div key={index} className={isContinued ? styles.continuedLine : styles.line}>
              {pieces.map(({ text, kind }, place) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: pieces neither
                <span key={place} className={kind && codeColors[kind]}>
                  {text}
                </span>
              ))}
            </div>
          ))
        : text}
    </div>
  );
});

/** Each line keeps its end: an empty one has a height, and is copied. */
function splitLines(pieces: readonly CodePiece[]): CodePiece[][] {
  const lines: CodePiece[][] = [[]];
  for (const { text, kind } of pieces) {
    for (const part of text.split(/(?<=\n)/)) {
      lines.at(-1)?.push({ text: part, kind });
      if (part.endsWith('\n')) lines.push([]);
    }
  }
  return lines.at(-1)?.length === 0 ? lines.slice(0, -1) : lines;
}
