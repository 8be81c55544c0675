/*
 * Draws one section of the navigator as a row that shows either its title with a menu or a field
 * to rename it. Which of the two is shown is up to the parent: the row asks for a switch through
 * onRenameChange and gets isRenamed back. The menu entries carry functions as their values, and
 * the wrapper runs the chosen one. Items dropped on the row pass the guard and then go to the top
 * of the section through moveItems.
 */
import { useRef } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Edit, More, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import {
  stackSectionMenuCloseEvent,
  stackSectionMenuOpenEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { InlineEditInput } from '../editing/inline-edit-input.tsx';
import { useItemDrop } from '../items/use-item-drop.ts';
import { useStackItemActions } from '../items/use-stack-item-actions.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { longestSectionTitle } from '../sections/operations/use-section-operations.ts';
import { useItemGuard } from '../sections/use-item-guard.ts';
import * as styles from './section-navigator.css.ts';

/**
 * Rights come in as canRename and as the presence of onRemove. With neither, the row has no menu;
 * with one of them, the menu is there and the other entry is disabled.
 */
export interface NavigatorSectionItemProps {
  section: StackSection;
  isCurrent: boolean;
  /**
   * Held by the parent, so the row keeps no state of its own for renaming.
   */
  isRenamed: boolean;
  onRenameChange: (isRenamed: boolean) => void;
  /**
   * Called with the typed title only if it differs from the present one.
   */
  onRename: (title: string) => void;
  canRename: boolean;
  /** Removes the section but not its items. Absent while sections can't be changed. */
  onRemove: (() => void) | undefined;
}

/** A section in the list of all. Items can be dropped on it. */
export function NavigatorSectionItem({
  section: { id = '', title = '' },
  isCurrent,
  isRenamed,
  onRenameChange,
  onRename,
  canRename,
  onRemove,
}: NavigatorSectionItemProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  const { moveItems } = useStackItemActions();
  const guard = useItemGuard();
  const report = useStackEventReporter(useStackPage().stack);
  // The presence of onRemove also stands for the right to change sections: without it the row
  // takes no drops.
  const drop = useItemDrop(ref, {
    isDisabled: !onRemove,
    ids: [],
    // A row has no places within it, so each drop means the top, whatever the height of the
    // pointer. The same 0 is passed to moveItems below, whose default would be the end of the
    // section. Its answer is dropped there, since a refused change brings up its own message.
    placeAt: () => ({ position: 0 }),
    onDrop: (itemIds) =>
      guard.forMove(itemIds, id, () => void moveItems({ sectionId: id, itemIds, position: 0 })),
  });
  return (
    <div
      ref={ref}
      className={styles.row}
      data-is-current={isCurrent || undefined}
      data-takes-items={drop !== undefined || undefined}
      data-testid={`StackSideNavigator-section-${id}`}
    >
      {isRenamed ? (
        <InlineEditInput
          data-testid="Stacks-sectionTitleInput"
          label={t('new_section_name')}
          maxLength={longestSectionTitle}
          initialText={title}
          onCancel={() => onRenameChange(false)}
          onSubmit={(typed) => {
            // The field closes first, whether or not the title has changed. Submitting "One" over
            // "One" therefore ends the renaming and sends nothing.
            onRenameChange(false);
            if (typed !== title) onRename(typed);
          }}
        />
      ) : (
        <>
          <span className={styles.name} title={title}>
            {title}
          </span>
          {(canRename || onRemove) && (
            <span className={styles.tools}>
              <Menu.Wrapper
                onSelection={(run) => typeof run === 'function' && run()}
                onToggle={({ isOpen }) => {
                  // Both builders take the same argument, so opening and closing differ only in
                  // which of them is picked.
                  const build = isOpen ? stackSectionMenuOpenEvent : stackSectionMenuCloseEvent;
                  report(build({ featureLine: 'stacks' }));
                }}
              >
                {({ getTriggerProps, getContentProps }) => (
                  <>
                    <IconButton
                      {...getTriggerProps()}
                      variant="borderless"
                      size="small"
                      aria-label={t('more')}
                    >
                      <UIIcon src={More} />
                    </IconButton>
                    <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={180}>
                      <Menu.Segment>
                        <Menu.ActionItem
                          value={() => onRenameChange(true)}
                          disabled={!canRename}
                          data-testid="renameSection"
                          withLeftAccessory={<UIIcon src={Edit} size="small" />}
                        >
                          {t('rename_section')}
                        </Menu.ActionItem>
                        <Menu.ActionItem
                          value={onRemove}
                          disabled={!onRemove}
                          withLeftAccessory={<UIIcon src={Trash} size="small" />}
                        >
                          {t('remove_section')}
                        </Menu.ActionItem>
                      </Menu.Segment>
                    </Menu.Content>
                  </>
                )}
              </Menu.Wrapper>
            </span>
          )}
        </>
      )}
    </div>
  );
}
