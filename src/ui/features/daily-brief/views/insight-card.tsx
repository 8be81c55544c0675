/*
 * Draws a card from whichever fields it has: summary, metrics, items and footer each appear only
 * when there is something to show. Icon and label come from the source, with sparkles and a
 * general label in reserve, and the type stands in for a missing title. DailyBriefCardView falls
 * back to this view, so it can't count on an optional field being there.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { BriefCardFooter } from './brief-card-footer.tsx';
import { BriefLink } from './brief-link.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import { type CardViewProps, useOpenBriefLink } from './card-view.ts';
import * as styles from './views.css.ts';

/**
 * Items beyond this are left out, with no button to unfold them: of five, the first three show.
 * Metrics have no such limit.
 */
const mostItems = 3;

/** Any card that has no view of its own, also of kinds that this version doesn't know. */
export function InsightCard({ card }: CardViewProps) {
  const { t } = useTranslation();
  const open = useOpenBriefLink(card);
  // The empty defaults let the length checks below work on a card that lacks metrics or items. A
  // metric with the value 12 and the change +3 reads "12 (+3)"; without a change the value stands
  // alone.
  const { source, title, type, summary, metrics = [], items = [], footer, reasoning } = card;
  return (
    <BriefCardShell
      icon={
        source?.iconKey ? (
          <ConnectorIcon connectorName={source.iconKey} size={16} />
        ) : (
          <UIIcon src={Sparkles} size="small" />
        )
      }
      label={source?.label ?? t('daily_summary_card_label_insight')}
      title={title ?? type}
      cardActions={reasoningAction(reasoning)}
    >
      {summary && <p className={styles.summary}>{summary}</p>}
      {metrics.length > 0 && (
        <dl className={styles.metrics}>
          {metrics.map(({ id, label, value, change }) => (
            <div key={id} className={styles.metric}>
              <dt className={styles.name}>{label}</dt>
              <dd className={styles.figure}>{change ? `${value} (${change})` : value}</dd>
            </div>
          ))}
        </dl>
      )}
      {items.length > 0 && (
        <ul className={styles.rows}>
          {items.slice(0, mostItems).map(({ url, title: name, subtitle, iconKey }) => (
            <li key={`${url} ${name}`}>
              <BriefLink url={url} onOpen={(link) => open(link, { iconKey })}>
                {iconKey && <ConnectorIcon connectorName={iconKey} size={16} />}
                <span className={styles.texts}>
                  <span className={styles.text}>{name}</span>
                  {subtitle && <span className={styles.detail}>{subtitle}</span>}
                </span>
              </BriefLink>
            </li>
          ))}
        </ul>
      )}
      {footer && <BriefCardFooter footer={footer} />}
    </BriefCardShell>
  );
}
