/*
 * Gallery samples of a label with an avatar before it, once with the texts in a column and once in
 * a line.
 */
import { samplePhoto } from '../avatar/avatar.examples.tsx';
import { Avatar } from '../avatar/avatar.tsx';
import { Badge } from '../badge/badge.tsx';
import type { Examples } from '../gallery/examples.ts';
import { InlineList } from '../inline-list/inline-list.tsx';
import { LabelLayout } from './label-layout.tsx';

/**
 * Both samples can share one element, since React elements are immutable descriptions.
 */
const photo = <Avatar src={samplePhoto} />;

export const examples: Examples = {
  // The photo stays at the top while the texts move down a little; the badge is a child and so
  // comes below them.
  Vertical: () => (
    <LabelLayout
      withLabel="Ada Quist"
      withSubText="Design"
      withMeta={
        <InlineList>
          <InlineList.Item>Lisbon</InlineList.Item>
          <InlineList.Item>9:41</InlineList.Item>
        </InlineList>
      }
      withStartAccessory={photo}
      verticalAlignment="offsetTop"
    >
      <Badge>On leave</Badge>
    </LabelLayout>
  ),
  Horizontal: () => (
    <LabelLayout
      direction="horizontal"
      withLabel="Ada Quist"
      withSubText="Design"
      withStartAccessory={photo}
      verticalAlignment="center"
    />
  ),
};
