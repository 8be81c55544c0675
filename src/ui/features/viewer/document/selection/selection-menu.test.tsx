import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { separatorAttribute } from '../text/copy-text.ts';
import { placeSelectionMenu } from './place-selection-menu.ts';
import { SelectionMenu } from './selection-menu.tsx';
import type { SelectedText } from './text-highlighter.ts';

const Comment = ({
  selectedText: {
    text,
    page: { pageNumber },
  },
}: {
  selectedText: SelectedText;
}) => <button type="button">{`Comment on “${text}” of page ${pageNumber}`}</button>;
const highlighters = [{ highlightMenuOption: Comment }];

test('a host offers something for a text that is selected on one page', async () => {
  // Each line carries a space as its separator, hence the space between the two lines in the
  // expected text.
  const line = { [separatorAttribute]: ' ' };
  await renderInTheme(
    [4, 5].map((index) => (
      <section key={index} data-index={index} style={{ position: 'relative', height: 200 }}>
        <p {...line}>{`First of ${index}`}</p>
        <p {...line}>{`Second of ${index}`}</p>
        <SelectionMenu pageIndex={index} highlighters={highlighters} />
      </section>
    )),
  );
  const [from, to, next] = ['First of 4', 'Second of 4', 'First of 5'].map((text) =>
    page.getByText(text, { exact: true }).element(),
  );
  // The offsets count child nodes: 0 lies before the text of the first paragraph and 1 behind that
  // of the last, so whole lines are selected.
  const select = (start?: Node, end?: Node) =>
    getSelection()?.setBaseAndExtent(start ?? document, 0, end ?? document, 1);
  select(from, to);
  const option = page.getByRole('button');
  await expect.element(option).toHaveTextContent('Comment on “First of 4 Second of 4” of page 4');
  // This selection begins on one page and ends on the next, so neither menu may offer anything.
  select(from, next);
  await expect.element(option).not.toBeInTheDocument();
});

const room = { width: 600, height: 800 };

// Two items take 84 pixels. Above: x = 100 + 100 - 21 = 179 and y = 50 - 42 - 8 = 0, the least
// height that suffices. At y 40 that fails, but 300 pixels are free on the right: x = 300 + 8 and
// y = 40 + 10 - 42 = 8.
test.each([
  ['above', { x: 100, y: 50, width: 200, height: 20 }, { x: 179, y: 0 }],
  ['to the right', { x: 100, y: 40, width: 200, height: 20 }, { x: 308, y: 8 }],
  ['to the left', { x: 200, y: 0, width: 400, height: 20 }, { x: 108, y: -32 }],
  ['below', { x: 0, y: 0, width: 600, height: 20 }, { x: 279, y: 28 }],
  ['below the first line', { x: 0, y: 0, width: 600, height: 790 }, { x: 29, y: 28 }],
])('the menu of a selected text stands %s when there is room', (_, selection, place) => {
  // Matters in the last case alone, where 10 pixels are left below the selection: x = 0 + 50 - 21
  // = 29 and y = 20 + 8 = 28.
  const first = { x: 0, y: 0, width: 100, height: 20 };
  expect(placeSelectionMenu(room, selection, first, 2)).toEqual(place);
});
