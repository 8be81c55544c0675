import { AgentsGrid } from './agents-grid.tsx';

/** The agents on the start page. */
export function AgentsTabPanel({ isActive }: { isActive: boolean }) {
  return isActive && <AgentsGrid />;
}
