import { type ReactNode, type RefObject, useEffect, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { ShareStackButton, StackPinButton } from '#ui/features/stack-sharing/entry.ts';
import { StackMenuWithModals } from '#ui/features/stacks/entry.ts';

export interface StackGridCardActionsProps {
  stack: Stack;
  useV2Apis: boolean;
  /** The card or row that the actions stand in. */
  ownerRef: RefObject<HTMLElement | null>;
  look?: Pick<IconButtonProps, 'iconSize' | 'isOnPicture'>;
}

/**
 * What is done with a stack from its card or row. Hundreds of them are in a list, so they come with the
 * pointer or the keyboard, and stay.
 */
export function StackGridCardActions({
  ownerRef,
  ...others
}: StackGridCardActionsProps): ReactNode {
  const [isNeeded, setIsNeeded] = useState(false);
  // No layout effect: those run before the elements around this one are known.
  useEffect(() => {
    // Of a row in a list, which has the keyboard itself.
    const owner = ownerRef.current?.closest('[role="row"]') ?? ownerRef.current;
    if (!owner || isNeeded) return;
    const come = () => setIsNeeded(true);
    // The list may have come below a pointer that rests: that enters nothing any more.
    if (owner.matches(':hover, :focus-within')) come();
    for (const event of ['pointerenter', 'focusin']) owner.addEventListener(event, come);
    return () => {
      for (const event of ['pointerenter', 'focusin']) owner.removeEventListener(event, come);
    };
  }, [ownerRef, isNeeded]);
  return isNeeded && <Buttons {...others} />;
}

function Buttons({ stack, useV2Apis, look = {} }: Omit<StackGridCardActionsProps, 'ownerRef'>) {
  const { t } = useTranslation();
  const shared = { ...look, stack, useV2Apis };
  return (
    <>
      <StackPinButton {...shared} />
      <ShareStackButton {...shared} useIconButton tooltip={t('share')} />
      <StackMenuWithModals
        stack={stack}
        useV2Apis={useV2Apis}
        showColorPicker={false}
        buttonProps={{ ...look, variant: 'borderless', shape: 'standard' }}
      />
    </>
  );
}
