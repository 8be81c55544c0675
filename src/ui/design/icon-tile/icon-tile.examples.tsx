/*
 * Gallery examples of the tile: with icons, with pictures that fill it, and in its two interactive
 * forms. The first two run through the same sizes with the same badge, so that they can be
 * compared.
 */
import { samplePhoto } from '../avatar/avatar.examples.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Check, Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { IconTile } from './icon-tile.tsx';

/**
 * `as const` keeps the literal names, which the `size` prop needs; plain strings wouldn't fit its
 * type.
 */
const sizes = ['small', 'medium', 'large', 'xlarge'] as const;

/**
 * Not seen on the small tiles, as the base component leaves it out there.
 */
const badge = (
  <IconTile.Badge isSmall>
    <UIIcon src={Check} size="small" />
  </IconTile.Badge>
);

export const examples: Examples = {
  Icons: () => (
    <Cluster gap="12">
      {sizes.map((size) => (
        <IconTile
          key={size}
          size={size}
          over="base"
          content={<UIIcon src={Info} size={size === 'small' ? 'small' : 'medium'} />}
          withBadge={badge}
        />
      ))}
    </Cluster>
  ),
  // The circle names no size, so it takes the one from the context, `xlarge` by default.
  Pictures: () => (
    <Cluster gap="12">
      {sizes.map((size) => (
        <IconTile
          key={size}
          size={size}
          hasThumbnail
          content={<img src={samplePhoto} alt="Ada Quist" />}
          withBadge={badge}
        />
      ))}
      <IconTile shapeVariant="circle" over="base" content="🌿" />
    </Cluster>
  ),
  // The icons have no label of their own and count as decoration, so the name has to come from the
  // tile's `aria-label`.
  Interactive: () => (
    <Cluster gap="12">
      <IconTile
        aria-label="Details"
        over="base"
        onClick={() => {}}
        content={<UIIcon src={Info} />}
      />
      <IconTile aria-label="Help" hasBorder href="#icon-tile" content={<UIIcon src={Info} />} />
    </Cluster>
  ),
};
