/** Pictures that look like another one. */

export { useAttachedImage } from './attached/use-attached-image.ts';
export { ImageSearchControls } from './search/image-search-controls.tsx';
export { useImageSearch } from './search/use-image-search.ts';
