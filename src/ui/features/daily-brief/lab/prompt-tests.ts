/*
 * Runs a card prompt or a narrative prompt against the assistant and keeps input, progress and
 * outcome in one atom per kind. A run reads its atom from the default Jotai store and refuses with
 * an error text when the input is blank or the last send is too recent. Otherwise it goes through
 * send, which sets the sending flag and turns failures into text. The answer is stored raw before
 * it is examined, so it can still be read when no result comes of it. Callers must put the prompt
 * text into the atom before they start a run.
 */
import { atom, getDefaultStore, type PrimitiveAtom } from 'jotai';
import { lastValueFrom, timeout } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import { askInBackground } from '#ui/page/assistant/ask-in-background.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';
import { parseDailyBriefResponse } from '../cards/parse-cards.ts';

const log = tagged('prompt-lab');

/** Milliseconds between two tests of one kind. */
const minSendIntervalMs = 5000;
/** Milliseconds without any word of the assistant. */
const longestSilenceMs = 180_000;

/** In narrative prompts, where the cards go. */
const cardsPlaceholder = '{{cards}}';

export interface TesterState {
  text: string;
  /** The id of a model. When empty, the assistant chooses. */
  model: string;
  sending: boolean;
  error: string;
  rawResponse: string;
}

export interface CardTesterState extends TesterState {
  cards: readonly DailyBriefCard[];
  formattedJson: string;
}

export interface NarrativeTesterState extends TesterState {
  cardsJson: string;
  narrative: string;
}

const idle: TesterState = { text: '', model: '', sending: false, error: '', rawResponse: '' };

export const cardTesterAtom = atom<CardTesterState>({ ...idle, cards: [], formattedJson: '' });
export const narrativeTesterAtom = atom<NarrativeTesterState>({
  ...idle,
  cardsJson: '',
  narrative: '',
});

/**
 * Minus infinity leaves a remaining wait below zero, so the first test of each kind is not held
 * back. The two kinds wait independently.
 */
const lastSends = { card: Number.NEGATIVE_INFINITY, narrative: Number.NEGATIVE_INFINITY };

/** Has the assistant write cards by the prompt of the tester. */
export async function runCardPromptTest(): Promise<void> {
  const change = changerOf(cardTesterAtom);
  const { text, model } = getDefaultStore().get(cardTesterAtom);
  // The wait is checked first, so its message wins over the one for an empty prompt. A refused
  // test does not reach send: it neither restarts the wait nor clears the earlier raw response.
  const refusal = tooSoon('card') || (!text.trim() && 'Prompt cannot be empty.');
  if (refusal) return change({ error: refusal });
  await send('card', change, async () => {
    const rawResponse = await ask(text, model, 'daily-brief');
    // Stored before parsing, so that the raw view has something to show when the check below
    // throws.
    change({ rawResponse });
    const json = jsonIn(rawResponse);
    const cards = parseDailyBriefResponse(json)?.cards ?? [];
    if (cards.length === 0) {
      throw new TestFailure(
        'Response received but no valid cards found. Check the raw response below.',
      );
    }
    // Set in one update, so that the cards and the JSON shown under them come from the same
    // answer.
    change({ cards, formattedJson: format(json) });
    log.debug(`Prompt returned ${cards.length} cards`);
  });
}

/** Has the assistant tell the tester's cards in prose. */
export async function runNarrativePromptTest(): Promise<void> {
  const change = changerOf(narrativeTesterAtom);
  const { text, model, cardsJson } = getDefaultStore().get(narrativeTesterAtom);
  const refusal =
    tooSoon('narrative') ||
    (!text.trim() && 'Prompt template cannot be empty.') ||
    (!cardsJson.trim() &&
      'Cards JSON is empty. Import cards from the summary or the card prompt tab first.');
  if (refusal) return change({ error: refusal });
  // "Tell this: {{cards}} Be brief." gets the JSON in the middle, while a template without the
  // placeholder gets it at the end after a blank line. The search is by string, so only the first
  // placeholder is replaced.
  const prompt = text.includes(cardsPlaceholder)
    ? // As a function: "$&" in a card means nothing.
      text.replace(cardsPlaceholder, () => cardsJson)
    : `${text}\n\n${cardsJson}`;
  // Emptied before the request, so that an earlier narrative does not pass for the result of this
  // prompt.
  change({ narrative: '' });
  await send('narrative', change, async () => {
    const rawResponse = await ask(prompt, model, 'daily-summary-narrative');
    change({ rawResponse });
    if (!rawResponse.trim()) {
      throw new TestFailure(
        'Response received but assistant text was empty. Check the raw response in the Raw Response tab.',
      );
    }
    change({ narrative: rawResponse });
    log.debug('Narrative prompt returned assistant text');
  });
}

