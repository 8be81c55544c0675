/*
 * Draws a menu in a page and turns the keys, pointer moves and scrolling that the host sends into
 * one answer: an entry chosen or the menu dismissed. Submenus unfold in place below their row, so
 * each toggle draws everything again and reports a new size. Drawing also rebuilds the list of
 * reachable rows, which keyboard and pointer share; the selection is an index into it and must be
 * set anew after a toggle.
 */
import type { PageBridgeHost } from '../../../page-bridge.ts';
import { panelStyle } from '../panels/panel-style.ts';

/** An entry as the page draws it. */
export interface MenuRow {
  /** Place of the entry in the whole menu, submenus included. */
  id: number;
  kind: 'separator' | 'submenu' | 'action';
  label: string;
  keys: string;
  isEnabled: boolean;
  mark: 'none' | 'checkbox' | 'radio';
  isChecked: boolean;
  rows: readonly MenuRow[];
}

/**
 * What the host tells the page, on the channel "menu". Keys and pointer come from the host, because
 * the window below a menu keeps the focus.
 */
export type MenuMessage =
  | { kind: 'open'; rows: readonly MenuRow[] }
  | { kind: 'key'; key: string }
  /** In the page's own units; outside of it too. */
  | { kind: 'pointer'; action: 'move' | 'press' | 'release'; x: number; y: number }
  | { kind: 'scroll'; distance: number };

/** What the page answers, on the same channel. */
export type MenuAnswer =
  | { kind: 'size'; width: number; height: number }
  | { kind: 'chosen'; id: number }
  | { kind: 'dismissed' };

export const menuPage = {
  body: '<div id="menu" role="menu"></div>',
  css: `${panelStyle}
body { border: 1px solid var(--border); overflow: auto; scrollbar-width: none; }
#menu { width: max-content; min-width: 168px; max-width: 480px; padding: 4px 0; }
.row {
  display: grid;
  grid-template-columns: 16px 1fr auto;
  column-gap: 4px;
  margin: 0 4px;
  padding: 4px 12px 4px 4px;
  border-radius: 6px;
  white-space: nowrap;
}
.row > * { overflow: hidden; text-overflow: ellipsis; }
.row[aria-current] { background: var(--hover); }
.row[aria-disabled] { color: var(--disabled-text); }
.keys { padding-left: 24px; color: var(--subtle-text); }
[aria-disabled] .keys { color: inherit; }
[role=separator] { height: 1px; margin: 4px 0; background: var(--border); }
[role=group] { margin-left: 16px; }
`,
  script: runMenuPage,
};

