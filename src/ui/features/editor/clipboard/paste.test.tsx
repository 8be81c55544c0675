/*
 * Sends clipboard events of its own making to an editor in a browser and compares the markdown
 * that the editor reports last with the one expected. For pasting, a `DataTransfer` gets a page, a
 * text or a file, and the dispatched event runs through the paste command to the nodes. Copying
 * goes the other way and reads what the listeners have left on the clipboard. Results are polled,
 * because they needn't be there when the event returns.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { openEditor } from '../testing/open-editor.tsx';
import { selectText } from '../testing/select-text.ts';

/**
 * A list item as office programs write it: no list element, only a style. `place` names list and
 * level, and the sign stands as written words in a span marked `Ignore`. So 'l0 level2' with 'o'
 * has to come out one level in, without the 'o'.
 */
const item = (place: string, sign: string, text: string) =>
  `<p class=MsoListParagraph style='text-indent:-18.0pt;mso-list:${place} lfo1'><![if !supportLists]>` +
  `<span style='mso-list:Ignore'>${sign}<span>&nbsp;&nbsp; </span></span><![endif]>${text}</p>\n`;

/**
 * Each item comes in a list of its own, so depth and number can be told only from the attributes:
 * places 3 and 4 have to become one list, '3. Measure' and '4. Write'.
 */
const webItem = (tag: string, level: number, place: number, text: string) =>
  `<div class="ListContainerWrapper SCXW1"><${tag}><li data-listid="1" data-aria-level="${level}" ` +
  `data-aria-posinset="${place}"><p>${text}<span class="EOP">&nbsp;</span></p></li></${tag}></div>`;

