import { useId } from 'react';

/**
 * An id for one gradient or clip of a picture. Two pictures on a page must not share them: when the
 * first one leaves or is hidden, the other loses its colours.
 */
export function useUniqueInlineId(): string {
  return useId();
}
