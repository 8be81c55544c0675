import { type ComponentProps, type MouseEvent, memo, type ReactNode } from 'react';
import Markdown from 'react-markdown';
import { Link } from '#ui/design/text/link.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { openInBrowser } from '../row/open-in-browser.ts';
import { TextPieces } from './highlighted-text.tsx';
import { decodeEntities, splitAtMarks } from './marked-text.ts';
import * as styles from './matches.css.ts';
import { emphasizeMatches, hasMarkdown, toMarkdown } from './snippet-markdown.ts';

export interface SnippetTextProps {
  /** With the matching words in "em" tags. No other tag means anything. */
  textToHighlight: string;
  textSize?: 'xsmall' | 'small' | 'medium' | 'large';
  /** After a link in the text has been opened. */
  onClick?: (() => void) | undefined;
  color?: 'subtle' | 'standard';
  /** The text isn't markdown: only the matches stand out. */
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
        <TextPieces
          color={color}
          pieces={splitAtMarks(text).map((piece) => ({
            ...piece,
            text: decodeEntities(piece.text),
          }))}
        />
      ) : (
        <Markdown
          remarkPlugins={plugins}
          // Everything else leaves its text on the line.
          allowedElements={elements}
          allowElement={({ tagName, properties }) =>
            tagName !== 'a' || isWebAddress(properties.href)
          }
          unwrapDisallowed
          components={{
            strong: ({ children }) => <mark className={styles.match({ color })}>{children}</mark>,
            em: ({ children }) => <mark className={styles.match({ color })}>{children}</mark>,
            code: ({ children }) => <code className={styles.code}>{children}</code>,
            a: ({ href = '', children }) => (
              <SnippetLink href={href} onOpened={onClick}>
                {children}
              </SnippetLink>
            ),
          }}
        >
          {toMarkdown(text)}
        </Markdown>
      )}
    </Text>
  );
});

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
    void openInBrowser(href);
    onOpened?.();
  }
  return (
    <Link href={href} target="_blank" rel="noreferrer" display="inline" onClick={open}>
      {children}
    </Link>
  );
}
