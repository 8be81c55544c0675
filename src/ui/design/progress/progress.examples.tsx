/*
 * Shows the three progress marks in their main looks, each with a fixed value or none, so that
 * nothing here ever completes.
 */
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { Column } from '../layout/column.tsx';
import { Interstitial } from './interstitial.tsx';
import { ProgressBar } from './progress-bar.tsx';
import { Spinner } from './spinner.tsx';

export const examples: Examples = {
  // The first four differ in size only; the last two keep the default size and change the colour
  // or leave out the track.
  Spinner: () => (
    <Cluster gap="16">
      {(['xsmall', 'small', 'medium', 'large'] as const).map((size) => (
        <Spinner key={size} size={size} aria-valuetext="Loading" />
      ))}
      <Spinner monochromatic aria-valuetext="Loading" />
      <Spinner withTrack={false} aria-valuetext="Loading" />
    </Cluster>
  ),
  // One bar for each of the three ways in which `ProgressBar` renders.
  ProgressBar: () => (
    <Column gap="12">
      <ProgressBar value={40} aria-valuetext="40 percent" />
      <ProgressBar isIndeterminate aria-valuetext="Loading" />
      <ProgressBar isStatic value={70} aria-valuetext="70 percent" />
    </Column>
  ),
  // At 60 percent the outline stops partway; without a value there is no outline.
  Interstitial: () => (
    <Cluster gap="16">
      <Interstitial value={60} aria-valuetext="60 percent" />
      <Interstitial isIndeterminate aria-valuetext="Loading" />
    </Cluster>
  ),
};
