import type { PreviewData, PreviewFileReference } from '#api/records/preview.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { keepUnlocked, type UnlockedAnswer } from './refresh-doc-with-password.ts';
import type { ViewerApi } from './viewer-api.ts';
import { createViewerQuery, type ViewerQuery } from './viewer-query.ts';

interface Argument {
  file: PreviewFileReference;
  api: ViewerApi;
}

type Answer = PreviewData & UnlockedAnswer;

/** What the cloud knows of a file, with the addresses of its contents. */
export const previewDataQuery: ViewerQuery<Argument, Answer> = createViewerQuery<Argument, Answer>({
  queryRouteFilter: ['apiv2', 'previews:get_preview_data_batch'],
  getQueryKey: ({ file }) => [file],
  async queryFn({ file, api }) {
    const { results } = await api.previewsGetPreviewDataBatch({ files: [file] });
    const [result] = results;
    if (!result) throw new Error('The cloud left out the file that it was asked about');
    return keepUnlocked(result, previewDataQuery.getQueryData({ file, api })?.password);
  },
  // The addresses end: who reads on gets new ones before that.
  options: {
    staleTime: buildSettings.previewRenewalIntervalMs,
    refetchInterval: buildSettings.previewRenewalIntervalMs,
    refetchOnWindowFocus: true,
  },
});
