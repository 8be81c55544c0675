import type { PreviewRecord } from '#api/records/preview.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { renewPreview } from './cached-preview.ts';
import { PreviewFetchError } from './fetch-outcome.ts';
import { createViewerQuery, type ViewerQueryDefinition } from './viewer-query.ts';

export interface PreviewContentArgument {
  previewKey: PreviewKey;
  /** What the cloud says of the file: it has the addresses of the contents. */
  previewMetadata: PreviewRecord & { size?: number | undefined };
}

export interface PreviewContentQueryDefinition<Data, Options>
  extends Pick<ViewerQueryDefinition<never, Data>, 'options'> {
  /** Unique among the viewer's queries. */
  name: string;
  /** What else tells one query from another, such as a range of pages. */
  identify?: (options: PreviewContentArgument & Options) => unknown;
  read: (argument: PreviewContentArgument & Options) => Promise<Data>;
}

/**
 * A query for the contents of a file, which are at addresses that the cloud gave for an hour. Who comes too
 * late gets new ones.
 */
export function createPreviewContentQuery<Data, Options = unknown>({
  name,
  identify,
  read,
  options,
}: PreviewContentQueryDefinition<Data, Options>) {
  return createViewerQuery<PreviewContentArgument & Options, Data>({
    queryRouteFilter: ['custom', name],
    getQueryKey: (argument) => [argument.previewKey.serialized, identify?.(argument) ?? null],
    async queryFn(argument) {
      try {
        return await read(argument);
      } catch (error) {
        const mayHaveEnded =
          error instanceof PreviewFetchError && endStatuses.has(error.statusCode);
        const preview = mayHaveEnded && (await renewPreview(argument.previewKey));
        if (!preview) throw error;
        return read({ ...argument, previewMetadata: preview });
      }
    },
    ...(options && { options }),
  });
}

const endStatuses: ReadonlySet<number> = new Set([401, 403, 404, 410]);
