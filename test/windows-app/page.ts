import { attachPort, getp } from '#mesh/services.ts';
import '#services/pelloc-window/contract.ts';

/** Joins the mesh as the interface does, and tells in its title what the main process answers. */
addEventListener('message', async ({ data, ports: [port] }) => {
  if (data?.source !== 'tessel-preload' || !port) return;
  attachPort(port);
  const name = Reflect.get(globalThis, 'IS_LAUNCHER') ? 'pelloc-launcher' : 'pelloc-persistent';
  document.title = `${name} ${await getp('pelloc-window').getWindowMode(name)}`;
});
postMessage({ source: 'tessel' }, '*');
