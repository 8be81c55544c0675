/*
 * Tests the parts of the host that talk to the desktop over D-Bus: theme, waking from sleep, tray,
 * and the connection itself. Each test gets a fresh desktop with its own session bus. The test
 * plays the other side there, either by exporting an object under a well-known name or by opening
 * a panel that reads the tray icon. Signals and registrations arrive in their own time, so
 * expectations about them are repeated until they hold or 20 seconds have passed.
 */
import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { type DefinedInterface, defineInterface, Variant } from 'dbus-native';
import { PNG } from 'pngjs';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Bus, connectToBus } from '#host/linux/desktop/message-bus.ts';
import { createPower } from '#host/linux/desktop/power.ts';
import { createTheme } from '#host/linux/desktop/theme.ts';
import { createTray } from '#host/linux/desktop/tray/tray.ts';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';
import { openPanel } from './panel.ts';

let desktop: Desktop;
const connections: Bus[] = [];

beforeEach(async () => {
  desktop = await openDesktop();
});
afterEach(async () => {
  // `splice(0)` empties the list while handing it over, so the next test starts with none. The
  // connections close first, while their bus is still there.
  await Promise.all(connections.splice(0).map((bus) => bus.close()));
  await desktop.close();
});

async function connect(): Promise<Bus> {
  const bus = await connectToBus(desktop.env.DBUS_SESSION_BUS_ADDRESS);
  if (!bus) throw new Error('The session bus does not answer');
  connections.push(bus);
  return bus;
}

/** Takes the place of a part of the desktop. */
async function serve(name: string, path: string, object: DefinedInterface): Promise<Bus> {
  const bus = await connect();
  await bus.native.export(path, object);
  await bus.native.ownName(name);
  return bus;
}

const waiting = { timeout: 20_000 };

test('the theme follows the desktop unless the application chose one', async () => {
  const settings = defineInterface({
    name: 'org.freedesktop.portal.Settings',
    methods: {
      Read: {
        in: { namespace: 's', key: 's' },
        out: { value: 'v' },
        // The value is a variant within a variant, as this portal method answers. The number 1
        // means dark here and the 2 sent later means light.
        handler: () => new Variant('v', new Variant('u', 1)),
      },
    },
    signals: { SettingChanged: { args: { namespace: 's', key: 's', value: 'v' } } },
  });
  await serve('org.freedesktop.portal.Desktop', '/org/freedesktop/portal/desktop', settings);
  const theme = createTheme(connect());
  await vi.waitFor(() => expect(theme.isDark).toBe(true), waiting);

  const change = (scheme: number) =>
    settings.emit.SettingChanged?.(
      'org.freedesktop.appearance',
      'color-scheme',
      new Variant('u', scheme),
    );
  // Subscribes before the change is sent. The other way round, the update could pass before anyone
  // listens and the wait would not end.
  const lighter = firstValueFrom(theme.updated$);
  change(2);
  await lighter;
  expect(theme.isDark).toBe(false);

  const darker = firstValueFrom(theme.updated$);
  // The desktop still says light at this point, so a dark theme can only come from the
  // application's own choice.
  theme.source = 'dark';
  await darker;
  expect(theme.isDark).toBe(true);
  theme.source = 'light';
  expect(theme.isDark).toBe(false);
});

test('tells each time that the machine woke up, not when it goes to sleep', async () => {
  const manager = defineInterface({
    name: 'org.freedesktop.login1.Manager',
    signals: { PrepareForSleep: { args: { isComing: 'b' } } },
  });
  await serve('org.freedesktop.login1', '/org/freedesktop/login1', manager);
  const bus = await connect();
  const listen = vi.spyOn(bus, 'listen');
  const woke = vi.fn();
  createPower(Promise.resolve(bus)).resume$.subscribe(woke);
  // A signal sent before the bus knows of the listener is lost, so the signals wait until `listen`
  // has resolved.
  await vi.waitFor(() => expect(listen).toHaveResolved(), waiting);
  // True announces sleep and false tells of waking, so these four signals hold two wake-ups.
  for (const isComing of [true, false, true, false]) manager.emit.PrepareForSleep?.(isComing);
  await vi.waitFor(() => expect(woke).toHaveBeenCalledTimes(2), waiting);
});

