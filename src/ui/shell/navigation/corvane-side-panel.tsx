/*
 * Shows the title, actions and content held in the side panel state, as a column beside the page
 * or, under 800 pixels, as a modal drawer. The same `inside` goes into either frame, and both shut
 * through `close`. Window width and the active flag together decide how much space is reserved and
 * whether the panel handles keys.
 */
import { PanelRightClose } from 'lucide-react';
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useReservePanelWidth } from '#ui/design/breakpoints/content-breakpoint.tsx';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ModalDrawer } from '#ui/design/drawer/modal-drawer.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useCorvaneSidePanel } from '../state/side-panel.ts';
import * as styles from './corvane-side-panel.css.ts';
import { FoldedNavigation } from './navigation-state.ts';
import { usePanelKeys } from './use-panel-keys.ts';

const Collapse = createGlyph(PanelRightClose);
const titleId = 'corvane-side-panel-title';

/** At the right edge of the window: what a page shows beside itself. Over it where there is no room. */
export function CorvaneSidePanel() {
  const { t } = useTranslation();
  const {
    corvaneSidePanelActive: isActive,
    corvaneSidePanelContent: content,
    corvaneSidePanelTitle: title,
    corvaneSidePanelActions: actions,
    corvaneSidePanelContentMode: isContentMode,
    closeCorvaneSidePanel: close,
  } = useCorvaneSidePanel();
  const isNarrow = useMediaQuery('(width < 800px)');
  // Between the whole navigation and the panel a page would be narrower than its contents.
  const isSqueezed = useMediaQuery('(width < 1000px)');
  // An open panel in a 900 pixel window reserves 360; in a 700 pixel one it reserves 0, since the
  // drawer lies over the page.
  useReservePanelWidth({ width: isActive && !isNarrow ? styles.panelWidth : 0, side: 'right' });
  const panelRef = useRef<HTMLElement>(null);
  const handleKey = usePanelKeys(panelRef, isActive && !isNarrow, close);
  const [hasBeenOpen, setHasBeenOpen] = useState(isActive);
  // Set during render, so the contents appear together with the open panel; the check on
  // `hasBeenOpen` keeps this from looping. It is not set back to false, so a closed aside keeps
  // `inside` mounted.
  if (isActive && !hasBeenOpen) setHasBeenOpen(true);

  // The heading carries `titleId` only when there is a title and the header is drawn; otherwise
  // the reference would point at nothing.
  const name =
    title && !isContentMode ? { 'aria-labelledby': titleId } : { 'aria-label': t('details') };
  const inside = isContentMode ? (
    content
  ) : (
    <>
      <header className={styles.header}>
        <h2 id={title ? titleId : undefined} className={styles.title}>
          {title}
        </h2>
        {actions}
        <Tooltip title={t('collapse')}>
          <IconButton
            variant="transparent"
            size="small"
            aria-label={t('collapse')}
            onClick={() => close()}
          >
            <UIIcon src={Collapse} size="small" />
          </IconButton>
        </Tooltip>
      </header>
      <div className={styles.content}>{content}</div>
    </>
  );
  if (isNarrow) {
    return (
      <ModalDrawer
        {...name}
        alignment="right"
        width="100%"
        isOpen={isActive}
        onRequestClose={() => close()}
      >
        {inside}
      </ModalDrawer>
    );
  }
  const closedState = hasBeenOpen ? 'closed' : 'never-open';
  return (
    <aside
      {...name}
      ref={panelRef}
      onKeyDown={handleKey}
      className={styles.panel}
      data-state={isActive ? 'open' : closedState}
      aria-hidden={!isActive}
    >
      {isActive && isSqueezed && <FoldedNavigation />}
      {hasBeenOpen && inside}
    </aside>
  );
}
