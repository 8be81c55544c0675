/*
 * Renders the primary button and the menu behind it, which adds files, a link or a section to the
 * current stack. Each item carries a function as its value, and the wrapper's selection handler
 * runs it, so the items need no click handlers of their own. Files and links go on to the dialogs
 * that `useAddDialogs` gives for `edited`, while a section is created right here through the
 * section operations.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Document, Heading, Link, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useAddDialogs } from '#ui/features/stack-adding/entry.ts';
import { stacksActionEvent, useStackEventReporter } from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { defaultSectionTitle } from '../sections/default-section-title.ts';
import {
  mostSections,
  useSectionOperations,
} from '../sections/operations/use-section-operations.ts';
import { useVisibleSections } from '../sections/use-visible-sections.ts';

/** What can be added to the stack. */
export function AddToStackMenu() {
  const { t } = useTranslation();
  const { stack, edited } = useStackPage();
  const dialogs = useAddDialogs(edited);
  const { isComplete, sectionCount } = useVisibleSections();
  // Reaching the limit already counts as full, since the next section would go beyond it. The same
  // flag disables the item and switches on the tooltip that names the limit.
  const isFull = sectionCount >= mostSections;
  const operations = useSectionOperations();
  const report = useStackEventReporter(stack);

  // The event goes out before the creation starts, so it counts attempts and not sections that
  // came to be.
  async function addSection() {
    report(stacksActionEvent({ stacksAction: 'add_section', featureLine: 'stacks' }));
    // The count is taken before the new section exists: in a stack with two sections the title is
    // made from 2.
    const section = { title: defaultSectionTitle(sectionCount) };
    const created = await operations.createSection({ section, beginTitleEdit: true });
    // A falsy result from `createSection` stays silent, so that nobody hears of a section that is
    // not there.
    if (created) announce(t('section_added_announcement'));
  }

  // Only functions are run. A selected value of another kind is ignored.
  return (
    <Menu.Wrapper onSelection={(run) => typeof run === 'function' && run()}>
      {({ getTriggerProps, getContentProps, triggerRef }) => (
        <>
          <Button
            {...getTriggerProps()}
            variant="primary"
            size="large"
            iconSize={18}
            withIconStart={<UIIcon src={Plus} />}
            aria-label={t('add_stack_item_button_aria_label')}
            data-testid="Stacks-addButton"
          >
            {t('add')}
          </Button>
          <Menu.Content {...getContentProps()} triggerOffset={8} minWidth={200}>
            <Menu.Segment>
              <Menu.ActionItem
                value={() => {
                  report(stacksActionEvent({ stacksAction: 'add_file', featureLine: 'stacks' }));
                  // Where others have the stack, the dialog comes only after the menu has gone.
                  triggerRef.current?.focus();
                  // Focus has to be back on the trigger before this call. The trigger stands
                  // outside the menu's content and outlasts it, so focus is not lost with the item
                  // that was chosen.
                  dialogs.addContent();
                }}
                data-testid="Stacks-addFileButton"
                withLeftAccessory={<UIIcon src={Document} size="small" />}
              >
                {t('stacks_add_file_or_folder')}
              </Menu.ActionItem>
              <Menu.ActionItem
                value={() => {
                  // The same order as for files: focus first, then the dialog. Without a mounted
                  // trigger the focus step is skipped and the dialog still opens.
                  triggerRef.current?.focus();
                  dialogs.addLink();
                }}
                data-testid="Stacks-addLinkButton"
                withLeftAccessory={<UIIcon src={Link} size="small" />}
              >
                {t('link')}
              </Menu.ActionItem>
              <Tooltip
                title={t('stack_most_sections', { most: mostSections })}
                isDisabled={!isFull}
                placement="right"
              >
                <Menu.ActionItem
                  value={() => void addSection()}
                  disabled={!isComplete || !operations.canChangeSections || isFull}
                  data-testid="Stacks-addSectionButton"
                  withLeftAccessory={<UIIcon src={Heading} size="small" />}
                >
                  {t('section')}
                </Menu.ActionItem>
              </Tooltip>
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
