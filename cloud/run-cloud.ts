/*
 * Puts a running cloud together: it opens the state, gathers and prepares the parts, and starts a
 * web server that answers from them. If a damaged file is the reason for a failure, the file is
 * set aside and the preparation runs once more on new data. Closing goes the other way, from the
 * server through the parts to the store.
 */
import { randomUUID } from 'node:crypto';
import type { CloudPart, PrepareOptions } from './cloud-part.ts';
import { partsOf } from './cloud-parts.ts';
import { type CloudStateOptions, createCloudState } from './cloud-state.ts';
import { createControl } from './control/create-control.ts';
import { controlPages } from './control/remote-control.ts';
import { createRequestAnswerer } from './server/answer-request.ts';
import { allowOwnPages } from './server/own-pages.ts';
import { startWebServer, type WebServer } from './server/web-server.ts';
import type { Cloud } from './start-cloud.ts';
import { checkUnclosedStore, setAsideIfDamaged } from './store/damaged-store.ts';
import type { Store } from './store/store.ts';

export interface CloudOptions extends CloudStateOptions, PrepareOptions {
  /** Unless told, the one that this file had last time, or any that is free. */
  port?: number;
  /** Whoever knows it may use the control address. */
  controlSecret?: string;
  /** More parts than the usual ones, whose routes they may replace. */
  parts?: readonly CloudPart[];
}

export async function runCloud({
  port,
  controlSecret = randomUUID(),
  workspaceItems,
  parts: moreParts = [],
  ...stateOptions
}: CloudOptions): Promise<Cloud> {
  const { file } = stateOptions;
  let wasDamaged = false;
  const prepare = async () => {
    if (file) checkUnclosedStore(file);
    const state = createCloudState(stateOptions);
    // The server is created only further down. Passing a function puts off reading it, which would
    // throw before then.
    const control = createControl(state, () => server.openRequests);
    const own = { pages: controlPages(control, controlSecret) };
    const parts: readonly CloudPart[] = [...partsOf(state), own, ...moreParts];
    try {
      for (const part of parts) await part.prepare?.(state.store, { workspaceItems });
    } catch (error) {
      // Closes all parts, also those whose prepare never ran, so close has to bear that. The store
      // must be closed too before its file can be set aside and opened anew.
      for (const part of parts) part.close?.();
      state.store.close();
      throw error;
    }
    return { state, control, parts };
  };
  // There is only one second try: if that fails as well, its error goes to the caller. So does an
  // error that isn't due to damage, or one without a file.
  const { state, control, parts } = await prepare().catch((error: unknown) => {
    if (!file || !setAsideIfDamaged(file, error)) throw error;
    console.error(
      'The data of the cloud was damaged. It was set aside, and new data begun:',
      error,
    );
    wasDamaged = true;
    return prepare();
  });
  const answer = allowOwnPages(createRequestAnswerer(state, parts));
  // Compared with undefined because 0 is a valid choice, which asks for any free port.
  const server: WebServer = await (port === undefined
    ? startOnSamePort(state.store, answer)
    : startWebServer(port, answer));
  let closing: Promise<void> | undefined;
  const close = async () => {
    // The server goes first, so that no request meets parts or a store that are already closed.
    await server.close();
    for (const part of parts) part.close?.();
    state.store.close();
  };
  return {
    origin: server.origin,
    control,
    wasDamaged,
    close() {
      // Later calls get the promise of the first, so everything is closed once however often this
      // is called.
      closing ??= close();
      return closing;
    },
  };
}

/** Clients keep addresses of images and files, which would all break with another port. */
async function startOnSamePort(
  store: Store,
  answer: Parameters<typeof startWebServer>[1],
): Promise<WebServer> {
  const ports = store.records<number>('port');
  const last = ports.get('')?.value ?? 0;
  // A port that can't be had, perhaps because another process uses it, is no failure: any free one
  // will do.
  const server = await startWebServer(last, answer).catch(() => startWebServer(0, answer));
  // Read from the origin because the port asked for may have been 0. An origin that ends in
  // ":49200" stores 49200 for the next start.
  ports.put('', Number(new URL(server.origin).port));
  return server;
}
