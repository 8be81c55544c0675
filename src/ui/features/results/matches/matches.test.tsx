/*
 * Draws titles and snippets in a real theme and compares two things: the text as it reads, and the
 * parts that stand in mark elements. Titles and rows get their matches from a finder, snippets
 * from the "em" tags in their text. The last test also follows a click on a link to the service
 * that opens it.
 */
import { expect, it } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { findTexts } from './find-words.ts';
import { HighlightedText } from './highlighted-text.tsx';
import { HighlightedTitle } from './highlighted-title.tsx';
import { SnippetText } from './snippet-text.tsx';

const main = startTestProcess();

/**
 * Gives one entry for each mark, in the order of the document, so neighboring matches stay apart.
 */
const matches = (element: Element) =>
  [...element.querySelectorAll('mark')].map((mark) => mark.textContent);

// Only letters and digits make words in a title, so "C++ (2027)?" has "C" and "2027" marked
// without their signs. The Japanese title is one unbroken run, in which the words are found at 2
// to 4 and 5 to 7.
it.each([
  ['Q3 plan', 'plan', ['plan']],
  ['planning notes', 'plan', []],
  ['What is C++ (2027)?', 'c++ (2027', ['C', '2027']],
  ['Élan vital', 'elan', ['Élan']],
  // Nothing stands between words there.
  ['予算会議の資料', '会議 資料', ['会議', '資料']],
])('the title "%s" shows the words of "%s"', async (title, query, found) => {
  const { container } = await renderInTheme(<HighlightedTitle title={title} query={query} />);
  expect(container.textContent).toBe(title);
  expect(matches(container)).toEqual(found);
});

it('a title that is cut off shows the whole of it', async () => {
  const title = 'A plan that is much longer than the place for it';
  const screen = await renderInTheme(
    <div style={{ width: 120 }}>
      <HighlightedTitle title={title} query="plan" />
    </div>,
  );
  // The title is drawn in three pieces, and this finds the middle one, the mark. The attribute is
  // on an element around it.
  const line = screen.getByText('plan', { exact: true });
  // The width is measured after the first drawing, so the attribute may turn true late.
  await expect.poll(() => line.element().closest('[data-is-cut-off=true]')).not.toBeNull();
  await line.hover();
  await expect.element(screen.getByRole('tooltip')).toHaveTextContent(title);
});

it('a row highlights texts anywhere, of long ones the beginning', async () => {
  // A search text is cut to 250 characters. That pattern fits once into these 300, and the 50 left
  // over are too few for a second match.
  const long = 'a'.repeat(300);
  const { container } = await renderInTheme(
    <>
      <HighlightedText text="Übung = 4" find={findTexts(['ung = 4'])} />
      <HighlightedText text={long} find={findTexts([long])} />
    </>,
  );
  expect(matches(container)).toEqual(['ung = 4', 'a'.repeat(250)]);
});

// Code can't hold emphasis: the marks and stars inside it are dropped, so "cd" doesn't stand out
// although the match goes on after it. The line that starts with a div is a single HTML node to
// markdown, so its entities and marks are handled separately. A picture leaves nothing, and a link
// to a file leaves its words.
it.each<[string, string, string[]]>([
  ['the <em>plan</em> for &lt;b&gt; &amp; c', 'the plan for <b> & c', ['plan']],
  // Tags of others are text, and a match goes on through what markdown makes of it.
  ['<b>x</b> <em>a `c*d*` e</em>', '<b>x</b> a cd e', ['a ', ' e']],
  ['<div> &amp; <em>plan</em>', '<div> & plan', ['plan']],
  ['# Plan\n\n- *one*\n\n    two', 'Plan one two', ['one']],
  ['pre<em>fix</em>ed **bold**', 'prefixed bold', ['fix', 'bold']],
  ['![pixel](https://a.example/spy.png) [run](file:///bin/sh)', ' run', []],
])('the snippet %j reads %j', async (snippet, text, found) => {
  const { container } = await renderInTheme(<SnippetText textToHighlight={snippet} />);
  // What draws markdown is loaded with the first of it.
  await expect.poll(() => container.textContent.replace(/\s+/g, ' ')).toBe(text);
  expect(matches(container)).toEqual(found);
  // Neither the picture's address nor that of the file may become an element.
  expect(container.querySelector('img, a')).toBeNull();
});

// The stars stay as typed, but entities are decoded on this path too.
it('without markdown only what was found stands out', async () => {
  const { container } = await renderInTheme(
    <SnippetText textToHighlight="2*3*4 <em>is</em> **24** &hellip;" sanitizeMarkdown />,
  );
  expect(container.textContent).toBe('2*3*4 is **24** …');
  expect(matches(container)).toEqual(['is']);
});

it('a link in a snippet opens in the browser, and nothing around it', async () => {
  const calls: unknown[] = [];
  main.provide('platform-actions', { openURL: async (url) => void calls.push(url) });
  const screen = await renderInTheme(
    // biome-ignore lint/a11y: it only listens
    <div onClick={() => calls.push('row')}>
      <SnippetText
        textToHighlight="[there](https://a.example/<em>**x**</em>)"
        onClick={() => calls.push('link')}
      />
    </div>,
  );
  await screen.getByRole('link', { name: 'there' }).click();
  // The callback runs at once, while the address reaches the service later. It has lost its tags
  // and stars, and "row" is missing because the link stops the click.
  await expect.poll(() => calls).toEqual(['link', 'https://a.example/x']);
});
