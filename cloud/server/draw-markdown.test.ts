/*
 * Checks that a draft's known tags are drawn as HTML, while an unknown one comes out as escaped
 * text.
 */
import { expect, it } from 'vitest';
import { drawMarkdown } from './draw-markdown.ts';

it('draws the tags that drafts have, and no others', async () => {
  const draft = '<strong>Note:</strong>text, <u>a <em>b</em></u> <b onclick="x">c</b> 2*3*4';
  expect(await drawMarkdown(draft)).toBe(
    '<p><strong>Note:</strong>text, <u>a <em>b</em></u> &lt;b onclick=&quot;x&quot;&gt;c&lt;/b&gt; 2*3*4</p>',
  );
});
