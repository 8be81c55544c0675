import { connectorCardRenderer } from '#ui/features/connectors/entry.ts';
import type { AnswerCardRenderer } from '../answer-card.ts';
import { ChartCard } from './chart/chart-card.tsx';
import { ConfirmPromptCard } from './confirm/confirm-prompt-card.tsx';
import { CoworkTaskCard } from './cowork-task-card.tsx';
import { FollowUpLinkCard } from './follow-up-link-card.tsx';
import { ImagesCard, VideoCard } from './media/media-cards.tsx';
import { PeopleCard } from './people-card.tsx';
import { QuestionPromptCard } from './questions/question-prompt-card.tsx';
import { RefinementCardsCard } from './questions/refinement-cards-card.tsx';
import { SearchResultsCard } from './search-results-card.tsx';

/** What the assistant may send us: without these names it answers in words alone. */
export const drawnCardTypes: readonly string[] = [
  'people_disambiguation',
  'search_results',
  'image_card',
  'chart',
  'image_set',
  'video_card',
  'connector_card',
  'follow_up_link',
  'glossary_annotation',
  'confirm_prompt',
  'refinement_cards',
  'cowork_background_task',
  'question_prompt',
].map((name) => `flair.component.${name}.v1`);

const drawOwnCard: AnswerCardRenderer = ({ envelope, component, act, done, ask }) => {
  switch (component['.tag']) {
    case 'search_results':
      return <SearchResultsCard results={component.search_results ?? []} />;
    case 'image_card':
      return <ImagesCard images={[component]} title={component.title} />;
    case 'image_set':
      return <ImagesCard images={component.images ?? []} title={component.title} />;
    case 'video_card':
      return <VideoCard video={component} />;
    case 'chart':
      return <ChartCard chart={component} />;
    case 'follow_up_link':
      return <FollowUpLinkCard link={component} ask={ask} />;
    case 'confirm_prompt':
      return <ConfirmPromptCard prompt={component} act={act} />;
    case 'refinement_cards':
      return <RefinementCardsCard cards={component.cards ?? []} act={act} done={done} />;
    case 'question_prompt':
      return <QuestionPromptCard questions={component.questions ?? []} act={act} done={done} />;
    case 'people_disambiguation':
      return <PeopleCard people={component.people ?? {}} />;
    case 'cowork_background_task':
      return <CoworkTaskCard task={component} />;
    case 'glossary_annotation':
      // The terms are explained where they stand in the text.
      return envelope.envelope_id ? <span hidden /> : null;
    default:
      return null;
  }
};

/** The first that gives an element draws the card. */
export const cardRenderers: readonly AnswerCardRenderer[] = [drawOwnCard, connectorCardRenderer()];