test('the tray shows its icon and menu to every panel that comes', async () => {
  const image = new PNG({ width: 2, height: 1 });
  // Two pixels as red, green, blue, alpha. The panel must get alpha first: 10, 20, 30, 255 becomes
  // 255, 10, 20, 30.
  image.data.set([10, 20, 30, 255, 40, 50, 60, 0]);
  const path = join(String(desktop.env.HOME), 'icon.png');
  await writeFile(path, PNG.sync.write(image));

  const chosen = vi.fn();
  const clicked = vi.fn();
  const tray = createTray({ desktopId: 'vesk', sessionBus: connect(), connect, quit: vi.fn() });
  tray.click$.subscribe(clicked);
  const menuOpened = vi.fn();
  tray.menuOpened$.subscribe(menuOpened);
  const open = { label: 'Open_all', accelerator: 'Control+O', click: () => chosen('open') };
  const menu = [
    { type: 'separator' as const },
    open,
    { label: 'Hidden', visible: false },
    { label: 'More', submenu: [{ label: 'On', type: 'checkbox' as const, checked: true }] },
  ];
  // Shown while no panel exists, so the tray has to keep its content and register once a panel
  // comes.
  tray.show({ icon: { path }, tooltip: 'Vesk', menu });
  expect(tray.isAvailable).toBe(false);

  const panel = await openPanel(await connect());
  await vi.waitFor(() => expect(panel.registered).toHaveLength(1), waiting);
  expect(tray.isAvailable).toBe(true);

  const properties = 'org.freedesktop.DBus.Properties';
  const item = 'org.kde.StatusNotifierItem';
  expect(await panel.icon('/StatusNotifierItem', properties, 'GetAll', 's', item)).toMatchObject([
    {
      ToolTip: ['', [], 'Vesk', ''],
      IconPixmap: [[2, 1, Buffer.from([255, 10, 20, 30, 0, 40, 50, 60])]],
      Menu: '/MenuBar',
    },
  ]);

  const callMenu = (member: string, signature: string, ...body: unknown[]) =>
    panel.icon('/MenuBar', 'com.canonical.dbusmenu', member, signature, ...body);
  // Asks for everything below the root entry 0: depth -1 sets no limit, and the empty list of
  // names means all properties.
  const layout = await callMenu('GetLayout', 'iias', 0, -1, []);
  const id = expect.any(Number);
  // Four entries went in and two come out: the hidden one is left out, and so is the separator,
  // which would stand first with nothing above it. The underscore is doubled because a single one
  // marks an access key in this protocol.
  expect(layout).toMatchObject([
    expect.any(Number),
    [
      0,
      { 'children-display': 'submenu' },
      [
        [id, { label: 'Open__all', enabled: true, shortcut: [['Control', 'o']] }, []],
        [id, { label: 'More' }, [[id, { 'toggle-type': 'checkmark', 'toggle-state': 1 }, []]]],
      ],
    ],
  ]);

  // A new text, such as the minutes until a meeting, leaves the menu as it is: it may be open.
  tray.show({ icon: { path }, tooltip: 'Review in 5 min', menu });
  await vi.waitFor(async () => {
    const shown = await panel.icon('/StatusNotifierItem', properties, 'GetAll', 's', item);
    expect(shown).toMatchObject([{ ToolTip: ['', [], 'Review in 5 min', ''] }]);
  }, waiting);
  // The comparison takes in the revision number and the ids, so even sending the same menu again
  // under a new revision would fail here.
  expect(await callMenu('GetLayout', 'iias', 0, -1, [])).toEqual(layout);

  // The menu changes while it is open: the click means the entry that the user sees.
  const openId = JSON.parse(JSON.stringify(layout))[1][2][0][0];
  tray.show({
    icon: { path },
    tooltip: 'Vesk',
    menu: [{ label: 'New', click: () => chosen('new') }],
  });
  await vi.waitFor(async () => {
    const changed = JSON.stringify(await callMenu('GetLayout', 'iias', 0, -1, []));
    expect(changed).toContain('New');
  }, waiting);
  await callMenu('Event', 'isvu', 0, 'opened', new Variant('s', ''), 0);
  expect(menuOpened).toHaveBeenCalledTimes(1);
  // The id belongs to an entry that is no longer in the menu. It must still run the old action,
  // and the new entry must not have taken over the number, or "new" would be chosen.
  await callMenu('Event', 'isvu', openId, 'clicked', new Variant('s', ''), 0);
  expect(chosen.mock.calls).toEqual([['open']]);
  await panel.icon('/StatusNotifierItem', item, 'Activate', 'ii', 0, 0);
  expect(clicked).toHaveBeenCalledTimes(1);

  // Closing its connection makes the panel vanish from the bus. The tray has to notice that and
  // register under the same name with the next panel.
  await panel.bus.close();
  await vi.waitFor(() => expect(tray.isAvailable).toBe(false), waiting);
  const next = await openPanel(await connect());
  await vi.waitFor(() => expect(next.registered).toEqual(panel.registered), waiting);

  tray.remove();
  // What a panel gets at registration is a bus name, so removal shows in that name having no owner
  // any more.
  const [name = ''] = next.registered;
  await vi.waitFor(async () => expect(await next.bus.hasOwner(name)).toBe(false), waiting);
});

test('a bus that takes connections and stays silent holds nobody up', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'bus');
  const server = createServer().listen(path);
  await once(server, 'listening');
  // The server accepts the connection and never says a word, so only the limit of 100 milliseconds
  // ends this wait. A closed server and an unusable address also give undefined instead of an
  // error.
  expect(await connectToBus(`unix:path=${path}`, 100)).toBeUndefined();
  server.close();
  expect(await connectToBus(`unix:path=${path}`)).toBeUndefined();
  expect(await connectToBus('nonsense:')).toBeUndefined();
});
