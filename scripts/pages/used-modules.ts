import { dirname, resolve } from 'node:path';

export interface ModuleInfo {
  code: string | null;
  importedIds: readonly string[];
}

type InfoOf = (id: string) => ModuleInfo | null;

/** A module with all that comes along when it is loaded. */
export function withAllUsed(id: string, infoOf: InfoOf): ReadonlySet<string> {
  const found = new Set([id]);
  for (const one of found) {
    for (const used of findUsedModules(one, infoOf)) found.add(used);
  }
  return found;
}

/**
 * The modules that a module imports. An `entry.ts` only says what others may use of its feature, and that of
 * the icons has all there are: in its place stand those that have what is taken of it by name.
 */
function findUsedModules(id: string, infoOf: InfoOf): readonly string[] {
  const info = infoOf(id);
  if (!info) return [];
  // What an entry passes on to others isn't its own need.
  const passedOn = isEntry(id) ? listsOf(id, info, 'export').map(({ module }) => module) : [];
  const others = info.importedIds.filter((one) => !isEntry(one) && !passedOn.includes(one));
  const taken = listsOf(id, info, 'import').flatMap(({ names, module: entry = '' }) => {
    if (!isEntry(entry)) return [];
    const lists = listsOf(entry, infoOf(entry), 'export');
    return names.map((name) => lists.find((list) => list.names.includes(name))?.module ?? entry);
  });
  return [...others, ...taken];
}

const isEntry = (id: string) => /\/(?:entry\.ts|lucide-react\.mjs)$/.test(id);

/** What a module imports by name, or what it exports that another module has. */
function listsOf(id: string, info: ModuleInfo | null, kind: 'import' | 'export') {
  const code = info?.code ?? '';
  const pattern = new RegExp(`\\b${kind}\\s*\\{([^}]*)\\}\\s*from\\s*["']([^"']+)["']`, 'g');
  const lists = [...code.matchAll(pattern)].map(([, list = '', from = '']) => ({
    // Of "this as that", an importer takes the one, and others see the other.
    names: list.split(',').map((name) => {
      const [own, other = own] = name.trim().split(/\s+as\s+/);
      return kind === 'import' ? own : other;
    }),
    module: findModule(from, id, info),
  }));
  if (kind === 'export') return lists;
  const whole = [...code.matchAll(/\bimport\s*\*\s*as\s+(\w+)\s+from\s*["']([^"']+)["']/g)];
  return [
    ...lists,
    ...whole.map(([, own = '', from = '']) => ({
      names: [...code.matchAll(new RegExp(`\\b${own}\\.(\\w+)`, 'g'))].map(([, name]) => name),
      module: findModule(from, id, info),
    })),
  ];
}

function findModule(from: string, importer: string, info: ModuleInfo | null) {
  if (from.startsWith('.')) return resolve(dirname(importer), from);
  const isMeant = (id: string) =>
    id.endsWith(from.replace('#', '/')) || id.includes(`/node_modules/${from}/`);
  return info?.importedIds.find(isMeant);
}
