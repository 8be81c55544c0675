import { expect, test } from 'vitest';
import { openEditor } from '../testing/open-editor.tsx';

const item = (place: string, sign: string, text: string) =>
  `<p class=MsoListParagraph style='text-indent:-18.0pt;mso-list:${place} lfo1'><![if !supportLists]>` +
  `<span style='mso-list:Ignore'>${sign}<span>&nbsp;&nbsp; </span></span><![endif]>${text}</p>\n`;

test.each([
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
    name: 'links of pages, without those that run something',
    type: 'text/html',
    content: '<p><a href="javascript:alert(1)">One</a> <a href="https://b.example">two</a></p>',
    markdown: 'One [two](https://b.example)',
  },
  {
    name: 'markdown that comes as a text',
    type: 'text/plain',
    content: '## Now\n\n- **Lake**: 3\n\n| a | b |\n| --- | --- |\n| 1 | 2 |',
    markdown: '## Now\n\n- **Lake**: 3\n\n| a | b |\n| --- | --- |\n| 1 | 2 |',
  },
  {
    name: 'other texts as they are',
    type: 'text/plain',
    content: '2 * 3 * 4 = #24 (snake_case)',
    markdown: '2 * 3 * 4 = #24 (snake_case)',
  },
])('takes $name', async ({ type, content, markdown }) => {
  const { text, got, typeAtEnd } = await openEditor('Before');
  await typeAtEnd('{Enter}');
  const clipboardData = new DataTransfer();
  clipboardData.setData(type, content);
  const event = { clipboardData, bubbles: true, cancelable: true };
  text.dispatchEvent(new ClipboardEvent('paste', event));
  await expect.poll(() => got.at(-1)).toBe(`Before\n\n${markdown}`);
});
