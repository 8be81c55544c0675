import type { ChatSource } from '#chat-model/chat-source.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { FoundTab } from '#services/extension-tab-ingestion/contract.ts';
import { getBrowserExtensionVersion } from '#ui/features/connectors/entry.ts';

const log = tagged('browser-tabs');

/** Milliseconds: a browser that has just been closed never answers. */
const answerTimeLimit = 1000;

export type TabSource = ChatSource & { type: 'browser_tab_snapshot' };

/** The pages that the user has open, the latest first, as the browser extension reads them. */
export async function loadBrowserTabs(): Promise<TabSource[]> {
  if (!getBrowserExtensionVersion()) return [];
  try {
    const tabs = await withTimeLimit(
      getp('extension-tab-ingestion').searchLocalIndex(''),
      answerTimeLimit,
    );
    return tabs.flatMap(toSource).sort((one, other) => timeOf(other) - timeOf(one));
  } catch (error) {
    log.warnLocal('error getting tab infos, likely due to extension not running', error);
    return [];
  }
}

/** Our own pages say nothing that the assistant doesn't know, and one without words nothing at all. */
function toSource(tab: FoundTab): TabSource[] {
  const { uuid, url, title, body, updatedAtMs, providerUpdateAtMs, windowID } = tab;
  if (!url || !body || url.startsWith(location.origin)) return [];
  const lastAccessed = updatedAtMs ?? providerUpdateAtMs ?? 0;
  const tabInfo = {
    id: uuid,
    url,
    title,
    lastAccessed,
    ...(windowID !== undefined && { windowID }),
  };
  return [{ type: 'browser_tab_snapshot', tabInfo, body }];
}

function timeOf({ tabInfo }: TabSource): number {
  return tabInfo.lastAccessed ?? 0;
}

export function tabMatchesSearch({ tabInfo }: TabSource, text: string): boolean {
  const wanted = text.trim().toLowerCase();
  return [tabInfo.title, tabInfo.url].some((field) => field?.toLowerCase().includes(wanted));
}
