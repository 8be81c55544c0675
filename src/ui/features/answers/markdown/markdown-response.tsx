import { type ComponentProps, memo, type Ref, useMemo } from 'react';
import Markdown, { type Components, type ExtraProps, type Options } from 'react-markdown';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { keepDirection } from '#runtime/text/keep-direction.ts';
import { prepareMarkdown } from '#runtime/text/markdown/keep-as-written.ts';
import { markdownPlugins } from '#runtime/text/markdown/plugins.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { ColoredCode } from '#ui/design/prose/colored-code.tsx';
import { prose } from '#ui/design/prose/prose.css.ts';
import { WrappedErrorBoundary } from '#ui/features/omnibox/entry.ts';
import { indexCitations } from '../citations/citation-keys.ts';
import { CitationTag } from '../citations/citation-tag.tsx';
import { CitedDocuments } from '../citations/cited-documents.ts';
import { markCitations, readCitationMark } from '../citations/mark-citations.ts';
import { createTermMarker, type GlossaryTerm } from '../glossary/mark-terms.ts';
import { Term } from '../glossary/term.tsx';
import { CodeBlock } from './code-block.tsx';
import { completeMarkdown } from './complete-markdown.ts';
import { ExternalLink } from './external-link.tsx';
import { hasTooManyMarks } from './has-too-many-marks.ts';
import { limitNesting } from './limit-nesting.ts';
import * as styles from './markdown-response.css.ts';
import { splitMarkdownBlocks } from './split-blocks.ts';

export interface MarkdownResponseProps {
  ref?: Ref<HTMLDivElement>;
  /** GitHub-flavoured markdown. */
  text: string;
  /** The documents that "[x]" in the text may name. */
  cited?: readonly SourceDocument[];
  /** Words that are explained where they first stand. */
  terms?: readonly GlossaryTerm[];
  /** The text still grows. */
  isStreaming?: boolean;
  className?: string;
}

const none: readonly SourceDocument[] = [];
const noTerms: readonly GlossaryTerm[] = [];

/** What the assistant has written. Works anywhere, also outside of a chat. */
export const MarkdownResponse = memo(function MarkdownResponse({
  ref,
  text,
  cited = none,
  terms = noTerms,
  isStreaming = false,
  className,
}: MarkdownResponseProps) {
  const rehypePlugins = useMemo<Options['rehypePlugins']>(
    () => [
      [markCitations, { cited, keys: indexCitations(cited) }],
      ...(terms.length > 0 ? [createTermMarker(terms)] : []),
    ],
    [cited, terms],
  );
  const stretches = joinBlocks(splitMarkdownBlocks(keepDirection(text)));
  return (
    <CitedDocuments value={cited}>
      <div
        ref={ref}
        className={joinClasses(prose, styles.response, className)}
        data-is-streaming={isStreaming}
      >
        {stretches.map((stretch, index) => (
          <Stretch
            // Only the last one changes.
            // biome-ignore lint/suspicious/noArrayIndexKey: as said
            key={index}
            text={stretch}
            isGrowing={isStreaming && index === stretches.length - 1}
            rehypePlugins={rehypePlugins}
          />
        ))}
      </div>
    </CitedDocuments>
  );
});

/** How many blocks are drawn and laid out together. */
const stretchLength = 16;
/** Pixels, at the usual width. A guess for what has never been in view. */
const heightOfLetter = 0.27;

function joinBlocks(blocks: readonly string[]): string[] {
  const stretches: string[] = [];
  for (let start = 0; start < blocks.length; start += stretchLength) {
    stretches.push(blocks.slice(start, start + stretchLength).join(''));
  }
  return stretches;
}

const Stretch = memo(function Stretch({
  text,
  isGrowing,
  rehypePlugins,
}: {
  text: string;
  isGrowing: boolean;
  rehypePlugins: Options['rehypePlugins'];
}) {
  const blocks = splitMarkdownBlocks(text);
  const height = Math.ceil(text.length * heightOfLetter);
  return (
    <div className={styles.stretch} style={{ containIntrinsicBlockSize: `auto ${height}px` }}>
      {blocks.map((block, index) => (
        <WrappedErrorBoundary
          // Only the last one changes.
          // biome-ignore lint/suspicious/noArrayIndexKey: as said
          key={index}
          errorBoundaryName="answer-text"
          fallback={<p>{block}</p>}
          onError={reportBlock}
        >
          <MarkdownBlock
            text={block}
            isGrowing={isGrowing && index === blocks.length - 1}
            rehypePlugins={rehypePlugins}
          />
        </WrappedErrorBoundary>
      ))}
    </div>
  );
});

/** Such as thousands of quotes within each other, which may come from anybody's document. */
function reportBlock(error: Error): void {
  reportLogOnlyError(error, 'A text could not be drawn', { feature: 'chat' });
}

const MarkdownBlock = memo(function MarkdownBlock({
  text,
  isGrowing,
  rehypePlugins,
}: {
  text: string;
  isGrowing: boolean;
  rehypePlugins: Options['rehypePlugins'];
}) {
  if (hasTooManyMarks(text)) return <p>{text}</p>;
  return (
    <Markdown
      remarkPlugins={markdownPlugins}
      remarkRehypeOptions={withoutWayBack}
      rehypePlugins={rehypePlugins}
      components={isGrowing ? components : finishedComponents}
      urlTransform={keepSafeUrl}
    >
      {prepareMarkdown(limitNesting(isGrowing ? completeMarkdown(text) : text))}
    </Markdown>
  );
});

/** Links lead only out of the text, so that an arrow back to the place of a footnote would just be a letter. */
const withoutWayBack: Options['remarkRehypeOptions'] = { footnoteBackContent: () => [] };

const components: Components = {
  a: ExternalLink,
  img: ({ src, alt }) => <ExternalLink href={src}>{alt || src}</ExternalLink>,
  cite: ({ node }) => node && <CitationTag mark={readCitationMark(node)} />,
  dfn: ({ node, children }) => (
    <Term definition={String(node?.properties.dataDefinition ?? '')}>{children}</Term>
  ),
  pre: CodeBlock,
  li: ListItem,
};

/** Colours would change with each word that comes. */
const finishedComponents: Components = { ...components, code: Code };

function Code({ node: _node, children, ...others }: ComponentProps<'code'> & ExtraProps) {
  const [, language] = /\blanguage-(\S+)/.exec(others.className ?? '') ?? [];
  const isBlock = language !== undefined && typeof children === 'string';
  return (
    <code {...others}>
      {isBlock ? <ColoredCode code={children} language={language} /> : children}
    </code>
  );
}

function keepSafeUrl(url: string): string | undefined {
  return /^(?:https?|mailto):/i.test(url) ? url : undefined;
}

/** The text of a task names its box. */
function ListItem({ node: _node, children, ...others }: ComponentProps<'li'> & ExtraProps) {
  const isTask = others.className?.includes('task-list-item');
  // biome-ignore lint/a11y/noLabelWithoutControl: the box is among the children
  return <li {...others}>{isTask ? <label>{children}</label> : children}</li>;
}
