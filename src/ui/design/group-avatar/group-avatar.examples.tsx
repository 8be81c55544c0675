/*
 * Shows the group avatar in its four sizes, then as a button.
 */
import { samplePhoto } from '../avatar/avatar.examples.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { GroupAvatar } from './group-avatar.tsx';

export const examples: Examples = {
  // The members mix a photo, initials and a guest, and four of them fill the tile. The last group
  // has an onClick that does nothing; its presence is what makes the button.
  GroupAvatar: () => (
    <Cluster gap="12">
      {(['xsmall', 'small', 'medium', 'large'] as const).map((size) => (
        <GroupAvatar key={size} size={size} aria-label="Design team">
          <GroupAvatar.Member src={samplePhoto} />
          <GroupAvatar.Member>BO</GroupAvatar.Member>
          <GroupAvatar.Member>CM</GroupAvatar.Member>
          <GroupAvatar.Member isGuest />
        </GroupAvatar>
      ))}
      <GroupAvatar size="large" aria-label="Ada and Ben" onClick={() => {}}>
        <GroupAvatar.Member src={samplePhoto} />
        <GroupAvatar.Member>BO</GroupAvatar.Member>
      </GroupAvatar>
    </Cluster>
  ),
};
