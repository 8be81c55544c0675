/*
 * Draws up to three metrics in the order the card gives them, each with an arrow, a label and a
 * count. The direction is told twice: as a data attribute by which the styles turn or colour the
 * arrow, and in visually hidden words for those who can't see it.
 */
import { MoveUp, TrendingUp } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import type { CardViewProps } from './card-view.ts';
import * as styles from './views.css.ts';

const Trends = createGlyph(TrendingUp);
/**
 * One glyph serves every direction, as styles.arrow does the turning.
 */
const Arrow = createGlyph(MoveUp);
const mostMetrics = 3;

/** Where more or less is going on than before. */
export function TrendsCard({ card }: CardViewProps) {
  const { t } = useTranslation();
  const name = t('daily_summary_card_label_trends');
  // A missing direction counts as neutral. It is also part of a translation key, so a new
  // direction needs a text and an arrow rule. A value that can't be read as a number counts as 0:
  // "12" gives 12, "n/a" gives 0.
  return (
    <BriefCardShell
      icon={<UIIcon src={Trends} size="small" />}
      label={name}
      title={card.title}
      cardActions={reasoningAction(card.reasoning)}
    >
      <ul aria-label={name} className={styles.rows}>
        {card.metrics
          ?.slice(0, mostMetrics)
          .map(({ id, label, value, direction = 'neutral' as const }) => (
            <li key={`${id} ${label}`} className={styles.trend}>
              <UIIcon
                src={Arrow}
                size="small"
                className={styles.arrow}
                data-direction={direction}
              />
              <span className={visuallyHidden}>
                {t(`daily_summary_trends_direction_${direction}`)}
              </span>
              <span className={styles.text}>{label}</span>
              <span className={styles.figure}>
                {t('daily_summary_trends_activity_count', { count: Number(value) || 0 })}
              </span>
            </li>
          ))}
      </ul>
    </BriefCardShell>
  );
}
