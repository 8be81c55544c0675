/*
 * Draws the button and menu of one stack, together with the dialogs and the colour picker that its
 * rows open. The hooks for archiving, copying and deleting live here, and their results go both to
 * the rows, which open a question, and to `StackQuestions`, which shows it and acts on the answer.
 * A row carries its action as its menu value, and the wrapper calls whatever function was
 * selected. Colours skip that path and are saved by their own handlers, without a question.
 */
import { type ReactNode, useRef, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  canEditStack,
  isReferenceContainerStack,
  isStackArchived,
  isStackOwner,
} from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Archive, Copy, Edit, More, Settings, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { Placement } from '#ui/design/overlay/use-floating-box.ts';
import { StackColorPicker } from '../appearance/stack-color-picker.tsx';
import {
  CustomStackColorSwatches,
  StackColorPalette,
} from '../appearance/stack-color-swatches.tsx';
import { useToggleStackArchive } from '../edits/use-toggle-stack-archive.ts';
import {
  useUpdateStackColorIndex,
  useUpdateStackCustomColor,
} from '../edits/use-update-stack-look.ts';
import { useDeleteStackConfirmation } from './delete-stack.ts';
import { StackQuestions } from './stack-questions.tsx';
import { useCloneStack } from './use-clone-stack.ts';

export interface StackMenuWithModalsProps {
  stack: Stack;
  /** The look of the button that opens the menu. */
  buttonProps?: Pick<IconButtonProps, 'variant' | 'shape' | 'iconSize' | 'isOnPicture'>;
  /** The icon of the button. */
  iconType?: 'more' | 'gear';
  menuPlacement?: Placement;
  /** Names the stack while it is only being made. */
  mutationRequestId?: string | undefined;
  /** Begins to edit the stack. When absent, the menu has no row for that. */
  onEdit?: (() => void) | undefined;
  /** Told when the menu opens, with the stack's share id, and when it closes. */
  setMenuOpenForStackId?: ((shareId: string | undefined) => void) | undefined;
  /**
   * Not enough by itself: the colours also need the right to edit the stack.
   */
  showColorPicker?: boolean;
  /**
   * Reaches archiving, deleting and the custom colour. Copying and the palette index don't receive
   * it.
   */
  useV2Apis?: boolean;
}

