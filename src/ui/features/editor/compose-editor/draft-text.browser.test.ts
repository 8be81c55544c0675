/*
 * Pins down the plain text made from HTML, with its exact blank lines, tabs and indents.
 */
import { expect, test } from 'vitest';
import { toPlainText } from './draft-text.ts';

test('lists, tables and links can be read in a plain text', () => {
  // Only the first link gets its address, as the second already shows it. Item 7 jumps ahead by
  // its own value, and the empty paragraph leaves no gap.
  const html = `
    <h1>Plan</h1><p>Dear all,<br>see <a href="https://a.example/b">the page</a> and
<a href="https://a.example">https://a.example</a></p>
    <ul><li>Lake<ol start="3"><li>north</li><li value="7">south</li></ol></li><li>☑ River</li></ul>
    <table><tbody><tr><th><p>Area</p></th><th><p>Now</p></th></tr>
      <tr><td><p>Lake</p><p>North</p></td><td><p>31</p></td></tr></tbody></table>
    <hr><p></p><pre><code>a\n\tb</code></pre>`;
  expect(toPlainText(html)).toBe(`Plan

Dear all,
see the page (https://a.example/b) and
https://a.example

• Lake
   3. north
   7. south
☑ River

Area\tNow
Lake North\t31

---

a
\tb`);
});

// The second row has no block, so the body is read whole.
test.each([
  ['10<sup>3</sup> l H<sub>2</sub>O, x<sup>n</sup>', '10³ l H₂O, x^n'],
  ['<span>a part </span><b>of a line</b>', 'a part of a line'],
])('%j is %j', (html, text) => {
  expect(toPlainText(html)).toBe(text);
});
