/*
 * The bar above the brief: its age, the assistant, the choice between list and grid, and a menu
 * with further actions. The view mode lives in a shared atom that the cards read too, while the
 * JSON switch belongs to the parent and only passes through here. A refresh is started here, but
 * its progress and the new time of writing come in as props. A feature flag adds a second menu
 * section for developers.
 */
import { useAtom, useAtomValue } from 'jotai';
import { useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Code, Grid, List, More, Refresh, Sliders, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { currentTimeAtom } from '#ui/features/calendar/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useCorvaneSidePanel } from '#ui/shell/state/side-panel.ts';
import { briefRefreshEvent } from '../brief-events.ts';
import { briefViewModeAtom } from '../cards/brief-state.ts';
import { useRefreshDailyBrief } from '../cards/use-refresh-brief.ts';
import * as styles from './page.css.ts';

/**
 * The dynamic import keeps the assistant out of the code that the page loads at first. Pointing at
 * the button or focusing it already calls prepare, ahead of the click.
 */
const BriefAssistant = latePart(
  async () => (await import('../assistant/brief-assistant.tsx')).BriefAssistant,
);
/**
 * Needed only once a developer opens it from the menu, so it is imported separately as well.
 */
const PromptLab = latePart(async () => (await import('../lab/prompt-lab.tsx')).PromptLab);

export interface BriefToolsProps {
  /** When the brief was written: milliseconds since the epoch, 0 when it isn't known. */
  generatedAt: number;
  /**
   * Adds a spinner in front of the age, which stays visible meanwhile.
   */
  isRefreshing: boolean;
  /**
   * Only marks the menu row as selected here; the parent keeps the value and hands it to the
   * cards.
   */
  showsJson: boolean;
  onToggleJson: () => void;
}

/** How old the brief is, how it is shown, and what helps with it. */
export function BriefTools({
  generatedAt,
  isRefreshing,
  showsJson,
  onToggleJson,
}: BriefToolsProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { refresh } = useRefreshDailyBrief();
  const { openCorvaneSidePanel } = useCorvaneSidePanel();
  // When this is off, the second section is an empty list, which the filter at the end of the
  // config removes, so the menu gets no blank section.
  const isForDevelopers = useFeatureEnabled('kwy_growth_2026_03_10_daily_summary_debug_panel');
  // "5 minutes ago" grows.
  useAtomValue(currentTimeAtom);
  // Is false instead of a text when the time is 0. React renders nothing for false, and the effect
  // below takes it as a reason to stay silent.
  const age =
    generatedAt > 0 &&
    t('updated_ago', { timeAgo: formatTimeAgo(generatedAt, { afterVerb: true }) });
  // The time of the brief that was last taken note of. It starts with the one present at mount, so
  // that one isn't announced. A ref will do, since nothing on screen depends on it.
  const heardOf = useRef(generatedAt);
  // Runs again whenever the age text changes, so the comparison of times is what keeps it quiet.
  // Going from 0 to a first time is silent, going from that to a later one is announced, and the
  // same time with an older age is silent again.
  useEffect(() => {
    // A new brief is worth a word, not each minute that it grows older.
    if (age && heardOf.current > 0 && heardOf.current !== generatedAt) announce(age);
    // Has to come after the comparison, which needs the previous time. It is stored even when
    // nothing was announced, so a first brief becomes the one that the next is compared with.
    heardOf.current = generatedAt;
  }, [age, generatedAt]);
  return (
    <div className={styles.tools}>
      <span className={styles.updated}>
        {isRefreshing && <Spinner size="small" aria-valuetext={t('loading')} />}
        {age}
      </span>
      <Button
        variant="borderless"
        size="small"
        withIconStart={<UIIcon src={Sparkles} size="small" />}
        onPointerEnter={BriefAssistant.prepare}
        onFocus={BriefAssistant.prepare}
        onClick={() => openCorvaneSidePanel({ component: BriefAssistant, props: {} })}
      >
        {t('daily_summary_brief_assistant_panel_title')}
      </Button>
      <ViewToggle />
      <DropdownMenu
        anchor={
          <IconButton variant="borderless" size="small" aria-label={t('more_actions_button')}>
            <UIIcon src={More} />
          </IconButton>
        }
        config={{
          sections: [
            [
              {
                key: 'refresh',
                title: t('daily_summary_refresh_brief'),
                leftAccessory: <UIIcon src={Refresh} size="small" />,
                // The event counts requests: it is reported before the refresh starts, whatever
                // comes of it.
                onClick: () => {
                  reportQepEvent(briefRefreshEvent());
                  // The click doesn't wait for the promise. What the user sees of the work comes
                  // through isRefreshing.
                  void refresh();
                },
              },
            ],
            isForDevelopers
              ? [
                  {
                    key: 'lab',
                    title: 'Prompt lab',
                    leftAccessory: <UIIcon src={Sliders} size="small" />,
                    // The modal's own close function becomes the lab's onClose, so the lab can
                    // dismiss itself. These developer rows have fixed English titles and need no
                    // translation keys.
                    onClick: () => showModal((close) => <PromptLab onClose={close} />),
                  },
                  {
                    key: 'json',
                    title: 'Card JSON',
                    leftAccessory: <UIIcon src={Code} size="small" />,
                    selected: showsJson,
                    onClick: onToggleJson,
                  },
                ]
              : [],
          ].filter((rows) => rows.length > 0),
        }}
      />
    </div>
  );
}

/**
 * Shares the mode with the cards through the atom alone, so the bar has no prop for it.
 */
function ViewToggle() {
  const { t } = useTranslation();
  const [mode, setMode] = useAtom(briefViewModeAtom);
  // Built within the component because the labels need the current translation. The constant
  // assertion keeps the values as the literals "list" and "grid".
  const views = [
    { value: 'list', label: t('daily_summary_list_view'), icon: List },
    { value: 'grid', label: t('daily_summary_card_view'), icon: Grid },
  ] as const;
  // Any selection other than "grid" is stored as "list", so the atom only ever gets one of the two
  // from here.
  return (
    <SegmentedControl
      selectedValue={mode}
      aria-label={t('daily_briefing')}
      onSelection={(value) => setMode(value === 'grid' ? 'grid' : 'list')}
    >
      {views.map(({ value, label, icon }) => (
        <SegmentedControl.Option key={value} value={value} variant="icon" aria-label={label}>
          <UIIcon src={icon} size="small" />
        </SegmentedControl.Option>
      ))}
    </SegmentedControl>
  );
}
