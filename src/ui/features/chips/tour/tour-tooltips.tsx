/*
 * Shows the bubbles of the chip tour: three at chips with a picture and a button, and a last one
 * beside the open prompts without a button. Each looks up its target in the page by a data
 * attribute and renders nothing until it has found it. The current step comes from the caller,
 * which is told when the user goes on or when a chip can't be found.
 */
import { useEffect, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { NextStepButton, takeLostFocus } from './next-step-button.tsx';
import { TourAsset, type TourBeat } from './tour-asset.tsx';
import { TourBubble } from './tour-bubble.tsx';

const log = tagged('SmartChipsTourTooltip');

/** After so many frames a chip won't come any more. */
const framesToWait = 30;

interface TourStep {
  chip: TourBeat;
  titleKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
}

/**
 * The order is that of the tour: step 1 is the first entry. The last step isn't among them, as it
 * has its own component.
 */
const steps: readonly TourStep[] = [
  {
    chip: 'chat',
    titleKey: 'omnibox_smart_chips_tour_step1_title',
    descriptionKey: 'omnibox_smart_chips_tour_step1_description',
  },
  {
    chip: 'write',
    titleKey: 'omnibox_smart_chips_tour_step2_title',
    descriptionKey: 'omnibox_smart_chips_tour_step2_description',
  },
  {
    chip: 'organize',
    titleKey: 'omnibox_smart_chips_tour_step3_title',
    descriptionKey: 'omnibox_smart_chips_tour_step3_description',
  },
];

export interface SmartChipsTourTooltipProps {
  currentStep: number;
  totalSteps: number;
  onNext: () => void;
  /** Called when the chip isn't on the page: without it nobody could go on. */
  onMissing: () => void;
}

/** One of the first three steps, below its chip. */
export function SmartChipsTourTooltip(props: SmartChipsTourTooltipProps) {
  // Step 0 and steps after the third find no entry and render nothing. The key mounts a fresh
  // tooltip for each chip, so the anchor of the step before is never reused.
  const step = steps[props.currentStep - 1];
  return step && <ChipTooltip key={step.chip} {...props} step={step} />;
}

function ChipTooltip({
  step,
  currentStep,
  totalSteps,
  onNext,
  onMissing,
}: SmartChipsTourTooltipProps & { step: TourStep }) {
  const { t } = useTranslation();
  const { chip, titleKey, descriptionKey } = step;
  const [anchor, setAnchor] = useState<Element>();
  // Looks once per frame until the chip has a size, as it can be in the page before it is laid
  // out. With 30 frames that is about half a second at 60 Hz. A new onMissing would restart the
  // count, so the caller has to pass a stable function.
  useEffect(() => {
    let frames = 0;
    let request = requestAnimationFrame(function look() {
      const element = document.querySelector(`[data-smart-chip="${chip}"]`);
      // A chip that isn't there counts as one without size.
      const { width = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
      frames += 1;
      if (element && width > 0 && height > 0) {
        setAnchor(element);
      } else if (frames < framesToWait) {
        request = requestAnimationFrame(look);
      } else {
        log.infoRemoteNoPii('SmartChips tour anchor never reached non-zero layout', {
          chipId: chip,
          framesAttempted: frames,
        });
        // Reached at most once per run of the effect, since no further frame is requested on this
        // path.
        onMissing();
      }
    });
    // The variable holds the latest request, so this stops the loop at whichever frame it has
    // reached.
    return () => cancelAnimationFrame(request);
  }, [chip, onMissing]);
  return (
    anchor && (
      <TourBubble
        anchor={anchor}
        placement="bottom"
        picture={<TourAsset beat={chip} />}
        title={t(titleKey)}
        text={t(descriptionKey)}
        step={currentStep}
        totalSteps={totalSteps}
      >
        <NextStepButton onClick={onNext}>{t('chat_forward_onboarding_next')}</NextStepButton>
      </TourBubble>
    )
  );
}

/** The panel of prompts has to be there, and in its place. */
const panelDelayMs = 650;

/** Pixels that a bubble takes beside what it points at. */
const bubbleRoom = 340;

export interface SmartChipsTourPromptTooltipProps {
  totalSteps: number;
  hasExternalConnections: boolean;
}

/** The last step, beside the open prompts. */
export function SmartChipsTourPromptTooltip({
  totalSteps,
  hasExternalConnections,
}: SmartChipsTourPromptTooltipProps) {
  const { t } = useTranslation();
  const isNarrow = useMediaQuery('(max-width: 1099px)');
  const [anchor, setAnchor] = useState<Element | null>(null);
  useEffect(() => {
    // Looks only once, unlike the search for a chip. If there is no panel by then, the anchor
    // stays null and no bubble comes.
    const timer = setTimeout(() => {
      const prompts = document.querySelector('[data-smart-chip-dropdown]');
      setAnchor(prompts);
      // Moves to the first prompt only if focus has fallen back to the body, as happens when the
      // button of the step before is removed. Focus that is elsewhere stays.
      takeLostFocus(prompts?.querySelector('button') ?? null);
    }, panelDelayMs);
    return () => clearTimeout(timer);
  }, []);
  // The bubble goes to the left of the prompts if there is room. On a wide window a panel starting
  // at 500 px gets it on the left, one at 300 px gets it on top, as 300 is less than 340. Narrow
  // windows get it on top in any case.
  return (
    anchor && (
      <TourBubble
        anchor={anchor}
        placement={isNarrow || anchor.getBoundingClientRect().left < bubbleRoom ? 'top' : 'left'}
        title={t('omnibox_smart_chips_tour_step4_title')}
        text={t(
          hasExternalConnections
            ? 'omnibox_smart_chips_tour_step4_description'
            : 'omnibox_smart_chips_tour_step4_description_connectorless',
        )}
        step={totalSteps}
        totalSteps={totalSteps}
      />
    )
  );
}
