/*
 * Runs the whole editor in a browser and plays both sides: the user, by real keys and clicks, and
 * the owner, who hands in content through say and whose received markdown is collected in got. The
 * tests cover when edits reach the owner, what counts as one step for undo, and whether markdown
 * survives being written and read again. A check of got without polling means that the edit must
 * have arrived at once; with polling, a delay is allowed.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { openEditor } from '../testing/open-editor.tsx';

const undo = () => userEvent.keyboard('{Control>}z{/Control}');
const redo = () => userEvent.keyboard('{Control>}y{/Control}');

test('the owner gets what the user writes; everything else keeps its markdown', async () => {
  // Signs that a rewrite could change: stars for items, a bare address, brackets with a colon,
  // underscores and an image. The words are typed at the end of the italic text, so they land
  // before its closing star.
  const draft = '# Plan\n\n* See https://example.com\n* [1]: x_y_z\n\n![a](b.png) and *this';
  const { got, typeAtEnd } = await openEditor(`${draft}*`);
  await typeAtEnd(' too');
  // On a busy machine the words come one by one.
  await expect.poll(() => got.at(-1)).toBe(`${draft} too*`);
});

test('what is still on its way arrives when the owner asks for it, when the user leaves and when the editor goes', async () => {
  const { text, got, handle, screen, typeAtEnd } = await openEditor('one');
  await typeAtEnd(' two');
  // Checked without polling: flushEdits has to hand over the words before it returns.
  handle.current?.flushEdits();
  expect(got.at(-1)).toBe('one two');
  await typeAtEnd('!');
  (document.activeElement as HTMLElement).blur();
  expect(got.at(-1)).toBe('one two!');
  await typeAtEnd(' three');
  // Takes " three" back out of the text before the owner has heard of it, so the text is "one
  // two!" again.
  handle.current?.dropEdits();
  await expect.element(text).toHaveTextContent('one two!');
  await typeAtEnd(' four');
  await screen.unmount();
  expect(got.at(-1)).toBe('one two! four');
  // The dropped words must not have arrived at any time, not just be missing at the end.
  expect(got).not.toContain('one two! three');
});

test('the owner hears also of who writes without a pause', async () => {
  const { text, got } = await openEditor('one');
  await userEvent.click(text);
  // Writes a letter every 20 ms, so a delay that started anew with each letter would never end.
  // The timer runs until the owner has heard something.
  const timer = setInterval(() => document.execCommand('insertText', false, 'x'), 20);
  await expect.poll(() => got.length).toBeGreaterThan(0);
  clearInterval(timer);
});

test('an answer that streams in is one step, and the first one has none before it', async () => {
  const { text, say } = await openEditor('');
  // Hands in the answer word by word, each time with all the words before it, and waits until each
  // state is shown. Otherwise several states could be drawn as one, and the test would prove less.
  const stream = async (answer: string) => {
    for (const [index] of answer.split(' ').entries()) {
      const content = answer
        .split(' ')
        .slice(0, index + 1)
        .join(' ');
      say({ isStreaming: true, content });
      await expect.element(text).toHaveTextContent(content);
    }
    await expect.element(text).toHaveAttribute('contenteditable', 'false');
    say({ isStreaming: false });
    await expect.element(text).toHaveAttribute('contenteditable', 'true');
  };
  await stream('the first draft');
  await userEvent.click(text);
  // Nothing was there before the first answer, so this step must not empty the text.
  await undo();
  await expect.element(text).toHaveTextContent('the first draft');
  await stream('the second draft is longer');
  await userEvent.click(text);
  // One step goes back over all five states of the second answer at once.
  await undo();
  await expect.element(text).toHaveTextContent('the first draft');
  await redo();
  await expect.element(text).toHaveTextContent('the second draft is longer');
});

test('an answer that follows at once on what the user has written is still one step', async () => {
  const { text, say, handle, typeAtEnd } = await openEditor('one');
  await typeAtEnd(' two');
  handle.current?.flushEdits();
  // Starts right after the flush, without a pause. The step back at the end must give "one two":
  // the user's words are neither lost nor joined with the answer.
  say({ isStreaming: true, content: 'the' });
  await expect.element(text).toHaveTextContent('the');
  // The last words come together with the end of the stream and still belong to the same step.
  say({ isStreaming: false, content: 'the answer' });
  await expect.element(text).toHaveTextContent('the answer');
  // Owners are drawn anew for many reasons.
  say({});
  await userEvent.click(text);
  await undo();
  await expect.element(text).toHaveTextContent('one two');
});

test('everything can be deleted and come back, with what was written last', async () => {
  const { text, got, typeAtEnd } = await openEditor('one');
  await typeAtEnd(' two');
  await expect.poll(() => got.at(-1)).toBe('one two');
  await userEvent.keyboard('{Control>}a{/Control}{Backspace}');
  // Only the deletion is taken back. The typed " two" is a step of its own, which the next undo
  // removes.
  await undo();
  await expect.element(text).toHaveTextContent('one two');
  await undo();
  await expect.element(text).toHaveTextContent('one');
  await expect.poll(() => got.at(-1)).toBe('one');
});

test('what is written again right after a step back is a step of its own', async () => {
  const { text, got, typeAtEnd } = await openEditor('one');
  await typeAtEnd(' two');
  await expect.poll(() => got.at(-1)).toBe('one two');
  await undo();
  // The text is now the same as before the step back. It still has to be a new step, which can be
  // undone and redone.
  await userEvent.keyboard(' two');
  await expect.element(text).toHaveTextContent('one two');
  await undo();
  await expect.element(text).toHaveTextContent('one');
  await redo();
  await expect.element(text).toHaveTextContent('one two');
});

test('a word that an input method puts together is one step', async () => {
  const { text, got, typeAtEnd } = await openEditor('今');
  await typeAtEnd('日');
  await expect.poll(() => got.at(-1)).toBe('今日');
  // Sends an unfinished word as an input method does, which keys from userEvent can't. Each call
  // replaces the word that was sent before.
  const compose = (word: string) =>
    cdp().send('Input.imeSetComposition', { text: word, selectionStart: 0, selectionEnd: 0 });
  for (const word of ['は', 'はれ']) {
    await compose(word);
    await expect.poll(() => got.at(-1)).toBe(`今日${word}`);
  }
  // Ends the composition: the final word takes the place of "はれ".
  await cdp().send('Input.insertText', { text: '晴れ' });
  await expect.poll(() => got.at(-1)).toBe('今日晴れ');
  await undo();
  // Neither "は" nor "はれ" may come up as a step between, though the owner has received both.
  await expect.poll(() => text.textContent).toBe('今日');
  await redo();
  await expect.poll(() => text.textContent).toBe('今日晴れ');
});

test('the last words reach the owner before a shortcut or the end of the page', async () => {
  const { got, typeAtEnd } = await openEditor('one');
  // Pressing Alt alone is enough, as it may begin a shortcut that relies on the owner's text.
  // Hence no polling.
  await typeAtEnd(' two{Alt}');
  expect(got.at(-1)).toBe('one two');
  await userEvent.keyboard(' three');
  dispatchEvent(new Event('pagehide'));
  expect(got.at(-1)).toBe('one two three');
});

test('the owner’s other changes wait until the user has paused', async () => {
  // Replaces the handler that fills got, so the owner never takes in what the user writes and got
  // stays empty to the end.
  const { text, got, say, typeAtEnd } = await openEditor('one', {
    // This owner goes its own way.
    onChangeContent: vi.fn(),
  });
  await typeAtEnd(' two');
  say({ content: 'from elsewhere' });
  // The user's words are still there right after the owner's change, which replaces them only
  // later.
  await expect.element(text).toHaveTextContent('one two');
  await expect.element(text).toHaveTextContent('from elsewhere');
  expect(got).toEqual([]);
});

test('the item that comes next isn’t a part of the text yet', async () => {
  const { got, typeAtEnd } = await openEditor('- one');
  // The second Enter leaves an empty third item, which must not show up in the markdown.
  await typeAtEnd('{Enter}two{Enter}');
  await expect.poll(() => got.at(-1)).toBe('- one\n- two');
});

test('a table can be written by its signs', async () => {
  const { text, got, typeAtEnd } = await openEditor('Before');
  // The row of dashes makes the table, with the row above it as its head. The last row is left
  // unfinished: "Lake" fills one cell, and the markdown gets an empty second one.
  await typeAtEnd('{Enter}| Area | Now |{Enter}| --- | --- |{Enter}Lake');
  await expect.poll(() => text.querySelector('th')?.textContent).toBe('Area');
  await expect.poll(() => got.at(-1)).toBe('Before\n\n| Area | Now |\n| --- | --- |\n| Lake |  |');
});

// In the keys, "[[" types a single "[", as userEvent reads one bracket as the start of a key code.
test.each([
  ['lists by Tab', '- a', '{Enter}b{Tab}{Enter}c{Shift>}{Tab}{/Shift}', '- a\n    - b\n- c'],
  ['code by Tab', '```\na\n```', '{Enter}{Tab}b', '```\na\n\tb\n```'],
  ['boxes', 'a', '{Enter}- [[ ] b{Enter}c', 'a\n\n- [ ] b\n- [ ] c'],
  ['a line between parts', 'a', '{Enter}---{Enter}b', 'a\n\n---\n\nb'],
  [
    'links',
    'a',
    ' [[b](https://www.c.example/d_e), [[f](www.g.example)',
    'a [b](https://www.c.example/d_e), [f](https://www.g.example)',
  ],
  ['signs that mean nothing', 'a', ' b_c 2 * 3 [[d]', 'a b_c 2 * 3 [d]'],
])('%s can be written as in other editors', async (_, first, keys, markdown) => {
  const { got, typeAtEnd } = await openEditor(first);
  await typeAtEnd(keys);
  await expect.poll(() => got.at(-1)).toBe(markdown);
});

test('a box is ticked by a click on it', async () => {
  const { text, got } = await openEditor('- [ ] a');
  const item = text.querySelector('li');
  if (!item) throw new Error('There is no item');
  // Where it is drawn.
  const { insetInlineStart, width } = getComputedStyle(item, '::before');
  // The middle of the box: 0 + 14 / 2 = 7 from the side, and 4 + 14 / 2 = 11 from the top. A click
  // on the words would not tick it.
  const x = Number.parseFloat(insetInlineStart) + Number.parseFloat(width) / 2;
  await userEvent.click(item, { position: { x, y: 11 }, force: true });
  await expect.poll(() => got.at(-1)).toBe('- [x] a');
});

// Shift and Enter make a line within the same paragraph. Unless its first sign is escaped,
// markdown would read that line as a list, heading or quote, which the second editor would show.
test.each(['- b', '# b', '1. b', '> b'])('a further line "%s" stays a line', async (line) => {
  const { got, typeAtEnd } = await openEditor('a');
  await typeAtEnd(`{Shift>}{Enter}{/Shift}${line}`);
  await expect.poll(() => got.at(-1)).toContain('b');
  const again = await openEditor(got.at(-1) ?? '');
  await expect.element(again.text).toHaveTextContent(`a${line}`);
  expect(again.text.querySelector('li, h1, blockquote')).toBeNull();
});

test.each([
  ['- b', '\\- b'],
  ['# b', '\\# b'],
  ['1986. b', '1986\\. b'],
  ['> b', '\\> b'],
  ['---', '\\---'],
  ['==b==', '\\==b\\=='],
])('a paragraph "%s" that was another one before stays a paragraph', async (line, markdown) => {
  const { got, typeAtEnd } = await openEditor('a');
  // Writes the first sign last: for "- b" it types "x b", deletes the "x" and puts "-" before the
  // rest. Typed in order, the space after "-" would make a list at once.
  await typeAtEnd(`{Enter}x${line.slice(1)}{Home}{Delete}${line[0]}`);
  await expect.poll(() => got.at(-1)).toBe(`a\n\n${markdown}`);
  const again = await openEditor(markdown);
  await expect.element(again.text).toHaveTextContent(line);
  // Read again, the escaped signs must give the same letters and none of the elements that they
  // stand for.
  expect(again.text.querySelector('li, h1, blockquote, hr, mark')).toBeNull();
});

// A heading in markdown has one line only, so its second line is written as a heading of its own,
// and the bold text is closed and opened again.
test.each([
  ['a box that is only text in a list', '- a', '{Enter}[[ ] b', '- a\n- \\[ ] b'],
  ['a heading', '# **a**', '{Shift>}{Enter}{/Shift}b', '# **a**\n# **b**'],
])('%s is still that when it is read again', async (_, first, keys, markdown) => {
  const { got, typeAtEnd } = await openEditor(first);
  await typeAtEnd(keys);
  await expect.poll(() => got.at(-1)).toBe(markdown);
  const { text } = await openEditor(markdown);
  await expect.poll(() => text.textContent).toContain('b');
  // A lost escape would show as a checkbox, and a second line that fell out of the heading as a
  // paragraph.
  expect(text.querySelector('p, [role="checkbox"]')).toBeNull();
});

test('plain text stays as it is', async () => {
  // As plain text, stars and bars are letters, and Enter adds one line break instead of the blank
  // line between paragraphs.
  const { text, got, typeAtEnd } = await openEditor('# a *b*\n\n| c |', {
    contentType: 'plaintext',
  });
  await expect.element(text).toHaveTextContent('# a *b*| c |');
  await typeAtEnd('{Enter}- d');
  await expect.poll(() => got.at(-1)).toBe('# a *b*\n\n| c |\n- d');
  await undo();
  await expect.poll(() => got.at(-1)).toBe('# a *b*\n\n| c |');
});

test('a key that has just moved the caret counts, also when the owner says something in that moment', async () => {
  const { text, got, say } = await openEditor('One two');
  await userEvent.click(text);
  await userEvent.keyboard('{Home}{ArrowRight}');
  // The browser tells of the new place only later.
  getSelection()?.modify('move', 'forward', 'lineboundary');
  // Draws the owner's change at once, before the browser has reported the new caret. With the old
  // place, behind "O", the "x" would give "Oxne two".
  flushSync(() => say({ content: 'One two\n\nMore' }));
  await userEvent.keyboard('x');
  await expect.poll(() => got.at(-1)).toBe('One twox\n\nMore');
});
