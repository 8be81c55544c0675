/*
 * Asks for the password of a locked document in a dialog. The typed text is kept here, while
 * checking it and counting the failures is left to the parent, which answers through
 * wrongPasswords and isTrying. When that count changes, the field is emptied and focused again,
 * and above 0 the hint turns into an error that screen readers announce.
 */
import { type FormEvent, useEffect, useId, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { TextInputHandle } from '#ui/design/text-field/text-input-element.tsx';
import * as styles from './doc-password-modal.css.ts';

export interface DocPasswordModalProps {
  fileName: string;
  /** How many passwords were wrong. The field is empty after each. */
  wrongPasswords: number;
  /**
   * Disables the Submit button while a password is being checked; the field itself can still be
   * edited.
   */
  isTrying: boolean;
  /**
   * Gets the password just as it was typed, without trimming.
   */
  onSubmit: (password: string) => void;
  /**
   * Called by the Cancel button and by the dialog's own request to close.
   */
  onDismiss: () => void;
}

export function DocPasswordModal(props: DocPasswordModalProps) {
  const { fileName, wrongPasswords, isTrying, onSubmit, onDismiss } = props;
  const intl = useIntl();
  // The Submit button stands in the footer, outside the form element, and is tied to it by this
  // id. Without it the button would submit nothing.
  const id = useId();
  const field = useRef<TextInputHandle>(null);
  const [password, setPassword] = useState('');
  // Starts at the present count, so a dialog that opens after earlier failures does not take them
  // for a new one.
  const [emptiedAfter, setEmptiedAfter] = useState(wrongPasswords);
  // Setting state while rendering makes React render again before anything is shown, so the old
  // password is never seen beside the new error. The count must be stored along with it: when it
  // goes from 0 to 1, the next pass finds 1 on both sides and stops. Without that the rendering
  // would loop.
  if (emptiedAfter !== wrongPasswords) {
    setEmptiedAfter(wrongPasswords);
    setPassword('');
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: after each wrong one, too
  useEffect(() => field.current?.focus(), [wrongPasswords]);
  const isInvalid = wrongPasswords > 0;
  const submit = (event: FormEvent) => {
    // Otherwise the browser would send the form itself and load a new page.
    event.preventDefault();
    onSubmit(password);
  };
  const label = intl.formatMessage({ id: '4RJ0I8', defaultMessage: 'Password' });
  return (
    <Modal
      open
      isCentered
      width="small"
      withCloseButton={intl.formatMessage({ id: 'GKzMoF', defaultMessage: 'Close' })}
      onRequestClose={onDismiss}
    >
      <Modal.Header>
        <Modal.Title size="small">
          {intl.formatMessage({
            id: 'jvUwnG',
            defaultMessage: 'This file is password protected',
          })}
        </Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <form id={id} className={styles.form} onSubmit={submit}>
          {/* Password managers know the file by it. */}
          {/* biome-ignore lint/correctness/noRestrictedElements: nobody sees it */}
          <input hidden readOnly type="text" autoComplete="username" value={fileName} />
          <Text
            tagName="p"
            size="small"
            color={isInvalid ? 'error' : 'subtle'}
            role={isInvalid ? 'alert' : undefined}
            _withMargins={false}
          >
            {isInvalid
              ? intl.formatMessage({
                  id: 'qW3q74',
                  defaultMessage: 'The password you entered is incorrect, please try again.',
                })
              : intl.formatMessage({ id: 'qeA+3O', defaultMessage: 'Enter password to continue.' })}
          </Text>
          <TextInput.Container size="large" isInvalid={isInvalid}>
            <TextInput.Input
              ref={field}
              type="password"
              autoComplete="current-password"
              placeholder={label}
              aria-label={label}
              aria-invalid={isInvalid}
              value={password}
              onChange={(event) => setPassword(event.currentTarget.value)}
            />
          </TextInput.Container>
        </form>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={onDismiss}>
          {intl.formatMessage({ id: 'xuJw2w', defaultMessage: 'Cancel' })}
        </Button>
        <Button variant="primary" type="submit" form={id} disabled={isTrying || !password}>
          {intl.formatMessage({ id: 'RS9CyP', defaultMessage: 'Submit' })}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
