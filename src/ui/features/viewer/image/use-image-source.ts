import { useCallback, useRef, useState } from 'react';
import type { ImageContent, PreviewRecord } from '#api/records/preview.ts';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { typeOfStatus } from '../errors/use-fetch-failure.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { findStatus, isThere } from '../queries/address-status.ts';
import { renewPreview } from '../queries/cached-preview.ts';

type Props = Pick<RendererProps, 'previewKey' | 'previewMetadata' | 'setLocalError'>;

/**
 * Where the picture is. Addresses end after an hour, and whoever makes it larger then needs new ones: the first
 * failure gets them, the next one is the picture's own.
 */
export function useImageSource({ previewKey, previewMetadata, setLocalError }: Props): {
  content: ImageContent | undefined;
  onError: () => void;
} {
  const [content, setContent] = useState(() => imageContentOf(previewMetadata));
  const [openedAt] = useState(() => Date.now());
  const isRenewed = useRef(false);
  const address = content?.default_src;
  const fail = useCallback(async () => {
    const type = await findReason(address);
    setLocalError(new FilePreviewError(type, PreviewErrorCategory.Render));
  }, [address, setLocalError]);
  const onError = useCallback(async () => {
    if (isRenewed.current || Date.now() - openedAt < addressLifetime) {
      await fail();
      return;
    }
    isRenewed.current = true;
    const renewed = await renewPreview(previewKey).catch(() => undefined);
    const next = imageContentOf(renewed);
    if (next) setContent(next);
    else await fail();
  }, [openedAt, previewKey, fail]);
  return { content, onError };
}

/** Images only tell that they have failed. What arrives and can't be drawn is damaged. */
async function findReason(address: string | undefined): Promise<PreviewErrorType> {
  const status = address && (await findStatus(address));
  if (!status) return PreviewErrorType.Unknown;
  return isThere(status)
    ? PreviewErrorType.FileDamaged
    : (typeOfStatus(status) ?? PreviewErrorType.Unknown);
}

/** Milliseconds for which an address is good at least. */
const addressLifetime = 50 * 60_000;

function imageContentOf(preview: PreviewRecord | undefined): ImageContent | undefined {
  return preview?.content?.['.tag'] === 'image' ? preview.content : undefined;
}
