/*
 * Turns the menu template into a tree of numbered entries that a panel fetches over the message
 * bus. An update numbers the new tree, raises the revision and signals it; the panel then asks for
 * the layout by entry number. Clicks come back as events with such a number, which is looked up in
 * the present tree and then in the former one.
 */
import { type DefinedInterface, defineInterface, Variant } from 'dbus-native';
import type { MenuItem } from '../../../host.ts';
import type { Accelerator } from '../keyboard/accelerator.ts';
import { activate, type MenuEntry, menuEntries } from '../menus/menu-entries.ts';

/** The tray's menu as the panel reads and draws it. */
export interface TrayMenu {
  readonly definition: DefinedInterface;
  update(template: readonly MenuItem[]): void;
}

interface TrayMenuOptions {
  quit(): void;
  /** The user has opened the menu. */
  opened(): void;
}

interface Node {
  id: number;
  entry: MenuEntry;
  children: readonly Node[];
}

/** Number of the invisible entry that holds the others. */
const rootId = 0;

export function createTrayMenu({ quit, opened }: TrayMenuOptions): TrayMenu {
  let revision = 0;
  // Is not set back by an update, so a number never means one entry in the old menu and another in
  // the new.
  let lastId = rootId;
  let nodes = new Map<number, Node>();
  /** The menu before the last change. It may still be open, and its clicks mean its entries. */
  let formerNodes = new Map<number, Node>();

  // An entry takes its number before its children do. The entries A, B with C inside, and D get 1,
  // 2, 3 and 4 at first, and the next template goes on from 5. The flat map finds an entry at
  // whatever depth it lies.
  function number(entries: readonly MenuEntry[], into: Map<number, Node>): Node[] {
    return entries.map((entry) => {
      const id = ++lastId;
      const children = entry.kind === 'submenu' ? number(entry.entries, into) : [];
      const node: Node = { id, entry, children };
      into.set(id, node);
      return node;
    });
  }

  // Depth counts the levels below this node: 0 gives the node without children, 1 adds its direct
  // children. Infinity less one is still infinity, so an unlimited request ends only where the
  // tree does.
  function layout(node: Node, depth: number): Layout {
    const children = depth === 0 ? [] : node.children.map((child) => layout(child, depth - 1));
    const variants = children.map((child) => new Variant('(ia{sv}av)', child));
    return [node.id, propertiesOf(node.entry), variants];
  }

  function choose(id: number, event: string) {
    if (event === 'opened' && id === rootId) opened();
    // Numbers found in neither map give no entry, and the click is then ignored, as it is for
    // separators, submenus and disabled actions.
    const entry = (nodes.get(id) ?? formerNodes.get(id))?.entry;
    if (event === 'clicked' && entry?.kind === 'action' && entry.isEnabled) {
      activate(entry.item, { quit });
    }
  }

  const definition = defineInterface({
    name: 'com.canonical.dbusmenu',
    properties: {
      Version: { type: 'u', access: 'read', value: 3 },
      TextDirection: { type: 's', access: 'read', value: 'ltr' },
      Status: { type: 's', access: 'read', value: 'normal' },
      IconThemePath: { type: 'as', access: 'read', value: [] },
    },
    methods: {
      GetLayout: {
        in: { parent: 'i', depth: 'i', names: 'as' },
        out: { revision: 'u', layout: '(ia{sv}av)' },
        handler: ({ parent, depth }: { parent: number; depth: number }) => {
          const node = nodes.get(parent);
          if (!node) throw new Error(`The menu has no entry ${parent}`);
          // A negative depth asks for the whole tree.
          return { revision, layout: layout(node, depth < 0 ? Number.POSITIVE_INFINITY : depth) };
        },
      },
      GetGroupProperties: {
        in: { ids: 'ai', names: 'as' },
        out: { properties: 'a(ia{sv})' },
        // An empty list of numbers asks for all entries, including the invisible root.
        handler: ({ ids }: { ids: number[] }) =>
          [...nodes.values()]
            .filter(({ id }) => ids.length === 0 || ids.includes(id))
            .map(({ id, entry }) => [id, propertiesOf(entry)]),
      },
      GetProperty: {
        in: { id: 'i', name: 's' },
        out: { value: 'v' },
        handler: ({ id, name }: { id: number; name: string }) => {
          const node = nodes.get(id);
          // An unknown entry or property is answered with an empty text rather than an error.
          return (node && propertiesOf(node.entry)[name]) ?? new Variant('s', '');
        },
      },
      Event: {
        in: { id: 'i', event: 's', data: 'v', time: 'u' },
        handler: ({ id, event }: { id: number; event: string }) => {
          choose(id, event);
          return null;
        },
      },
      EventGroup: {
        in: { events: 'a(isvu)' },
        out: { unknownIds: 'ai' },
        handler: ({ events }: { events: [number, string][] }) => {
          // The events are handled in the order in which they came; of the four values in each,
          // only number and kind are used.
          for (const [id, event] of events) choose(id, event);
          return [];
        },
      },
      AboutToShow: { in: { id: 'i' }, out: { isStale: 'b' }, handler: () => false },
      AboutToShowGroup: {
        in: { ids: 'ai' },
        out: { staleIds: 'ai', unknownIds: 'ai' },
        handler: () => ({ staleIds: [], unknownIds: [] }),
      },
    },
    signals: { LayoutUpdated: { args: { revision: 'u', parent: 'i' } } },
  });

  function update(template: readonly MenuItem[]) {
    // Only one former menu is kept, so numbers from two updates ago are no longer found.
    formerNodes = nodes;
    nodes = new Map();
    const entries = menuEntries(template);
    const children = number(entries, nodes);
    const entry: MenuEntry = { kind: 'submenu', label: '', isEnabled: true, entries };
    // The root is stored under its fixed number and as a submenu, so panels can ask for it like
    // for other entries and learn that it has children.
    nodes.set(rootId, { id: rootId, entry, children });
    revision++;
  }
  // Gives the menu a root at once. Without it, a panel that asks for entry 0 before the first real
  // update would get an error.
  update([]);

  return {
    definition,
    update(template) {
      // This calls the function above, not itself. The new tree has to be in place before the
      // signal, because the panel answers that by fetching the layout.
      update(template);
      definition.emit.LayoutUpdated?.(revision, rootId);
    },
  };
}

