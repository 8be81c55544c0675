/*
 * Draws an agent as a card: a coloured band with its icon and tools, then title, draft badge and
 * description. An empty button lies over the card beside the tools, not around them, so a press on
 * a tool never opens the agent. The card holds no rights and no state of its own: whoever renders
 * it decides by the handlers it passes which tools appear.
 */
import { useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { Edit, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import * as styles from './agent-card.css.ts';

export interface AgentCardProps {
  /** One emoji. */
  icon?: string;
  /** The place of the agent's colour in the palette. */
  theme: number;
  /**
   * Also names the buttons: the covering one bears the title alone, the tools put it into their
   * labels, so that cards can be told apart by ear.
   */
  title: string;
  description: string;
  /**
   * Only adds the badge. Where a press leads is up to onClick.
   */
  isDraft?: boolean;
  onClick: () => void;
  /**
   * A missing handler leaves its button out. Undefined is allowed explicitly, so a caller can pass
   * the outcome of a condition, such as canEdit ? edit : undefined.
   */
  onDelete?: (() => void) | undefined;
  onEdit?: (() => void) | undefined;
  /** Shows what there is to know of the agent. */
  onDetails?: (() => void) | undefined;
}

/** An agent to run, with what else its owner may do. */
export function AgentCard({
  icon,
  theme,
  title,
  description,
  isDraft = false,
  onClick,
  onDelete,
  onEdit,
  onDetails,
}: AgentCardProps) {
  const { t } = useTranslation();
  // The palette has a band colour for each mode, so the same theme number looks different when the
  // mode changes.
  const { mode } = useTheme();
  // Ties the description to the covering button, which has no text inside. A generated id keeps
  // many cards on one page from pointing at each other's texts.
  const textId = useId();
  return (
    <div className={styles.card}>
      {/* It covers the card: a button can't hold the others. */}
      <StylelessButton
        className={styles.open}
        aria-label={title}
        aria-describedby={textId}
        onClick={onClick}
      />
      <div className={styles.band} style={{ background: stackColors(theme)[mode].band }}>
        {icon}
        <span className={styles.tools}>
          {onDetails && (
            <IconButton
              size="small"
              isOnPicture
              aria-label={t('agent_studio_about_agent', { name: title })}
              onClick={onDetails}
            >
              <UIIcon src={Info} />
            </IconButton>
          )}
          {onEdit && (
            <IconButton
              size="small"
              isOnPicture
              aria-label={t('agent_studio_edit_agent', { name: title })}
              onClick={onEdit}
            >
              <UIIcon src={Edit} />
            </IconButton>
          )}
          {onDelete && (
            <IconButton
              size="small"
              isOnPicture
              aria-label={t('agent_studio_delete_agent', { name: title })}
              onClick={onDelete}
            >
              <UIIcon src={Trash} />
            </IconButton>
          )}
        </span>
      </div>
      <div className={styles.texts}>
        <div className={styles.head}>
          <span className={styles.title}>{title}</span>
          {isDraft && <Badge tone="subtle">{t('apps_v3_draft_agent_badge')}</Badge>}
        </div>
        <div id={textId} className={styles.description}>
          {description}
        </div>
      </div>
    </div>
  );
}
AgentCard.displayName = 'AgentCard';
