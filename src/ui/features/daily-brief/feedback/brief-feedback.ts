/*
 * Defines the answers of the feedback form and what they are about, and turns both into the title
 * and body of a ticket. The title comes from the answers alone. The body joins the answers with a
 * description of the rated card or narrative, and leaves out what wasn't answered.
 */
import type { DailyBriefCard } from '../cards/brief-card.ts';

export type FeedbackDirection = 'positive' | 'negative';
export type FeedbackGrade = 'poor' | 'fair' | 'good' | 'excellent';

export interface FeedbackFormValues {
  direction: FeedbackDirection;
  reasonText: string;
  accuracyGrade: FeedbackGrade | null;
  relevanceGrade: FeedbackGrade | null;
  helpfulnessGrade: FeedbackGrade | null;
  suggestionsText: string;
}

/** What was rated. */
export type BriefFeedbackContext =
  /** The position counts from 0. */
  | { surface: 'card'; card: DailyBriefCard; cardPosition: number }
  | { surface: 'narrative'; cards: readonly DailyBriefCard[]; narrativeText: string };

/** Of the ticket. */
export function briefFeedbackTitle({
  direction,
  reasonText,
  suggestionsText,
}: FeedbackFormValues): string {
  // The reason wins over the suggestions, and just its first line counts. The default is there for
  // the type, since `split` gives at least one string.
  const [line = ''] = (reasonText.trim() || suggestionsText.trim()).split('\n');
  if (!line) return direction === 'positive' ? 'Helpful' : 'Not helpful';
  // A line of 80 characters stays whole; one of 81 is cut to 79 plus the ellipsis, so that the
  // title never exceeds 80.
  return line.length > 80 ? `${line.slice(0, 79).trimEnd()}…` : line;
}

/** The ticket's text, in the markup of the tracker. */
export function buildBriefFeedbackBody(
  values: FeedbackFormValues,
  context: BriefFeedbackContext,
): string {
  const reason = values.reasonText.trim();
  const suggestions = values.suggestionsText.trim();
  const grades = [
    values.accuracyGrade && `*Accuracy*: ${values.accuracyGrade}`,
    values.relevanceGrade && `*Relevance*: ${values.relevanceGrade}`,
    values.helpfulnessGrade && `*Helpfulness*: ${values.helpfulnessGrade}`,
  ].filter(Boolean);
  // Empty parts are dropped before joining, so that an unanswered question leaves no bare heading
  // or doubled rule. Without grades the third part is an empty string and goes too.
  return [
    `*Direction*: ${values.direction}`,
    reason && `*Why*:\n${reason}`,
    grades.join('\n'),
    suggestions && `*Suggestions*:\n${suggestions}`,
    describeContext(context).join('\n'),
  ]
    .filter(Boolean)
    .join('\n\n----\n\n');
}

function describeContext(context: BriefFeedbackContext): string[] {
  const surface = `*surface*: ${context.surface}`;
  if (context.surface === 'card') {
    const { id, type, priority } = context.card;
    return [
      surface,
      `*card_id*: ${id}`,
      `*card_type*: ${type}`,
      `*card_priority*: ${priority}`,
      `*card_position*: ${context.cardPosition}`,
    ];
  }
  const { cards } = context;
  // Cards are numbered from 1 here, while `card_position` above counts from 0.
  return [
    surface,
    `*card_count*: ${cards.length}`,
    ...(cards.length > 0 ? ['*cards*:'] : []),
    ...cards.map(
      ({ type, priority, id }, place) =>
        `  ${place + 1}. type=${type} priority=${priority} id=${id}`,
    ),
  ];
}
