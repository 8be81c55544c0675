/*
 * Draws the bar above an embedded page: the logo button, title and agent status at the start, the
 * tools and the list of sessions at the end. What is open comes from `useOpenSession`, while the
 * list, the title and the reactions to clicks come from the owner through props. The header keeps
 * no state of its own and passes clicks on to those callbacks.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { VeskLogoBright, VeskLogoDark } from '#ui/icons/connector-logos/drawn-logos.tsx';
import { AgentStatusBadge } from '../landing/agent-status.tsx';
import { useOpenSession } from '../page/open-session.ts';
import { ToolButton } from '../page/tool-button.tsx';
import * as styles from './embedded-header.css.ts';
import { SessionListPopup } from './session-list-popup.tsx';
import { SessionMenu } from './session-menu.tsx';

/** What the program that holds the page adds. */
export interface HeaderAction {
  /**
   * Tells the buttons apart for React and isn't passed on to them, so it has to be unique among
   * the actions.
   */
  key: string;
  label: string;
  icon: Glyph;
  onClick: () => void;
}

export interface EmbeddedHeaderProps {
  title?: ReactNode;
  /**
   * Those to choose from in the popup; the open one is marked by its id.
   */
  sessions: readonly CoworkSession[];
  onSelectSession: (id: string) => void;
  onRemoveSession: (session: CoworkSession) => void;
  onNewTask: () => void;
  /** Opens the page in a window of its own. */
  onOpenCowork: () => void;
  /** Stand at the end. */
  headerActions?: readonly HeaderAction[];
}

/** Above the page where another program holds it. `useOpenSession` tells what is open below. */
export function EmbeddedHeader({
  title,
  sessions,
  onSelectSession,
  onRemoveSession,
  onNewTask,
  onOpenCowork,
  headerActions = [],
}: EmbeddedHeaderProps) {
  const { t } = useTranslation();
  const Logo = useTheme().mode === 'dark' ? VeskLogoDark : VeskLogoBright;
  // Without an open session the status, the session menu and the button for a new task are left
  // out, while the list of sessions remains.
  const openSession = useOpenSession();
  // The divider appears only if a title or a status follows it. `onOpenCowork` serves both the
  // logo button and the popup's "show all".
  return (
    <header className={styles.head}>
      <Tooltip title={t('open_vesk_in_new_tab')} placement="bottom" openDelay={400}>
        <Button variant="borderless" withIconStart={<Logo size={20} />} onClick={onOpenCowork}>
          {t('vesk')}
        </Button>
      </Tooltip>
      {(title || openSession) && <span className={styles.divider} />}
      {title && <h1 className={styles.title}>{title}</h1>}
      {openSession && <AgentStatusBadge status={openSession.agentStatus} />}
      <span className={styles.spring} />
      {openSession && (
        <>
          <SessionMenu />
          <ToolButton icon={Plus} label={t('cowork_embedded_new_task')} onClick={onNewTask} />
        </>
      )}
      <SessionListPopup
        sessions={sessions}
        activeSessionId={openSession?.session.id}
        onSelect={onSelectSession}
        onRemove={onRemoveSession}
        onShowAll={onOpenCowork}
      />
      {headerActions.map(({ key, ...action }) => (
        <ToolButton key={key} {...action} />
      ))}
    </header>
  );
}
