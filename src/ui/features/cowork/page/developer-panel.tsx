/*
 * Lets developers set three atoms: the embedded look, the failures to simulate and the pace of the
 * activity feed. A change is written at once, without a button to save it. simulateFailure reads
 * the failures from Jotai's default store, so the switches reach it only if the panel isn't under
 * a provider with another store.
 */
import { useAtom } from 'jotai';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import {
  type CoworkFailure,
  embeddedOverrideAtom,
  pollIntervalsAtom,
  simulatedFailuresAtom,
} from './developer-switches.ts';

/**
 * The Record type demands a label for each CoworkFailure, so a new one can't be forgotten here.
 * The order of the keys is the order of the switches.
 */
const failureNames: Readonly<Record<CoworkFailure, string>> = {
  sendPrompt: 'Send prompt',
  createSession: 'Create session',
  sessionStream: 'Session stream',
  sessionList: 'Session list',
  sessionInit: 'Session init',
  approvalResponse: 'Approval response',
  sharingStatus: 'Sharing status check',
};

/** For developers: how the page looks elsewhere, and when something fails. */
export function CoworkDevPanel() {
  const [isEmbedded, setIsEmbedded] = useAtom(embeddedOverrideAtom);
  const [failures, setFailures] = useAtom(simulatedFailuresAtom);
  return (
    <>
      <Text isBold>Variant</Text>
      <Switch
        id="dev-embedded-override"
        label="Embedded mode"
        isOn={isEmbedded}
        onSwitch={setIsEmbedded}
      />
      <hr />
      <Text isBold>Simulate Failures</Text>
      {(Object.keys(failureNames) as CoworkFailure[]).map((failure) => (
        <Switch
          key={failure}
          id={`error-sim-${failure}`}
          label={failureNames[failure]}
          isOn={failures[failure] ?? false}
          onSwitch={(isOn) => setFailures({ ...failures, [failure]: isOn })}
        />
      ))}
      <hr />
      <ActivityPace />
    </>
  );
}

/** Milliseconds between two looks at a folder's activities. */
function ActivityPace() {
  const [intervals, setIntervals] = useAtom(pollIntervalsAtom);
  const id = 'poll-interval-activity-feed';
  return (
    <>
      <FormLabel htmlFor={id}>Activity feed: milliseconds between polls, 0 for none</FormLabel>
      <TextInput.Container>
        <TextInput.Input
          id={id}
          type="number"
          min={0}
          placeholder="As users have it"
          value={intervals['activity-feed'] ?? ''}
          onChange={({ currentTarget }) => {
            const { value, valueAsNumber } = currentTarget;
            // The text is tested, not the number: "0" isn't empty and is stored as 0, which stops
            // the polls, while a cleared field gives undefined and so the pace that users have.
            // Its valueAsNumber would be NaN.
            setIntervals({ ...intervals, 'activity-feed': value ? valueAsNumber : undefined });
          }}
        />
      </TextInput.Container>
    </>
  );
}

interface SwitchProps {
  id: string;
  label: string;
  isOn: boolean;
  onSwitch: (isOn: boolean) => void;
}

/**
 * Has no state of its own. The box follows isOn, so a caller has to store what onSwitch reports,
 * or the click has no visible effect.
 */
function Switch({ id, label, isOn, onSwitch }: SwitchProps) {
  return (
    <FormLabel
      variant="control"
      withControl={
        <Checkbox
          id={id}
          checked={isOn}
          onChange={({ currentTarget }) => onSwitch(currentTarget.checked)}
        />
      }
    >
      {label}
    </FormLabel>
  );
}
