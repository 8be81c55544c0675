import type { HostShell } from '#host/host.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { automationRecord } from './automation-record.ts';
import { findSampleSite } from './sample-sites.ts';

/** Web pages, mail, and documents for office applications. Everything else could start anything. */
const allowedPrefixes = [
  'https://',
  'http://',
  'mailto:',
  'ms-word:ofe|u|',
  'ms-excel:ofe|u|',
  'ms-powerpoint:ofe|u|',
];

const logger = tagged('platform-actions');

/** Hands an address to the program that the system has for it. Refuses what isn't for opening. */
export async function safeOpenURL(shell: Pick<HostShell, 'openExternal'>, url: string) {
  if (!allowedPrefixes.some((prefix) => url.startsWith(prefix))) {
    const refusal = `URL has disallowed prefix (${url.split(':', 1)[0]}:), not opening`;
    logger.warnRemoteNoPii(`[safeOpenURL] ${refusal}`);
    logger.warnLocal('[safeOpenURL] Refused:', url);
    throw new Error(refusal);
  }
  if (isAutomationMode()) {
    logger.warnLocal('[safeOpenURL] Not opened in automation mode:', url);
    automationRecord.attemptedUrls.push(url);
    return;
  }
  await shell.openExternal(findSampleSite(url));
}
