import { features } from './feature.ts';

const paths = features.flatMap(({ routes = [] }) =>
  routes.filter((route) => route.standsAlone).map(({ path }) => path),
);

/** Whether the page there has the window to itself. */
export const standsAlone = (pathname: string): boolean => paths.includes(pathname);
