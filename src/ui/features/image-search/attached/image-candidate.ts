import type { ChatSource } from '#chat-model/chat-source.ts';

/** A picture among what is attached to a question. */
export interface ImageSimilarityCandidate {
  uuid: string;
  fileName: string;
  previewUrl?: string | undefined;
  /** Whether the picture is known to the cloud or a file of this machine. */
  kind: 'cloud' | 'local';
  /** The size of a local file in bytes. */
  fileSize?: number | undefined;
}

export function toImageSimilarityCandidate(
  source: ChatSource,
): ImageSimilarityCandidate | undefined {
  switch (source.type) {
    case 'recommendation': {
      const { uuid, title, previewUrl, fileTypeInfo } = source.recommendation;
      if (fileTypeInfo?.id !== 'image') return undefined;
      return { uuid, fileName: title, previewUrl, kind: 'cloud' };
    }
    case 'tessel_search_result': {
      const { uuid = '', title = '', previewUrl, fileTypeInfo } = source.searchResult;
      if (fileTypeInfo?.id !== 'image') return undefined;
      return { uuid, fileName: title, previewUrl: previewUrl ?? undefined, kind: 'cloud' };
    }
    case 'vesk_search_result': {
      const { uuid = '', title = '', preview_url, file_type_info } = source.searchResult;
      if (file_type_info?.id !== 'image') return undefined;
      return { uuid, fileName: title, previewUrl: preview_url ?? undefined, kind: 'cloud' };
    }
    case 'local_file_content': {
      const { uuid, fileName, fileSize, mimeType } = source;
      if (!mimeType?.startsWith('image/')) return undefined;
      return { uuid, fileName, fileSize, kind: 'local' };
    }
    default:
      return undefined;
  }
}
