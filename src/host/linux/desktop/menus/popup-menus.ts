/*
 * Shows a context menu in a reusable panel window and carries out what the user picks. Each call
 * turns the template into rows whose ids index a flat list of items, sends the rows to the menu's
 * page and waits for one choice. The page answers first with its size, which places and shows the
 * panel and starts the input grab, and later with a chosen id or a dismissal. Keys, wheel and
 * pointer reach the page as messages, because the panel is shown without the focus. Listeners and
 * grab belong to one subscription, which ends before the item is activated.
 */
import { merge, Subject, Subscription } from 'rxjs';
import type { HostMenus, HostWindow, MenuItem, Point, Rectangle, Size } from '../../../host.ts';
import type { DesktopDisplay } from '../../desktop-services-contract.ts';
import { acceleratorLabel } from '../keyboard/accelerator.ts';
import { grabInput } from './input-grab.ts';
import { activate, type MenuEntry, menuEntries } from './menu-entries.ts';
import { type MenuAnswer, type MenuMessage, type MenuRow, menuPage } from './menu-page.ts';

/**
 * Menus that open at the pointer, in a window of their own that stays for the next time.
 *
 * The window below keeps the focus, its selection and its caret: what hides when it loses the focus
 * stays, and commands such as "copy" find what they are about.
 */
export function createPopupMenus(options: {
  display: DesktopDisplay;
  areaAt: (point: Point) => Rectangle;
  quit: () => void;
}): HostMenus['popup'] {
  const { display, areaAt, quit } = options;
  let panel: Promise<HostWindow> | undefined;
  const anotherOpens$ = new Subject<void>();

  async function openPanel(): Promise<HostWindow> {
    // Keeping the promise rather than the window lets calls that come during the creation share
    // one panel.
    panel ??= display.createPanel({
      title: 'Menu',
      kind: 'menu',
      bounds: { x: 0, y: 0, width: 200, height: 200 },
      ...menuPage,
    });
    // A panel that failed or was destroyed is forgotten, so a later attempt creates a new one. A
    // failure goes to the caller; a destroyed window is replaced at once.
    try {
      const window = await panel;
      if (!window.isDestroyed()) return window;
    } catch (error) {
      panel = undefined;
      throw error;
    }
    panel = undefined;
    return openPanel();
  }

  // The X server answers in device pixels, the rest counts in scaled units. With a scale of 2, a
  // window at 200 and a position of 30 inside it give 200 / 2 + 30 = 130. Without a position or a
  // native id, the pointer's place is taken.
  async function positionOf(window: HostWindow, position: Point | undefined): Promise<Point> {
    const { connection, scaleFactor } = display;
    const id = display.nativeId(window);
    if (!position || id === undefined) {
      const { rootX, rootY } = await connection.call('QueryPointer', connection.root);
      return { x: rootX / scaleFactor, y: rootY / scaleFactor };
    }
    const { destX, destY } = await connection.call(
      'TranslateCoordinates',
      id,
      connection.root,
      0,
      0,
    );
    return { x: destX / scaleFactor + position.x, y: destY / scaleFactor + position.y };
  }

  return async (template, { window, position }) => {
    // Ends a menu that is still open. It has to come before this call subscribes to the same
    // subject, or the menu would dismiss itself.
    anotherOpens$.next();
    const items: MenuItem[] = [];
    const rows = menuRows(menuEntries(template), items);
    if (rows.length === 0) return;
    const [menu, at] = await Promise.all([openPanel(), positionOf(window, position)]);

    // The first `resolve` decides; later ones have no effect, so the many reasons to close needn't
    // know of each other.
    const { promise: choice, resolve } = Promise.withResolvers<MenuItem | undefined>();
    const whileOpen = new Subscription();
    const tell = (message: MenuMessage) => menu.page.send('menu', message);
    let bounds: Rectangle | undefined;
    /** The menu's page also grows when a submenu opens inside. */
    function resize(size: Size) {
      // Has to be read before `bounds` is set: the first size shows the menu and takes the input,
      // later ones just move and resize it.
      const isShown = bounds !== undefined;
      bounds = placeMenu(size, at, areaAt(at));
      menu.setBounds(bounds);
      if (isShown) return;
      clearTimeout(patience);
      menu.showInactive().catch(() => resolve(undefined));
      whileOpen.add(takeInput());
    }

    function takeInput() {
      return grabInput(display.connection, {
        key: (key) => tell({ kind: 'key', key }),
        wheel: (turns) => tell({ kind: 'scroll', distance: turns * 40 }),
        pointer(action, { x, y }) {
          if (!bounds) return;
          const scale = display.scaleFactor;
          // From device pixels on the screen to the page's own coordinates: at a scale of 2, x =
          // 500 with the menu at 200 becomes 50. Points outside the menu come out negative or
          // beyond its size.
          tell({ kind: 'pointer', action, x: x / scale - bounds.x, y: y / scale - bounds.y });
        },
      });
    }

    // Listens before "open" is sent, so that the page's first size isn't missed.
    whileOpen.add(
      menu.page.receive('menu').subscribe(([value]) => {
        const answer = value as MenuAnswer;
        if (answer.kind === 'size') resize(answer);
        else resolve(answer.kind === 'chosen' ? items[answer.id] : undefined);
      }),
    );
    whileOpen.add(
      merge(window.blur$, window.hide$, window.closed$, menu.closed$, anotherOpens$).subscribe(() =>
        resolve(undefined),
      ),
    );
    // Runs until the first size arrives, where `resize` clears it, so the user may take any time
    // to choose. It must exist before "open" is sent.
    const patience = setTimeout(resolve, answerTimeMs, undefined);
    tell({ kind: 'open', rows });
    const item = await choice;
    clearTimeout(patience);
    // Gives the input back and hides the menu before the command runs, so the command doesn't act
    // under an open menu.
    whileOpen.unsubscribe();
    await menu.hide();
    if (item) activate(item, { window, quit });
  };
}

