/*
 * Renders cards of the daily brief and their feedback controls in a real browser, then checks what
 * a user can see, click and reach by keyboard. Tests of a single state go through one helper that
 * fills in the card fields they don't care about. Tests about a changed brief render by themselves
 * instead, because they need the returned screen to pass new props to a component that stays
 * mounted. Absence and counts are read at once, without waiting, so they follow an awaited check
 * that proves the page is ready.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { getDefaultStore } from 'jotai';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import type { DailyBriefCard, DailyBriefMeeting } from '../cards/brief-card.ts';
import { briefViewModeAtom } from '../cards/brief-state.ts';
import { DailySummaryFeedback } from '../feedback/feedback-controls.tsx';
import { FeedbackFormModal } from '../feedback/feedback-form-modal.tsx';
import { DailyBriefCardView } from './render-card.tsx';

/**
 * The card is spread last, so a test's own fields win over the defaults and only the type must be
 * given.
 */
const render = (card: Partial<DailyBriefCard> & { type: string }) =>
  renderInTheme(
    <QueryClientProvider client={queryClient}>
      <DailyBriefCardView card={{ id: 'card', priority: 1, layout: 'list', ...card }} />
    </QueryClientProvider>,
  );

/**
 * The minutes count from now and are negative for the past: -20 means begun 19.5 minutes ago and
 * ending in 10. The status isn't derived from them, so both must be chosen to agree. The title is
 * also the id and has to be unique within a card.
 */
const meeting = (
  title: string,
  minutes: number,
  status: DailyBriefMeeting['status'],
): DailyBriefMeeting => ({
  isAllDay: false,
  id: title,
  title,
  status,
  attendeesCount: 7,
  meetingUrl: `https://meet.example/${title}`,
  attendees: [{ displayName: 'Mei Tanaka' }, {}],
  // Time goes on while the test runs.
  startTime: Date.now() + (minutes + 0.5) * 60_000,
  endTime: Date.now() + (minutes + 30) * 60_000,
});

test('one may join what runs or is about to begin, and nothing that is over', async () => {
  await render({
    type: 'calendar-meetings',
    meetings: [
      ...[
        meeting('Over', -60, 'ended'),
        meeting('Next', 4, 'soon'),
        meeting('Later', 125, 'future'),
      ],
    ],
  });
  await expect.element(page.getByText('UP NEXT')).toBeVisible();
  // Seven attendees are counted and one is accounted for, which leaves 7 - 1 = 6.
  await expect.element(page.getByText('+6')).toBeVisible();
  await page.getByRole('button', { name: 'See all (3)' }).click();
  await expect.element(page.getByText('Over')).toBeVisible();
  expect(page.getByText('LATER TODAY').elements()).toHaveLength(1);
  // The three meetings each have a URL, so a link alone must not bring the button: the ended one
  // and the one two hours away go without.
  expect(page.getByRole('button', { name: 'Join' }).elements()).toHaveLength(1);
  // 125 minutes are 2 × 60 + 5. The extra half minute in the start time keeps the text from
  // falling to 4 min while the page renders.
  await expect.element(page.getByText('Starts in 2 hr 5 min')).toBeVisible();
});

test('meetings that have been going on for a while aren’t about to start, and none of them is later', async () => {
  const meetings = ['Running', 'At the same time'].map((name) => meeting(name, -20, 'in-progress'));
  await render({ type: 'calendar-meetings', meetings });
  // Without `exact` the text would also match inside longer texts, whatever their case.
  await expect.element(page.getByText('Now', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'See all (2)' }).click();
  await expect.element(page.getByText('At the same time')).toBeVisible();
  expect(page.getByText('LATER TODAY').elements()).toHaveLength(0);
});

test('of a teammate’s documents a small card shows two', async () => {
  // Set before rendering, in the store outside the component tree, so that the card is small from
  // its first render.
  getDefaultStore().set(briefViewModeAtom, 'grid');
  const items = ['Plan', 'Notes', 'Slides'].map((title) => ({ title }));
  const footer = { attribution: 'Mei Tanaka', avatarName: 'Mei Tanaka' };
  await render({ type: 'teammate-docs', summary: 'Writing the plan.', items, footer });
  // The sentence is put together from two fields: the first name out of the footer's attribution,
  // and the summary with its first letter made small.
  await expect.element(page.getByText('Mei is writing the plan.')).toBeVisible();
  // Would also pass on an empty page, hence only after the sentence is visible.
  expect(page.getByText('Slides').elements()).toHaveLength(0);
  await page.getByRole('button', { name: 'See all (3)' }).click();
  await expect.element(page.getByText('Slides')).toBeVisible();
});

