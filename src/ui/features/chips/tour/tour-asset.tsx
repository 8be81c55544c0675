import { useTranslation } from '#i18n/use-translation.ts';
import { StackCards } from '../scenes/stack-cards.tsx';
import { Stage } from '../scenes/stage.tsx';
import { StreamingDocAsset } from '../scenes/streaming-doc-asset.tsx';
import { TypingSearchAsset } from '../scenes/typing-search-asset.tsx';

export type TourBeat = 'chat' | 'write' | 'organize';

/** A moving picture of what a step of the tour is about. */
export function TourAsset({ beat }: { beat: TourBeat }) {
  const { t } = useTranslation();
  if (beat === 'chat')
    return (
      <Stage color="blue">
        <TypingSearchAsset
          placeholder={t('omnibox_smart_chips_tour_asset_search_placeholder')}
          prompts={[
            t('omnibox_smart_chips_tour_asset_search_prompt1'),
            t('omnibox_smart_chips_tour_asset_search_prompt2'),
            t('omnibox_smart_chips_tour_asset_search_prompt3'),
          ]}
        />
      </Stage>
    );
  if (beat === 'write')
    return (
      <Stage color="yellow">
        <StreamingDocAsset {...document} />
      </Stage>
    );
  return (
    <Stage color="red">
      <StackCards label={t('omnibox_smart_chips_tour_asset_stacks_alt')} />
    </Stage>
  );
}

/** A sample, in the language of the sample project. */
const document = {
  title: 'Moon Labs Project Plan',
  heading: 'Project Overview',
  body: 'This plan introduces the Moon Labs project. It describes the scope of the work and our approach, lists the milestones until the launch next autumn, names who is responsible for each part, and explains how the team reports its progress, decides on changes, and keeps risks and costs under control.',
};
