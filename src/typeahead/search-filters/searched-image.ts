import type { SearchFilter } from '#api/search-filter.ts';
import { isRecord } from '#mesh/is-record.ts';

/** What the results page is told of the picture that is searched for, beside its address. */
export interface SearchedImage {
  imageFileName?: string | undefined;
  /** Address of a picture on the web, or a small copy of it. */
  imagePreviewUrl?: string | undefined;
  /** Id of a picture that the cloud knows. */
  imageUuid?: string | undefined;
  /** What the cloud has seen in another one. */
  queryImageEmbedding?: unknown;
}

/** The picture that the state of a navigation names, if any. */
export function getSearchedImage(state: unknown): SearchedImage | undefined {
  if (!isRecord(state)) return undefined;
  const { imageFileName, imagePreviewUrl, imageUuid, queryImageEmbedding } = state;
  const image: SearchedImage = {
    imageFileName: textOf(imageFileName),
    imagePreviewUrl: textOf(imagePreviewUrl),
    imageUuid: textOf(imageUuid),
    queryImageEmbedding: queryImageEmbedding ?? undefined,
  };
  return Object.values(image).some((value) => value !== undefined) ? image : undefined;
}

/** The picture goes along with another query, until something else than pictures is asked for. */
export function getImageSearchCarryOver(
  state: unknown,
  filters: readonly SearchFilter[],
): SearchedImage | undefined {
  const isForOthers = filters.some(
    (filter) => filter.type === 'contentType' && filter.parameters.key !== 'image',
  );
  return isForOthers ? undefined : getSearchedImage(state);
}

export function withoutSearchedImage(state: unknown): Record<string, unknown> {
  if (!isRecord(state)) return {};
  const {
    imageFileName: _,
    imagePreviewUrl: __,
    imageUuid: ___,
    queryImageEmbedding: ____,
    ...others
  } = state;
  return others;
}

function textOf(value: unknown): string | undefined {
  return typeof value === 'string' && value ? value : undefined;
}
