import { type ComponentType, useEffect, useState } from 'react';
import { FirstPageToCome } from './login/first-page-to-come.tsx';

let AppRoot: ComponentType | undefined;

/** Begins to load the application's code. Early, because most users are signed in. */
export async function loadApplication(): Promise<ComponentType> {
  AppRoot ??= (await import('./app-root.tsx')).AppRoot;
  return AppRoot;
}

/**
 * The application, as soon as its code is there. Without `lazy`: React would hold it back for about
 * 300 ms after its placeholder.
 */
export function Application() {
  const [Root, setRoot] = useState(() => AppRoot);
  useEffect(() => {
    if (Root) return;
    const fail = (error: unknown) =>
      setRoot(() => {
        throw error;
      });
    loadApplication().then((loaded) => setRoot(() => loaded), fail);
  }, [Root]);
  return Root ? <Root /> : <FirstPageToCome />;
}
