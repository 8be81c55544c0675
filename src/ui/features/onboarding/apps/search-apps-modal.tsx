/*
 * Lets the user search the apps handed in and connect them from the same tiles as on the page. The
 * typed text is the only state; the matches are derived from it at each render and go to the grid
 * together with the caller's actions. If nothing matches, a message takes the grid's place.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import * as styles from './apps.css.ts';
import { ConnectorTileGrid, type ConnectorTileGridProps } from './connector-tile-grid.tsx';

export interface SearchAppsModalProps extends ConnectorTileGridProps {
  onClose: () => void;
}

/** All apps, to be found by their names. */
export function SearchAppsModal({ apps, actions, onClose }: SearchAppsModalProps) {
  const { t } = useTranslation();
  // Kept as typed, because a trimmed value would swallow the space in "google drive" while it is
  // being written.
  const [text, setText] = useState('');
  const wanted = text.trim().toLowerCase();
  // " GMa " becomes "gma" and finds Gmail. An empty search matches each app that has a name; one
  // without a name is never listed.
  const found = apps.filter(({ branding }) =>
    branding?.display_name?.toLowerCase().includes(wanted),
  );
  return (
    <Modal open isCentered width={950} withCloseButton={t('close')} onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title>{t('show_all_apps')}</Modal.Title>
      </Modal.Header>
      <Modal.Body className={styles.allApps}>
        <TextInput.Container>
          <TextInput.Accessory position="start">
            <UIIcon src={Search} size="small" />
          </TextInput.Accessory>
          <TextInput.Input
            type="search"
            autoFocus
            aria-label={t('onboarding_search_apps')}
            placeholder={t('onboarding_search_apps')}
            value={text}
            onChange={({ target }) => setText(target.value)}
          />
        </TextInput.Container>
        {found.length > 0 ? (
          <ConnectorTileGrid apps={found} actions={actions} />
        ) : (
          <p role="status" className={styles.nothing}>
            {t('no_connector_search_results_text')}
          </p>
        )}
      </Modal.Body>
    </Modal>
  );
}
