/*
 * Shows avatars in groups: sizes with initials and with a photo, people beside a guest and a
 * count, states, and the named colour families. The photo is an inline SVG, which the avatar tests
 * use too.
 */
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { Avatar } from './avatar.tsx';
import { colorFamilyTokens } from './color-families.ts';

const sizes = ['xsmall', 'small', 'medium', 'large'] as const;
const people = ['Ada Quist', 'Ben Osei', 'Cleo Marsh', 'Dov Amar', 'Eva Lind', 'Finn Roy'];

/** A drawn portrait, so that the examples load nothing. */
export const samplePhoto = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" fill="#cfdcc8"/><circle cx="20" cy="16" r="7" fill="#8a5a44"/><path d="M13 14c0-9 14-9 14 0l-2 1c-3-3-7-3-10 0Z" fill="#332a26"/><path d="M6 40c0-18 28-18 28 0Z" fill="#3d5a73"/></svg>',
)}`;

export const examples: Examples = {
  // The xsmall avatar shows just A, as Avatar cuts a string to its first letter there. Both lists
  // use the same keys without a clash, since keys have to differ only within one array.
  Sizes: () => (
    <Cluster gap="8">
      {sizes.map((size) => (
        <Avatar key={size} size={size} alt="Ada Quist">
          AQ
        </Avatar>
      ))}
      {sizes.map((size) => (
        <Avatar key={size} size={size} alt="Ada Quist" src={samplePhoto} />
      ))}
    </Cluster>
  ),
  // Keeping only the capitals makes AQ of 'Ada Quist'. The 12 is a number and not a string, which
  // is what gives it the look of a count.
  People: () => (
    <Cluster gap="8">
      {people.map((name) => (
        <Avatar key={name} alt={name}>
          {name.replaceAll(/[^A-Z]/g, '')}
        </Avatar>
      ))}
      <Avatar alt="Guest" isGuest />
      <Avatar alt="12 more">{12}</Avatar>
    </Cluster>
  ),
  // The first avatar reacts to the pointer, while _pseudoClass holds the next two in their state.
  States: () => (
    <Cluster gap="8">
      <Avatar isInteractive alt="Ada Quist">
        AQ
      </Avatar>
      <Avatar isInteractive alt="Ada Quist, hovered" _pseudoClass="hover" src={samplePhoto} />
      <Avatar isInteractive alt="Ada Quist, focused" _pseudoClass="focus" src={samplePhoto} />
      <Avatar isInactive alt="Ada Quist, away" src={samplePhoto} />
    </Cluster>
  ),
  'Colour families': () => (
    <Cluster gap="8">
      {Object.entries(colorFamilyTokens).map(([name, { base }]) => (
        <Avatar key={name} alt={name} backgroundColor={base}>
          {name.slice(0, 2)}
        </Avatar>
      ))}
    </Cluster>
  ),
};
