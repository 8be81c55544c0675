import type { RouteResult } from '#api/route-table.ts';
import { isRecord } from '#mesh/is-record.ts';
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
  return fileContentMetadataQuery.useQuery({
    file_path_or_id: file.fileId ?? '',
    url: file.url,
    api,
  });
}

function tagOf(error: unknown): unknown {
  const reason = isRecord(error) ? error.error : undefined;
  return isRecord(reason) ? reason['.tag'] : undefined;
}
