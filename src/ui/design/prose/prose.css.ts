import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/**
 * Running text with headings, lists, quotes, code and tables, as markdown gives it. One class on the
 * element around it: answers, the editor and previews look alike.
 */
export const prose = style({
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Base,
  // More than in controls: lines are long here.
  lineHeight: '22px',
  overflowWrap: 'anywhere',
});

const within = (selector: string) => `${prose} ${selector}`;

/** The editor writes a block of code without a `pre` around it. Code within a line is a text to it. */
export const codeOfEditor = 'code[spellcheck]:not([data-lexical-text])';

// This selector weighs no more than the others, whose margins are changed below and elsewhere.
const block = `:is(p, ul, ol, blockquote, pre, :where(${codeOfEditor}), table, figure, hr)`;
globalStyle(within(block), { margin: '12px 0' });
globalStyle(`${prose} > :first-child`, { marginTop: 0 });
globalStyle(`${prose} > :last-child`, { marginBottom: 0 });

globalStyle(within(':is(h1, h2, h3, h4, h5, h6)'), {
  margin: '20px 0 8px',
  fontFamily: Type.Family.Title,
  fontWeight: Type.Weight.Strong,
  textWrap: 'balance',
});
const headings = [
  ['h1', 'Title Medium', 'Title Medium'],
  ['h2', 'Text Large', 'Text Large'],
  [':is(h3, h4, h5, h6)', 'Text Medium', 'Text Medium'],
] as const;
for (const [selector, size, lineHeight] of headings) {
  globalStyle(within(selector), {
    fontSize: Type.Size[size],
    lineHeight: Type.Lineheight[lineHeight],
  });
}

globalStyle(within(':is(strong, b)'), { fontWeight: Type.Weight.Strong });

globalStyle(within('a'), {
  color: Color['Primary Base'],
  textDecorationLine: 'underline',
  textDecorationThickness: '1px',
  textUnderlineOffset: '0.2em',
});
globalStyle(within('a:hover'), { textDecorationLine: 'none' });
globalStyle(within('a:focus-visible'), { ...focusRing, borderRadius: Radius.XSmall });

globalStyle(within(':is(ul, ol)'), { paddingInlineStart: 22 });
globalStyle(within('ul'), { listStyle: 'disc' });
globalStyle(within('ol'), { listStyle: 'decimal' });
globalStyle(within('li'), { margin: '4px 0', paddingInlineStart: 2 });
globalStyle(within('li::marker'), { color: Color['Text Subtle'] });
globalStyle(within('li :is(ul, ol, p)'), { margin: '4px 0' });
// A list of things to do has its boxes where the dots would be.
globalStyle(within('li.task-list-item'), { listStyle: 'none' });
globalStyle(within('li input[type="checkbox"]'), {
  margin: '0 6px 0 -22px',
  verticalAlign: '-2px',
  accentColor: Color['Primary CTA Base'],
});

globalStyle(within('blockquote'), {
  paddingInlineStart: Spacing['12'],
  borderInlineStart: `3px solid ${Color['Border Base']}`,
  color: Color['Text Subtle'],
});

globalStyle(within('hr'), { border: 0, borderTop: `1px solid ${Color['Border Subtle']}` });

globalStyle(within('img'), { maxWidth: '100%', height: 'auto', borderRadius: Radius.Medium });

const monospace = { fontFamily: Type.Family.Monospace, fontSize: '0.9em' };

globalStyle(within('code'), {
  ...monospace,
  padding: '1px 4px',
  borderRadius: Radius.XSmall,
  backgroundColor: Color['Opacity Surface'],
  // Two blanks in a text of a program aren't one.
  whiteSpace: 'pre-wrap',
});

globalStyle(within(`:is(pre, ${codeOfEditor})`), {
  ...monospace,
  display: 'block',
  boxSizing: 'border-box',
  maxWidth: '100%',
  overflowX: 'auto',
  padding: `${Spacing['12']} ${Spacing['16']}`,
  borderRadius: Radius.Medium,
  backgroundColor: Color['Background Subtle'],
  lineHeight: '20px',
  overflowWrap: 'normal',
  whiteSpace: 'pre',
  tabSize: 2,
});
globalStyle(within('pre code'), {
  padding: 0,
  fontSize: 'inherit',
  whiteSpace: 'inherit',
  backgroundColor: 'transparent',
});

// Wide tables scroll by themselves: the page never does.
globalStyle(within('table'), {
  display: 'block',
  width: 'fit-content',
  maxWidth: '100%',
  overflowX: 'auto',
  borderCollapse: 'collapse',
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'normal',
});
globalStyle(within(':is(th, td)'), {
  minWidth: 64,
  maxWidth: 320,
  // A longer word would lie over the next column.
  overflowWrap: 'break-word',
  padding: `${Spacing['6']} ${Spacing['12']}`,
  border: `1px solid ${Color['Border Subtle']}`,
  textAlign: 'start',
  verticalAlign: 'top',
});
globalStyle(within('th'), {
  backgroundColor: Color['Background Subtle'],
  fontWeight: Type.Weight.Strong,
});
globalStyle(within(':is(th, td) p'), { margin: 0 });
