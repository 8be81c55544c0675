/** Pictures that look like another one. */

export { useImageSimilarityRow } from './attached/use-image-similarity-row.ts';
export { ImageSearchControls } from './search/image-search-controls.tsx';
export { useImageQueryUpload } from './search/use-image-query-upload.ts';
