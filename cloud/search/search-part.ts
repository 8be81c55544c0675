/*
 * Joins the search routes into one part of the cloud and fills the workspace that they read.
 */
import type { CloudPart } from '../cloud-part.ts';
import { Workspace } from '../workspace/workspace.ts';
import { curationRoutes } from './curations.ts';
import { imageRoutes } from './image-likeness.ts';
import { mediaRoutes } from './media-routes.ts';
import { peopleRoutes } from './people-routes.ts';
import { recommendationRoutes } from './recommendation-routes.ts';
import { searchRoutes } from './search-routes.ts';

/** Everything about what the team works on, and with whom. */
export const search: CloudPart = {
  prepare(store, { workspaceItems }) {
    // The routes make their own Workspace from the same store, so what is prepared here reaches
    // them through the store, not through this object.
    new Workspace(store).prepare(new Date(), workspaceItems);
  },
  routes: {
    ...searchRoutes,
    ...recommendationRoutes,
    ...peopleRoutes,
    ...mediaRoutes,
    ...imageRoutes,
    ...curationRoutes,
  },
};
