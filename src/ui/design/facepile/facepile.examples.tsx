/*
 * Shows the row in three sizes, each with the same four items: a photo, initials, a guest and a
 * number that stands for further people.
 */
import { samplePhoto } from '../avatar/avatar.examples.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { Facepile } from './facepile.tsx';

export const examples: Examples = {
  Facepile: () => (
    <Cluster gap="16">
      {(['small', 'medium', 'large'] as const).map((size) => (
        <Facepile key={size} size={size}>
          <Facepile.Item aria-label="Ada Quist" src={samplePhoto} />
          <Facepile.Item aria-label="Ben Osei">BO</Facepile.Item>
          <Facepile.Item aria-label="Guest" isGuest />
          <Facepile.Item aria-label="3 more">{3}</Facepile.Item>
        </Facepile>
      ))}
    </Cluster>
  ),
};
