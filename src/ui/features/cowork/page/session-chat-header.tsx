import { PanelLeftOpen } from 'lucide-react';
import type { Ref } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { ArrowLeft } from '#ui/design/icons/glyphs.ts';
import { SessionMenu } from '../folders/session-menu.tsx';
import { AgentStatusBadge } from '../landing/agent-status.tsx';
import * as styles from './cowork-page.css.ts';
import type { OpenSession } from './open-session.ts';
import { ToolButton } from './tool-button.tsx';

const Expand = createGlyph(PanelLeftOpen);

export interface SessionChatHeaderProps extends Pick<OpenSession, 'session' | 'agentStatus'> {
  /** This action and the next are there while the sidebar isn't. */
  onExpandSidebar?: (() => void) | undefined;
  onBack?: (() => void) | undefined;
  /** The button that expands the sidebar. */
  toggleRef?: Ref<HTMLButtonElement> | undefined;
}

/** What is open, how its agent is, and what can be done with it. */
export function SessionChatHeader({
  session,
  agentStatus,
  onExpandSidebar,
  onBack,
  toggleRef,
}: SessionChatHeaderProps) {
  const { t } = useTranslation();
  return (
    <header className={styles.head}>
      {onExpandSidebar && (
        <ToolButton
          ref={toggleRef}
          icon={Expand}
          label={t('cowork_expand_sidebar')}
          onClick={onExpandSidebar}
        />
      )}
      {onBack && <ToolButton icon={ArrowLeft} label={t('cowork_back_label')} onClick={onBack} />}
      <h1 className={styles.title}>{session.title}</h1>
      <AgentStatusBadge status={agentStatus} />
      <span className={styles.spring} />
      <SessionMenu />
    </header>
  );
}
