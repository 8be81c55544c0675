import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { prose } from '#ui/design/prose/prose.css.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { ExternalLink } from './external-link.tsx';
import * as styles from './markdown-response.css.ts';
import { type PlainBlock, type PlainPiece, readPlainMarkdown } from './plain-markdown.ts';

export interface ShortResponseProps {
  /** GitHub-flavoured markdown. */
  text: string;
  className?: string;
}

/**
 * What the assistant has written where every start shows it. Most short texts need little of markdown, and
 * the whole reader, which is larger than the page around them, comes only for the others.
 */
export function ShortResponse(props: ShortResponseProps) {
  const blocks = readPlainMarkdown(props.text);
  return blocks ? <PlainResponse blocks={blocks} {...props} /> : <AnyResponse {...props} />;
}

const AnyResponse = latePart<ShortResponseProps>(
  async () => (await import('./markdown-response.tsx')).MarkdownResponse,
  (props) => <PlainResponse blocks={wordsOf(props.text)} {...props} />,
);

function wordsOf(text: string): PlainBlock[] {
  const paragraphs = markdownToPlainText(text, { keepsLines: true, keepsBrackets: true }).split(
    /\n{2,}/,
  );
  return paragraphs.map((words) => ({ kind: 'paragraph', pieces: [words] }));
}

function PlainResponse({
  blocks,
  className,
}: ShortResponseProps & { blocks: readonly PlainBlock[] }) {
  return (
    <div className={joinClasses(prose, styles.response, className)}>
      {blocks.map((block, index) =>
        block.kind === 'paragraph' ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never change their places
          <p key={index}>{block.pieces.map(drawPiece)}</p>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          <ul key={index}>
            {block.items.map((pieces, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: as above
              <li key={place}>{pieces.map(drawPiece)}</li>
            ))}
          </ul>
        ),
      )}
    </div>
  );
}

function drawPiece(piece: PlainPiece, index: number) {
  if (typeof piece === 'string') return piece;
  if ('bold' in piece) return <strong key={index}>{piece.bold}</strong>;
  return (
    <ExternalLink key={index} href={piece.href}>
      {piece.link}
    </ExternalLink>
  );
}
