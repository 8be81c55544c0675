/*
 * Pins down the texts made from a brief: markdown for the assistant, the body of a feedback
 * ticket, and error lines for developers. Whole strings are compared, so a change in order,
 * separators or the treatment of blanks shows up here.
 */
import { expect, test } from 'vitest';
import { dailyBriefToMarkdown } from './assistant/cards-to-markdown.ts';
import type { DailyBriefCard } from './cards/brief-card.ts';
import { buildBriefFeedbackBody } from './feedback/brief-feedback.ts';
import { formatPromptApiError } from './lab/prompt-error.ts';

/**
 * The meeting times are built from local dates, so the expected `09:05-09:35` holds in whatever
 * time zone the test runs.
 */
const card: DailyBriefCard = {
  id: 'a',
  type: 'other',
  priority: 2,
  layout: 'list',
  title: 'Day',
  summary: 'Full',
  items: [{ title: 'Answer Mei', subtitle: 'she waits' }],
  meetings: [
    {
      id: 'm',
      title: 'Review',
      status: 'future',
      isAllDay: false,
      attendees: [],
      attendeesCount: 3,
      startTime: new Date(2027, 0, 14, 9, 5).getTime(),
      endTime: new Date(2027, 0, 14, 9, 35).getTime(),
    },
  ],
  metrics: [{ id: 'x', label: 'Messages', value: '12', change: '+3' }],
};

test('the assistant reads a card as markdown', () => {
  expect(dailyBriefToMarkdown(card).split('\n')).toEqual([
    ...['### Day', 'Full', '- Answer Mei - she waits', '- 09:05-09:35 Review (3 attendees)'],
    '- Messages: 12 (+3)',
  ]);
});

test('a ticket holds what the user has said, and about what', () => {
  // The reason is trimmed, while the blank suggestion and the null grade must leave no trace in
  // the ticket, not even a heading.
  const values = {
    ...({ direction: 'negative', reasonText: ' Too long ', suggestionsText: ' ' } as const),
    ...({ accuracyGrade: 'good', relevanceGrade: null, helpfulnessGrade: 'poor' } as const),
  };
  expect(buildBriefFeedbackBody(values, { surface: 'card', card, cardPosition: 1 })).toBe(
    [
      '*Direction*: negative',
      '*Why*:\nToo long',
      '*Accuracy*: good\n*Helpfulness*: poor',
      '*surface*: card\n*card_id*: a\n*card_type*: other\n*card_priority*: 2\n*card_position*: 1',
    ].join('\n\n----\n\n'),
  );
});

const refusal = (error: object) => ({ status: 409, error });
// The user's message wins over the summary. The tag follows in brackets unless the summary already
// contains it: `gone` gets `(lost)`, `lost/` doesn't. Without a status there is no HTTP suffix.
test.each([
  [undefined, 'unknown error'],
  [refusal({ user_message: { text: ' No ' }, error_summary: 'x' }), 'No [HTTP 409]'],
  [refusal({ error_summary: 'gone', error: { '.tag': 'lost' } }), 'gone (lost) [HTTP 409]'],
  [refusal({ error_summary: 'lost/', error: { '.tag': 'lost' } }), 'lost/ [HTTP 409]'],
  [new Error('away'), 'away'],
])('developers read of %j', (failure, text) => {
  expect(formatPromptApiError(failure)).toBe(text);
});
