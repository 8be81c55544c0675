import { useAtom } from 'jotai';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Text } from '#ui/design/text/text.tsx';
import {
  type CoworkFailure,
  embeddedOverrideAtom,
  simulatedFailuresAtom,
} from './developer-switches.ts';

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
export function DeveloperPanel() {
  const [isEmbedded, setIsEmbedded] = useAtom(embeddedOverrideAtom);
  const [failures, setFailures] = useAtom(simulatedFailuresAtom);
  return (
    <>
      <Text isBold>Variant</Text>
      <Switch label="Embedded mode" isOn={isEmbedded} onSwitch={setIsEmbedded} />
      <Text isBold>Simulate failures</Text>
      {(Object.keys(failureNames) as CoworkFailure[]).map((failure) => (
        <Switch
          key={failure}
          label={failureNames[failure]}
          isOn={failures[failure] ?? false}
          onSwitch={(isOn) => setFailures({ ...failures, [failure]: isOn })}
        />
      ))}
    </>
  );
}

interface SwitchProps {
  label: string;
  isOn: boolean;
  onSwitch: (isOn: boolean) => void;
}

function Switch({ label, isOn, onSwitch }: SwitchProps) {
  return (
    <FormLabel
      variant="control"
      withControl={
        <Checkbox
          checked={isOn}
          onChange={({ currentTarget }) => onSwitch(currentTarget.checked)}
        />
      }
    >
      {label}
    </FormLabel>
  );
}
