/*
 * Draws linked items that may come from different apps, inside the common shell. One expansion
 * state governs both the summary and the rows: folded, the text is clamped and the list has a
 * limited height, and the toggle handed to ExpandableRows releases both. Each row gives its own
 * iconKey to the opener, where it goes before whatever the address tells about the app.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Apps } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { BriefLink } from './brief-link.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import { type CardViewProps, useOpenBriefLink } from './card-view.ts';
import { ExpandableRows, useExpansion } from './see-all.tsx';
import * as styles from './views.css.ts';

/** What belongs together, though it stands in several apps. */
export function CrossAppContextCard(props: CardViewProps) {
  const { t } = useTranslation();
  const { title, summary, items = [], reasoning } = props.card;
  const open = useOpenBriefLink(props.card);
  // The hook needs the whole props, as it calls onExpand with the card when unfolding, though not
  // when folding.
  const { isExpanded, toggle } = useExpansion(props);
  return (
    <BriefCardShell
      icon={<UIIcon src={Apps} size="small" />}
      label={t('daily_summary_card_label_cross_app')}
      title={title}
      cardActions={reasoningAction(reasoning)}
    >
      {summary && (
        <p className={styles.summary} data-is-clamped={!isExpanded}>
          {summary}
        </p>
      )}
      {items.length > 0 && (
        <ExpandableRows isExpanded={isExpanded} toggle={toggle} count={items.length}>
          {items.map(({ url, title: name, iconKey }) => (
            <li key={`${url} ${name}`}>
              <BriefLink url={url} onOpen={(link) => open(link, { iconKey })}>
                {iconKey && <ConnectorIcon connectorName={iconKey} size={16} />}
                <span className={styles.text}>{name}</span>
              </BriefLink>
            </li>
          ))}
        </ExpandableRows>
      )}
    </BriefCardShell>
  );
}
