/*
 * Draws the panels only while at least one of either kind is open, and leaves their code to a
 * dynamic import until then.
 */
import { useAtomValue } from 'jotai';
import { latePart } from '#ui/page/late-part.tsx';
import { openFeaturePanelsAtom, openPanelsAtom } from './open-panels.ts';

const DebugPanels = latePart(async () => (await import('./debug-panels.tsx')).DebugPanels);

/** Most users never open a panel for developers. */
export function Surrounding() {
  const openCount = useAtomValue(openPanelsAtom).size + useAtomValue(openFeaturePanelsAtom).size;
  return openCount > 0 && <DebugPanels />;
}
