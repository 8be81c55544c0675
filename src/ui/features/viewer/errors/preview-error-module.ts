import { lazy } from 'react';

/** The page that tells why a file isn't shown. Loaded with the first failure. */
export const PreviewError = lazy(async () => ({
  default: (await import('./preview-error.tsx')).PreviewError,
}));
