/*
 * Lets the user switch the extension's new-tab page, or explains how to do it where the page
 * can't. Which of the two appears depends on the context: with available set, a switch passes
 * changes to the provider; otherwise a button opens a dialog with a picture and numbered steps.
 * The dialog only informs and changes no setting.
 */
import { createContext, useContext, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { getCurrentBrowserName } from '#ui/features/connectors/entry.ts';
import { NewTabPicture } from './new-tab-picture.tsx';
import { OnOffToggle } from './on-off-toggle.tsx';

/** What the extension says of its new-tab page. Its own pages bring it. */
export interface ExtensionNewTab {
  /** Whether the page can switch it; else only the user can, in the browser. */
  available: boolean;
  /**
   * Shown only while available is true. The explanation doesn't depend on it.
   */
  newTabEnabled: boolean;
  setNewTabEnabled: (isEnabled: boolean) => void;
}

/**
 * These values hold wherever no provider stands above, so such pages get the explanation. The
 * empty setter is there for the type, as it isn't reached while available is false.
 */
export const ExtensionNewTabContext = createContext<ExtensionNewTab>({
  available: false,
  newTabEnabled: true,
  setNewTabEnabled: () => {},
});

/** Whether new tabs open with the product. */
export function NewTabToggle() {
  const { t } = useTranslation();
  const { available, newTabEnabled, setNewTabEnabled } = useContext(ExtensionNewTabContext);
  const [isExplained, setIsExplained] = useState(false);
  // Stands after the hooks, so a change of available between renders doesn't alter their order.
  if (available) {
    return (
      <OnOffToggle
        aria-label={t('settings_vesk_as_new_tab')}
        isOn={newTabEnabled}
        onChange={setNewTabEnabled}
      />
    );
  }
  // Chooses both the picture and the steps, so that they describe the same place.
  const isSafari = getCurrentBrowserName() === 'Safari';
  const close = () => setIsExplained(false);
  return (
    <>
      <Button variant="transparent" onClick={() => setIsExplained(true)}>
        {t('settings_extension_turn_off')}
      </Button>
      <Modal open={isExplained} isCentered width="small" onRequestClose={close}>
        <Modal.Header>
          <Modal.Title size="small">{t('disable_vesk_new_tab_tooltip_title')}</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <NewTabPicture isSafari={isSafari} />
          <ol>
            {steps(isSafari).map((key) => (
              <li key={key}>
                <Text>{t(key)}</Text>
              </li>
            ))}
          </ol>
        </Modal.Body>
        <Modal.Footer>
          <Button variant="primary" onClick={close}>
            {t('got_it')}
          </Button>
        </Modal.Footer>
      </Modal>
    </>
  );
}

/**
 * Keys of the texts in the order in which they are numbered. "as const" keeps them as literal
 * types, where plain arrays would widen them to string. Each key is also the React key of its list
 * item, so none may appear twice.
 */
const steps = (isSafari: boolean) =>
  isSafari
    ? ([
        'disable_vesk_new_tab_tooltip_step_1_safari',
        'disable_vesk_new_tab_tooltip_step_2_safari',
        'disable_vesk_new_tab_tooltip_step_3_safari',
      ] as const)
    : ([
        'disable_vesk_new_tab_tooltip_step_1',
        'disable_vesk_new_tab_tooltip_step_2',
        'disable_vesk_new_tab_tooltip_step_3',
      ] as const);
