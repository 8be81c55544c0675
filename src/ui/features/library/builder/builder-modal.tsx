import { type ReactNode, useEffect, useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import type { BuilderStep } from './builder-steps.tsx';

interface BuilderModalProps {
  step: BuilderStep;
  /** In pixels. */
  widths: Record<BuilderStep, number>;
  onClose: () => void;
  children: ReactNode;
}

/** The dialog in which a template or a tone is made. */
export function BuilderModal({ step, widths, onClose, children }: BuilderModalProps) {
  const { t } = useTranslation();
  const isNarrow = useIsNarrowWindow();
  const id = useId();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the button that led to the step is gone
  useEffect(() => {
    if (document.activeElement === document.body) document.getElementById(id)?.focus();
  }, [step, id]);
  return (
    <Modal
      id={id}
      open
      isCentered
      width={widths[step]}
      // There the chat and the preview have a way back of their own.
      withCloseButton={isNarrow && step === 'preview' ? undefined : t('close_modal_aria')}
      // A click beside it would throw the work away.
      shouldCloseOnOverlayClick={false}
      onRequestClose={onClose}
    >
      {children}
    </Modal>
  );
}
