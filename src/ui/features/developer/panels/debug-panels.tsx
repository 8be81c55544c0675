import { useAtomValue } from 'jotai';
import { type ComponentType, lazy, Suspense } from 'react';
import { openPanelsAtom, type Panel, panels, togglePanel } from './open-panels.ts';

interface PanelProps {
  onClose: () => void;
}

const contents: Record<Panel, ComponentType<PanelProps>> = {
  events: lazy(async () => ({ default: (await import('./event-log-panel.tsx')).EventLogPanel })),
  traces: lazy(async () => ({ default: (await import('./trace-annotator.tsx')).TraceAnnotator })),
  chats: lazy(async () => ({
    default: (await import('./chat-diagnostics-viewer.tsx')).ChatDiagnosticsViewer,
  })),
};

/** What developers have opened over the page. */
export function Surrounding() {
  const open = useAtomValue(openPanelsAtom);
  return panels
    .filter((panel) => open.has(panel))
    .map((panel) => {
      const Content = contents[panel];
      return (
        <Suspense key={panel} fallback={null}>
          <Content onClose={() => togglePanel(panel)} />
        </Suspense>
      );
    });
}
