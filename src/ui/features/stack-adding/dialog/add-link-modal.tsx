/*
 * Shows a form with one field whose text is read anew on each render: addressesToItems turns it
 * into items, and only a text made up wholly of links enables the button. Submitting hands the
 * items to add from useAddSelectedContentToStack, whose isAdding blocks the button meanwhile and
 * whose question is rendered after the form, within the same modal.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { addressesToItems } from '../content/content-item.ts';
import {
  type AddContentOptions,
  useAddSelectedContentToStack,
} from './use-add-selected-content-to-stack.tsx';

export interface AddLinkModalProps extends AddContentOptions {
  /** What stands in the field at first. */
  initialUrl?: string | undefined;
}

/** Adds a link that the user types or has pasted, or a whole list of them. */
export function AddLinkModal({ initialUrl, ...options }: AddLinkModalProps) {
  const { t } = useTranslation();
  // initialUrl counts at the first render only; a later change of it doesn't replace what was
  // typed.
  const [text, setText] = useState(initialUrl ?? '');
  const { add, isAdding, question } = useAddSelectedContentToStack(
    options,
    'addLinksToStackAppend',
  );
  const items = addressesToItems(text);
  const hasLink = items.length > 0;

  // Placed below either bare or, while there is no link, within a tooltip that tells why it is
  // disabled.
  const done = (
    <Button
      variant="primary"
      type="submit"
      disabled={!hasLink || isAdding}
      isLoading={isAdding}
      // Without the key.
      aria-label={t('done')}
      withIconEnd={
        hasLink && !isAdding && <Keycap symbol="return" size="xsmall" variant="opacity" />
      }
    >
      {t('done')}
    </Button>
  );
  return (
    <Modal
      open
      isCentered
      withCloseButton={t('close')}
      onRequestClose={options.onClose}
      data-testid="AddLinkDialog"
    >
      <form
        onSubmit={(event) => {
          // The browser would otherwise send the form itself and load a page.
          event.preventDefault();
          if (hasLink) void add(items);
        }}
      >
        <Modal.Header>
          <Modal.Title size="small">{t('stacks_add_link_modal_title')}</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <TextInput.Container size="large">
            <TextInput.Accessory position="start">
              <UIIcon src={Link} width={16} height={16} />
            </TextInput.Accessory>
            <TextInput.Input
              autoFocus
              aria-label={t('stacks_add_link_input_placeholder')}
              placeholder={t('stacks_add_link_input_placeholder')}
              value={text}
              onChange={({ currentTarget }) => setText(currentTarget.value)}
            />
          </TextInput.Container>
        </Modal.Body>
        <Modal.Footer>
          {hasLink ? done : <Tooltip title={t('stack_add_link_disabled')}>{done}</Tooltip>}
        </Modal.Footer>
      </form>
      {question}
    </Modal>
  );
}
