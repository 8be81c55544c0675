import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { newWordsTint } from '#ui/design/tokens/tints.ts';

const { Color, Radius, Type } = designTokens;

export const pane = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
  backgroundColor: Color['Background Base'],
});

/** The toolbar gets its line when text goes below it. */
export const overText = style({ borderBottomColor: Color['Border Subtle'] });

/** At least as much as the handles of tables need. */
const besidePage = 'clamp(28px, 8%, 56px)';

export const scroller = style({
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflow: 'auto',
  scrollbarGutter: 'stable',
  padding: `24px ${besidePage} 96px`,
});

/** A page to read, not an interface. */
export const page = style({
  boxSizing: 'border-box',
  maxWidth: 560,
  minHeight: '100%',
  marginInline: 'auto',
  textWrap: 'pretty',
});

export const placeholder = style({
  position: 'absolute',
  top: 24,
  insetInline: besidePage,
  maxWidth: 560,
  marginInline: 'auto',
  color: Color['Text Subtle'],
  pointerEvents: 'none',
});

for (const text of [page, placeholder]) {
  globalStyle(`${text} > h1`, {
    margin: '28px 0 4px',
    fontSize: Type.Size['Title Large'],
    lineHeight: Type.Lineheight['Title Large'],
    letterSpacing: '-0.015em',
  });
  globalStyle(`${text} > h1:first-child`, { marginTop: 0 });
  globalStyle(`${text} > h2`, { margin: '22px 0 6px', letterSpacing: '-0.005em' });
  globalStyle(`${text} > p`, { margin: '0 0 10px' });
}

// Words stay readable in their own colours while they are selected.
globalStyle(`${page} ::selection`, {
  backgroundColor: `color-mix(in oklab, ${Color['Selection Base']} 34%, transparent)`,
  color: 'inherit',
});

/** The name under which words are marked that an answer has changed. */
export const freshWords = 'vesk-fresh-words';
globalStyle(`::highlight(${freshWords})`, { backgroundColor: newWordsTint });

/** Where the assistant is writing. */
export const streaming = style({});
const pen = [
  '> :is(p, h1, h2, h3, blockquote):last-child',
  '> :is(ul, ol):last-child > li:last-child',
];
for (const place of pen) {
  globalStyle(`${streaming} ${place}::after`, {
    content: '""',
    display: 'inline-block',
    width: 8,
    height: 8,
    marginInlineStart: 6,
    borderRadius: Radius.Circular,
    backgroundColor: Color['Primary Base'],
  });
}

export const quiet = style({ fontWeight: Type.Weight.Base });

export const drafting = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  marginInlineEnd: 8,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});
