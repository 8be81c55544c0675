/** Pictures that look like another one. */

export { ImageSearchControls } from './search/image-search-controls.tsx';
export { useImageSearch } from './search/use-image-search.ts';
