/*
 * Holds which developer panels are open and switches them. Two built-in panels follow streams of a
 * devtools service: toggling them only sends a request, and their atoms change when the stream
 * reports it. The third, like the panels of features, is switched directly in jotai's default
 * store.
 */
import { atom, getDefaultStore } from 'jotai';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { followed } from '#ui/page/followed.ts';
import { features } from '#ui/shell/feature.ts';

const log = tagged('debug-panels');

/**
 * The order here is also the order in which open panels are drawn.
 */
export const panels = ['events', 'traces', 'chats'] as const;
export type Panel = (typeof panels)[number];

export const panelNames: Record<Panel, string> = {
  events: 'Event Log',
  traces: 'Trace Annotator',
  chats: 'Chat Diagnostics',
};

// The application's menu switches these two as well.
const eventsAtom = followed(() => get('pelloc-devtools').listenAnalyticsLogsToggle());
const tracesAtom = followed(() => get('pelloc-devtools').listenTraceAnnotatorToggle());
const chatsAtom = atom(false);

/** Which panels lie over the pages of this window. */
export const openPanelsAtom = atom((get): ReadonlySet<Panel> => {
  const isOpen = { events: get(eventsAtom), traces: get(tracesAtom), chats: get(chatsAtom) };
  return new Set(panels.filter((panel) => isOpen[panel]));
});

export function togglePanel(panel: Panel): void {
  const failed = (error: unknown) => log.errorRemoteNoPii('A panel was not switched', error);
  const service = getp('pelloc-devtools');
  switch (panel) {
    case 'events':
      service.toggleAnalyticsLogs().catch(failed);
      break;
    case 'traces':
      service.toggleTraceAnnotator().catch(failed);
      break;
    case 'chats':
      // This runs outside React, so it writes to the default store; a reader under a separate
      // jotai Provider would not see the change.
      getDefaultStore().set(chatsAtom, (isOpen) => !isOpen);
  }
}

/** What other features bring. */
export const featurePanels = features.flatMap(({ developerPanels = [] }) => developerPanels);
export const openFeaturePanelsAtom = atom<ReadonlySet<string>>(new Set<string>());

export function toggleFeaturePanel(id: string): void {
  getDefaultStore().set(openFeaturePanelsAtom, (open) => {
    // A new set is needed, because jotai notifies readers only when the reference changes.
    // Deleting tells whether the id was open, and only if it was not is it added.
    const next = new Set(open);
    if (!next.delete(id)) next.add(id);
    return next;
  });
}
