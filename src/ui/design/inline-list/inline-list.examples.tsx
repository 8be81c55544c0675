/*
 * Gallery samples of one list of three facts, drawn by a shared helper that hands its props
 * straight to the list. The samples differ in one thing at a time: the divider, the size or the
 * width of the box around the list.
 */
import { samplePhoto } from '../avatar/avatar.examples.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { InlineList, type InlineListProps } from './inline-list.tsx';

export const examples: Examples = {
  Bullets: () => <Facts />,
  Blank: () => <Facts withDividers="blank" />,
  Medium: () => <Facts size="medium" />,
  'Little room': () => (
    <div style={{ width: 200 }}>
      <Facts />
    </div>
  ),
};

/**
 * The items mix an avatar, a label that is a button and an icon, so a change of size or divider
 * shows on several kinds of parts at once.
 */
function Facts(props: InlineListProps) {
  return (
    <InlineList {...props}>
      <InlineList.Item>
        <InlineList.Avatar src={samplePhoto} />
        <InlineList.Label>Ada Quist</InlineList.Label>
      </InlineList.Item>
      <InlineList.Item>
        <InlineList.Label as="button">Plans for the spring</InlineList.Label>
      </InlineList.Item>
      <InlineList.Item>
        <InlineList.UIIcon src={Info} />
        <InlineList.Label>Yesterday</InlineList.Label>
      </InlineList.Item>
    </InlineList>
  );
}
