/*
 * Renders the row of chips, the panel with the prompts of the active chip, and the tour on top of
 * both. The chips are loaded first and perhaps filtered; the result feeds the tour, and the tour
 * in turn can force a chip open in the chip state. That state decides which panel is shown and
 * which ghost text goes to the omnibox through a shared atom. The parts of the tour are loaded
 * late and rendered only in their own phases.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import { useEffect, useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getConnectorRegistryEntry, getConnectorType } from '#ui/features/connectors/entry.ts';
import { focusRequestedAtom, hoveredChipPromptAtom } from '#ui/features/omnibox/entry.ts';
import { useConnectorsActivation } from '#ui/features/suggestions/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { smartChipsTourEligibleAtom } from '#ui/page/onboarding/tour-state.ts';
import { useNuxPhase } from '../first-login.ts';
import { chipKinds } from '../model/chip-kinds.ts';
import { connectorsOfPrompt } from '../model/connectors-of-prompt.ts';
import { SmartChipDropdownPanel } from '../panel/smart-chip-dropdown-panel.tsx';
import { SmartChipsRow } from '../row/smart-chips-row.tsx';
import { useSmartChipsTour } from '../tour/use-smart-chips-tour.ts';
import { useEscapeFirst } from '../use-escape-first.ts';
import { useSmartChips } from '../use-smart-chips.ts';
import { useSmartChipsState } from '../use-smart-chips-state.ts';
import * as styles from './start-chips.css.ts';

/**
 * Applied before the filter for mode buttons below, so the row can end up with fewer than six.
 */
const maxChips = 6;

// Only new users see them, on one day.
const SmartChipsTourTooltip = latePart(
  async () => (await import('../tour/tour-tooltips.tsx')).SmartChipsTourTooltip,
);
const SmartChipsTourPromptTooltip = latePart(
  async () => (await import('../tour/tour-tooltips.tsx')).SmartChipsTourPromptTooltip,
);
const SmartChipsCoachmark = latePart(
  async () => (await import('../tour/smart-chips-coachmark.tsx')).SmartChipsCoachmark,
);

export interface StartChipsProps {
  /** True while the omnibox above shows what it has found. */
  isTypeaheadOpen: boolean;
  /** The omnibox has buttons for its modes, so that chips of the same names would only confuse. */
  hasModeButtons?: boolean;
}

/** Below the omnibox of the start page: what the user can begin with, and the tour about it. */
export function StartChips({ isTypeaheadOpen, hasModeButtons = false }: StartChipsProps) {
  const { t } = useTranslation();
  const { connectors, noConnectors } = useConnectorsActivation();
  const { chips: allChips, isLoading } = useSmartChips(maxChips, useNuxPhase() ?? null, {
    isConnectorlessNux: noConnectors,
  });
  // The tour explains just these.
  const isTourEligible = useAtomValue(smartChipsTourEligibleAtom);
  // While the tour is due the mode chips stay in, even beside mode buttons. With mode buttons and
  // no tour, each chip whose kind has a mode drops out.
  const hasAll = !hasModeButtons || isTourEligible;
  const chips = hasAll ? allChips : allChips.filter(({ id }) => !chipKinds[id].mode);
  // Gates the tour as well as the chip state: neither may rely on chips while they load or when
  // the list is empty.
  const hasChips = chips.length > 0 && !isLoading;
  const tour = useSmartChipsTour({
    isSmartChipsEnabled: true,
    isTypeaheadOpen,
    chipsInDom: hasChips,
  });
  const { isBeat4Active, markComplete } = tour;
  useEscapeFirst(markComplete, tour.isActive);
  // In the last step of the tour "chat" is forced active, because the bubble of that step points
  // at open prompts. In other phases null leaves the choice to the state itself.
  const state = useSmartChipsState({
    chips,
    isEnabled: hasChips,
    isTypeaheadOpen,
    forceActiveChip: isBeat4Active ? 'chat' : null,
  });
  const { activeChipId, activeChipData, ghostText } = state;

  const showGhostText = useSetAtom(hoveredChipPromptAtom);
  // The atom outlives this component, so the cleanup takes the text back on unmount as well as
  // before each new text.
  useEffect(() => {
    showGhostText(ghostText);
    return () => showGhostText(null);
  }, [ghostText, showGhostText]);

  // Keyed by connector type, so two connectors of the same type share one entry and the later one
  // wins. The memo keeps the map stable, as the prompts below are recomputed whenever it changes.
  const connected = useMemo(
    () =>
      new Map(
        connectors.map(({ id_attrs, branding }) => {
          const type = getConnectorType(id_attrs?.type ?? id_attrs?.id ?? '');
          const { displayName } = getConnectorRegistryEntry(type);
          return [type, { connectorName: type, displayName, iconUrl: branding?.icon_src }];
        }),
      ),
    [connectors],
  );
  // Matches icons by the topic of a prompt, or by its label when it has no topic. Without an
  // active chip the list is empty.
  const prompts = useMemo(
    () =>
      (activeChipData?.prompts ?? []).map((prompt) => ({
        ...prompt,
        connectorIcons: connectorsOfPrompt(prompt.topic ?? prompt.label, connected),
      })),
    [activeChipData, connected],
  );
  /** Whatever the user does with the open prompts, they know them now. */
  const endTour = () => {
    // Outside the last step this does nothing, so the handlers below can call it every time. The
    // result isn't awaited: the click goes on without waiting for storage.
    if (isBeat4Active) void markComplete();
  };
  const requestFocus = useSetAtom(focusRequestedAtom);
  return (
    <div className={styles.chips} data-spotlight={tour.showSpotlight}>
      <SmartChipsRow
        chips={isLoading ? [] : chips}
        activeChipId={activeChipId}
        disableInteraction={tour.isActive || tour.isChipsTapActive}
        onChipClick={(id) => {
          // The last step is ended before the click is handled, since it would otherwise go on
          // forcing "chat" active against the chip that was chosen.
          endTour();
          state.handleChipClick(id);
        }}
        onType={() => requestFocus('typing')}
      />
      {state.showDropdown && activeChipId && (
        <SmartChipDropdownPanel
          key={activeChipId}
          title={t(chipKinds[activeChipId].label)}
          prompts={prompts}
          staggerPrompts
          isHighlighted={isBeat4Active}
          onHoverPrompt={state.setHoverIndex}
          onPromptClick={(position) => {
            endTour();
            state.handlePromptClick(position);
          }}
          onDismiss={() => {
            endTour();
            state.handleDismiss();
          }}
        />
      )}
      {tour.showSpotlight && <div className={styles.spotlight} />}
      {tour.isActive && (
        <SmartChipsTourTooltip
          currentStep={tour.currentStep}
          totalSteps={tour.totalSteps}
          onNext={tour.goToNextStep}
          onMissing={tour.pause}
        />
      )}
      {tour.isChipsTapActive && <SmartChipsCoachmark />}
      {isBeat4Active && (
        <SmartChipsTourPromptTooltip
          totalSteps={tour.totalSteps}
          hasExternalConnections={!noConnectors}
        />
      )}
    </div>
  );
}