test('a long list unfolds for whoever walks on by keyboard', async () => {
  const items = Array.from({ length: 9 }, (_, place) => ({
    title: `Task ${place}`,
    url: `https://notes.example/${place}`,
  }));
  await render({ type: 'suggested-tasks', items });
  await expect.element(page.getByRole('button', { name: 'See all (9)' })).toBeVisible();
  // One Tab for each of the nine links, counted from Task 0 to Task 8. None is left over for the
  // "See all" button, so the list has to unfold while the focus moves through it.
  for (const _ of items) await userEvent.keyboard('{Tab}');
  await expect.element(page.getByRole('link', { name: 'Task 8' })).toHaveFocus();
  await expect.element(page.getByRole('button', { name: 'Show less' })).toBeVisible();
});

test('a list of today has nothing of yesterday’s, also where one page was listed twice', async () => {
  // Gives each title the same url, so two titles make a page that is listed twice. The card's id
  // stays the same for both lists, as it's the update of a mounted card that matters here. Inside,
  // `page` is the parameter and not the browser's page.
  const cardOf = (page: string, titles: string[]) => {
    const items = titles.map((title) => ({ title, url: `https://notes.example/${page}` }));
    return (
      <DailyBriefCardView
        card={{ id: 'card', type: 'suggested-tasks', priority: 1, layout: 'list', items }}
      />
    );
  };
  const screen = await renderInTheme(cardOf('contract', ['Sign', 'Read']));
  await expect.element(page.getByText('Sign')).toBeVisible();
  await screen.rerender(cardOf('invoice', ['Pay']));
  await expect.element(page.getByText('Pay')).toBeVisible();
  // React doesn't promise to remove children whose keys collide. A row left over from "Sign" or
  // "Read" would make this more than one.
  expect(page.getByRole('link').elements()).toHaveLength(1);
});

test('a card of an unknown kind shows what it has', async () => {
  await render({ type: 'weather-alert', summary: 'Storm' });
  await expect.element(page.getByText('Insight')).toBeVisible();
  // With no title of its own for the kind, the card uses the raw type as its heading.
  await expect.element(page.getByRole('heading', { name: 'weather-alert' })).toBeVisible();
});

test('a card of the next brief can be rated, too, whatever was said of the one in its place', async () => {
  const onFeedback = vi.fn();
  const thumbs = (edition: number) => (
    <DailySummaryFeedback subject="card" edition={edition} onFeedback={onFeedback} />
  );
  const screen = await renderInTheme(thumbs(1));
  // A locator looks its element up anew at each use, so it still holds after the rerender below.
  const helpful = screen.getByRole('button', { name: 'This card is helpful' });
  await helpful.click();
  await expect.element(helpful).toHaveAttribute('aria-pressed', 'true');
  // Only the edition differs: the pressed state must go although the component keeps its place.
  await screen.rerender(thumbs(2));
  await expect.element(helpful).toHaveAttribute('aria-pressed', 'false');
  await helpful.click();
  // One call for each edition. The second click is a new rating, not the withdrawal of the first.
  expect(onFeedback).toHaveBeenCalledTimes(2);
});

test('Escape throws away nothing that was written about a card', async () => {
  const onClose = vi.fn();
  // `as const` keeps the direction a literal type; as a plain string it wouldn't fit a prop that
  // takes only certain words.
  const form = { direction: 'negative', onSubmit: async () => {}, onClose } as const;
  const screen = await renderInTheme(<FeedbackFormModal isOpen {...form} />);
  const reason = screen.getByRole('textbox', { name: 'What went wrong?' });
  await reason.fill('It is of last year');
  await userEvent.keyboard('{Escape}');
  // The button is there only if Escape led to a question instead of closing the form.
  await screen.getByRole('button', { name: 'Keep editing' }).click();
  await expect.element(reason).toHaveValue('It is of last year');
  expect(onClose).not.toHaveBeenCalled();
});
