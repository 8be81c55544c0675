import { withTimeLimit } from '#runtime/time-limit.ts';
import { findChromium } from '../find-chromium.mjs';
import { browserArguments, browserEnvironment } from './browser-arguments.ts';
import { type BrowserProcess, startBrowser } from './browser-process.ts';

export interface StoredRecordsOptions<Result> {
  /** A browser profile of its own, with the stores of the page in it. */
  profilePath: string;
  /** Of the page that the stores belong to. */
  address: string;
  /** Names within IndexedDB. */
  database: string;
  store: string;
  /**
   * Takes what is needed from all records, which may be many. Runs in the page: it can use nothing but
   * its argument.
   */
  pick: (records: never[]) => Result;
  timeLimitMs: number;
}

/** Nobody listens there, should a request ever get past us. */
const discardPort = 9;

/**
 * Reads what a web page has stored, without the page: at its address stands an empty one, in a browser
 * that reaches no network. What comes is the page's word: look at it before you trust it.
 */
export async function readStoredRecords<Result>(
  options: StoredRecordsOptions<Result>,
): Promise<unknown> {
  const { profilePath, timeLimitMs } = options;
  const program = findChromium();
  if (!program) throw new Error('There is no browser to read the stores with');
  const args = browserArguments({
    profilePath,
    proxyPort: discardPort,
    scaleFactor: undefined,
    hardwareAcceleration: false,
    scriptEngineFlags: '',
  });
  const browser = await startBrowser(program, args, browserEnvironment(profilePath));
  try {
    return await withTimeLimit(read(browser, options), timeLimitMs, 'The stores did not answer');
  } finally {
    await browser.close();
  }
}

async function read<Result>(
  browser: BrowserProcess,
  { address, database, store, pick }: StoredRecordsOptions<Result>,
): Promise<unknown> {
  const { targetId } = await browser.send('Target.createTarget', { url: 'about:blank' });
  const { sessionId } = await browser.send('Target.attachToTarget', { targetId, flatten: true });
  browser.on(
    'Fetch.requestPaused',
    ({ requestId }) => {
      const responseHeaders = [{ name: 'content-type', value: 'text/html' }];
      const empty = { requestId, responseCode: 200, responseHeaders, body: '' };
      // The page may have left meanwhile.
      browser.send('Fetch.fulfillRequest', empty, sessionId).catch(() => undefined);
    },
    sessionId,
  );
  await browser.send('Fetch.enable', {}, sessionId);
  const { errorText } = await browser.send('Page.navigate', { url: address }, sessionId);
  if (errorText) throw new Error(errorText);
  const names = JSON.stringify([database, store]);
  const expression = `(${readAllRecords})(...${names}).then(${pick})`;
  const answer = await browser.send(
    'Runtime.evaluate',
    { expression, awaitPromise: true, returnByValue: true },
    sessionId,
  );
  const { exceptionDetails, result } = answer;
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? 'It failed');
  return result.value;
}

/** Runs in the page. */
function readAllRecords(database: string, store: string): Promise<never[]> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open(database);
    // There was no such database: it would be made now.
    opening.onupgradeneeded = () => opening.transaction?.abort();
    opening.onerror = () => reject(new Error('Failed to open IndexedDB'));
    opening.onsuccess = () => {
      try {
        const reading = opening.result.transaction(store).objectStore(store).getAll();
        reading.onsuccess = () => resolve(reading.result as never[]);
        reading.onerror = () => reject(new Error('Failed to read IndexedDB'));
      } catch {
        reject(new Error('Failed to read IndexedDB'));
      }
    };
  });
}
