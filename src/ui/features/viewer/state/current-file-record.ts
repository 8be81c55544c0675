import { useMemo } from 'react';
import { useCurrentFile } from './current-file.ts';
import { PreviewType } from './preview-type.ts';
import { perPreview, useViewerValue } from './viewer-store.ts';

interface Dimensions {
  width: number;
  height: number;
}

export interface CurrentFileRecord {
  name: string;
  /** Bytes. */
  size: number | undefined;
  fileId: string | undefined;
  url: string | undefined;
  nsId: string | undefined;
  fqPath: string | undefined;
  /** The size of an image in pixels; 0 until it's known. */
  dimensions?: Dimensions;
}

/** What an image turned out to measure, where the cloud didn't say. */
export const imageSizeOf = perPreview<Dimensions | undefined>(undefined);

/** All that is known of the file on screen; undefined until it is. */
export function useCurrentFileRecord(): CurrentFileRecord | undefined {
  const { root, metadata, preview, previewKey } = useCurrentFile();
  const { file } = root;
  const measured = useViewerValue(imageSizeOf(previewKey));
  return useMemo(() => {
    if (!file || !metadata) return undefined;
    const record = {
      name: metadata.file_name,
      size: metadata.size,
      fileId: file.file_id,
      url: file.url,
      nsId: file.ns_id,
      fqPath: file.fq_path,
    };
    if (preview.previewType !== PreviewType.Image) return record;
    const { width, height } = preview.dimensions ?? {};
    const dimensions = {
      width: width || measured?.width || 0,
      height: height || measured?.height || 0,
    };
    return { ...record, dimensions };
  }, [file, metadata, preview, measured]);
}
