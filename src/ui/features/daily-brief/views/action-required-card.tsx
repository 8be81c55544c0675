/*
 * Lists the conversations of a card, cut to the number that the current view mode allows. A click
 * on a row goes through BriefLink to the opener made for this card, which is also told the icon
 * key of the row. The reasoning, where there is one, goes into the head of the shared frame.
 */
import { useAtomValue } from 'jotai';
import { CircleAlert } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { briefItemLimits, briefViewModeAtom } from '../cards/brief-state.ts';
import { BriefLink } from './brief-link.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import { type CardViewProps, useOpenBriefLink } from './card-view.ts';
import * as styles from './views.css.ts';

const Attention = createGlyph(CircleAlert);

/** Conversations that wait for the user. */
export function ActionRequiredCard({ card }: CardViewProps) {
  const { t } = useTranslation();
  const open = useOpenBriefLink(card);
  // Read through the atom, so the list grows or shrinks when the view mode changes. The cut keeps
  // the first items, and so relies on the order in which the card brings them.
  const limit = briefItemLimits[useAtomValue(briefViewModeAtom)];
  // A row without a url is plain text, as BriefLink then makes no anchor. The timestamp is shown
  // only beside a badge: "Waiting" and "2h" read "Waiting · 2h", and "Waiting" alone has no dot
  // after it.
  return (
    <BriefCardShell
      icon={<UIIcon src={Attention} size="small" />}
      label={t('daily_summary_card_label_attention')}
      title={t('daily_summary_action_required_title')}
      cardActions={reasoningAction(card.reasoning)}
    >
      <ul className={styles.rows}>
        {card.items?.slice(0, limit).map(({ title, subtitle, iconKey, url, badge, timestamp }) => (
          <li key={`${url} ${title}`}>
            <BriefLink
              url={url}
              className={styles.conversation}
              onOpen={(link) => open(link, { iconKey })}
            >
              {iconKey && <ConnectorIcon connectorName={iconKey} size={20} />}
              <span className={styles.texts}>
                <span className={styles.name}>{title}</span>
                {subtitle && <span className={styles.detail}>{subtitle}</span>}
              </span>
              {badge && (
                <Badge tone="subtle" className={styles.state}>
                  {[badge, timestamp].filter(Boolean).join(' · ')}
                </Badge>
              )}
            </BriefLink>
          </li>
        ))}
      </ul>
    </BriefCardShell>
  );
}
