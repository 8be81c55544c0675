/*
 * Mounts LazyMotionPhoto, and with it the downloads, only once the metadata of the file describes
 * an image with a motion photo.
 */
import type { PreviewedFile } from '#api/records/preview.ts';
import { useFileContentMetadataQuery } from '../../queries/file-content-metadata-query.ts';
import { LazyMotionPhoto, type LazyMotionPhotoProps } from './lazy-motion-photo.tsx';

export interface MaybeMotionPhotoProps extends LazyMotionPhotoProps {
  fileInfo: PreviewedFile;
}

/** The film that belongs to a picture, if the cloud has found one in it. */
export function MaybeMotionPhoto({ fileInfo, ...others }: MaybeMotionPhotoProps) {
  const { data } = useFileContentMetadataQuery({ fileId: fileInfo.file_id, url: fileInfo.url });
  const metadata = data?.apiData?.metadata;
  // False while the query has no data, so nothing is drawn until then. An offset or size of 0
  // counts as missing.
  const isMotionPhoto =
    metadata?.['.tag'] === 'image' &&
    Boolean(metadata.motion_photo && metadata.hvk_video_offset && metadata.hvk_video_size);
  return isMotionPhoto ? <LazyMotionPhoto {...others} /> : null;
}
