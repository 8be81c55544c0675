import { useCallback, useRef, useState } from 'react';
import type { ImageContent, PreviewRecord } from '#api/records/preview.ts';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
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
  const fail = useCallback(() => {
    const { Unknown: type } = PreviewErrorType;
    setLocalError(new FilePreviewError(type, PreviewErrorCategory.Render));
  }, [setLocalError]);
  const onError = useCallback(async () => {
    if (isRenewed.current || Date.now() - openedAt < addressLifetime) {
      fail();
      return;
    }
    isRenewed.current = true;
    const renewed = await renewPreview(previewKey).catch(() => undefined);
    const next = imageContentOf(renewed);
    if (next) setContent(next);
    else fail();
  }, [openedAt, previewKey, fail]);
  return { content, onError };
}

/** Milliseconds for which an address is good at least. */
const addressLifetime = 50 * 60_000;

function imageContentOf(preview: PreviewRecord | undefined): ImageContent | undefined {
  return preview?.content?.['.tag'] === 'image' ? preview.content : undefined;
}
