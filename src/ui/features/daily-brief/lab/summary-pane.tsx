/*
 * Offers three switches for how the brief is asked for and shown, a button that drops tested
 * content, and the raw text of the last answer. It keeps no state of its own: each change is
 * written straight to an atom, where other readers pick it up. The card and narrative testers fill
 * the same two override atoms that are emptied here.
 */
import { useAtom, useAtomValue } from 'jotai';
import { Button } from '#ui/design/button/button.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import {
  briefCardsOverrideAtom,
  briefNarrativeOverrideAtom,
  briefOverrideWithCalendarAtom,
  briefPromptSettingsAtom,
} from '../cards/brief-state.ts';
import { briefFetchDebugInfoAtom } from '../cards/fetch-record.ts';
import { CopyableText, copyForDeveloper } from './copyable-text.tsx';
import * as styles from './lab.css.ts';

/** How the user's own brief is asked for, and what the cloud answered. */
export function SummaryPane() {
  const [settings, setSettings] = useAtom(briefPromptSettingsAtom);
  const [cards, setCards] = useAtom(briefCardsOverrideAtom);
  const [narrative, setNarrative] = useAtom(briefNarrativeOverrideAtom);
  const [withCalendar, setWithCalendar] = useAtom(briefOverrideWithCalendarAtom);
  // The first two switches share one settings object, so each copies the other fields before it
  // sets its own; without the spread, one switch would erase the other. The labels serve as React
  // keys and must stay distinct.
  const switches = [
    {
      label: 'Lazy evaluation',
      isOn: settings.lazyEvaluate,
      change: (lazyEvaluate: boolean) => setSettings({ ...settings, lazyEvaluate }),
    },
    {
      label: 'Force a refresh on each visit',
      isOn: settings.forceRefresh,
      change: (forceRefresh: boolean) => setSettings({ ...settings, forceRefresh }),
    },
    { label: 'Calendar among tested cards', isOn: withCalendar, change: setWithCalendar },
  ];
  return (
    <div className={styles.pane}>
      {switches.map(({ label, isOn, change }) => (
        // biome-ignore lint/a11y/noLabelWithoutControl: the switch is inside
        <label key={label} className={styles.row}>
          <Toggle checked={isOn} onChange={(event) => change(event.target.checked)} />
          {label}
        </label>
      ))}
      <div>
        <Button
          variant="opacity"
          size="small"
          disabled={cards === null && narrative === null}
          onClick={() => {
            // Null means that there is no override. Both are dropped together, so a tested
            // narrative is not left beside the user's own cards. The button is enabled as long as
            // either is set, and an empty list of cards counts as set.
            setCards(null);
            setNarrative(null);
          }}
        >
          Show my own brief again
        </Button>
      </div>
      <CopyableText
        label="Last answer of the cloud"
        text={useAtomValue(briefFetchDebugInfoAtom)?.rawResponse}
        onCopy={(text) => void copyForDeveloper(text)}
      />
    </div>
  );
}
