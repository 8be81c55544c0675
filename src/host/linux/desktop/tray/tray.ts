import { BehaviorSubject, Subject } from 'rxjs';
import type { HostTray } from '../../../host.ts';
import type { Bus } from '../message-bus.ts';
import { openTrayItem, type TrayContent, type TrayItem } from './tray-item.ts';

const watcher = 'org.kde.StatusNotifierWatcher';
const watcherObject = { service: watcher, path: '/StatusNotifierWatcher' };

/**
 * The icon in the desktop's panel. The panel may start after us and may be started again, so we
 * watch for one and show the icon to each that comes.
 */
export function createTray(options: {
  desktopId: string;
  sessionBus: Promise<Bus | undefined>;
  /** Opens a connection for the icon alone: panels drop the icon when that one ends. */
  connect: () => Promise<Bus | undefined>;
  quit: () => void;
}): HostTray & { close(): Promise<void> } {
  const available$ = new BehaviorSubject(false);
  const click$ = new Subject<void>();
  const menuOpened$ = new Subject<void>();
  let content: TrayContent | undefined;
  let item: Promise<TrayItem | undefined> | undefined;
  /** Who keeps the list of icons for the panel, by its unique name on the bus. */
  let panel: string | undefined;

  function present() {
    if (!content || !panel) return;
    item ??= openTrayItem({
      ...options,
      click: () => click$.next(),
      menuOpened: () => menuOpened$.next(),
    }).catch(() => undefined);
    const opening = item;
    opening
      .then(async (opened) => {
        // Tried again with the next content or panel.
        if (!opened && item === opening) item = undefined;
        if (!opened || !content) return;
        await opened.show(content);
        if (panel) await opened.registerWith(panel);
      })
      // An unreadable image, or a panel that has just gone: the next one gets another try.
      .catch(() => undefined);
  }

  async function findPanel(bus: Bus): Promise<string | undefined> {
    const [hasPanel] = await bus.call({
      ...watcherObject,
      interface: 'org.freedesktop.DBus.Properties',
      member: 'Get',
      signature: 'ss',
      body: [watcher, 'IsStatusNotifierHostRegistered'],
    });
    return hasPanel === true ? await bus.native.getNameOwner(watcher) : undefined;
  }

  async function follow(bus: Bus | undefined) {
    if (!bus) return;
    const check = async () => {
      const isThere = await bus.hasOwner(watcher).catch(() => false);
      panel = isThere ? await findPanel(bus).catch(() => undefined) : undefined;
      if (available$.value !== (panel !== undefined)) available$.next(panel !== undefined);
      present();
    };
    const names = { service: 'org.freedesktop.DBus', interface: 'org.freedesktop.DBus' };
    await bus.listen(
      { ...names, path: '/org/freedesktop/DBus', member: 'NameOwnerChanged' },
      (name) => {
        if (name === watcher) void check();
      },
    );
    for (const member of ['StatusNotifierHostRegistered', 'StatusNotifierHostUnregistered']) {
      await bus.listen({ ...watcherObject, interface: watcher, member }, () => void check());
    }
    await check();
  }
  options.sessionBus.then(follow).catch(() => undefined);

  async function remove() {
    const former = item;
    item = undefined;
    content = undefined;
    await (await former)?.close();
  }

  return {
    get isAvailable() {
      return available$.value;
    },
    available$: available$.asObservable(),
    click$: click$.asObservable(),
    menuOpened$: menuOpened$.asObservable(),
    show(shown) {
      content = shown;
      present();
    },
    remove: () => void remove(),
    close: remove,
  };
}
