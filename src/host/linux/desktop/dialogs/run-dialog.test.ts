/*
 * Checks that runDialog cuts a page that is larger than the work area down to that area, both when
 * it creates the panel and when the page reports its height. A fake panel records the bounds, and
 * a subject plays the page.
 */
import { NEVER, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { Rectangle } from '../../../host.ts';
import { type DialogMessage, runDialog } from './run-dialog.ts';

test('a dialog for which a screen has no room ends where that does', async () => {
  const area = { x: 0, y: 30, width: 576, height: 330 };
  const messages$ = new Subject<[DialogMessage]>();
  const places: Rectangle[] = [];
  const panel = {
    page: { receive: () => messages$, send: () => {} },
    setBounds: (bounds: Rectangle) => places.push(bounds),
    show: async () => {},
    hide: async () => {},
    destroy: () => {},
    close$: NEVER,
    closed$: NEVER,
  };
  const createPanel = async ({ bounds }: { bounds: Rectangle }) => {
    places.push(bounds);
    return panel;
  };
  const answer = runDialog(
    { display: { createPanel } as never, workArea: async () => area },
    { size: { width: 640, height: 460 }, body: '', css: '', script: () => {} },
    { title: 'Choose a folder', contents: undefined },
  );
  // runDialog subscribes only after two awaits, and a Subject drops what comes before that.
  await vi.waitFor(() => expect(messages$.observed).toBe(true));
  messages$.next([{ kind: 'height', height: 460 }]);
  messages$.next([{ kind: 'done', result: 'chosen' }]);
  expect(await answer).toBe('chosen');
  // 640×460 is cut to 576×330, which leaves only the area's own corner, (0, 30).
  expect(places).toEqual([area, area]);
});
