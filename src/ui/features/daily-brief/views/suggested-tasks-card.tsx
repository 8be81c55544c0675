/*
 * Lists tasks as links under a title that counts them, folded until the user asks for more. The
 * title counts all items, also those that the folded list cuts off. Each click passes a failure
 * text to the opener, so a link that won't open is reported as a non-fatal error and the user sees
 * no snackbar from there.
 */
import { ListChecks, SquareCheck } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { BriefLink } from './brief-link.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import { type CardViewProps, useOpenBriefLink } from './card-view.ts';
import { ExpandableRows, useExpansion } from './see-all.tsx';
import * as styles from './views.css.ts';

/**
 * Made once for the module, so that each render hands UIIcon the same glyph and not a new one.
 */
const Tasks = createGlyph(ListChecks);
const Task = createGlyph(SquareCheck);

/** Work that waits for the user's eyes. */
export function SuggestedTasksCard(props: CardViewProps) {
  const { t } = useTranslation();
  // Without items the card still stands, with a count of 0 and an empty list.
  const { items = [], reasoning } = props.card;
  const open = useOpenBriefLink(props.card);
  const { isExpanded, toggle } = useExpansion(props);
  // The source label is spoken through the task's icon, which gets the role of an image for that.
  // The origin at the end of the row repeats it for the eye and is hidden from screen readers, or
  // they would say it twice. The origin needs both iconKey and sourceLabel, the spoken one just
  // the label.
  return (
    <BriefCardShell
      icon={<UIIcon src={Tasks} size="small" />}
      label={t('daily_summary_card_label_suggested_tasks')}
      title={t('daily_summary_suggested_tasks_title', { count: items.length })}
      cardActions={reasoningAction(reasoning)}
    >
      <ExpandableRows isExpanded={isExpanded} toggle={toggle} count={items.length}>
        {items.map(({ url, title, iconKey, sourceLabel }) => (
          <li key={`${url} ${title}`}>
            <BriefLink
              url={url}
              onOpen={(link) => open(link, { iconKey, failure: 'Failed to open task URL' })}
            >
              <UIIcon
                src={Task}
                size="small"
                className={styles.quiet}
                {...(sourceLabel && { role: 'img', 'aria-label': sourceLabel })}
              />
              <span className={styles.text}>{title}</span>
              {iconKey && sourceLabel && (
                <span aria-hidden="true" className={styles.origin}>
                  <ConnectorIcon connectorName={iconKey} size={16} />
                  <span className={styles.cut}>{sourceLabel}</span>
                </span>
              )}
            </BriefLink>
          </li>
        ))}
      </ExpandableRows>
    </BriefCardShell>
  );
}
