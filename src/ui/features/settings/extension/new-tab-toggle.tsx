import { createContext, useContext, useId, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { getCurrentBrowserName } from '#ui/features/connectors/entry.ts';

/** What the extension says of its new-tab page. Its own pages bring it. */
export interface ExtensionNewTab {
  /** Whether the page can switch it; else only the user can, in the browser. */
  available: boolean;
  newTabEnabled: boolean;
  setNewTabEnabled: (isEnabled: boolean) => void;
}

export const ExtensionNewTabContext = createContext<ExtensionNewTab>({
  available: false,
  newTabEnabled: true,
  setNewTabEnabled: () => {},
});

/** Whether new tabs open with the product. */
export function NewTabToggle() {
  const { t } = useTranslation();
  const id = useId();
  const { available, newTabEnabled, setNewTabEnabled } = useContext(ExtensionNewTabContext);
  const [isExplained, setIsExplained] = useState(false);
  if (available) {
    return (
      <>
        <label htmlFor={id}>
          {t(newTabEnabled ? 'settings_extension_on' : 'settings_extension_off')}
        </label>
        <Toggle
          id={id}
          checked={newTabEnabled}
          onChange={(event) => setNewTabEnabled(event.target.checked)}
        />
      </>
    );
  }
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
          <ol>
            {steps(getCurrentBrowserName() === 'Safari').map((key) => (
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