/** Only the text of this function gets to the page. */
function runMenuPage(host: PageBridgeHost) {
  const menu = document.querySelector('#menu');
  if (!menu) return;
  const answer = (message: MenuAnswer) => host.send('menu', message);
  const marks = { none: '', checkbox: '✓', radio: '•' };
  /** The rows that can be reached, in their order on the screen. */
  let reachable: { element: HTMLElement; row: MenuRow; parent: MenuRow | undefined }[] = [];
  let rows: readonly MenuRow[] = [];
  // Ids of the unfolded submenus. They outlast a redraw, which replaces all elements.
  const open = new Set<number>();
  // Index into `reachable`; -1 while nothing is selected.
  let current = -1;
  /** The button that opened the menu is often still down; its release chooses only after a move. */
  let isReleaseMeant = false;

  function draw() {
    reachable = [];
    menu?.replaceChildren(...rows.map((row) => elementFor(row, undefined)));
    // The size includes the border.
    const { width = 0, height = 0 } = menu?.getBoundingClientRect() ?? {};
    // One pixel of the body's border on each side: a menu 200.4 wide is reported as 201 + 2 = 203.
    answer({ kind: 'size', width: Math.ceil(width) + 2, height: Math.ceil(height) + 2 });
  }

  // Adds enabled rows to `reachable` as it goes. Separators, disabled rows and the contents of
  // closed submenus are not added, so neither keys nor pointer can select them.
  function elementFor(row: MenuRow, parent: MenuRow | undefined): HTMLElement {
    const element = document.createElement('div');
    if (row.kind === 'separator') {
      element.role = 'separator';
      return element;
    }
    const isOpen = open.has(row.id);
    element.className = 'row';
    element.role = row.mark === 'none' ? 'menuitem' : `menuitem${row.mark}`;
    if (row.mark !== 'none') element.ariaChecked = String(row.isChecked);
    if (row.kind === 'submenu') element.ariaExpanded = String(isOpen);
    // Added before its children are built, which keeps the list in screen order. The element is
    // the row alone, not the group around an open submenu, so pointing at a child doesn't match
    // its parent.
    if (row.isEnabled) reachable.push({ element, row, parent });
    else element.ariaDisabled = 'true';
    const arrow = isOpen ? '⌄' : '›';
    const texts = [
      row.isChecked ? marks[row.mark] : '',
      row.label,
      row.kind === 'submenu' ? arrow : row.keys,
    ];
    const parts = texts.map((text) =>
      Object.assign(document.createElement('span'), { textContent: text }),
    );
    parts[2]?.classList.add('keys');
    element.append(...parts);
    if (!isOpen) return element;
    const group = document.createElement('div');
    const inside = document.createElement('div');
    inside.role = 'group';
    inside.append(...row.rows.map((child) => elementFor(child, row)));
    group.append(element, inside);
    return group;
  }

  // An index without a row, such as -1, just clears the selection.
  function select(index: number) {
    reachable[current]?.element.removeAttribute('aria-current');
    current = index;
    const element = reachable[index]?.element;
    if (!element) return;
    element.ariaCurrent = 'true';
    element.scrollIntoView({ block: 'nearest' });
  }

  function toggle(row: MenuRow, isOpen: boolean) {
    if (isOpen) open.add(row.id);
    else open.delete(row.id);
    draw();
    // Indexes shift when rows unfold or fold, so the row is found again by its id. Closing a
    // submenu from one of its children thus selects the submenu's row.
    select(reachable.findIndex((place) => place.row.id === row.id));
  }

  function choose() {
    const row = reachable[current]?.row;
    if (row?.kind === 'submenu') toggle(row, !open.has(row.id));
    else if (row) answer({ kind: 'chosen', id: row.id });
  }

  function press(key: string) {
    // Undefined while nothing is selected; the arrows to the side then do nothing.
    const place = reachable[current];
    const last = reachable.length - 1;
    if (key === 'Escape') answer({ kind: 'dismissed' });
    else if (key === 'Enter' || key === ' ') choose();
    else if (key === 'ArrowDown' || key === 'Tab') select(current >= last ? 0 : current + 1);
    else if (key === 'ArrowUp') select(current <= 0 ? last : current - 1);
    else if (key === 'Home') select(0);
    else if (key === 'End') select(last);
    else if (key === 'ArrowRight' && place?.row.kind === 'submenu') toggle(place.row, true);
    else if (key === 'ArrowLeft' && place) {
      // On an open submenu this closes it, on a child the submenu around it; on other top-level
      // rows there is nothing to close.
      const submenu = open.has(place.row.id) ? place.row : place.parent;
      if (submenu) toggle(submenu, false);
    } else if (key.length === 1) {
      // The next entry that begins with the letter, from the current one on and round.
      const starts = reachable.map(({ row }) =>
        row.label.toLowerCase().startsWith(key.toLowerCase()),
      );
      // With matches at 0 and 2 and the current one at 2, the search from 3 gives -1 and the next
      // line starts over at 0.
      const next = starts.indexOf(true, current + 1);
      const found = next < 0 ? starts.indexOf(true) : next;
      if (found >= 0) select(found);
    }
  }

  function point(action: 'move' | 'press' | 'release', x: number, y: number) {
    // Null for a point outside of the page, which is how a press beside the menu dismisses it. A
    // press on a separator or a disabled row has an element but no index, and leaves the menu
    // open.
    const under = document.elementFromPoint(x, y);
    if (action === 'press') isReleaseMeant = true;
    if (action === 'press' && !under) return answer({ kind: 'dismissed' });
    const index = reachable.findIndex(({ element }) => element.contains(under));
    if (action === 'move' && index >= 0) isReleaseMeant = true;
    // A move off the rows clears the selection; a press or release there keeps it.
    if (action === 'move' || index >= 0) select(index);
    if (action === 'release' && index >= 0 && isReleaseMeant) choose();
  }

  host.receive('menu', (value) => {
    const message = value as MenuMessage;
    if (message.kind === 'open') {
      ({ rows } = message);
      // Ids are places in one menu, so those of the last would unfold the wrong submenus in this
      // one.
      open.clear();
      current = -1;
      isReleaseMeant = false;
      scrollTo(0, 0);
      draw();
    } else if (message.kind === 'key') press(message.key);
    else if (message.kind === 'pointer') point(message.action, message.x, message.y);
    else scrollBy(0, message.distance);
  });
}
