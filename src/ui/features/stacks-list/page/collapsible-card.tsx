import { type ReactNode, useId } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { stackCardCollapseEvent, stackCardExpandEvent } from '#ui/features/stacks/entry.ts';
import * as styles from './collapsible-card.css.ts';
import { useCardCollapseSetting } from './use-card-collapse-setting.ts';

export interface CollapsibleCardProps {
  /** The id of the setting that keeps the user's choice, for all windows. */
  settingId: string;
  /** "line" and "stacked" differ in where the subtitle stands: beside the title or below it. */
  header:
    | { kind: 'line' | 'stacked'; title: string; subtitle?: string }
    | { kind: 'custom'; content: ReactNode };
  headerActions?: ReactNode;
  /** When false, the card is always open. */
  isCollapsible?: boolean;
  isCollapsedInitially?: boolean;
  /** Decides in place of what the user has chosen. */
  isCollapsedOverride?: boolean;
  /** For cards that show a part of themselves when they are folded. */
  showsChildrenWhileCollapsed?: boolean;
  onBeforeCollapse?: (isCollapsed: boolean) => void;
  showDividerLine?: boolean;
  /** `actionSurfaceComponent`, `featureLine` and `veskCardType` of the events. */
  reportedAs?: Readonly<Record<string, string>>;
  className?: string;
  children?: ReactNode;
}

/** A part of a page below a header that folds it, also for the next time. */
export function CollapsibleCard({
  settingId,
  header,
  headerActions,
  isCollapsible = true,
  isCollapsedInitially = false,
  isCollapsedOverride,
  showsChildrenWhileCollapsed = false,
  onBeforeCollapse,
  showDividerLine = true,
  reportedAs = {},
  className,
  children,
}: CollapsibleCardProps) {
  const { t } = useTranslation();
  const contentId = useId();
  const { reportQepEvent } = useAnalytics();
  const [stored, setIsCollapsed] = useCardCollapseSetting(settingId, isCollapsedInitially);
  // The card would open or close before the user's eyes.
  if (isCollapsible && stored === undefined) return null;
  const isCollapsed = isCollapsible && Boolean(isCollapsedOverride ?? stored);
  const label = t(isCollapsed ? 'expand' : 'collapse');

  function toggle() {
    const build = isCollapsed ? stackCardExpandEvent : stackCardCollapseEvent;
    reportQepEvent(build(reportedAs));
    onBeforeCollapse?.(!isCollapsed);
    void setIsCollapsed(!isCollapsed);
  }

  return (
    <div className={className}>
      <div className={styles.header} data-testid="two-column-grid-header">
        {header.kind === 'custom' ? (
          <div className={styles.custom}>{header.content}</div>
        ) : (
          <div className={styles.texts} data-is-stacked={header.kind === 'stacked' || undefined}>
            <h2 className={styles.title} data-testid="two-column-grid-title">
              {header.title}
            </h2>
            {header.subtitle && (
              <span className={styles.subtitle}>
                {header.kind === 'line' && '· '}
                {header.subtitle}
              </span>
            )}
          </div>
        )}
        {isCollapsible && (
          <Tooltip title={label}>
            <IconButton
              variant="borderless"
              size="small"
              aria-label={label}
              aria-expanded={!isCollapsed}
              aria-controls={contentId}
              onClick={toggle}
            >
              <UIIcon src={isCollapsed ? ChevronDown : ChevronUp} />
            </IconButton>
          </Tooltip>
        )}
        {headerActions}
      </div>
      {children && (!isCollapsed || showsChildrenWhileCollapsed) && (
        <div id={contentId}>
          {showDividerLine && <hr className={styles.divider} />}
          {children}
        </div>
      )}
    </div>
  );
}
CollapsibleCard.displayName = 'CollapsibleCard';
