/*
 * Renders the open panels over the page, in their declared order and not in the order of opening,
 * and imports the code of each when it is first drawn. Built-in panels bring their own frame and
 * get a callback to close; feature panels give only content and are framed here, so their frame
 * already stands while the content loads.
 */
import { useAtomValue } from 'jotai';
import { type ComponentType, lazy, Suspense } from 'react';
import { DebugPanel } from './debug-panel.tsx';
import {
  featurePanels,
  openFeaturePanelsAtom,
  openPanelsAtom,
  type Panel,
  panels,
  toggleFeaturePanel,
  togglePanel,
} from './open-panels.ts';

interface PanelProps {
  onClose: () => void;
}

/**
 * React's lazy needs a default export, so each named one is wrapped.
 */
const contents: Record<Panel, ComponentType<PanelProps>> = {
  events: lazy(async () => ({ default: (await import('./event-log-panel.tsx')).EventLogPanel })),
  traces: lazy(async () => ({ default: (await import('./trace-annotator.tsx')).TraceAnnotator })),
  chats: lazy(async () => ({
    default: (await import('./chat-diagnostics-viewer.tsx')).ChatDiagnosticsViewer,
  })),
};

/**
 * Made once for the module, as a lazy component created during a render would be a new type each
 * time and lose its state.
 */
const featureContents = featurePanels.map(({ load, ...panel }) => ({
  ...panel,
  Content: lazy(async () => ({ default: (await load()).Panel })),
}));

/** What developers have opened over the page. */
export function DebugPanels() {
  const open = useAtomValue(openPanelsAtom);
  const openOfFeatures = useAtomValue(openFeaturePanelsAtom);
  return (
    <>
      {panels
        .filter((panel) => open.has(panel))
        .map((panel) => {
          const Content = contents[panel];
          return (
            <Suspense key={panel} fallback={null}>
              <Content onClose={() => togglePanel(panel)} />
            </Suspense>
          );
        })}
      {featureContents
        .filter(({ id }) => openOfFeatures.has(id))
        .map(({ id, title, Content }) => (
          <DebugPanel key={id} title={title} height={320} onClose={() => toggleFeaturePanel(id)}>
            <Suspense fallback={null}>
              <Content />
            </Suspense>
          </DebugPanel>
        ))}
    </>
  );
}
