export { faviconOriginOverride, getLinkFaviconUrl } from '#stack-model/link-icon.ts';
