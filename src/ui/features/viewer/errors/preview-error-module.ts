import { latePart } from '#ui/page/late-part.tsx';
import type { PreviewErrorProps } from './preview-error.tsx';

/** The page that tells why a file isn't shown. Loaded with the first failure. */
export const PreviewError = latePart<PreviewErrorProps>(
  async () => (await import('./preview-error.tsx')).PreviewError,
);
