import { getDefaultStore } from 'jotai';
import { filter, firstValueFrom, type Observable } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { putBack, unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';

/** Where the id of the session stands that was begun last. */
const begunLast = 'compose-begun-last';

interface SessionList {
  load(): Promise<void>;
  items$: Observable<readonly { id: string }[] | undefined>;
}

/**
 * A session in which nothing has been said or written is in no list. The question that the user had begun to write
 * there goes on in the next new session.
 */
export async function takeLeftQuestion(
  sessionId: string,
  { load, items$ }: SessionList,
): Promise<void> {
  const texts = getp('unsent-texts');
  const store = getDefaultStore();
  const { written: leftId } = await texts.readText(begunLast);
  await texts.keepText(begunLast, { written: sessionId, sent: '' });
  if (!leftId) return;
  // The first list has all that is on this machine. A machine without any has none until the cloud has answered.
  const sessions = await Promise.race([firstValueFrom(items$.pipe(filter(Boolean))), load()]);
  if (sessions?.some(({ id }) => id === leftId)) return;
  const leftAtom = unsentTextAtom(leftId);
  const text = store.get(leftAtom) || (await texts.readText(leftId)).written;
  if (!text) return;
  putBack(text, (change) => store.set(unsentTextAtom(sessionId), change));
  store.set(leftAtom, '');
  await texts.keepText(leftId, { written: '', sent: '' });
}
