/*
 * Lays out the assistant's panel: a header with title and buttons, a switch between two tabs, and
 * their panes. The chosen tab lives in an atom and not in the component, so other code can read or
 * set it. Both panes are rendered all the time and the switch only changes `aria-hidden`, which
 * the styles turn into `display: none`; a half-written text or a scroll position needn't be
 * rebuilt when the user comes back to a tab.
 */
import { useAtom } from 'jotai';
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './assistant.css.ts';
import { briefAssistantTabAtom } from './use-open-brief-chat.ts';

export interface BriefAssistantPanelProps {
  /**
   * May be empty, as long as there is no conversation to show. The tab is there all the same.
   */
  askPane: ReactNode;
  tunePane: ReactNode;
  /** Stand beside the title. */
  actions?: ReactNode;
  /**
   * Without it there is no close button.
   */
  onCollapse?: () => void;
}

/** Beside the brief: questions about it, and wishes for it. */
export function BriefAssistantPanel({
  askPane,
  tunePane,
  actions,
  onCollapse,
}: BriefAssistantPanelProps) {
  const { t } = useTranslation();
  // Shared with whatever else uses the atom, so the tab can change without a click here.
  const [tab, setTab] = useAtom(briefAssistantTabAtom);
  // The order here is that of the tabs. `as const` keeps the ids as the literals 'ask' and 'tune',
  // which is what lets `chosen.id` go into the atom without a cast.
  const panes = [
    { id: 'ask', label: t('daily_summary_brief_assistant_tab_ask'), content: askPane },
    { id: 'tune', label: t('daily_summary_brief_assistant_tab_tune'), content: tunePane },
  ] as const;
  return (
    <section
      aria-label={t('daily_summary_brief_assistant_panel_label')}
      className={styles.assistant}
    >
      <header className={styles.head}>
        <UIIcon src={Sparkles} size="small" className={styles.sign} />
        <h2 className={styles.title}>{t('daily_summary_brief_assistant_panel_title')}</h2>
        {actions}
        {onCollapse && (
          <Tooltip title={t('daily_summary_brief_assistant_collapse_tooltip')}>
            <IconButton
              variant="transparent"
              size="small"
              aria-label={t('daily_summary_brief_assistant_collapse_tooltip')}
              onClick={onCollapse}
            >
              <UIIcon src={Close} size="small" />
            </IconButton>
          </Tooltip>
        )}
      </header>
      <SegmentedControl
        aria-label={t('daily_summary_brief_assistant_panel_title')}
        className={styles.tabs}
        selectedValue={tab}
        onSelection={(value) => {
          // Looked up rather than cast: a value that is no pane's id finds nothing and is ignored.
          const chosen = panes.find(({ id }) => id === value);
          // With 'ask' open, 'tune' is written to the atom, while another 'ask' writes nothing.
          if (chosen && chosen.id !== tab) setTab(chosen.id);
        }}
      >
        {panes.map(({ id, label }) => (
          <SegmentedControl.Option key={id} value={id}>
            {label}
          </SegmentedControl.Option>
        ))}
      </SegmentedControl>
      {panes.map(({ id, label, content }) => (
        <div
          key={id}
          role="tabpanel"
          aria-label={label}
          aria-hidden={id !== tab}
          className={styles.pane}
        >
          {content}
        </div>
      ))}
    </section>
  );
}