/** What can be done with a stack from a card or a row: a menu, and the questions that it asks. */
export function StackMenuWithModals({
  stack,
  buttonProps,
  iconType = 'more',
  menuPlacement = 'bottom-end',
  mutationRequestId,
  onEdit,
  setMenuOpenForStackId,
  showColorPicker = true,
  useV2Apis = false,
}: StackMenuWithModalsProps) {
  const { t } = useTranslation();
  // The colour picker is placed against the span around the button, not against the swatch inside
  // the menu that asked for it.
  const wrapperRef = useRef<HTMLSpanElement>(null);
  const archive = useToggleStackArchive(stack, useV2Apis);
  // The set of running copies is shared through the store, so `isCloning` also turns true here
  // when the same stack is being copied from another menu.
  const clone = useCloneStack(stack);
  // Holds its own stack once `ask` is called, so the delete question concerns the stack that was
  // passed then, even if the `stack` prop changes meanwhile.
  const deletion = useDeleteStackConfirmation(useV2Apis);
  const setColorIndex = useUpdateStackColorIndex(stack);
  const setCustomColor = useUpdateStackCustomColor({
    stack,
    mutationRequestId,
    useV2: useV2Apis,
  });
  /** For which stack: another one in this place begins without it. */
  const [pickerStackId, setPickerStackId] = useState<string>();
  // Serves both as the picker's key and as the value that opens it. If the picker was opened for
  // "n1" and the prop changes to a stack "n2", the comparison "n1" === "n2" fails and the picker
  // is closed, with fresh inner state from the new key. While `pickerStackId` is undefined it
  // can't match, since this is always a string.
  const stackId = stack.namespace_id ?? stack.sharing_id ?? '';

  // A stack without `stack_data` counts as colour index 0 with no custom colour.
  const { color_index = 0, custom_color } = stack.stack_data ?? {};
  // Opens the colours, the edit row and the archive row. Deleting is stricter and asks for
  // ownership instead.
  const mayEdit = canEditStack(stack);
  // `isCloneStacksEnabled` is true only for a stack with a `namespace_id`, so one that has just a
  // share id gets no copy row.
  const mayClone = clone.isCloneStacksEnabled && !isReferenceContainerStack(stack);
  const stackName = getStackName(stack);
  const isArchived = isStackArchived(stack);

  // The questions and the picker are siblings of the menu, not part of its content, so they don't
  // depend on the menu being open. In the custom swatches, a selection with a colour is saved
  // directly, while one without a colour opens the picker for this stack.
  return (
    <span ref={wrapperRef}>
      <Menu.Wrapper
        onToggle={({ isOpen }) => setMenuOpenForStackId?.(isOpen ? stack.sharing_id : undefined)}
        // Colours are chosen by their own handlers.
        onSelection={(action) => typeof action === 'function' && action()}
      >
        {({ getTriggerProps, getContentProps }) => (
          <>
            <IconButton
              variant="transparent"
              shape="circular"
              {...buttonProps}
              {...getTriggerProps()}
              aria-label={
                stackName ? t('more_actions_for', { name: stackName }) : t('more_actions_button')
              }
            >
              <UIIcon src={iconType === 'gear' ? Settings : More} />
            </IconButton>
            <Menu.Content {...getContentProps()} placement={menuPlacement} minWidth={220}>
              {mayEdit && showColorPicker && (
                <Menu.Segment>
                  <StackColorPalette
                    colorIndex={color_index}
                    menuKey="COLOR"
                    onSelect={(index) => void setColorIndex(index)}
                  />
                  <CustomStackColorSwatches
                    colorIndex={color_index}
                    customHexColor={custom_color}
                    menuKey="CUSTOM_COLOR"
                    onSelect={(color) =>
                      color ? void setCustomColor(color) : setPickerStackId(stackId)
                    }
                  />
                </Menu.Segment>
              )}
              <Menu.Segment>
                {mayEdit && onEdit && (
                  <Row icon={Edit} action={onEdit}>
                    {t('edit')}
                  </Row>
                )}
                {mayClone && (
                  <Row
                    icon={Copy}
                    action={() => clone.setIsCloneStackModalOpen(true)}
                    label={t('clone_stack_with_name', { stackName })}
                    isDisabled={clone.isCloning}
                  >
                    {t('clone_stack')}
                  </Row>
                )}
                {mayEdit && archive.isArchiveStacksEnabled && (
                  <Row icon={Archive} action={() => archive.setIsArchiveModalOpen(true)}>
                    {isArchived ? t('unarchive_stack') : t('archive_stack')}
                  </Row>
                )}
              </Menu.Segment>
              {isStackOwner(stack) && (
                <Menu.Segment>
                  <Row
                    icon={Trash}
                    action={() => deletion.ask(stack)}
                    label={t('delete_stack_with_name', { stackName })}
                    isDestructive
                  >
                    {t('delete_stack')}
                  </Row>
                </Menu.Segment>
              )}
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>

      <StackQuestions isArchived={isArchived} archive={archive} clone={clone} deletion={deletion} />
      <StackColorPicker
        key={stackId}
        open={pickerStackId === stackId}
        anchorRef={wrapperRef}
        color={custom_color}
        onClose={() => setPickerStackId(undefined)}
        onSave={async (color) => {
          // The picker stays open until the colour is saved. If saving rejects, the next line
          // isn't reached and the picker remains, with the user's choice still at hand.
          await setCustomColor(color);
          setPickerStackId(undefined);
        }}
      />
    </span>
  );
}
StackMenuWithModals.displayName = 'StackMenuWithModals';

interface RowProps {
  icon: Glyph;
  /**
   * Called without arguments, and its result is ignored.
   */
  action: () => void;
  /** The row's name for screen readers, which also names the stack. */
  label?: string;
  /**
   * Used while a copy of the stack is running, so that a second one can't be started from the row.
   */
  isDisabled?: boolean;
  isDestructive?: boolean;
  children: ReactNode;
}

/**
 * Never calls `action` itself: it hands the function to the menu as the item's value, and
 * `onSelection` of the surrounding wrapper runs it. A `Row` outside such a wrapper would do
 * nothing. Without a `label`, the visible text is left to name the row.
 */
function Row({ icon, action, label, isDisabled, isDestructive, children }: RowProps) {
  return (
    <Menu.ActionItem
      value={action}
      aria-label={label}
      disabled={isDisabled}
      tone={isDestructive ? 'destructive' : 'neutral'}
      withLeftAccessory={<UIIcon src={icon} size="small" />}
    >
      {children}
    </Menu.ActionItem>
  );
}