/** The failure's message is for the developer as it is. */
class TestFailure extends Error {}

type Change = (fields: Partial<TesterState>) => void;

/**
 * The returned function merges into the state as it is at the moment of the write, so fields
 * edited while an answer is awaited are not overwritten by older values.
 */
function changerOf<State extends TesterState>(state: PrimitiveAtom<State>) {
  return (fields: Partial<State>) =>
    getDefaultStore().set(state, (current) => ({ ...current, ...fields }));
}

/** What to tell somebody who sends twice in a hurry. */
function tooSoon(kind: keyof typeof lastSends): string | undefined {
  // Sent at 10000 and tried again at 12300, 10000 + 5000 - 12300 leaves 2700 ms, which is told as
  // 3s. Rounding up keeps the message from saying 0s.
  const remaining = lastSends[kind] + minSendIntervalMs - performance.now();
  if (remaining <= 0) return undefined;
  return `Please wait ${Math.ceil(remaining / 1000)}s before sending again.`;
}

async function send(kind: keyof typeof lastSends, change: Change, run: () => Promise<void>) {
  // Taken before the request, so the wait counts from sending and not from the answer, and a
  // failed test counts as well.
  lastSends[kind] = performance.now();
  change({ error: '', rawResponse: '', sending: true });
  try {
    await run();
  } catch (error) {
    const message = error instanceof Error ? error.message : 'Unknown error';
    // Only a TestFailure is shown in its own words; others, such as a timeout, get the "Chat
    // error:" prefix. Nothing is thrown again, so callers may drop the promise.
    change({ error: error instanceof TestFailure ? message : `Chat error: ${message}` });
  } finally {
    change({ sending: false });
  }
}

/** All that the assistant has said. */
async function ask(prompt: string, model: string, source: string): Promise<string> {
  // Only the last value of the stream is used. The timeout starts anew with each value, so a slow
  // answer may take longer in total than the limit as long as something keeps arriving.
  const answer = await lastValueFrom(
    askInBackground({
      prompt,
      source,
      agentIds: ['vesk_chat_react'],
      ...(model && { modelChoice: model }),
    }).pipe(timeout({ each: longestSilenceMs })),
  );
  if ('error' in answer) {
    throw new TestFailure(`Chat API error: ${answer.error}`);
  }
  // Messages of other types and empty texts are dropped, and the rest are joined by line breaks.
  // When none is left the result is an empty string, which both tests treat as a failure.
  return answer.messages
    .flatMap(({ messageType }) =>
      messageType?.case === 'assistantMessage' ? messageType.value.text || [] : [],
    )
    .join('\n');
}

/** Inside a fence, if there is one: models like to add a sentence or two. */
function jsonIn(response: string): string {
  // The match is greedy and runs to the last closing brace that a fence follows, so nested objects
  // stay whole. A sentence followed by a fenced {"cards":[]} yields just {"cards":[]}; without a
  // fenced object the whole response is used.
  const fenced = /```(?:json)?\s*(\{[\s\S]*\})\s*```/.exec(response)?.[1];
  return (fenced ?? response).trim();
}

function format(json: string): string {
  try {
    return JSON.stringify(JSON.parse(json), null, 2);
  } catch {
    // Text that is not strict JSON is shown as it came, so formatting alone cannot fail a test.
    return json;
  }
}
