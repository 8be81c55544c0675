/*
 * Puts a short list of sessions in a popover behind an icon button. It keeps just whether the
 * popover is open; the sessions and what is done with them come from the caller. A choice closes
 * the popover and then passes on the id, and a further button leads to the full list when the
 * short one is cut.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { List } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { CompactSessionList, type SessionListProps } from '../landing/session-list.tsx';
import { tool } from '../page/cowork-page.css.ts';
import * as styles from './embedded-header.css.ts';

/**
 * Serves both the cut and the button for the rest: 8 sessions are all shown without the button, 9
 * give eight rows and the button.
 */
const mostSessions = 8;

export interface SessionListPopupProps extends SessionListProps {
  onShowAll: () => void;
}

/** The latest sessions, where there is no room for a list beside the open one. */
export function SessionListPopup({
  sessions,
  onSelect,
  onShowAll,
  onRemove,
  activeSessionId,
}: SessionListPopupProps) {
  const { t } = useTranslation();
  // The popover is controlled, so its trigger and clicks outside work through `onToggle`.
  const [isOpen, setIsOpen] = useState(false);
  const label = t('cowork_embedded_session_list');
  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      placement="bottom-end"
      spacing="large"
      withMotion={popoverMotion}
      closeOnOutsideClick
    >
      <Popover.Trigger asChild>
        <IconButton
          variant="borderless"
          iconSize={18}
          aria-label={label}
          title={label}
          className={tool}
        >
          <UIIcon src={List} />
        </IconButton>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={label} className={styles.sessions}>
          <h2 className={styles.sessionsTitle}>{t('cowork_embedded_session_list_title')}</h2>
          <CompactSessionList
            activeSessionId={activeSessionId}
            onRemove={onRemove}
            sessions={sessions.slice(0, mostSessions)}
            onSelect={(id) => {
              // Choosing a session doesn't close the popover by itself, so it is done here.
              setIsOpen(false);
              onSelect(id);
            }}
          />
          {sessions.length > mostSessions && (
            <Button variant="borderless" onClick={onShowAll}>
              {t('show_all')}
            </Button>
          )}
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
