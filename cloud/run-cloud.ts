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
  const state = createCloudState(stateOptions);
  const control = createControl(state, () => server.openRequests);
  const parts = [...partsOf(state), { pages: controlPages(control, controlSecret) }, ...moreParts];
  for (const part of parts) await part.prepare?.(state.store, { workspaceItems });
  const answer = allowOwnPages(createRequestAnswerer(state, parts));
  const server: WebServer = await (port === undefined
    ? startOnSamePort(state.store, answer)
    : startWebServer(port, answer));
  let closing: Promise<void> | undefined;
  const close = async () => {
    await server.close();
    for (const part of parts) part.close?.();
    state.store.close();
  };
  return {
    origin: server.origin,
    control,
    close() {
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
  const server = await startWebServer(last, answer).catch(() => startWebServer(0, answer));
  ports.put('', Number(new URL(server.origin).port));
  return server;
}
