import { memo } from 'react';
import { Text } from '#ui/design/text/text.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { TextPieces } from './highlighted-text.tsx';
import type { MarkdownSnippetProps } from './markdown-snippet.tsx';
import { decodeEntities, splitAtMarks } from './marked-text.ts';
import * as styles from './matches.css.ts';
import { hasMarkdown } from './snippet-markdown.ts';

export interface SnippetTextProps {
  /** With the matching words in "em" tags. No other tag means anything. */
  textToHighlight: string;
  textSize?: 'xsmall' | 'small' | 'medium' | 'large';
  /** Called after a link in the text has been opened. */
  onClick?: (() => void) | undefined;
  color?: 'subtle' | 'standard';
  /** The text isn't read as markdown: only the matches stand out. */
  sanitizeMarkdown?: boolean;
  numOfLines?: 1 | 2;
  /** Drops the signs of bold text, which would compete with the matches. */
  removeBoldText?: boolean;
}

/** A passage of a found text, with what was looked for in bold. */
export const SnippetText = memo(function SnippetText({
  textToHighlight,
  textSize = 'small',
  onClick,
  color = 'subtle',
  sanitizeMarkdown = false,
  numOfLines = 2,
  removeBoldText = false,
}: SnippetTextProps) {
  const text = removeBoldText ? textToHighlight.replaceAll('**', '') : textToHighlight;
  return (
    <Text size={textSize} color={color} className={styles.snippet({ lines: numOfLines })}>
      {sanitizeMarkdown || !hasMarkdown(text) ? (
        <PlainSnippet text={text} color={color} />
      ) : (
        <MarkdownSnippet text={text} color={color} onLinkOpened={onClick} />
      )}
    </Text>
  );
});

/** Most passages have no markdown, and what reads it is 130 KB. */
const MarkdownSnippet = latePart(
  async () => (await import('./markdown-snippet.tsx')).MarkdownSnippet,
  PlainSnippet,
);

function PlainSnippet({ text, color }: Pick<MarkdownSnippetProps, 'text' | 'color'>) {
  const pieces = splitAtMarks(text).map((piece) => ({
    ...piece,
    text: decodeEntities(piece.text),
  }));
  return <TextPieces color={color} pieces={pieces} />;
}
