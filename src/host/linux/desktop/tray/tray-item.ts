/*
 * Publishes one tray icon and its menu as objects on a message bus connection opened for them.
 * Panels read the properties through getters over the shared content and icon, so showing
 * something new means replacing those and then sending signals that tell panels to read again. The
 * objects are exported and the name is taken before the caller gets the item, and only then can it
 * be registered with a panel.
 */
import { readFile } from 'node:fs/promises';
import { type DefinedInterface, defineInterface } from 'dbus-native';
import { PNG } from 'pngjs';
import type { HostTray } from '../../../host.ts';
import type { Bus } from '../message-bus.ts';
import { createTrayMenu } from './tray-menu.ts';

export type TrayContent = Parameters<HostTray['show']>[0];

/** Our icon as panels see it, on a connection of its own. */
export interface TrayItem {
  show(content: TrayContent): Promise<void>;
  /** Tells a panel of the icon, once. */
  registerWith(panel: string): Promise<void>;
  close(): Promise<void>;
}

const itemPath = '/StatusNotifierItem';
const menuPath = '/MenuBar';
/**
 * Counts on for the whole process, so an icon opened after an earlier one was closed gets a name
 * of its own.
 */
let itemCount = 0;

export async function openTrayItem(options: {
  desktopId: string;
  connect: () => Promise<Bus | undefined>;
  click: () => void;
  menuOpened: () => void;
  quit: () => void;
}): Promise<TrayItem | undefined> {
  const bus = await options.connect();
  if (!bus) return undefined;
  let content: TrayContent | undefined;
  let icon: { path: string; pixels: readonly Pixmap[] } | undefined;
  let knownTo: string | undefined;

  // The title falls back to the tooltip, so an icon without a title still has a text if there is a
  // tooltip.
  const texts = () => ({
    title: content?.title || content?.tooltip || '',
    tooltip: content?.tooltip,
  });
  // The getter runs at each reading, so the definition never has to be built again when the
  // content changes.
  const read = (type: string, get: () => unknown) => ({ type, access: 'read' as const, get });
  const item: DefinedInterface = defineInterface({
    name: 'org.kde.StatusNotifierItem',
    properties: {
      Category: read('s', () => 'ApplicationStatus'),
      Id: read('s', () => options.desktopId),
      Title: read('s', () => texts().title),
      Status: read('s', () => 'Active'),
      WindowId: read('i', () => 0),
      IconName: read('s', () => ''),
      IconPixmap: read('a(iiay)', () => icon?.pixels ?? []),
      ToolTip: read('(sa(iiay)ss)', () => ['', [], texts().tooltip ?? '', '']),
      ItemIsMenu: read('b', () => false),
      Menu: read('o', () => menuPath),
    },
    methods: {
      Activate: { in: { x: 'i', y: 'i' }, handler: () => click(options.click) },
      SecondaryActivate: { in: { x: 'i', y: 'i' }, handler: () => null },
      ContextMenu: { in: { x: 'i', y: 'i' }, handler: () => null },
      Scroll: { in: { delta: 'i', orientation: 's' }, handler: () => null },
    },
    signals: { NewTitle: {}, NewIcon: {}, NewToolTip: {} },
  });
  const menu = createTrayMenu({ quit: options.quit, opened: options.menuOpened });
  await bus.native.export(itemPath, item);
  await bus.native.export(menuPath, menu.definition);
  // Panels look for this name; some take the connection's own instead.
  const name = `org.kde.StatusNotifierItem-${process.pid}-${++itemCount}`;
  // The name comes last: whoever sees it appear finds both objects already in place.
  await bus.native.ownName(name);

  return {
    async show(next) {
      const before = content;
      content = next;
      // Reading and converting the image is skipped while its path stays the same. The new icon is
      // stored only after the reading succeeded, so after a failure the former one stays and the
      // same path is tried again next time.
      if (icon?.path !== next.icon.path) {
        icon = { path: next.icon.path, pixels: [await readPixmap(next.icon.path)] };
        item.emit.NewIcon?.();
      }
      if (before?.title !== next.title) item.emit.NewTitle?.();
      if (before?.tooltip !== next.tooltip) item.emit.NewToolTip?.();
      // Whoever has it open would begin again at its top.
      if (before?.menu !== next.menu) menu.update(next.menu);
    },
    async registerWith(panel) {
      if (panel === knownTo) return;
      // Remembered before the call, so a second request during it does not register twice. A panel
      // that was started again has another unique name and gets its own call.
      knownTo = panel;
      await bus.call({
        service: panel,
        path: '/StatusNotifierWatcher',
        interface: 'org.kde.StatusNotifierWatcher',
        member: 'RegisterStatusNotifierItem',
        signature: 's',
        body: [name],
      });
    },
    close: () => bus.close(),
  };
}

/**
 * The handler's own result is dropped, because the method answers the panel with nothing.
 */
function click(handler: () => void): null {
  handler();
  return null;
}

/** Width, height and the pixels, each as alpha, red, green and blue. */
type Pixmap = readonly [number, number, Buffer];

async function readPixmap(path: string): Promise<Pixmap> {
  const { width, height, data } = PNG.sync.read(await readFile(path));
  const pixels = Buffer.alloc(data.length);
  for (let at = 0; at < data.length; at += 4) {
    // PNG data holds red, green, blue and alpha, so alpha moves from the end to the front: bytes
    // 11 22 33 80 become 00112233 after the shift, and with 80000000 they give 80112233. The last
    // shift by zero makes the number unsigned again, since a negative one would be refused by the
    // writing.
    pixels.writeUInt32BE(((data.readUInt32BE(at) >>> 8) | ((data[at + 3] ?? 0) << 24)) >>> 0, at);
  }
  return [width, height, pixels];
}
