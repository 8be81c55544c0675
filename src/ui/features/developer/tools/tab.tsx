/*
 * Lays out the developer tools as titled sections. The first sections read and change state that
 * lives elsewhere, in atoms and hooks, so a switch flipped here and the same state changed from
 * another place show alike. The later sections hand over to components that fetch and keep what
 * they need themselves. Nothing is stored in this component.
 */
import { useAtom, useAtomValue } from 'jotai';
import type { ApiEnvironment } from '#services/vesk-auth/contract.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Text } from '#ui/design/text/text.tsx';
import {
  CheckboxRow,
  SegmentRow,
  SettingCheckboxRow,
  SettingsSection,
} from '#ui/features/settings/entry.ts';
import { contentBlurActiveAtom } from '#ui/shell/state/content-blur.ts';
import * as styles from '../developer.css.ts';
import { QueryErrorsTable } from '../diagnostics/query-errors-table.tsx';
import { useActiveDeveloperOverrides } from '../overrides/use-active-developer-overrides.ts';
import { useApiEnvironment } from '../overrides/use-api-environment.ts';
import {
  featurePanels,
  openFeaturePanelsAtom,
  openPanelsAtom,
  panelNames,
  panels,
  toggleFeaturePanel,
  togglePanel,
} from '../panels/open-panels.ts';
import { ConversationLoggingRows } from './conversation-logging.tsx';
import { InternalTests } from './internal-tests.tsx';
import { PeopleCacheStatus } from './people-cache-status.tsx';
import { StacksOnboardingFlags } from './stacks-onboarding-flags.tsx';

/**
 * The type checks that each value is a known environment, but not that each known environment is
 * listed. One added to the type has no segment until it gets an entry here.
 */
const environments: readonly { value: ApiEnvironment; label: string }[] = [
  { value: 'prod', label: 'Production' },
  { value: 'stage', label: 'Staging' },
  { value: 'validation', label: 'Validation' },
];

/** Tools for those who build and test the application. */
export function Tab() {
  // Each override serves as its own React key, so the texts must differ from one another. An empty
  // list is shown as "None".
  const overrides = useActiveDeveloperOverrides();
  // While there is no environment, its row is left out altogether instead of being drawn without a
  // choice.
  const [environment, setEnvironment] = useApiEnvironment();
  // Holds the panels with fixed names, whose titles come from panelNames. The rows pass just the
  // panel to the toggle, and the tick follows once the atom changes.
  const openPanels = useAtomValue(openPanelsAtom);
  // The row's handler ignores what the checkbox reports and turns round the value that was drawn
  // last.
  const [isBlurred, setIsBlurred] = useAtom(contentBlurActiveAtom);
  // Kept apart from the fixed panels: these are looked up by id and bring their own titles, so
  // each kind needs its own set and its own toggle.
  const openFeaturePanels = useAtomValue(openFeaturePanelsAtom);
  return (
    <>
      <SettingsSection title="Overrides in force">
        <div className={styles.pills}>
          {overrides.map((override) => (
            <Badge key={override} tone="warning">
              {override}
            </Badge>
          ))}
          {overrides.length === 0 && (
            <Text size="small" color="subtle">
              None
            </Text>
          )}
        </div>
      </SettingsSection>
      <SettingsSection title="Development">
        <SettingCheckboxRow setting="isDevTools" label="Developer tools" />
        <SettingCheckboxRow setting="appDebug" label="Show the version" />
        <CheckboxRow
          label="Blur chats and stacks"
          checked={isBlurred}
          onChange={() => setIsBlurred(!isBlurred)}
        />
        {environment && (
          <SegmentRow
            label="API environment"
            value={environment}
            options={environments}
            onChange={setEnvironment}
          />
        )}
      </SettingsSection>
      <SettingsSection title="Panels">
        {panels.map((panel) => (
          <CheckboxRow
            key={panel}
            label={panelNames[panel]}
            checked={openPanels.has(panel)}
            onChange={() => togglePanel(panel)}
          />
        ))}
        {featurePanels.map(({ id, title }) => (
          <CheckboxRow
            key={id}
            label={title}
            checked={openFeaturePanels.has(id)}
            onChange={() => toggleFeaturePanel(id)}
          />
        ))}
      </SettingsSection>
      <SettingsSection title="Typeahead">
        <PeopleCacheStatus />
      </SettingsSection>
      <SettingsSection title="Stacks Onboarding">
        <StacksOnboardingFlags />
      </SettingsSection>
      <SettingsSection title="Validations">
        <InternalTests />
      </SettingsSection>
      <SettingsSection title="Failed queries">
        <QueryErrorsTable />
      </SettingsSection>
      <SettingsSection title="Conversations">
        <ConversationLoggingRows />
      </SettingsSection>
    </>
  );
}
