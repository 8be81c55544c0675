/*
 * Shows the icon in the gallery at each size, with three kinds of content: a logo alone, a file
 * type with an app, and a person with an app.
 */
import { FigmaLogo, GoogleDriveLogo } from '#ui/icons/connector-logos/mark-logos.ts';
import { FilePdfLarge } from '#ui/icons/file-types/file-type-icons.ts';
import { Avatar } from '../avatar/avatar.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { SourceIcon } from './source-icon.tsx';

const sizes = [16, 24, 32] as const;
/**
 * The avatar names its sizes, the icon counts pixels. A size added to `sizes` needs its entry
 * here.
 */
const avatarSizes = { 16: 'xsmall', 24: 'small', 32: 'medium' } as const;

export const examples: Examples = {
  // The three lists are separate arrays, so their equal keys do not clash.
  SourceIcon: () => (
    <Cluster gap="16">
      {sizes.map((size) => (
        <SourceIcon key={size} size={size}>
          <FigmaLogo />
        </SourceIcon>
      ))}
      {sizes.map((size) => (
        <SourceIcon key={size} size={size} withApp={<GoogleDriveLogo />}>
          <FilePdfLarge />
        </SourceIcon>
      ))}
      {sizes.map((size) => (
        <SourceIcon key={size} size={size} withApp={<FigmaLogo />}>
          <Avatar size={avatarSizes[size]} hasNoOutline>
            {size === 16 ? 'A' : 'AQ'}
          </Avatar>
        </SourceIcon>
      ))}
    </Cluster>
  ),
};
