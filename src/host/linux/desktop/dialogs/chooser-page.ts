/*
 * Shows a page in which the user picks folders or names a file to save. The host sends a start
 * message with texts, places and a first folder; the page draws it and sends back a path whenever
 * the user moves elsewhere, and the host answers with that folder's contents. Clicks and keys
 * change a small state of current entry, chosen entries and warned name, from which the list and
 * the main button are redrawn. The dialog ends with a list of names and their folder, or with
 * undefined when cancelled.
 */
import type { DialogTexts } from '../../../host-options.ts';
import type { PageBridgeHost } from '../../../page-bridge.ts';
import { dialogStyle } from './dialog-style.ts';
import type { FolderContents } from './folder-contents.ts';
import type { DialogMessage, DialogPage } from './run-dialog.ts';

export interface ChooserContents {
  kind: 'start';
  title: string;
  /** For a file to save; undefined when existing folders are to be chosen. */
  fileName: string | undefined;
  /**
   * Matters when choosing folders; saving gives one name whatever this says.
   */
  multiple: boolean;
  places: readonly { name: string; path: string }[];
  folder: FolderContents;
  texts: DialogTexts;
}

/** The page asks for folders by their paths, and gets each one's contents. */
export type ChooserMessage = ChooserContents | { kind: 'folder'; folder: FolderContents };

/** The result of the page is a list of names, each with the folder that it stands in. */
export type ChooserResult = readonly { folder: string; name: string }[];

const size = { width: 640, height: 460 };

export const chooserPage: DialogPage = {
  size,
  body: `<main>
<h1></h1>
<input id="name" spellcheck="false">
<div id="columns">
  <nav></nav>
  <section>
    <div id="parents"></div>
    <div id="list" role="listbox" tabindex="0"></div>
  </section>
</div>
<p role="alert"></p>
<footer><button id="cancel"></button><button id="done" class="primary"></button></footer>
</main>`,
  css: `${dialogStyle}
main { width: ${size.width}px; height: ${size.height}px; }
#name { padding: 5px 8px; user-select: text; cursor: text; }
#columns { display: flex; flex: 1; min-height: 0; gap: 12px; }
nav { display: flex; flex-direction: column; width: 136px; }
nav button, #parents button { border-color: transparent; text-align: left; min-width: 0; }
nav button[aria-current] { background: var(--selection); }
section { display: flex; flex: 1; flex-direction: column; min-width: 0; gap: 4px; }
#parents { display: flex; flex-wrap: wrap; }
#parents button { padding: 2px 6px; color: var(--subtle-text); }
#parents button:last-child { color: var(--text); font-weight: 600; }
#list { flex: 1; overflow: auto; border: 1px solid var(--border); border-radius: 6px; padding: 4px; }
[role=option] { padding: 3px 8px; border-radius: 6px; overflow: hidden; text-overflow: ellipsis; white-space: nowrap; }
[role=option]::before {
  content: '';
  display: inline-block;
  width: 16px;
  height: 16px;
  margin-right: 8px;
  vertical-align: -3px;
  background: var(--subtle-text);
  mask: url("data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 16 16'%3E%3Cpath fill='none' stroke='%23000' d='M1.5 4v8.5h13v-7H8L6.5 3.5h-5z'/%3E%3C/svg%3E");
}
[role=option][aria-disabled]::before { background: none; }
[role=option][aria-disabled] { color: var(--disabled-text); }
[role=option].current { background: var(--hover); }
[role=option][aria-selected=true] { background: var(--selection); }
p { min-height: 20px; color: var(--error); }
footer { margin: 0; }
`,
  script: runChooserPage,
};

