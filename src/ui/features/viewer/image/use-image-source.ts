import { useCallback, useRef, useState } from 'react';
import type { ImageContent, PreviewRecord } from '#api/records/preview.ts';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { typeOfStatus } from '../errors/use-fetch-failure.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { comesWhole, findStatus, isThere } from '../queries/address-status.ts';
import { renewPreview } from '../queries/cached-preview.ts';

type Props = Pick<RendererProps, 'previewKey' | 'previewMetadata' | 'setLocalError'>;

/**
 * Where the picture is. Addresses end after an hour, and connections break in the middle: the first failure gets new
 * addresses, the next one is the picture's own.
 */
export function useImageSource({ previewKey, previewMetadata, setLocalError }: Props): {
  content: ImageContent | undefined;
  onError: () => void;
} {
  const [content, setContent] = useState(() => imageContentOf(previewMetadata));
  const renewal = useRef<'none' | 'running' | 'done'>('none');
  const address = content?.default_src;
  const fail = useCallback(async () => {
    const type = await findReason(address);
    setLocalError(new FilePreviewError(type, PreviewErrorCategory.Render));
  }, [address, setLocalError]);
  const onError = useCallback(async () => {
    // The small picture and the whole one may fail at once.
    if (renewal.current === 'running') return;
    if (renewal.current === 'done') {
      await fail();
      return;
    }
    renewal.current = 'running';
    const renewed = await renewPreview(previewKey).catch(() => undefined);
    renewal.current = 'done';
    const next = imageContentOf(renewed);
    // From the same address, the browser wouldn't load it again.
    if (next && next.default_src !== address) setContent(next);
    else await fail();
  }, [address, previewKey, fail]);
  return { content, onError };
}

/** Images only tell that they have failed. What arrives and can't be drawn is damaged. */
async function findReason(address: string | undefined): Promise<PreviewErrorType> {
  const status = address && (await findStatus(address));
  if (!status) return PreviewErrorType.Unknown;
  if (!isThere(status)) return typeOfStatus(status) ?? PreviewErrorType.Unknown;
  return (await comesWhole(address)) ? PreviewErrorType.FileDamaged : PreviewErrorType.Unknown;
}

function imageContentOf(preview: PreviewRecord | undefined): ImageContent | undefined {
  return preview?.content?.['.tag'] === 'image' ? preview.content : undefined;
}
