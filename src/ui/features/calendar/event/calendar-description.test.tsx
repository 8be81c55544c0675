/*
 * Checks what becomes of an event's description by comparing the exact HTML that comes out for
 * hostile markup, plain text and content that gives nothing to show.
 */
import { expect, test } from 'vitest';
import { renderCalendarDescription } from './calendar-description.ts';

const render = (content: string, contentType = 'text/html') =>
  renderCalendarDescription({ contentType, content });

test('an invitation can be read and followed, and does nothing else to the page', () => {
  const hostile =
    '<style>*{display:none}</style><a href="https://a.example" style="position:fixed" onclick="x()">A</a>' +
    '<a href="javascript:x()">B</a><form><button>C</button></form><img src="https://spy.example">';
  // The button goes but its text C stays, and the second link keeps its text without its address.
  expect(render(hostile)).toBe(
    '<a href="https://a.example" target="_blank">A</a><a target="_blank">B</a>C',
  );
  expect(render('1 < 2\nhttps://a.example/b.', 'text/plain')).toBe(
    '1 &lt; 2<br><a href="https://a.example/b" target="_blank">https://a.example/b</a>.',
  );
  // A lone no-break space is trimmed to nothing, and another content type is refused before its
  // content is read.
  expect([render('<p>&nbsp;</p>'), render('Hi', 'text/markdown')]).toEqual([undefined, undefined]);
});
