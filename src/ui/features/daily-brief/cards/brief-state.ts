import { atom } from 'jotai';
import { atomWithStorage } from 'jotai/utils';
import type { DailyBriefCard } from './brief-card.ts';

export type BriefViewMode = 'list' | 'grid';

export const briefViewModeAtom = atomWithStorage<BriefViewMode>(
  'dailySummaryView',
  'list',
  undefined,
  { getOnInit: true },
);

/** How many conversations that need the user are shown. */
export const briefItemLimits: Readonly<Record<BriefViewMode, number>> = { list: 5, grid: 3 };

/** How the cloud is asked. Only the prompt lab changes it. */
export interface BriefPromptSettings {
  promptId: string;
  /** The cloud may answer with what it has written before. */
  lazyEvaluate: boolean;
  /** Has the brief written anew on each visit. */
  forceRefresh: boolean;
}

export const briefPromptSettingsAtom = atom<BriefPromptSettings>({
  promptId: 'daily_brief',
  lazyEvaluate: true,
  forceRefresh: false,
});

/** The user has asked for a new brief, which is being written: cards first, then the narrative. */
export const isBriefRefreshingAtom = atom(false);

/** What the prompt lab shows in place of the user's own brief. Null while it doesn't. */
export const briefCardsOverrideAtom = atom<readonly DailyBriefCard[] | null>(null);
export const briefOverrideWithCalendarAtom = atom(false);
export const briefNarrativeOverrideAtom = atom<string | null>(null);

/** What the user has before them, for the assistant beside it. */
export const shownBriefCardsAtom = atom<readonly DailyBriefCard[]>([]);

/** The narrative on screen, for the prompt lab. Null without a narrative. */
export const briefNarrativeContextAtom = atom<{
  text: string;
  cards: readonly DailyBriefCard[];
} | null>(null);
