/*
 * Pastes into an element that carries the hook's handlers and checks which pastes the hook claims.
 * Real DOM events run through React, so the prevented default and the names collected in taken
 * show the result together.
 */
import { expect, test } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useTakenFiles } from './use-taken-files.ts';

const taken: string[] = [];

function Place() {
  const handlers = useTakenFiles((files) => taken.push(...files.map(({ name }) => name)));
  return <div {...handlers}>Here</div>;
}

test('files are taken, texts stay with the field, also when a picture of them comes along', async () => {
  const screen = await renderInTheme(<Place />);
  // Dispatching is synchronous, so defaultPrevented can be read right after. The event must bubble
  // to reach React's listener at the root, and be cancelable for preventDefault to count.
  const paste = (text: string, fileName?: string) => {
    const clipboardData = new DataTransfer();
    if (text) clipboardData.setData('text/plain', text);
    if (fileName) clipboardData.items.add(new File(['x'], fileName));
    const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    screen.getByText('Here').element().dispatchEvent(event);
    return event.defaultPrevented;
  };
  expect([paste('a'), paste('', 'pier.png'), paste('1\t2', 'table.png')]).toEqual([
    false,
    true,
    false,
  ]);
  expect(taken).toEqual(['pier.png']);
});
