/*
 * Runs the pages of the menu, the file chooser and the message box in a real browser, with the
 * test acting as the host. `openPage` puts a page into the test's document and records what it
 * sends; the tests tell it messages, press keys or click, and compare the recorded answers. Those
 * add up for as long as the page is open, so the counts and lists expected later in a test include
 * the earlier answers.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PanelOptions } from '../../../windows/panel.ts';
import { type ChooserMessage, chooserPage } from '../dialogs/chooser-page.ts';
import { messagePage } from '../dialogs/message-page.ts';
import { type MenuMessage, type MenuRow, menuPage } from '../menus/menu-page.ts';

/** Runs the page of a panel here, with this test in the place of the host. */
function openPage({ body, css, script }: Pick<PanelOptions, 'body' | 'css' | 'script'>) {
  const style = document.createElement('style');
  style.textContent = css;
  // Setting the body replaces what the previous test left, so the style goes in afterwards. The
  // script runs last, when its elements exist.
  document.body.innerHTML = body;
  document.body.prepend(style);
  const answer = vi.fn<(channel: string, message: unknown) => void>();
  const listeners: ((message: unknown) => void)[] = [];
  script({
    arguments: [],
    environment: {},
    send: answer,
    // The channel is ignored: whatever the page listens to gets each message told to it.
    receive(_, listener) {
      listeners.push(listener);
      return () => undefined;
    },
    openPort: () => new MessageChannel().port1,
  });
  const answers = (kind: string) =>
    answer.mock.calls.map(([, message]) => message).filter((message) => isOfKind(message, kind));
  return {
    tell: (message: unknown) => {
      for (const listener of listeners) listener(message);
    },
    answers,
  };
}

const isOfKind = (message: unknown, kind: string) =>
  typeof message === 'object' && message !== null && Reflect.get(message, 'kind') === kind;

/**
 * Shared by the tests, so no two rows have the same id unless `more` sets it.
 */
let lastId = 0;
const row = (label: string, more: Partial<MenuRow> = {}): MenuRow => ({
  id: ++lastId,
  kind: 'action',
  label,
  keys: '',
  isEnabled: true,
  mark: 'none',
  isChecked: false,
  rows: [],
  ...more,
});

test('a menu is reached with the keys that menus have', () => {
  const menu = openPage(menuPage);
  const inside = row('Inside');
  const rows = [
    row('Off', { isEnabled: false }),
    row('Copy'),
    row('', { kind: 'separator' }),
    row('Cut'),
    row('More', { kind: 'submenu', rows: [inside] }),
  ];
  // Opens the menu afresh, presses the keys and returns the label of the first row chosen since
  // then, or undefined if none was. `inside` is looked up separately because it isn't among the
  // top rows.
  const chosenBy = (...keys: string[]) => {
    const before = menu.answers('chosen').length;
    menu.tell({ kind: 'open', rows } satisfies MenuMessage);
    for (const key of keys) menu.tell({ kind: 'key', key } satisfies MenuMessage);
    const [chosen] = menu.answers('chosen').slice(before);
    return [...rows, inside].find(({ id }) => chosen && id === Reflect.get(chosen, 'id'))?.label;
  };
  // The first arrow passes over the disabled "Off" to "Copy"; the second passes over the separator
  // to "Cut".
  expect(chosenBy('ArrowDown', 'Enter')).toBe('Copy');
  expect(chosenBy('ArrowDown', 'ArrowDown', ' ')).toBe('Cut');
  // A letter moves on to the next row that begins with it: two reach "Cut", the third comes round
  // to "Copy". "Off" is disabled, so "o" finds nothing for Enter to choose.
  expect(chosenBy('c', 'c', 'Enter')).toBe('Cut');
  expect(chosenBy('c', 'c', 'c', 'Enter')).toBe('Copy');
  expect(chosenBy('o', 'Enter')).toBeUndefined();
  // With nothing marked yet, the arrow up begins at the last row, "More", whose submenu the right
  // arrow opens.
  expect(chosenBy('ArrowUp', 'ArrowRight', 'ArrowDown', 'Enter')).toBe('Inside');
  // Enter on "More" opens the submenu instead of choosing, and the left arrow goes back without
  // dismissing the menu. End and the arrow up then lead to "Cut".
  expect(chosenBy('End', 'Enter', 'End', 'ArrowLeft', 'End', 'ArrowUp', 'Enter')).toBe('Cut');
  expect(menu.answers('dismissed')).toHaveLength(0);
  chosenBy('Escape');
  expect(menu.answers('dismissed')).toHaveLength(1);
});

test('the click that opens a menu chooses nothing, one beside it closes it', () => {
  const menu = openPage(menuPage);
  menu.tell({ kind: 'open', rows: [row('Copy'), row('Off', { isEnabled: false })] });
  // A point just inside the label. The page fills the test's document from its corner, so these
  // are the coordinates a menu gets from its host.
  const at = (label: string) => {
    const { x, y } = page.getByText(label).element().getBoundingClientRect();
    return { x: x + 2, y: y + 2 };
  };
  const point = (action: 'move' | 'press' | 'release', place: { x: number; y: number }) =>
    menu.tell({ kind: 'pointer', action, ...place } satisfies MenuMessage);

  // The button that opened the menu may be released over it. Without a move before, that isn't a
  // choice.
  point('release', at('Copy'));
  expect(menu.answers('chosen')).toHaveLength(0);
  point('move', at('Off'));
  point('press', at('Off'));
  point('release', at('Off'));
  expect(menu.answers('chosen')).toHaveLength(0);
  // A move followed by a release is enough, without a press: this is how a row is chosen by
  // dragging from the opening click.
  point('move', at('Copy'));
  point('release', at('Copy'));
  expect(menu.answers('chosen')).toHaveLength(1);
  // Coordinates count from the menu's corner, so a negative x lies beside it.
  point('press', { x: -5, y: 20 });
  expect(menu.answers('dismissed')).toHaveLength(1);
});

