/*
 * Supplies the frame of the connect forms and the labelled text field that goes into it. Neither
 * holds the entered values: the caller passes value and isValid down and gets changes through
 * onChange, then onSubmit tells it that the form was sent. The form sits in the body of the modal
 * and its submit button in the footer, tied together by a generated id. While isLoading is set
 * nothing more is submitted, and the cancel button works only if canGiveUp is set too.
 */
import { CircleAlert } from 'lucide-react';
import { type ReactNode, useId, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Eye, EyeOff } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { Connector } from '../model/connector-records.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import * as styles from './prompts.css.ts';
import { useFocusWhileBusy } from './use-focus-while-busy.ts';

const AlertSign = createGlyph(CircleAlert);

export interface FormDialogProps {
  connector: Connector;
  subtitle: string | undefined;
  /**
   * Goes both to the aria-labelledby of the dialog and to the id of its title, which have to
   * match. Without it neither attribute is passed.
   */
  titleId?: string;
  /**
   * Worked out by the caller, since the dialog doesn't know what its children hold.
   */
  isValid: boolean;
  /** Nothing can be changed while the app is being connected. */
  isLoading?: boolean;
  /** The user is in the browser, where nobody sees whether they have closed the page. */
  canGiveUp?: boolean;
  onSubmit: () => void;
  /**
   * Called by the cancel button and also when the modal asks to be closed. The latter isn't held
   * back by isLoading, so it can come while a connection is under way.
   */
  onCancel: () => void;
  children: ReactNode;
}

/** Asks for what an app wants to know before it can be connected. */
export function FormDialog({
  connector,
  subtitle,
  titleId,
  isValid,
  isLoading = false,
  canGiveUp = false,
  onSubmit,
  onCancel,
  children,
}: FormDialogProps) {
  const { t } = useTranslation();
  // The button in the footer lies outside the form element, and only this id in its form attribute
  // makes it submit the form.
  const formId = useId();
  useFocusWhileBusy(isLoading);
  const { id_attrs, branding } = connector;
  return (
    <Modal
      open
      isCentered
      width={520}
      {...(titleId && { 'aria-labelledby': titleId })}
      onRequestClose={onCancel}
    >
      <Modal.Header>
        <div className={styles.formHead}>
          <AppIcon type={id_attrs?.type} branding={branding} size={40} />
          <div>
            <Modal.Title size="medium" {...(titleId && { id: titleId })}>
              {t('connect_label', { displayName: branding?.display_name })}
            </Modal.Title>
            <div className={styles.hint}>{subtitle}</div>
          </div>
        </div>
      </Modal.Header>
      <Modal.Body>
        <form
          id={formId}
          className={styles.form}
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load a page.
            event.preventDefault();
            // The same condition that disables the button, checked again so that no submit event
            // reaches the caller with incomplete values or a second time during loading.
            if (isValid && !isLoading) onSubmit();
          }}
        >
          {children}
        </form>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" disabled={isLoading && !canGiveUp} onClick={onCancel}>
          {t('cancel_button_label')}
        </Button>
        <span className={styles.spacer} />
        <Button variant="primary" type="submit" form={formId} disabled={!isValid || isLoading}>
          {t('add_button_label')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

export interface FormFieldProps {
  label: string;
  value: string;
  onChange: (value: string) => void;
  placeholder?: string;
  /** A text below the field. */
  hint?: string | undefined;
  /**
   * Takes the place of the hint when both are given. Being defined is what marks the input as
   * invalid: an empty string does so too, but then no note is shown, because the note is drawn
   * only for a text that isn't empty.
   */
  error?: string | undefined;
  /** What follows the field on its line. */
  suffix?: string | undefined;
  /**
   * Applies to the container, the input and the button that shows a secret.
   */
  disabled?: boolean;
  /** Hides what is typed. With labels there is a button that shows it. */
  secret?: boolean | { showLabel: string; hideLabel: string };
  autoFocus?: boolean;
}

export function FormField({
  label,
  value,
  onChange,
  placeholder,
  hint,
  error,
  suffix,
  disabled = false,
  secret = false,
  autoFocus = false,
}: FormFieldProps) {
  // Ties the label to the input, and with "-note" added the input to its note. It differs for each
  // field, so that several fit in one form.
  const id = useId();
  // Changed only by the show button, which is there only when secret is an object. With secret set
  // to true the text therefore stays masked.
  const [isShown, setShown] = useState(false);
  const note = error ?? hint;
  return (
    <div className={styles.field}>
      <label htmlFor={id} className={styles.label}>
        {label}
      </label>
      <span className={styles.suffixed}>
        <TextInput.Container
          size="large"
          className={styles.input}
          isInvalid={error !== undefined}
          disabled={disabled}
        >
          <TextInput.Input
            id={id}
            type={secret && !isShown ? 'password' : 'text'}
            autoComplete="off"
            autoFocus={autoFocus}
            spellCheck={false}
            placeholder={placeholder}
            value={value}
            disabled={disabled}
            aria-invalid={error !== undefined}
            aria-describedby={note && `${id}-note`}
            onChange={(event) => onChange(event.target.value)}
          />
          {typeof secret === 'object' && (
            <TextInput.Accessory position="end">
              <IconButton
                variant="borderless"
                size="small"
                type="button"
                disabled={disabled}
                aria-label={isShown ? secret.hideLabel : secret.showLabel}
                onClick={() => setShown(!isShown)}
              >
                <UIIcon src={isShown ? EyeOff : Eye} />
              </IconButton>
            </TextInput.Accessory>
          )}
        </TextInput.Container>
        {suffix}
      </span>
      {note && (
        <span id={`${id}-note`} className={styles.hint} data-tone={error && 'alert'}>
          {error && <UIIcon src={AlertSign} size="small" />}
          {note}
        </span>
      )}
    </div>
  );
}