// Among the clause numbers, '2.1.' and '①' stay as words, which a markdown list couldn't write as
// numbers. 'c)' counts as the third item and becomes '3.', and a '§' without a number is a mere
// bullet. The lookbehind there renames only the tags, so the style that marks the item stays on
// the heading.
test.each([
  {
    name: 'lists of office programs on the web',
    type: 'text/html',
    content: [
      webItem('ul', 1, 1, 'Lake'),
      webItem('ul', 2, 1, 'North'),
      '<p>And</p>',
      webItem('ol', 1, 3, 'Measure'),
      webItem('ol', 1, 4, 'Write'),
    ].join(''),
    markdown: '- Lake\n    - North\n\nAnd\n\n3. Measure\n4. Write',
  },
  {
    name: 'lists of office programs',
    type: 'text/html',
    content: [
      '<h1>Plan</h1>',
      item('l0 level1', '·', 'Lake'),
      item('l0 level2', 'o', '<b>North</b>'),
      item('l0 level1', '·', 'River'),
      item('l1 level1', '3.', 'Measure'),
      '<p class=MsoNormal>End</p>',
    ].join(''),
    markdown: '# Plan\n\n- Lake\n    - **North**\n- River\n\n3. Measure\n\nEnd',
  },
  {
    name: 'numbers of clauses and chapters, to which others refer',
    type: 'text/html',
    content: [
      item('l0 level1', '2', 'Payment').replaceAll(/(?<=<\/?)p\b/g, 'h1'),
      item('l0 level2', '2.1.', 'Monthly'),
      item('l0 level2', '§&nbsp;4', 'Late'),
      item('l1 level1', '①', 'First'),
      item('l1 level1', 'c)', 'Third'),
      item('l2 level1', '§', 'Dot'),
    ].join(''),
    markdown: '# 2 Payment\n\n2.1. Monthly\n\n§\u00a04 Late\n\n① First\n\n3. Third\n\n- Dot',
  },
  {
    name: 'numbers that a page gives to single items',
    type: 'text/html',
    content:
      '<ol start="4"><li>four</li><li value="7">seven</li><li>eight</li></ol><p>And</p>' +
      '<ol start="2"><li value="2">two</li><li value="3">three</li></ol>',
    markdown: '4. four\n7. seven\n8. eight\n\nAnd\n\n2. two\n3. three',
  },
  {
    name: 'code, quotes and headings of an item as lines of it',
    type: 'text/html',
    content:
      '<ol><li>Run:<pre><code>npm i\n  npm start\n</code></pre></li>' +
      '<li><p>Go</p><blockquote><p>on</p></blockquote><h4>Head</h4><p>End</p></li></ol>',
    markdown: '1. Run:\n`npm i`\n`  npm start`\n2. Go\non\nHead\nEnd',
  },
  {
    name: 'tables that only arrange a page, and the cells of one within another apart',
    type: 'text/html',
    content:
      '<table><tr><td><table><tr><td>a</td><td>b</td></tr></table></td></tr></table><p>And</p>' +
      '<table><tr><td>a</td><td><table><tr><td>12</td><td>50</td></tr></table></td></tr></table>' +
      '<ul><li><table><tr><td>1</td><td>2</td></tr></table></li></ul>',
    markdown: '| a | b |\n\nAnd\n\n| a | 12 50 |\n\n- 1 2',
  },
  {
    name: 'words in elements of any name, each for itself',
    type: 'text/html',
    content:
      '<p>In <st1:City>London</st1:City> <font color=red>two</font> <small>of</small> <img alt="👍"> <img alt="Logo"> ' +
      '<span hidden>no</span> <button>four</button> <span style="display: flex">Next</span> end</p>',
    markdown: 'In London two of 👍 four\nNext\nend',
  },
  {
    name: 'tracked changes and names of tables, but no comments',
    type: 'text/html',
    content:
      '<p>It costs <span class=msoDel><del>500</del></span><span class=msoIns><ins>700</ins></span> euros' +
      '<span class=MsoCommentReference><a class=msocomanchor href="#_msocom_1">[ML1]</a></span>.</p>' +
      '<table><caption>Prices</caption><tr><th>a</th></tr><tr><td>1</td></tr></table><p>End</p>' +
      "<div style='mso-element:comment-list'><p>Too much!</p></div>",
    markdown: 'It costs ~~500~~700 euros.\n\nPrices\n\n| a |\n| --- |\n| 1 |\n\nEnd',
  },
  {
    name: 'links of pages, without those that run something',
    type: 'text/html',
    content: '<p><a href="javascript:alert(1)">One</a> <a href="https://b.example">two</a></p>',
    markdown: 'One [two](https://b.example)',
  },
  {
    name: 'footnotes, whose links lead nowhere here',
    type: 'text/html',
    content:
      '<p>Algae<a href="#n1"><sup>1</sup></a> grow.</p><div><p><a href="#t1">1</a>On buoys</p></div>',
    markdown: 'Algae<sup>1</sup> grow.\n\n1 On buoys',
  },
  {
    name: 'markdown that comes as a text',
    type: 'text/plain',
    content: '## Now\n\n- **Lake**: 3\n\n| a | b |\n| --- | --- |\n| 1 | 2 |',
    markdown: '## Now\n\n- **Lake**: 3\n\n| a | b |\n| --- | --- |\n| 1 | 2 |',
  },
  {
    name: 'quotes of several paragraphs, and lines between parts',
    type: 'text/html',
    content: '<blockquote><p>One</p><p>Two</p></blockquote><hr><p>End</p>',
    markdown: '> One\n> \n> Two\n\n---\n\nEnd',
  },
  {
    name: 'powers, which would be other numbers without their format',
    type: 'text/html',
    content: '<p>10<sup>3</sup> litres of H<sub>2</sub>O</p>',
    markdown: '10<sup>3</sup> litres of H<sub>2</sub>O',
  },
  {
    name: 'a line between parts that comes alone',
    type: 'text/html',
    content: '<hr>',
    markdown: '---',
  },
  {
    name: 'other texts as they are',
    type: 'text/plain',
    content: '2 * 3 * 4 = #24 (snake_case)',
    markdown: '2 * 3 * 4 = #24 (snake_case)',
  },
])('takes $name', async ({ type, content, markdown }) => {
  // The new empty paragraph takes the paste, so that lists, tables and headings can become blocks
  // of their own.
  const { text, got, typeAtEnd } = await openEditor('Before');
  await typeAtEnd('{Enter}');
  const clipboardData = new DataTransfer();
  clipboardData.setData(type, content);
  // Without `cancelable`, `preventDefault` in the handlers would do nothing. The browser itself
  // inserts nothing for an event that a script dispatches, so what arrives comes from the editor.
  const event = { clipboardData, bubbles: true, cancelable: true };
  text.dispatchEvent(new ClipboardEvent('paste', event));
  await expect.poll(() => got.at(-1)).toBe(`Before\n\n${markdown}`);
});

const cellOf = (text: string) =>
  `<google-sheets-html-origin><table><tbody><tr><td>${text}</td></tr></tbody></table>`;

// An address over words becomes their link. Over another address it takes its place, since
// `$canBeLink` refuses a selection that is an address itself. A list of one item and a table of
// one cell give only their words, without splitting the sentence.
test.each([
  ['Monday', 'text/plain', 'Friday', 'Friday'],
  ['Monday', 'text/plain', 'https://a.example/b', '[Monday](https://a.example/b)'],
  ['Monday', 'text/plain', 'www.a.example', '[Monday](https://www.a.example)'],
  ['https://old.example', 'text/plain', 'https://new.example', 'https://new.example'],
  ['Monday', 'text/html', '<ul><li>Friday <b>noon</b></li></ul>', 'Friday **noon**'],
  ['Monday', 'text/html', cellOf('Friday'), 'Friday'],
])('over %j within a sentence, %s %j becomes %j', async (old, type, content, markdown) => {
  const { text, got } = await openEditor(`On ${old} at noon`);
  await userEvent.click(text);
  selectText(text, old, old);
  const clipboardData = new DataTransfer();
  clipboardData.setData(type, content);
  text.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  await expect.poll(() => got.at(-1)).toBe(`On ${markdown} at noon`);
});

