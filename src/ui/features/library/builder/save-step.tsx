/*
 * Shows the form for the name, the description and the sharing of an item. It keeps no values
 * itself: each change goes out through onDescribe or onShare, and what is shown comes back in
 * through item. The save button and the Enter key in the name field both submit the form, and the
 * submit handler calls onSave. Nothing is checked here, so an empty name is passed on as it is.
 */
import { useId } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { ComposeVoice } from '#services/compose/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import * as styles from './builder.css.ts';
import { BuilderSteps } from './builder-steps.tsx';

export interface SaveStepProps {
  /**
   * Keys, not texts: they are translated here, and the other labels of the form are the same for
   * every kind of item.
   */
  labels: Record<'title' | 'namePlaceholder' | 'descriptionPlaceholder' | 'share', PlainMessageKey>;
  item: Pick<ComposeVoice, 'name' | 'description' | 'accessType'>;
  /**
   * Gets only the field that was edited, so the caller has to merge it into the item; replacing
   * both would lose the other one.
   */
  onDescribe: (changes: { name?: string; description?: string }) => void;
  /**
   * The toggle knows two values: on gives 'team', off gives 'individual'.
   */
  onShare: (accessType: 'individual' | 'team') => void;
  onBack: () => void;
  /**
   * Reports the click and nothing more; whether to ask the user first is up to the caller.
   */
  onCancel: () => void;
  onSave: () => void;
  /**
   * While it is true, the save button shows that it is busy and a submit does nothing.
   */
  isSaving: boolean;
}

/** What it is called, and who may use it. */
export function SaveStep({
  labels,
  item: { name, description, accessType },
  onDescribe,
  onShare,
  onBack,
  onCancel,
  onSave,
  isSaving,
}: SaveStepProps) {
  const { t } = useTranslation();
  // Prefix for the input ids that the labels point to, unique for each mounted form.
  const id = useId();
  return (
    <form
      onSubmit={(event) => {
        // Otherwise the browser would send the form itself and load the page anew.
        event.preventDefault();
        // Checked here because the Enter key also gets to this handler, not just a click on the
        // button.
        if (!isSaving) onSave();
      }}
    >
      <Modal.Header hasBottomSpacing="title-standard">
        <div className={styles.head}>
          <BuilderSteps current="save" />
          <Modal.Title size="medium">{t(labels.title)}</Modal.Title>
        </div>
      </Modal.Header>
      <Modal.Body hasVerticalSpacing={false}>
        <div className={styles.form}>
          <div className={styles.field}>
            <label className={styles.label} htmlFor={`${id}-name`}>
              {t('compose_settings_from_sources_name_input_label')}
            </label>
            <TextInput.Container size="large">
              <TextInput.Input
                id={`${id}-name`}
                autoFocus
                placeholder={t(labels.namePlaceholder)}
                value={name}
                onChange={(event) => onDescribe({ name: event.target.value })}
              />
            </TextInput.Container>
          </div>
          <div className={styles.field}>
            <label className={styles.label} htmlFor={`${id}-description`}>
              {t('compose_settings_from_sources_description_input_label')}
            </label>
            <TextArea
              id={`${id}-description`}
              size="large"
              rows={3}
              maxRows={6}
              placeholder={t(labels.descriptionPlaceholder)}
              value={description}
              onChange={(event) => onDescribe({ description: event.target.value })}
            />
          </div>
          <div className={styles.field}>
            <span className={styles.label}>{t('compose_settings_from_sources_sharing_label')}</span>
            <FormLabel
              variant="control"
              withControl={
                <Toggle
                  checked={accessType === 'team'}
                  onChange={(event) => onShare(event.target.checked ? 'team' : 'individual')}
                />
              }
            >
              {t(labels.share)}
            </FormLabel>
          </div>
        </div>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" size="large" onClick={onBack}>
          {t('assistant_ai_tool_back_button')}
        </Button>
        <span className={styles.spring} />
        <Button variant="borderless" size="large" onClick={onCancel}>
          {t('compose_tones_pane_cancel')}
        </Button>
        <Button variant="primary" size="large" type="submit" isLoading={isSaving}>
          {t('compose_tones_pane_save')}
        </Button>
      </Modal.Footer>
    </form>
  );
}
