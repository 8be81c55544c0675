/*
 * Puts together the field, list, hints and preview tooltip of the search dialog around one shared
 * omnibox object. The typeahead produces rows, the retry hook may put placeholders in their place,
 * and `useOmnibox` builds on the outcome, so the three hooks have to run in this order.
 */
import { useEffect, useMemo } from 'react';
import { useLocation } from 'react-router';
import { actionSurface } from '#analytics/events/action-surface.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { ImageSearchControls } from '#ui/features/image-search/entry.ts';
import { OmniboxField } from '../field/omnibox-field.tsx';
import { OmniboxHints } from '../footer/omnibox-hints.tsx';
import { OmniboxList } from '../list/omnibox-list.tsx';
import { RowPreviewTooltip } from '../list/row-preview-tooltip.tsx';
import { useTypeahead } from '../search/use-typeahead.ts';
import { useOmniboxSurface } from '../surface.ts';
import { useOmnibox } from '../use-omnibox.ts';
import * as styles from './search-modal.css.ts';
import { useZeroStateRetry } from './use-zero-state-retry.ts';

/**
 * Kept outside the component so that it is the same object at each render.
 */
const instanceConfig = { isModalSurface: true };

/** The omnibox of the search dialog. It lives as long as that is open. */
export function SearchModalContent({ onRequestClose }: { onRequestClose: () => void }) {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  const surface = useOmniboxSurface({ isModal: true });
  const typeahead = useTypeahead({
    surface,
    isInstanced: true,
    instanceConfig,
    featureLine: 'search',
    actionSurfaceComponent: 'omnibox',
    veskActionSurface: actionSurface(pathname),
    tashenActionSurface: 'modal',
    startOpen: true,
  });
  // Takes the typeahead as it came, not `shown`: placeholders counted as rows would end the
  // waiting at once.
  const rows = useZeroStateRetry(typeahead);
  // Everything below sees the placeholders as ordinary rows. The memo makes a new object only when
  // the typeahead or the rows change.
  const shown = useMemo(() => ({ ...typeahead, rows }), [typeahead, rows]);
  const omnibox = useOmnibox({ typeahead: shown, surface, onRequestClose });
  const { inputRef } = omnibox;
  // The dialog is told not to take the focus itself, so the field does it here, once it is
  // mounted.
  useEffect(() => inputRef.current?.focus(), [inputRef]);
  return (
    <>
      <div className={styles.bar}>
        <OmniboxField
          omnibox={omnibox}
          className={styles.field}
          placeholder={t('omnibox_mode_find_anything')}
        />
        <ImageSearchControls isShown={false} omnibox={omnibox} />
        <Keycap symbol="Esc" size="xsmall" variant="opacity" />
      </div>
      <div className={styles.body}>
        <OmniboxList omnibox={omnibox} />
      </div>
      <OmniboxHints omnibox={omnibox} />
      <RowPreviewTooltip omnibox={omnibox} />
    </>
  );
}