// Each pasted paragraph and each row becomes a line of the cell: the rows give '1 2' and '3 4',
// and the first line joins the 'a' that is there. The expected text has a backslash and an n for
// each line break, as markdown rows can't span lines.
test('a text with a table comes into a cell line by line', async () => {
  const { text, got } = await openEditor('| a | b |\n| c | d |');
  await userEvent.click(text.querySelector('td') ?? text);
  const clipboardData = new DataTransfer();
  const table = '<table><tr><td>1</td><td>2</td></tr><tr><td>3</td><td>4</td></tr></table>';
  clipboardData.setData('text/html', `<p>Now</p>${table}<p>End</p>`);
  text.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  await expect.poll(() => got.at(-1)).toBe('| aNow\\n1 2\\n3 4\\nEnd | b |\n| c | d |');
});

test('cells that are cut out are gone for the owner of the text, too', async () => {
  const { text, got } = await openEditor('Before\n\n| a | b |\n| c | d |');
  // The gaps skip 'b' and 'c': dragging from 'a' to 'd' selects all four cells.
  const [first, , , last] = text.querySelectorAll('td');
  await userEvent.dragAndDrop(first as Element, last as Element);
  await userEvent.cut();
  await expect.poll(() => got.at(-1)).not.toMatch(/[abcd] \|/);
});

test.each([
  ['text/html', '<p>One</p><p>Two</p>'],
  ['text/plain', 'One\n\nTwo'],
])(
  '%s takes the place of a whole document, and not that of its first item or cell',
  async (type, content) => {
    // Both documents begin with a block that could hold on to what is pasted, were it not for
    // `$clearIfAllSelected`.
    for (const markdown of ['- a\n- b\n\nEnd', '| a | b |\n\nEnd']) {
      const { screen, text, got } = await openEditor(markdown);
      await userEvent.click(text);
      await userEvent.keyboard('{Control>}a{/Control}');
      const clipboardData = new DataTransfer();
      clipboardData.setData(type, content);
      const event = { clipboardData, bubbles: true, cancelable: true };
      text.dispatchEvent(new ClipboardEvent('paste', event));
      await expect.poll(() => got.at(-1)).toBe('One\n\nTwo');
      await screen.unmount();
    }
  },
);

// `undefined` means that the copy equals the markdown. A table alone leaves with tabs, because
// `writeCopied` gives '' when there is nothing but tables, and the text then comes from the copied
// page. Next to other blocks it stays markdown, where the escaped backslash in the path must not
// be taken for a line break.
test.each([
  ['Before\n\n| a | b |\n| --- | --- |\n| c | d |', undefined],
  ['| a | b |\n| c | d |', 'a\tb\nc\td'],
  ['End\n\n| a |\n| --- |\n| b |\n| --- |\n| c |', 'End\n\n| a |\n| --- |\n| b |\n| c |'],
  ['End\n\n| a\\nb |\n| --- |\n| C:\\\\new |', 'End\n\n| a<br>b |\n| --- |\n| C:\\\\new |'],
  ['3. a\n4. b\n    - c\n\n- [x] d', '3. a\n4. b\n   • c\n\n☑ d'],
  ['`x` 10<sup>3</sup> **litres** a_b\n\n```\ny\n```', 'x 10³ litres a_b\n\ny'],
  ['One line\nand one more\n\nEnd', undefined],
])('%j is copied for plain texts with all that can be told', async (markdown, plain) => {
  const { text } = await openEditor(markdown);
  // The document gets the event after the editor's own element, so `PlainCopyPlugin` has put its
  // text in by then. The clipboard can be read only while the event runs, so the text is taken
  // inside the listener.
  const copied = new Promise((resolve) =>
    document.addEventListener(
      'copy',
      ({ clipboardData }) => resolve(clipboardData?.getData('text/plain')),
      { once: true },
    ),
  );
  await userEvent.click(text);
  await userEvent.keyboard('{Control>}ac{/Control}');
  expect(await copied).toBe(plain ?? markdown);
});

test.each([
  ['a page with a picture', 'text/html', '<p>Plan <img src="data:," alt="Chart"></p>', true],
  ['a screenshot', 'image/png', 'PNG', true],
  [
    'a mail with an emoji and a picture that nobody sees',
    'text/html',
    '<p>Plan <img alt="👍"><img width="1"></p>',
    false,
  ],
])('whoever pastes %s hears of pictures that are left out', async (_, type, content, isTold) => {
  // Runs also after a failure. A notice left over from one case would spoil the last, which
  // expects none.
  onTestFinished(() => hideSnackbar());
  const { text } = await openEditor('');
  await userEvent.click(text);
  const clipboardData = new DataTransfer();
  // A screenshot is a file without any text, which reaches the plugin through `DRAG_DROP_PASTE`.
  // Only the type counts there, so the content needn't be a picture.
  if (type === 'image/png') clipboardData.items.add(new File([content], 'a.png', { type }));
  else clipboardData.setData(type, content);
  text.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  const notice = page.getByText('Images can’t be pasted here.');
  if (isTold) await expect.element(notice).toBeVisible();
  else {
    // Waits for the pasted words first. Asked at once, `query` could find no notice simply because
    // the paste hadn't been worked on yet.
    await expect.element(text).toHaveTextContent('Plan 👍');
    expect(notice.query()).toBeNull();
  }
});
