/*
 * Renders the sidebar's head with its collapse button, a row that starts a new task, and the
 * compact session list. It keeps no state of its own: both buttons only call back to the caller,
 * which decides what is shown next. Props that it doesn't take out by name go on to the list as
 * they came.
 */
import { PanelLeftClose } from 'lucide-react';
import type { Ref } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useFoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { compactRow } from '../landing/session-list.css.ts';
import { CompactSessionList, type CompactSessionListProps } from '../landing/session-list.tsx';
import * as styles from './cowork-page.css.ts';
import { ToolButton } from './tool-button.tsx';

const Collapse = createGlyph(PanelLeftClose);

/**
 * The list's own props are part of this contract and reach it through the rest spread. A prop
 * added here must also be named in the destructuring, or it lands on the list too.
 */
export interface SessionSidebarProps extends CompactSessionListProps {
  onNewTask: () => void;
  onCollapse: () => void;
  /** The button that collapses it. */
  toggleRef: Ref<HTMLButtonElement>;
}

/** All sessions, beside the open one. */
export function SessionSidebar({ onNewTask, onCollapse, toggleRef, ...list }: SessionSidebarProps) {
  const { t } = useTranslation();
  useFoldedNavigation();
  return (
    <aside className={styles.sidebar} aria-label={t('cowork_embedded_session_list')}>
      <div className={styles.sidebarHead}>
        <h2 className={styles.sidebarName}>{t('cowork')}</h2>
        <span className={styles.spring} />
        <ToolButton ref={toggleRef} icon={Collapse} label={t('collapse')} onClick={onCollapse} />
      </div>
      <StylelessButton className={compactRow} onClick={onNewTask}>
        <UIIcon src={Plus} size="small" />
        {t('cowork_embedded_new_task')}
      </StylelessButton>
      <h3 className={styles.sidebarTitle}>{t('cowork_sessions_aria')}</h3>
      <CompactSessionList {...list} />
    </aside>
  );
}
