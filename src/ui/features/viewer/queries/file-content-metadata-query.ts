import type { RouteResult } from '#api/route-table.ts';
import { isRecord } from '#mesh/is-record.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { isClientError } from '#ui/page/queries/query-client-options.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { ViewerApi } from './viewer-api.ts';
import { createViewerQuery } from './viewer-query.ts';

interface Argument {
  file_path_or_id: string;
  url: string | undefined;
  api: ViewerApi;
}

/** Undefined for kinds of files that have none. */
export interface FileContentMetadata {
  apiData: RouteResult<'filesGetFileContentMetadata'> | undefined;
  pkgData: null;
}

const nothing: FileContentMetadata = { apiData: undefined, pkgData: null };

/** What the cloud has found in a file, such as the film of a motion photo or the codec of a recording. */
export const fileContentMetadataQuery = createViewerQuery<Argument, FileContentMetadata>({
  queryRouteFilter: ['apiv2', 'files:get_file_content_metadata'],
  getQueryKey: ({ file_path_or_id, url }) => [{ file_path_or_id, url: url ?? null }],
  async queryFn({ file_path_or_id, url, api }) {
    if (!file_path_or_id && !url) return nothing;
    try {
      const argument = { file_path_or_id, ...(url !== undefined && { url }) };
      return { apiData: await api.filesGetFileContentMetadata(argument), pkgData: null };
    } catch (error) {
      if (tagOf(error) === 'file_type_not_supported') return nothing;
      throw error;
    }
  },
});

export function useFileContentMetadataQuery(file: {
  fileId?: string | undefined;
  url?: string | undefined;
}) {
  const { apiV2ClientShim: api } = useFileViewerContext('useFileContentMetadataQuery');
  const query = fileContentMetadataQuery.useQuery({
    file_path_or_id: file.fileId ?? '',
    url: file.url,
    api,
  });
  const { error, refetch } = query;
  // The cloud was away or had too much to do: what depends on the answer still comes.
  useWhenCloudIsBack(error && !isClientError(error) ? refetch : undefined);
  return query;
}

function tagOf(error: unknown): unknown {
  const reason = isRecord(error) ? error.error : undefined;
  return isRecord(reason) ? reason['.tag'] : undefined;
}