/** Only the text of this function gets to the page. */
function runChooserPage(host: PageBridgeHost) {
  // Since the function travels as text, it can't use imports or constants of this module. Types
  // are fine, as they are gone at run time, and helpers must stand inside.
  const send = (message: DialogMessage) => host.send('dialog', message);
  const open = (path: string) => send({ kind: 'question', question: path });
  const finish = (result: ChooserResult | undefined) => send({ kind: 'done', result });
  function find<Type extends HTMLElement>(selector: string, type: new () => Type): Type {
    const element = document.querySelector(selector);
    if (element instanceof type) return element;
    throw new Error(`The page has no ${selector}`);
  }
  const nameField = find('#name', HTMLInputElement);
  const list = find('#list', HTMLElement);
  const problem = find('[role=alert]', HTMLElement);
  const places = find('nav', HTMLElement);
  const cancelButton = find('#cancel', HTMLButtonElement);
  const doneButton = find('#done', HTMLButtonElement);

  let options: ChooserContents | undefined;
  let folder: FolderContents = { path: '', parents: [], entries: [], problem: '' };
  /** The entry that keys move from. */
  let current = -1;
  // Indices into the entries of the folder on show, which mean nothing in another folder. They are
  // cleared whenever new contents arrive.
  const chosen = new Set<number>();
  /** The name of a file that the user was warned of. */
  let replaced: string | undefined;

  // The presence of a file name decides the mode. An empty string still means saving, so compare
  // with undefined and not by truthiness.
  const isSaving = () => options?.fileName !== undefined;
  const linkTo = ({ name, path }: { name: string; path: string }) => {
    const button = document.createElement('button');
    button.textContent = name;
    if (path === folder.path) button.ariaCurrent = 'true';
    button.onclick = () => open(path);
    return button;
  };

  function drawFolder() {
    places.replaceChildren(...(options?.places ?? []).map(linkTo));
    find('#parents', HTMLElement).replaceChildren(...folder.parents.map(linkTo));
    list.replaceChildren(
      ...folder.entries.map(({ name, isFolder }, index) => {
        const element = document.createElement('div');
        element.role = 'option';
        element.id = `entry-${index}`;
        element.textContent = name;
        // Files look disabled in both modes but stay clickable: when saving, a click on one takes
        // over its name.
        if (!isFolder) element.ariaDisabled = 'true';
        element.onclick = (event) => choose(index, event.ctrlKey);
        element.ondblclick = () => enter(index);
        return element;
      }),
    );
    problem.textContent = folder.problem;
    drawChoice();
  }

  // Changes the existing elements instead of making new ones. A double click starts with two
  // clicks that each come through here, and it has to end on the same element.
  function drawChoice() {
    [...list.children].forEach((element, index) => {
      element.ariaSelected = String(chosen.has(index));
      element.classList.toggle('current', index === current);
    });
    list.setAttribute('aria-activedescendant', `entry-${current}`);
    list.children[current]?.scrollIntoView({ block: 'nearest' });
    const action = isSaving() ? (replaced === undefined ? 'save' : 'replace') : 'choose';
    doneButton.textContent = options?.texts[action] ?? '';
    doneButton.disabled = isSaving() && nameField.value.trim() === '';
  }

  // A plain choice replaces the former one, and adding toggles when several are allowed. With 1
  // and 3 chosen, adding 3 leaves 1, while a plain click on 3 leaves 3. When one folder is
  // allowed, adding it again clears the choice. When saving, folders merely become current and
  // files give their name.
  function choose(index: number, isAdding = false) {
    const entry = folder.entries[index];
    if (!entry) return;
    current = index;
    if (entry.isFolder && !isSaving()) {
      const wasChosen = chosen.has(index);
      if (!isAdding || !options?.multiple) chosen.clear();
      if (isAdding && wasChosen) chosen.delete(index);
      else chosen.add(index);
    } else if (!entry.isFolder && isSaving()) rename(entry.name);
    drawChoice();
  }

  function rename(name: string) {
    nameField.value = name;
    // Setting the value from a script fires no "input" event, so the listener on the field doesn't
    // run and the warning has to be dropped here.
    forgetWarning();
  }

  function forgetWarning() {
    replaced = undefined;
    problem.textContent = '';
    drawChoice();
  }

  const enter = (index: number) => {
    const entry = folder.entries[index];
    // In the root this gives a doubled slash, as in "//home". The host resolves the path before
    // reading it, which makes it "/home".
    if (entry?.isFolder) open(`${folder.path}/${entry.name}`);
  };
  const leave = () => {
    // The list of parents ends with the folder itself, so the one above is second to last. The
    // root has a single item and leads nowhere.
    const parent = folder.parents.at(-2);
    if (parent) open(parent.path);
  };

  // Either ends the dialog or shows what still stands in the way. When choosing with nothing
  // chosen, the result is the folder on show, expressed as an empty name. When saving, an existing
  // file takes two presses: the first remembers the name and warns, the second finds the same name
  // and finishes.
  function complete() {
    if (!isSaving()) {
      const names = [...chosen].map((index) => folder.entries[index]?.name ?? '');
      return finish(
        (names.length > 0 ? names : ['']).map((name) => ({ folder: folder.path, name })),
      );
    }
    const name = nameField.value.trim();
    const existing = folder.entries.findIndex((entry) => entry.name === name);
    // The button is disabled for an empty name, but Enter in the field gets here regardless.
    if (name === '') return;
    if (name.includes('/')) problem.textContent = options?.texts.nameWithSlash ?? '';
    else if (folder.entries[existing]?.isFolder) enter(existing);
    else if (existing >= 0 && replaced !== name) {
      replaced = name;
      // A function as the replacement keeps the name literal. As a plain string, a name such as
      // "a$&.txt" would have its "$&" replaced by the matched placeholder.
      problem.textContent = options?.texts.fileExists.replace('{name}', () => name) ?? '';
      drawChoice();
    } else finish([{ folder: folder.path, name }]);
  }

  function pressInList(event: KeyboardEvent) {
    const { key } = event;
    const last = folder.entries.length - 1;
    // All targets are worked out beforehand and kept within the list. With nothing current, at -1,
    // ArrowDown gives 0 and so does ArrowUp.
    const steps: Record<string, number> = {
      ArrowDown: Math.min(current + 1, last),
      ArrowUp: Math.max(current - 1, 0),
      Home: 0,
      End: last,
    };
    const next = steps[key];
    if (next !== undefined) {
      // With several to choose, moving alone chooses nothing.
      if (options?.multiple || isSaving()) current = next;
      else choose(next);
      drawChoice();
    } else if (key === 'ArrowRight') enter(current);
    else if (key === 'ArrowLeft' || key === 'Backspace') leave();
    else if (key === ' ') choose(current, true);
    else if (key === 'Enter' && isSaving() && current >= 0) enter(current);
    else if (key === 'Enter') complete();
    else if (key.length === 1 && !event.ctrlKey) {
      const starts = folder.entries.map(({ name }) =>
        name.toLowerCase().startsWith(key.toLowerCase()),
      );
      // Searches behind the current entry first and then from the top, so repeating a letter goes
      // round. With matches at 0, 2 and 5 and the current one at 2, the key leads to 5, then 0,
      // then 2.
      const found = starts.indexOf(true, current + 1);
      const index = found < 0 ? starts.indexOf(true) : found;
      if (index >= 0) choose(index);
    } else return;
    // Keys that aren't handled have returned above and keep their usual effect, such as Tab moving
    // the focus.
    event.preventDefault();
  }

  list.addEventListener('keydown', pressInList);
  nameField.addEventListener('input', forgetWarning);
  nameField.addEventListener('keydown', (event) => {
    if (event.key === 'Enter') complete();
  });
  // Listens on the window, so that Escape cancels wherever the focus is.
  addEventListener('keydown', (event) => {
    if (event.key === 'Escape') finish(undefined);
  });
  doneButton.onclick = complete;
  cancelButton.onclick = () => finish(undefined);

  host.receive('dialog', (value) => {
    const message = value as ChooserMessage;
    ({ folder } = message);
    chosen.clear();
    current = -1;
    if (message.kind === 'start') {
      // Must be set before anything is drawn, because the mode, the places and the button's text
      // are read from it.
      options = message;
      const { title, texts } = message;
      find('h1', HTMLElement).textContent = title;
      cancelButton.textContent = texts.cancel;
      nameField.ariaLabel = texts.name;
      places.ariaLabel = texts.places;
      list.ariaLabel = texts.contents;
      nameField.hidden = message.fileName === undefined;
      nameField.value = message.fileName ?? '';
      // The style sheet fixes the height of "main" up to the largest allowed, so it can be
      // measured before the entries are drawn.
      send({ kind: 'height', height: find('main', HTMLElement).offsetHeight });
    }
    drawFolder();
    // Drawing has replaced the buttons and entries, and with them the one that may have had the
    // focus. The list takes it, so keys go on working in the new folder.
    if (message.kind === 'folder' || !isSaving()) return list.focus();
    nameField.focus();
    // Without the ending, which most people keep.
    const ending = nameField.value.lastIndexOf('.');
    // "photo.png" gets "photo" selected, and "notes.tar.gz" gets "notes.tar". In ".env" the dot is
    // at 0 and doesn't count as an ending, so the whole name is selected.
    nameField.setSelectionRange(0, ending > 0 ? ending : nameField.value.length);
  });
}