/** A page that hasn't drawn its menu by then never will. */
const answerTimeMs = 5_000;

/** The entries as the page draws them. `items` gets what each row's id stands for. */
function menuRows(entries: readonly MenuEntry[], items: MenuItem[]): MenuRow[] {
  return entries.map((entry) => {
    // `push` returns the new length, so the id is the item's index. Submenus and separators take a
    // place with an empty item to keep ids and indexes in step. A, a submenu with B, then C get 0,
    // 1, 2 and 3.
    const id = items.push(entry.kind === 'action' ? entry.item : {}) - 1;
    const row: MenuRow = {
      id,
      kind: entry.kind,
      label: '',
      keys: '',
      isEnabled: true,
      mark: 'none',
      isChecked: false,
      rows: [],
    };
    if (entry.kind === 'separator') return row;
    const { label, isEnabled } = entry;
    if (entry.kind === 'submenu') {
      return { ...row, label, isEnabled, rows: menuRows(entry.entries, items) };
    }
    const { mark, isChecked } = entry;
    const keys = entry.keys ? acceleratorLabel(entry.keys) : '';
    return { ...row, label, isEnabled, mark, isChecked, keys };
  });
}

/** Below and right of the point where there is room, else above and left of it. */
function placeMenu({ width, height }: Size, at: Point, area: Rectangle): Rectangle {
  // Works on one axis. In a room of 1920 from 0, a menu of 200 at 1900 would end at 2101, so it
  // goes to 1700, before the point. If neither side has room, it is pushed inside the area and may
  // cover the point; one longer than the room starts at `from`.
  const place = (start: number, length: number, from: number, room: number) => {
    const fits = start + 1 + length <= from + room;
    return Math.max(from, Math.min(fits ? start + 1 : start - length, from + room - length));
  };
  return {
    x: place(at.x, width, area.x, area.width),
    y: place(at.y, Math.min(height, area.height), area.y, area.height),
    width: Math.min(width, area.width),
    height: Math.min(height, area.height),
  };
}
