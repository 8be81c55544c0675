import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { startCloud } from '#cloud/start-cloud.ts';
import { temporaryFolder } from '../desktop.ts';
import { startSignedIn } from '../signed-in-application.ts';

/**
 * Ends the cloud for some seconds, and opens a page meanwhile. Each must stand without a click soon after it
 * is back: none may go on saying that something went wrong.
 *
 *     node_modules/.bin/node test/endurance/away.ts 5 12 40
 */
const outages = process.argv.slice(2).map(Number);
/** Seconds from the cloud's return. */
const patience = 30;
const failed = /something went wrong|couldn.t (load|be loaded)|failed to load|try again|could not/i;

const folder = await temporaryFolder();
const file = join(folder.path, 'cloud.sqlite');
let cloud = await startCloud({ file });
const { port } = new URL(cloud.origin);
const email = 'maya.lindqvist@brightwater.example';
const application = await startSignedIn({ cloud, email });
const main = await application.page('main');
main.setDefaultTimeout(180_000);
const text = () => main.locator('body').innerText();
const go = (route: string) =>
  main.evaluate((hash) => {
    location.hash = hash;
  }, route);

/** The first of a kind that the cloud keeps for the user, or for everybody. */
const idOf = async (kind: string, name: string, owner?: string) => {
  const [first] = await cloud.control.readRecords(kind, owner);
  return String(Object(first)[name]);
};
const routes = [
  '/',
  '/agents',
  `/agents/${await idOf('built-agent', 'id')}/run`,
  '/cowork',
  `/cowork/${await idOf('cowork-session', 'session_id', email)}`,
  '/published_content',
  `/stacks/${await idOf('stack', 'sharingId')}`,
  '/settings/apps',
  '/search_results?q=harbor',
  `/chat?serverConversationId=${await idOf('conversation', 'id', email)}`,
];
console.log(routes.join('\n'));

for (const seconds of outages.length > 0 ? outages : [5, 12, 40]) {
  for (const route of routes) {
    await go('/settings');
    await main.evaluate(() => {
      Object.assign(globalThis, { isOldPage: true });
      location.reload();
    });
    await main.waitForFunction(() => !('isOldPage' in globalThis));
    await main.getByRole('navigation').first().waitFor();
    await cloud.close();
    await go(route);
    await wait(seconds * 1000);
    const before = failed.exec(await text())?.[0];
    cloud = await startCloud({ port: Number(port), file });
    const back = performance.now();
    let rest: string | undefined;
    do {
      await wait(500);
      rest = failed.exec(await text())?.[0];
    } while (rest && performance.now() - back < patience * 1000);
    const took = ((performance.now() - back) / 1000).toFixed(1);
    console.log(
      `${rest ? 'FAILED' : 'ok'}  ${seconds} s  ${route}  ${took} s  (${before} → ${rest})`,
    );
  }
}
await application[Symbol.asyncDispose]();
await cloud.close();
await folder[Symbol.asyncDispose]();
