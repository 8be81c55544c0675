import { keepEarlyKeys } from '#runtime/early-keys.ts';
import { connectPage } from './connect-page.ts';

/** Runs in each page of our windows before the page's own scripts. */
const host = globalThis.vesk_host;
if (!host) throw new Error('The bridge script runs only in windows of the application');
connectPage(host);
keepEarlyKeys();
