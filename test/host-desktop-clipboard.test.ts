/*
 * Tests the X11 clipboard with two connections to one display, which stand for two separate
 * programs. One side writes and the other reads, then they swap, so that both offering and
 * fetching a selection are covered. The cases share the connections, but each makes new clipboards
 * on them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createClipboard } from '#host/linux/desktop/clipboard/clipboard.ts';
import { readSelection } from '#host/linux/desktop/clipboard/read-selection.ts';
import { openX11Connection, type X11Connection } from '#host/linux/x11/connection.ts';
import { type Desktop, openDesktop } from './desktop.ts';

let desktop: Desktop;
/** Two programs on one desktop: ours and another one. */
let connections: X11Connection[] = [];

beforeAll(async () => {
  desktop = await openDesktop();
  connections = [
    await openX11Connection(desktop.display),
    await openX11Connection(desktop.display),
  ];
});
afterAll(async () => {
  for (const connection of connections) connection.close();
  await desktop?.close();
});

test.each([
  ['short', 'Grüße, 世界!'],
  // More than one request to the display may hold.
  ['long', 'Grüße, 世界! '.repeat(60_000)],
])('a %s text and its markup pass between programs', async (_, text) => {
  const [ours, other] = await Promise.all(connections.map(createClipboard));
  const [, reader] = connections;
  if (!ours || !other || !reader) throw new Error('No connection');
  const { CLIPBOARD } = await reader.atoms(['CLIPBOARD']);
  // Reads the markup straight from the selection, through the second program's connection.
  const pasteMarkup = () => readSelection(reader, CLIPBOARD, 'text/html');

  await ours.write({ text, html: `<b>${text}</b>` });
  // Compared here, since a failure would print all of both texts.
  expect((await other.readText()) === text).toBe(true);
  expect((await pasteMarkup()) === `<b>${text}</b>`).toBe(true);

  await other.write({ text: `${text}!` });
  expect((await ours.readText()) === `${text}!`).toBe(true);
  // The second program took the clipboard over with text alone, so the markup of the first must
  // not linger.
  expect(await pasteMarkup()).toBe('');

  // The content lives with the program that offers it, so once the owner has closed its clipboard
  // there is nothing left to read.
  other.close();
  expect(await ours.readText()).toBe('');
});
