import { isRecord } from '#mesh/is-record.ts';
import { fillTemplate } from '#runtime/text/fill-template.ts';
import { type FetchOutcome, fetchWithPreviewHeaders, PreviewFetchError } from './fetch-outcome.ts';

const readJson = async (response: Response): Promise<Record<string, unknown> | undefined> => {
  const body: unknown = await response.json();
  return isRecord(body) ? body : undefined;
};

/** Gets the contents of files from the addresses that the cloud gives. No operation fails. */
export const contentFetcher = {
  fetchBytes: (address: string) =>
    fetchWithPreviewHeaders((response) => response.arrayBuffer(), address),

  fetchArchiveTopLevelData: (address: string) => fetchWithPreviewHeaders(readJson, address),

  fetchThreeDimensionalContent: (address: string) => contentFetcher.fetchBytes(address),

  fetchJson: (address: string) => fetchWithPreviewHeaders(readJson, address),

  fetchTranscriptData: (address: string) => contentFetcher.fetchJson(address),

  fetchText: (address: string) => fetchWithPreviewHeaders((response) => response.text(), address),

  fetchMasterPlaylist: (address: string) => contentFetcher.fetchText(address),

  /** Text boxes and links of some pages. `end` is the page after the last. */
  fetchDocMetadata: (textUrlTmpl: string, withMetadata: boolean, start: number, end: number) =>
    fetchWithPreviewHeaders(
      readJson,
      fillTemplate(textUrlTmpl, { start, end, metadata: withMetadata ? 1 : 0 }),
    ),

  /** Loads an image into the browser's cache, where elements with the same address find it. */
  async fetchImage(
    address: string,
    { srcSet, sizes }: { srcSet?: string | undefined; sizes?: string | undefined } = {},
  ): Promise<FetchOutcome<HTMLImageElement>> {
    const image = new Image();
    if (sizes) image.sizes = sizes;
    if (srcSet) image.srcset = srcSet;
    image.src = address;
    try {
      await image.decode();
      return { data: image };
    } catch {
      return { error: new PreviewFetchError(400) };
    }
  },

  /** The picture of a page, as an address that shows it at once. */
  async fetchDocImage(picture: DocPageImageLayer): Promise<FetchOutcome<string>> {
    const address = pagePictureUrl(picture);
    const { error } = await contentFetcher.fetchImage(address);
    return error ? { error } : { data: address };
  },

  /** Opens a locked document: gives the addresses that show it. */
  async refreshDocBlob(refreshUrl: string, password: string): Promise<FetchOutcome<UnlockedDoc>> {
    return fetchWithPreviewHeaders(
      async (response) => {
        const { text, image, refresh } = (await readJson(response)) ?? {};
        if (typeof text !== 'string' || typeof image !== 'string') return undefined;
        return { text, image, refresh: typeof refresh === 'string' ? refresh : refreshUrl };
      },
      refreshUrl,
      // Addresses stand in logs: a password must not be in one.
      { method: 'POST', body: JSON.stringify({ password }) },
    );
  },
};

export interface UnlockedDoc {
  text: string;
  image: string;
  refresh: string;
}

export interface DocPageImageLayer {
  page: number;
  imageUrlTmpl: string;
  /** The size of the picture, in percent of the page's own size. */
  scalePercent?: number | undefined;
  /** In pixels. */
  width?: number | undefined;
}

export function pagePictureUrl({
  page,
  imageUrlTmpl,
  scalePercent,
  width,
}: DocPageImageLayer): string {
  return fillTemplate(imageUrlTmpl, { page, scale: scalePercent ?? '', width: width ?? '' });
}
