/*
 * Picks the components that features bring for this window, once when the module loads, and mounts
 * each behind its own boundary. Their code is fetched when they first render.
 */
import { type ComponentType, lazy, Suspense } from 'react';
import { CrashBoundary } from './crash-boundary.tsx';
import { features } from './feature.ts';
import { isLauncherWindow } from './start/window-kind.ts';

const ownWindow = isLauncherWindow ? 'launcher' : 'main';

/**
 * Built outside the component, since a `lazy` made anew in each render would mount afresh. The
 * index keeps equal ids of two features apart.
 */
const surroundings: readonly [key: string, ComponentType][] = features.flatMap(
  ({ surroundings = [] }, index) =>
    surroundings
      .filter(({ window = 'main' }) => window === ownWindow)
      .map(({ id, load }): [string, ComponentType] => [
        `${index}-${id}`,
        lazy(async () => ({ default: (await load()).Surrounding })),
      ]),
);

/** What features bring for every page of this window. One that fails takes nothing else along. */
export function Surroundings() {
  return surroundings.map(([key, Surrounding]) => (
    <CrashBoundary key={key} fallback={null}>
      <Suspense fallback={null}>
        <Surrounding />
      </Suspense>
    </CrashBoundary>
  ));
}
