export { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
