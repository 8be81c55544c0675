import type { ActionSurface } from './action-surface.ts';

let override: ActionSurface | undefined;
const listeners = new Set<() => void>();

/** For features that show what the route doesn't tell. It holds for the whole page. */
export const actionSurfaceOverride = {
  setOverride: change,
  getOverride: (): ActionSurface | undefined => override,
  clearOverride: (): void => change(undefined),
  /** Returns the function that ends it. */
  subscribe(listener: () => void): () => void {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};

function change(surface: ActionSurface | undefined): void {
  if (surface === override) return;
  override = surface;
  for (const listener of listeners) listener();
}
