import { accessOf } from '../stacks/stack-access.ts';
import { StackItems } from '../stacks/stack-items.ts';
import { StackRecords } from '../stacks/stack-record.ts';
import type { Store } from '../store/store.ts';

/**
 * Whose a file is that somebody has put beside the folders of the team, such as one that was uploaded to a stack: the
 * number of a user. Undefined for the team's own.
 */
export function ownerOfFile(id: string, path: string, store: Store): string | undefined {
  const [, top = ''] = path.toLowerCase().split('/');
  const around = store.prepare('SELECT id FROM file_entries WHERE path_lower = ?').get(`/${top}`);
  const isOwn = around && firstToChange(String(around.id), store);
  return isOwn ? firstToChange(id, store) : undefined;
}

function firstToChange(id: string, store: Store): string | undefined {
  const first = store
    .prepare('SELECT uid FROM file_changes WHERE file = ? ORDER BY revision LIMIT 1')
    .get(id);
  return first?.uid ? String(first.uid) : undefined;
}

/** Stands in place of the app for what only its owner finds. */
export function ownPlace(app: string, owner: string): string {
  return `${app} ${owner}`;
}

/**
 * The addresses of what others own, but have put into a stack that the user has as well.
 *
 * @param own the user's own place
 */
export function sharedByStacks(store: Store, accountId: string, own: string): string[] {
  const ofOthers = store
    .prepare("SELECT url FROM workspace_items WHERE app LIKE '% %' AND app <> ?")
    .all(own);
  // Mostly there is none, and every search asks.
  if (ofOthers.length === 0) return [];
  const urls = new Set(ofOthers.map(({ url }) => String(url)));
  return new StackRecords(store)
    .list()
    .filter((stack) => accessOf(stack, accountId)?.isMember)
    .flatMap((stack) => new StackItems(store, stack).list())
    .flatMap(({ url = '' }) => (urls.has(url) ? url : []));
}
