/*
 * Opens an editor on a draft, selects words in its page and compares what the editor reports with
 * the parts of the draft. Brackets in each case mark the part that should come back as selected.
 * They are cut out before the editor sees the text.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openEditor } from '../testing/open-editor.tsx';
import { selectText } from '../testing/select-text.ts';

// Half words widen to whole ones: from "ole" to "wo" gives "whole word".
test.each([
  ['with formats', 'One. ⟦Two **bold** [link](https://a.example)⟧ end.', 'Two', 'link'],
  ['within a format', '**All ⟦of it⟧ bold**', 'of', 'it'],
  ['that begins within a format', '**All** ⟦**bold** and⟧ plain', 'bold', 'and'],
  ['of half words', 'One ⟦whole word⟧ more', 'ole', 'wo'],
  ['of the second of two equal passages', 'Same.\n\n*Then* ⟦Same⟧.', 'Same', 'Same'],
  ['of several items', '- a\n⟦- bcd\n- efg⟧\n- h', 'bcd', 'efg'],
  ['of two paragraphs', 'One ⟦two.\n\nThree⟧ four.', 'two', 'Three'],
  ['in a cell', '| ⟦a x⟧ | b |\n| c | d |', 'a', 'x'],
  ['of several rows', 'Top\n\n⟦| ab | b |\n| cd | d |⟧', 'ab', 'cd'],
  ['in a list with other signs', '* a\n  * \\(x\\) ⟦cde⟧ f', 'cde', 'cde'],
  ['of several such items', '* a\n⟦* bcd\n* efg⟧\n* __h__', 'bcd', 'efg'],
  ['in code', 'Top\n\n⟦```\nlet a;\n```⟧', 'let', 'a'],
])('a selection %s is known with its place', async (_, marked, first, last) => {
  const [before = '', selected = '', after = ''] = marked.split(/[⟦⟧]/);
  const draft = before + selected + after;
  const { text, handle } = await openEditor(draft);
  await userEvent.click(text);
  selectText(text, first, last);
  const parts = { draft, before, selected, after };
  // Asked until it fits, since the editor may hear of a new selection only later.
  await expect.poll(() => handle.current?.readSelection()).toEqual(parts);
});
