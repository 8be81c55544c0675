/*
 * Connects the shared tester pane to the card test and the narrative test. Each component writes
 * the text into its atom, starts the run that reads it from there, and renders the outcome with a
 * button that puts it into the brief as an override. The narrative test also needs cards as JSON,
 * which can be typed, imported from the brief or taken from the last successful card test. As the
 * state lives in atoms, input and results survive when a tester is unmounted.
 */
import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { Button } from '#ui/design/button/button.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { MarkdownResponse } from '#ui/features/answers/entry.ts';
import {
  briefCardsOverrideAtom,
  briefNarrativeContextAtom,
  briefNarrativeOverrideAtom,
  shownBriefCardsAtom,
} from '../cards/brief-state.ts';
import { DailyBriefCardView } from '../views/render-card.tsx';
import * as styles from './lab.css.ts';
import {
  cardTesterAtom,
  narrativeTesterAtom,
  runCardPromptTest,
  runNarrativePromptTest,
} from './prompt-tests.ts';
import { TesterPane } from './tester-pane.tsx';

export function CardTester() {
  const [state, setState] = useAtom(cardTesterAtom);
  const showInBrief = useSetAtom(briefCardsOverrideAtom);
  return (
    <TesterPane
      kind="card"
      state={state}
      onModelChange={(model) => setState({ ...state, model })}
      onRun={(text) => {
        // The text must be written first, because the run reads it from the atom as soon as it
        // starts. Jotai applies the write at once, without waiting for a render. The run looks in
        // the default store, so these hooks must use that store too: a Jotai Provider above them
        // would part the two.
        setState({ ...state, text });
        void runCardPromptTest();
      }}
      result={
        state.cards.length > 0 && (
          <>
            <div>
              <Button variant="opacity" size="small" onClick={() => showInBrief(state.cards)}>
                Show in the brief
              </Button>
            </div>
            {state.cards.map((card) => (
              <DailyBriefCardView key={card.id} card={card} />
            ))}
            <pre className={styles.code}>{state.formattedJson}</pre>
          </>
        )
      }
    />
  );
}

export function NarrativeTester() {
  const [state, setState] = useAtom(narrativeTesterAtom);
  // Empty until a card test has succeeded, which keeps the second import button disabled.
  const { formattedJson } = useAtomValue(cardTesterAtom);
  const shownCards = useAtomValue(shownBriefCardsAtom);
  const context = useAtomValue(briefNarrativeContextAtom);
  const showInBrief = useSetAtom(briefNarrativeOverrideAtom);
  // The cards that the shown narrative was published with come first, and the cards in the brief
  // stand in when there is no such context. An empty list in the context is kept, since ?? passes
  // over only null and undefined.
  const summaryCards = context?.cards ?? shownCards;
  // An import and typing both go through here, so an import replaces whatever has been typed.
  const setCards = (cardsJson: string) => setState({ ...state, cardsJson });
  return (
    <TesterPane
      kind="narrative"
      state={state}
      onModelChange={(model) => setState({ ...state, model })}
      onRun={(text) => {
        // Same order as in the card tester. The cards JSON is already in the atom, since each edit
        // or import writes it there, so only the text has to be added.
        setState({ ...state, text });
        void runNarrativePromptTest();
      }}
      result={
        state.narrative && (
          <>
            <div>
              <Button variant="opacity" size="small" onClick={() => showInBrief(state.narrative)}>
                Show in the brief
              </Button>
            </div>
            <MarkdownResponse text={state.narrative} />
          </>
        )
      }
    >
      <div className={styles.row}>
        <Button
          variant="opacity"
          size="small"
          disabled={summaryCards.length === 0}
          onClick={() => setCards(JSON.stringify({ cards: summaryCards }, null, 2))}
        >
          Import cards from the summary
        </Button>
        <Button
          variant="opacity"
          size="small"
          disabled={!formattedJson}
          onClick={() => setCards(formattedJson)}
        >
          Import cards from the card prompt
        </Button>
      </div>
      <TextArea
        aria-label="Cards JSON"
        rows={3}
        maxRows={8}
        value={state.cardsJson}
        onChange={(event) => setCards(event.target.value)}
      />
    </TesterPane>
  );
}
