/*
 * Gives the gallery one shimmering sentence that shows the running light.
 */
import type { Examples } from '../gallery/examples.ts';
import { ShimmerText } from './shimmer-text.tsx';

export const examples: Examples = {
  ShimmerText: () => <ShimmerText>Thinking about the launch plan…</ShimmerText>,
};
