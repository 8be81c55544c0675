/*
 * Shows the `prose` class on two kinds of content: markdown rendered by `react-markdown`, and a
 * block of code whose pieces are coloured by hand through `codeColors`. The second needs no
 * highlighter and no loading, so it shows the colours at once.
 */
import type { ComponentProps } from 'react';
import Markdown, { type ExtraProps } from 'react-markdown';
import remarkGfm from 'remark-gfm';
import type { Examples } from '../gallery/examples.ts';
import { codeColors } from './code-colors.css.ts';
import { prose } from './prose.css.ts';

/**
 * Touches headings, nested lists, tasks, a quote and a table. Tasks and tables aren't plain
 * markdown: without `remarkGfm` they would come out as ordinary text.
 */
const answer = `
# Where the pilot stands

The antenna moved **two centimetres** up, and the signal no longer drops in high waves. See the
[test protocol](#prose) and \`buoy.json\`.

## Next steps

1. Replace the seal
2. Test in the cold chamber
   - at −20 °C
   - at −35 °C

- [x] Letter to the authority
- [ ] Partner handbook

> It was quiet for the first time since October.

### Costs

| Part | Planned | Spent |
| --- | ---: | ---: |
| Sensors | 142,000 | 171,300 |
| Field work | 26,400 | 9,100 |
`;

/**
 * The text of a piece is its React key as well, so no two may be equal. Blanks and the line break
 * belong to the pieces, since `pre` shows them as they are.
 */
const code: readonly (readonly [kind: string, text: string])[] = [
  ['comment', '// Once an hour\n'],
  ['keyword', 'const '],
  ['variable', 'depth'],
  ['operator', ' = '],
  ['function', 'measure'],
  ['punctuation', '('],
  ['string', "'harbour'"],
  ['punctuation', ', '],
  ['number', '30'],
  ['punctuation', ');'],
];

export const examples: Examples = {
  Markdown: () => (
    <div className={prose} style={{ maxWidth: 560 }}>
      <Markdown remarkPlugins={[remarkGfm]} components={{ li: ListItem }}>
        {answer}
      </Markdown>
    </div>
  ),
  Code: () => (
    <div className={prose} style={{ maxWidth: 560 }}>
      <pre>
        <code>
          {code.map(([kind, text]) => (
            <span key={text} className={codeColors[kind]}>
              {text}
            </span>
          ))}
        </code>
      </pre>
    </div>
  ),
};

/** The text of a task names its box. */
function ListItem({ node: _node, children, ...others }: ComponentProps<'li'> & ExtraProps) {
  // `remark-gfm` marks tasks by this class; other items keep their children without a label.
  const isTask = others.className?.includes('task-list-item');
  // biome-ignore lint/a11y/noLabelWithoutControl: the box is among the children
  return <li {...others}>{isTask ? <label>{children}</label> : children}</li>;
}
