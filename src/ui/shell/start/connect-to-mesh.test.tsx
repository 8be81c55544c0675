/*
 * Plays the bridge's part: waits for the page's request, then answers it three times, each time
 * with a port to another set of routes. Which mock is called at the end shows which port was
 * linked.
 */
import { expect, test, vi } from 'vitest';
import { createServices, getp, type Services } from '#mesh/services.ts';
import { portRequestSource } from '#runtime/agreed-names.ts';
import { connectToMesh } from './connect-to-mesh.ts';

/** A process that could be behind a port. */
function offerRoutes(pushRoute: () => void): MessagePort {
  const process = createServices<Services>();
  process.registerServiceStarted('route-navigation');
  process.provide('route-navigation', { pushRoute } as never, { dependencies: [] });
  const { port1, port2 } = new MessageChannel();
  process.attachPort(port1);
  return port2;
}

test('only the first port from this very page is linked', async () => {
  const real = vi.fn();
  const foreign = vi.fn();
  // Listens before the request goes out, or it could be missed.
  const asked = new Promise<void>((resolve) => {
    addEventListener('message', ({ data }) => data?.source === portRequestSource && resolve());
  });
  connectToMesh();
  await asked;

  const answer = { source: 'tessel-preload' };
  const frame = document.body.appendChild(document.createElement('iframe'));
  const foreignMessage = {
    data: answer,
    source: frame.contentWindow,
    ports: [offerRoutes(foreign)],
  };
  // Right data and origin, but the source is the frame's window. Dispatched by hand, it arrives at
  // once, ahead of the two posted answers.
  dispatchEvent(new MessageEvent('message', { ...foreignMessage, origin: location.origin }));
  postMessage(answer, location.origin, [offerRoutes(real)]);
  // Fit to be linked, but too late: the first own answer has removed the listener.
  postMessage(answer, location.origin, [offerRoutes(foreign)]);
  await getp('route-navigation').pushRoute('/', false);
  expect(real).toHaveBeenCalledOnce();
  expect(foreign).not.toHaveBeenCalled();
});