const home: ChooserMessage['folder'] = {
  path: '/home/ada',
  parents: [
    { name: '/', path: '/' },
    { name: 'home', path: '/home' },
    { name: 'ada', path: '/home/ada' },
  ],
  entries: [
    { name: 'Music', isFolder: true },
    { name: 'Notes', isFolder: true },
    { name: 'log.txt', isFolder: false },
  ],
  problem: '',
};
const texts = {
  cancel: 'Cancel',
  save: 'Save',
  replace: 'Replace',
  choose: 'Choose',
  chooseFolder: 'Choose a folder',
  name: 'Name',
  places: 'Places',
  contents: 'Contents',
  home: 'Home',
  computer: 'Computer',
  nameWithSlash: 'No slashes',
  fileExists: '“{name}” exists already',
  noPermission: 'Closed',
  folderIsGone: 'Gone',
  noFolder: 'A file',
};
const start = { kind: 'start', title: 'Title', places: [], folder: home, texts } as const;

test('a file is saved where the user goes, and replaced only when they mean it', async () => {
  const dialog = openPage(chooserPage);
  // A file name makes the dialog one for saving. "log.txt" is in the folder, so Enter brings up
  // the question instead of a result.
  dialog.tell({ ...start, fileName: 'log.txt', multiple: false } satisfies ChooserMessage);
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText(/log.txt” exists already/)).toBeVisible();
  // The ending stays when the name is typed anew.
  await userEvent.keyboard('new');
  await expect.element(page.getByRole('button', { name: 'Save' })).toBeVisible();
  await userEvent.keyboard('{Enter}');
  expect(dialog.answers('done')).toEqual([
    { kind: 'done', result: [{ folder: '/home/ada', name: 'new.txt' }] },
  ]);

  await userEvent.fill(page.getByRole('textbox'), 'log.txt');
  await userEvent.keyboard('{Enter}');
  await userEvent.click(page.getByRole('button', { name: 'Replace' }));
  expect(dialog.answers('done')).toHaveLength(2);

  // The name of a folder isn't saved to: the dialog asks the host for that folder's contents.
  await userEvent.fill(page.getByRole('textbox'), 'Music');
  await userEvent.keyboard('{Enter}');
  expect(dialog.answers('question')).toEqual([{ kind: 'question', question: '/home/ada/Music' }]);
});

test('folders are chosen with the keyboard alone', async () => {
  const dialog = openPage(chooserPage);
  dialog.tell({ ...start, fileName: undefined, multiple: true } satisfies ChooserMessage);
  await userEvent.keyboard('{ArrowDown}{ArrowRight}');
  expect(dialog.answers('question')).toEqual([{ kind: 'question', question: '/home/ada/Music' }]);
  // The host's answer is played here. It gives the same folder again, so the left arrow asks for
  // the parent of "/home/ada".
  dialog.tell({ kind: 'folder', folder: home } satisfies ChooserMessage);
  await userEvent.keyboard('{ArrowLeft}');
  expect(dialog.answers('question')).toContainEqual({ kind: 'question', question: '/home' });
  // The question about "/home" stays unanswered, so the list is still that of "/home/ada". Space
  // marks the folders; "log.txt" doesn't get into the result.
  await userEvent.keyboard('{ArrowDown} {ArrowDown} {ArrowDown} {Enter}');
  expect(dialog.answers('done')).toEqual([
    {
      kind: 'done',
      result: [
        { folder: '/home/ada', name: 'Music' },
        { folder: '/home/ada', name: 'Notes' },
      ],
    },
  ]);
  // Without a choice it is the folder itself.
  dialog.tell({ ...start, fileName: undefined, multiple: false } satisfies ChooserMessage);
  // The empty name stands for the folder that is open. The earlier result is still recorded, so
  // this one is looked for among them.
  await userEvent.click(page.getByRole('button', { name: 'Choose' }));
  expect(dialog.answers('done')).toContainEqual({
    kind: 'done',
    result: [{ folder: '/home/ada', name: '' }],
  });
});

test('a message is answered by its buttons, in any order, and shows text as text', async () => {
  const dialog = openPage(messagePage);
  const message = '<img src=x> Log out?';
  const buttons = ['Log out', 'Stay', 'Cancel'];
  dialog.tell({ type: 'question', message, detail: '', buttons, defaultId: 1 });
  // Had the message been parsed as HTML, the tag would be missing from the heading's text.
  await expect.element(page.getByRole('heading')).toHaveTextContent(message);
  // Results are indexes into `buttons`, not places on the screen. Enter takes the default, 1; the
  // right arrow leads from there to "Log out", 0; Escape gives undefined rather than the index of
  // "Cancel".
  await userEvent.keyboard('{Enter}{ArrowRight}{Enter}{Escape}');
  const results = dialog.answers('done').map((answer) => Reflect.get(Object(answer), 'result'));
  expect(results).toEqual([1, 0, undefined]);
});
