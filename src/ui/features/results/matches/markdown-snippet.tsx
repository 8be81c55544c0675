import type { ComponentProps, MouseEvent, ReactNode } from 'react';
import Markdown from 'react-markdown';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Link } from '#ui/design/text/link.tsx';
import * as styles from './matches.css.ts';
import { emphasizeMatches, toMarkdown } from './snippet-markdown.ts';

export interface MarkdownSnippetProps {
  /** The passage, with the matching words in "em" tags. */
  text: string;
  color: 'subtle' | 'standard';
  onLinkOpened: (() => void) | undefined;
}

/** A found passage that was written in markdown, on one line. */
export function MarkdownSnippet({ text, color, onLinkOpened }: MarkdownSnippetProps) {
  return (
    <Markdown
      remarkPlugins={plugins}
      // Everything else leaves its text on the line.
      allowedElements={elements}
      allowElement={({ tagName, properties }) => tagName !== 'a' || isWebAddress(properties.href)}
      unwrapDisallowed
      components={{
        strong: ({ children }) => <mark className={styles.match({ color })}>{children}</mark>,
        em: ({ children }) => <mark className={styles.match({ color })}>{children}</mark>,
        code: ({ children }) => <code className={styles.code}>{children}</code>,
        a: ({ href = '', children }) => (
          <SnippetLink href={href} onOpened={onLinkOpened}>
            {children}
          </SnippetLink>
        ),
      }}
    >
      {toMarkdown(text)}
    </Markdown>
  );
}

const plugins: ComponentProps<typeof Markdown>['remarkPlugins'] = [emphasizeMatches];
const elements = ['strong', 'em', 'code', 'a'];

/** Anything else could start a program of this machine. */
function isWebAddress(href: unknown): boolean {
  const protocol = typeof href === 'string' ? URL.parse(href)?.protocol : undefined;
  return protocol === 'https:' || protocol === 'http:';
}

interface SnippetLinkProps {
  href: string;
  onOpened: (() => void) | undefined;
  children: ReactNode;
}

function SnippetLink({ href, onOpened, children }: SnippetLinkProps) {
  function open(event: MouseEvent) {
    // The row around it opens something else.
    event.stopPropagation();
    event.preventDefault();
    openExternalUrl(href);
    onOpened?.();
  }
  return (
    <Link href={href} target="_blank" rel="noreferrer" display="inline" onClick={open}>
      {children}
    </Link>
  );
}
