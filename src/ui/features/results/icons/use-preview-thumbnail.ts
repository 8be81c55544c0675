import { useQuery } from '@tanstack/react-query';
import { firstValueFrom, fromEvent, takeUntil } from 'rxjs';
import { get } from '#mesh/services.ts';

export interface PreviewThumbnail {
  /** A "data:" address. */
  base64Image: string | undefined;
  base64Loading: boolean;
  hasError: boolean;
}

/**
 * A small picture of what stands at a preview address of the cloud, which only signed-in users may load.
 * It ends when its last reader goes, since lists are scrolled past faster than pictures come.
 *
 * @param size pixels of the square that it fits into.
 */
export function usePreviewThumbnail(
  url: string | null | undefined,
  size: number,
): PreviewThumbnail {
  const { data, isFetching, isError } = useQuery({
    queryKey: ['previewThumbnail', url, size],
    queryFn: async ({ signal }) => {
      const image$ = get('hvk-api').fetchMultimediaPreview(url ?? '', false, size);
      const image = await firstValueFrom(image$.pipe(takeUntil(fromEvent(signal, 'abort'))));
      return image ?? null;
    },
    enabled: Boolean(url),
    // Most that fail have no picture at all.
    retry: false,
  });
  return { base64Image: data ?? undefined, base64Loading: isFetching, hasError: isError };
}
