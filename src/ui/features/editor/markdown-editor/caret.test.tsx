/*
 * Checks where the caret and the selection end up when the text changes under them: by an answer
 * that streams in, by the owner's other changes, and by steps back and forth. Most checks type a
 * letter afterwards and look where it lands in the markdown. They wait by polling, as edits reach
 * the owner with a delay, and wait for a change to show before they press the next key.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openEditor } from '../testing/open-editor.tsx';

const undo = () => userEvent.keyboard('{Control>}z{/Control}');

test('who writes while an answer changes the draft goes on in the same sentence, with every letter', async () => {
  const { text, got, say } = await openEditor('# Plan\n\nOne. Two. Three.\n\nThe end');
  await userEvent.click(text);
  await userEvent.keyboard('{Control>}{Home}{/Control}{ArrowDown}{Home}');
  // "One. Two." has nine letters, so nine steps to the right put the caret just behind the second
  // sentence.
  await userEvent.keyboard('{ArrowRight>9/} and');
  await expect.poll(() => got.at(-1)).toContain('Two. and Three.');
  say({ editable: false });
  await expect.poll(() => text.isContentEditable).toBe(false);
  // The editor is read-only now, so these keys are held. Backspace takes away the held "x", not a
  // letter of the text, and " a" remains.
  await userEvent.keyboard(' ax{Backspace}');
  say({ isStreaming: true, content: '# A new title\n\nMuch more here.' });
  await expect.poll(() => text.textContent).toContain('Much more here.');
  await userEvent.keyboard(' b');
  // The new content also lacks "One.", so the caret has to follow its sentence although the
  // letters before it have changed.
  const content = '# A new title\n\nMuch more here.\n\nTwo. and Three.\n\nThe end';
  say({ isStreaming: false, editable: true, content });
  // The held " a" and " b" land together behind "and", where the caret was before the answer.
  await expect.poll(() => got.at(-1)).toBe(content.replace('and', 'and a b'));
  await userEvent.keyboard('!');
  await expect.poll(() => got.at(-1)).toBe(content.replace('and', 'and a b!'));
});

test('the caret stays in its sentence, and words stay selected, when the text changes elsewhere at the same time', async () => {
  const { text, got, say } = await openEditor('First.\n\nLast line');
  await userEvent.click(text);
  // Five steps back from the end of "Last line" leave the caret between "Last" and " line".
  await userEvent.keyboard('{Control>}{End}{/Control}{ArrowLeft>5/}');
  say({ content: 'First, and more.\n\nNew.\n\nA Last line' });
  await expect.poll(() => text.textContent).toContain('New.');
  // The "!" shows where the caret is. Then everything from there back to the start of the line is
  // selected, which is "A Last!".
  await userEvent.keyboard('!{Shift>}{Home}{/Shift}');
  await expect.poll(() => got.at(-1)).toBe('First, and more.\n\nNew.\n\nA Last! line');
  // Takes a paragraph away before the selection and adds words behind it. Neither may change what
  // is selected.
  say({ content: 'First.\n\nA Last! line of all' });
  await expect.poll(() => text.textContent).toContain('of all');
  expect(getSelection()?.toString()).toBe('A Last!');
});

test('a step back keeps blank lines, and the caret is where the text has changed', async () => {
  const { text, got } = await openEditor('One.\n\nTwo.\n\nThree.');
  const countLines = () => text.querySelectorAll('p').length;
  await userEvent.click(text);
  await userEvent.keyboard('{Control>}{Home}{/Control}{End}{Enter}{Enter}a');
  await expect.poll(() => got.at(-1)).toBe('One.\n\na\n\nTwo.\n\nThree.');
  await userEvent.keyboard('{Control>}{End}{/Control}{Enter}{Enter}b');
  await expect.poll(() => got.at(-1)).toBe('One.\n\na\n\nTwo.\n\nThree.\n\nb');
  await userEvent.keyboard('{Control>}{Home}{/Control}{ArrowDown}{ArrowDown}{End}cd');
  await expect.poll(() => got.at(-1)).toContain('acd');
  // Five paragraphs with text and the two blank ones that the double Enter has left. The markdown
  // doesn't show blank ones, so they are counted on the page.
  expect(countLines()).toBe(7);
  await undo();
  await expect.poll(() => text.textContent).not.toContain('acd');
  expect(countLines()).toBe(7);
  // The caret has to be behind "a", where "cd" was taken away, for this to give "ae".
  await userEvent.keyboard('e');
  await expect.poll(() => got.at(-1)).toBe('One.\n\nae\n\nTwo.\n\nThree.\n\nb');
});

test('what is written after a step back looks like the letters beside it', async () => {
  const { got, typeAtEnd } = await openEditor('**One**\n\nTwo');
  await typeAtEnd(' and');
  await expect.poll(() => got.at(-1)).toBe('**One**\n\nTwo and');
  // Puts the caret into the bold word, so that the step back has to move it to the plain one. The
  // "!" must not become bold on the way.
  await userEvent.keyboard('{Control>}{Home}{/Control}{ArrowRight}');
  await undo();
  await userEvent.keyboard('!');
  await expect.poll(() => got.at(-1)).toBe('**One**\n\nTwo!');
});

test('going back and forth leaves what has come from elsewhere', async () => {
  const { text, got, say, typeAtEnd } = await openEditor('One.');
  // Gives the same text as content and as arrivedContent, which makes it a change from elsewhere
  // and not a step of the user.
  const arrive = (content: string) => say({ content, arrivedContent: content });
  arrive('One.\n\nHome.');
  await typeAtEnd('{Enter}Two.');
  await expect.poll(() => got.at(-1)).toBe('One.\n\nHome.\n\nTwo.');
  arrive('One.\n\nHome. More.\n\nTwo.');
  await expect.poll(() => text.textContent).toContain('More.');
  // Takes back "Two." only, though "More." has come later.
  await undo();
  await expect.poll(() => got.at(-1)).toBe('One.\n\nHome. More.');
  arrive('Title\n\nOne.\n\nHome. More.');
  await expect.poll(() => text.textContent).toContain('Title');
  await userEvent.keyboard('{Control>}y{/Control}');
  await expect.poll(() => got.at(-1)).toBe('Title\n\nOne.\n\nHome. More.\n\nTwo.');
  // The first step takes "Two." away again. The second must not touch "Title", "Home." or "More.",
  // which the user hasn't written.
  await undo();
  await undo();
  await expect.poll(() => got.at(-1)).toBe('Title\n\nOne.\n\nHome. More.');
});

test('who leaves before the answer comes has written all the same', async () => {
  const { screen, text, got, say, typeAtEnd } = await openEditor('One.');
  await typeAtEnd(' Two.');
  await expect.poll(() => got.at(-1)).toBe('One. Two.');
  say({ editable: false });
  await expect.poll(() => text.isContentEditable).toBe(false);
  await userEvent.keyboard(' Three.{Enter}Four.');
  // The editor goes while it is still read-only. There is no polling after this: the held keys
  // must have reached the owner by now, with Enter as a new paragraph.
  await screen.unmount();
  expect(got.at(-1)).toBe('One. Two. Three.\n\nFour.');
});
