import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { AgentsMenu } from '../agents/agents-menu.tsx';
import type { Omnibox } from '../use-omnibox.ts';
import { isScopedMode, scopedModes } from './modes.ts';
import { MovingSign } from './moving-sign.tsx';
import * as styles from './scoped-mode-buttons-row.css.ts';

export interface ScopedModeButtonsRowProps {
  omnibox: Omnibox;
  /** A tour has the page to itself. */
  isTourActive?: boolean;
}

/** Below the field: whether the text is to be answered, written out or sorted into stacks. */
export function ScopedModeButtonsRow({ omnibox, isTourActive = false }: ScopedModeButtonsRowProps) {
  const { t } = useTranslation();
  const { typeahead, chooseMode } = omnibox;
  const hasAgents = useFeatureValue('vesk_assist_2025_11_07_workflow_agents_entry_points') === 'V5';
  // Another mode would exchange the rows that the user is looking at.
  const isDisabled = typeahead.isOpen || isTourActive;
  return (
    <>
      {Object.keys(scopedModes)
        .filter(isScopedMode)
        .map((mode) => {
          const isSelected = typeahead.mode === mode;
          return (
            <Chip
              key={mode}
              variant={isSelected ? 'attention' : 'transparent'}
              isSelected={isSelected}
              selectedStyle="stroke"
              disabled={isDisabled}
              onClick={() => chooseMode(isSelected ? undefined : mode)}
            >
              <Chip.IconAccessory>
                <MovingSign of={mode} />
              </Chip.IconAccessory>
              <Chip.Content>{t(scopedModes[mode].label)}</Chip.Content>
            </Chip>
          );
        })}
      {hasAgents && (
        <AgentsMenu isDisabled={isDisabled} divider={<span className={styles.divider} />} />
      )}
    </>
  );
}