type Properties = Readonly<Record<string, Variant>>;
type Layout = readonly [id: number, properties: Properties, children: readonly Variant[]];

function propertiesOf(entry: MenuEntry): Properties {
  if (entry.kind === 'separator') return { type: new Variant('s', 'separator') };
  const common = {
    // A single underscore would mark the letter after it as a key.
    label: new Variant('s', entry.label.replaceAll('_', '__')),
    enabled: new Variant('b', entry.isEnabled),
  };
  if (entry.kind === 'submenu')
    return { ...common, 'children-display': new Variant('s', 'submenu') };
  // The type is a list of key combinations, each a list of names; there is one combination here.
  const action = entry.keys
    ? { ...common, shortcut: new Variant('aas', [keyNames(entry.keys)]) }
    : common;
  if (entry.mark === 'none') return action;
  return {
    ...action,
    'toggle-type': new Variant('s', entry.mark === 'radio' ? 'radio' : 'checkmark'),
    'toggle-state': new Variant('i', entry.isChecked ? 1 : 0),
  };
}

/** Names as panels read them: "Control", "Shift", "p". */
function keyNames({ control, alt, shift, super: isSuper, key }: Accelerator): string[] {
  const modifiers = { Control: control, Alt: alt, Shift: shift, Super: isSuper };
  // Held modifiers come first, in the order of the object above: Control and Shift with p give
  // "Control", "Shift", "p".
  const names = Object.entries(modifiers).flatMap(([name, isHeld]) => (isHeld ? [name] : []));
  return [...names, key.name === ' ' ? 'space' : key.name];
}
