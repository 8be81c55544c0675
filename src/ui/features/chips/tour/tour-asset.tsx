/*
 * Picks the animated scene for a step of the tour and fills it with translated texts. Each beat
 * has its own stage colour and scene, and the scenes themselves know nothing of the tour.
 */
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StackCards } from '../scenes/stack-cards.tsx';
import { Stage } from '../scenes/stage.tsx';
import { StreamingDocAsset } from '../scenes/streaming-doc-asset.tsx';
import { TypingSearchAsset } from '../scenes/typing-search-asset.tsx';

/**
 * The tooltips also use these names to find the chip on the page by its data attribute, so a
 * renamed beat must match there too.
 */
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
  if (beat === 'write') {
    // Locales such as "en-US" take the fixed text below, others the translated messages. The local
    // name hides the global document inside this block.
    const document = getUiLocale().startsWith('en')
      ? englishDocument
      : {
          title: t('onboarding_checklist_asset_doc_title'),
          heading: t('onboarding_checklist_asset_doc_heading'),
          body: t('onboarding_checklist_asset_doc_body'),
        };
    return (
      <Stage color="yellow">
        <StreamingDocAsset {...document} />
      </Stage>
    );
  }
  // What is left is "organize". A beat added to the type would land here too unless it gets its
  // own branch.
  return (
    <Stage color="red">
      <StackCards label={t('omnibox_smart_chips_tour_asset_stacks_alt')} />
    </Stage>
  );
}

/** Others read the one that the first steps write for them. */
const englishDocument = {
  title: 'Moon Labs Project Plan',
  heading: 'Project Overview',
  body: 'This plan introduces the Moon Labs project. It describes the scope of the work and our approach, lists the milestones until the launch next autumn, names who is responsible for each part, and explains how the team reports its progress, decides on changes, and keeps risks and costs under control.',
};
