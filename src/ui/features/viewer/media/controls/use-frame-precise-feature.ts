/*
 * Asks the server which media features the team has and reduces the answer to one yes or no.
 */
import type { ViewerApi } from '../../queries/viewer-api.ts';
import { createViewerQuery } from '../../queries/viewer-query.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';

const featuresQuery = createViewerQuery({
  queryRouteFilter: ['apiv2', 'media_addon:get_features'],
  getQueryKey: () => [],
  queryFn: ({ api }: { api: ViewerApi }) => api.mediaAddonGetFeatures(),
});

/** Whether this team can go through a film picture by picture. */
export function useFramePreciseFeature(): boolean {
  const { apiV2ClientShim: api } = useFileViewerContext('useFramePreciseFeature');
  // False while the answer is loading or after it has failed, so what depends on it appears late
  // rather than vanishing.
  return featuresQuery.useQuery({ api }).data?.frame_precise_comments === true;
}
