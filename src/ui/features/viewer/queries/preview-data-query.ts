import type { PreviewData, PreviewFileReference } from '#api/records/preview.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { ViewerApi } from './viewer-api.ts';
import { createViewerQuery } from './viewer-query.ts';

/** What the cloud knows of a file, with the addresses of its contents. */
export const previewDataQuery = createViewerQuery<
  { file: PreviewFileReference; api: ViewerApi },
  PreviewData
>({
  queryRouteFilter: ['apiv2', 'previews:get_preview_data_batch'],
  getQueryKey: ({ file }) => [file],
  async queryFn({ file, api }) {
    const { results } = await api.previewsGetPreviewDataBatch({ files: [file] });
    const [result] = results;
    if (!result) throw new Error('The cloud left out the file that it was asked about');
    return result;
  },
  // The addresses end: who reads on gets new ones before that.
  options: {
    staleTime: buildSettings.previewRenewalIntervalMs,
    refetchInterval: buildSettings.previewRenewalIntervalMs,
    refetchOnWindowFocus: true,
  },
});
