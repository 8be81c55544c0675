/*
 * Shows the library as a modal with a sidebar for switching between templates and tones. Using an
 * item hands its id and name to the owner and then closes the modal. Saving a template first
 * stores it here, which opens a question whether to use it right away; agreeing takes the same
 * path as using it from the tab. The modal also keeps file drags, drops and pastes from reaching
 * handlers of the page around it.
 */
import { type ClipboardEvent, type DragEvent, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AssistCustomTemplate } from '#services/compose/contract.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { Tone } from '../items/item-glyphs.ts';
import * as styles from './library.css.ts';
import { TemplatesTab } from './templates-tab.tsx';
import { TonesTab } from './tones-tab.tsx';

export type LibraryTabName = 'templates' | 'tones';

/**
 * The owner controls the modal. activeTab changes when the owner reacts to onSwitchTab, and since
 * the modal is rendered as open throughout, it goes away when the owner stops rendering it after
 * onClose.
 */
export interface AIToolLibraryModalProps {
  activeTab: LibraryTabName;
  onSwitchTab: (tab: LibraryTabName) => void;
  onClose: () => void;
  currentTemplateId: string | undefined;
  currentVoiceId: string | undefined;
  onUseTemplate: (id: string, name: string) => void;
  onUseVoice: (id: string, name: string) => void;
  logComposeEvent: LogComposeEvent;
}

/** Everything that drafts are written by: the user's templates and tones, the company's, and ours. */
export function AIToolLibraryModal({
  activeTab,
  onSwitchTab,
  onClose,
  currentTemplateId,
  currentVoiceId,
  onUseTemplate,
  onUseVoice,
  logComposeEvent,
}: AIToolLibraryModalProps) {
  const { t } = useTranslation();
  // The template saved last, while the question about it is open; undefined closes the dialog. It
  // lives above the tabs, so the question doesn't depend on what the templates tab shows after
  // saving.
  const [savedTemplate, setSavedTemplate] = useState<AssistCustomTemplate>();
  // Shared by the templates tab and the dialog, so both report the choice before they close the
  // library.
  const chooseTemplate = (id: string, name: string) => {
    onUseTemplate(id, name);
    onClose();
  };
  return (
    <Modal
      open
      isCentered
      width={1083}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
      {...keepFiles}
    >
      <div className={styles.library}>
        <AIToolLibrarySidebar activeTab={activeTab} onSwitchTab={onSwitchTab} />
        <div className={styles.main}>
          {activeTab === 'templates' ? (
            <TemplatesTab
              currentId={currentTemplateId}
              onUse={chooseTemplate}
              onSaved={setSavedTemplate}
              logComposeEvent={logComposeEvent}
            />
          ) : (
            <TonesTab
              currentId={currentVoiceId}
              onUse={(id, name) => {
                // Same order as for templates. Tones have no question after saving, so this is the
                // one way to use a tone from here.
                onUseVoice(id, name);
                onClose();
              }}
              logComposeEvent={logComposeEvent}
            />
          )}
        </div>
      </div>
      <ConfirmationDialog
        isOpen={savedTemplate !== undefined}
        title={t('ai_tool_library_use_new_template_title')}
        description={t('ai_tool_library_use_new_template_description', {
          name: savedTemplate?.name ?? '',
        })}
        primaryButtonText={t('ai_tool_library_use_template')}
        onPrimaryButtonClick={() =>
          savedTemplate && chooseTemplate(savedTemplate.id, savedTemplate.name)
        }
        secondaryButtonText={t('ai_tool_library_use_new_template_later')}
        onSecondaryButtonClick={() => setSavedTemplate(undefined)}
      />
    </Modal>
  );
}

/**
 * The page behind the library may take files that are dropped or pasted. And beside a place for them, the
 * browser would open a file in place of the application.
 */
const keepFiles = {
  // React events bubble along the component tree, even out of a portal, so they are stopped here
  // before handlers of the components around the modal get them.
  onDragOver(event: DragEvent) {
    event.stopPropagation();
    // A prevented default means that a place inside has already accepted the files, and its drop
    // effect must stay. Drags without files, such as selected text, are left to the browser.
    if (event.isDefaultPrevented() || !event.dataTransfer.types.includes('Files')) return;
    event.preventDefault();
    // Shows the pointer that refuses a drop. The effect counts because the default has been
    // prevented just before.
    event.dataTransfer.dropEffect = 'none';
  },
  onDrop(event: DragEvent) {
    event.stopPropagation();
    // No check for an inner place is needed as in onDragOver: preventing the default a second time
    // changes nothing.
    if (event.dataTransfer.types.includes('Files')) event.preventDefault();
  },
  // The default is left alone, so pasting into the text fields of the library still works.
  onPaste: (event: ClipboardEvent) => event.stopPropagation(),
};

/**
 * One list feeds both forms of the sidebar, so a new tab appears in each. The const assertion
 * keeps names and labels as literals, which onSwitchTab and t need for their types.
 */
const tabs = [
  { name: 'templates', icon: Document, label: 'ai_tool_library_templates_tab' },
  { name: 'tones', icon: Tone, label: 'ai_tool_library_tones_tab' },
] as const;

/**
 * Narrow windows get a segmented control, wider ones a column of buttons. The control's callback
 * maps its value back to a tab name, and anything other than 'tones' becomes 'templates'.
 */
function AIToolLibrarySidebar({
  activeTab,
  onSwitchTab,
}: Pick<AIToolLibraryModalProps, 'activeTab' | 'onSwitchTab'>) {
  const { t } = useTranslation();
  const isNarrow = useIsNarrowWindow();
  return (
    <nav className={styles.side} aria-label={t('ai_tool_library_title')}>
      <Modal.Title size="small" className={styles.sideTitle}>
        {t('ai_tool_library_title')}
      </Modal.Title>
      {isNarrow ? (
        <SegmentedControl
          selectedValue={activeTab}
          onSelection={(tab) => onSwitchTab(tab === 'tones' ? 'tones' : 'templates')}
          aria-label={t('ai_tool_library_title')}
        >
          {tabs.map(({ name, label }) => (
            <SegmentedControl.Option key={name} value={name}>
              {t(label)}
            </SegmentedControl.Option>
          ))}
        </SegmentedControl>
      ) : (
        tabs.map(({ name, icon, label }) => (
          <StylelessButton
            key={name}
            className={styles.sideRow}
            aria-current={name === activeTab}
            onClick={() => onSwitchTab(name)}
          >
            <UIIcon src={icon} size="small" />
            {t(label)}
          </StylelessButton>
        ))
      )}
    </nav>
  );
}
