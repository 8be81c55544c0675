/*
 * Draws the menu behind the "more" button of a section header: text edits, the choice of view, and
 * deletion. It holds no state of its own and hands choices to callbacks from its props. Each entry
 * carries a function as its value, and the menu wrapper runs whichever function was selected. The
 * groups for texts and deletion appear only when their props are given, while the views are there
 * regardless.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Document, Edit, Grid, List, More, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { SectionView } from './views.ts';

export interface SectionHeaderMenuProps {
  view: SectionView;
  /**
   * Also called when the view already shown is chosen again, so it has to bear the same value
   * twice.
   */
  onViewChange: (view: SectionView) => void;
  /** Absent for the first section, which every stack keeps as it is. */
  texts?: {
    /**
     * Decides just the wording of the entry, to add or to edit; both call onDescribe.
     */
    hasDescription: boolean;
    /**
     * Disables both text entries but leaves them visible, unlike leaving out the whole group.
     */
    isDisabled: boolean;
    onRename: () => void;
    onDescribe: () => void;
  };
  /**
   * With hasItems false there is a single entry, which calls onDelete(false). With items there are
   * two: the first calls onDelete(false) for the section alone, the second onDelete(true) to take
   * the items along. Neither asks for confirmation here; that is up to the caller.
   */
  deletion?: { hasItems: boolean; isDisabled: boolean; onDelete: (withItems: boolean) => void };
}

/** What can be done with a section. */
export function SectionHeaderMenu({ view, onViewChange, texts, deletion }: SectionHeaderMenuProps) {
  const { t } = useTranslation();
  return (
    <Menu.Wrapper onSelection={(run) => typeof run === 'function' && run()}>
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
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={220}>
            {texts && (
              <Menu.Segment>
                <Row glyph={Edit} isDisabled={texts.isDisabled} run={texts.onRename}>
                  {t('rename_section')}
                </Row>
                <Row glyph={Document} isDisabled={texts.isDisabled} run={texts.onDescribe}>
                  {texts.hasDescription ? t('edit_section_summary') : t('add_section_summary')}
                </Row>
              </Menu.Segment>
            )}
            <Menu.Segment withLabel={t('view')}>
              {(
                [
                  ['grid', Grid, t('sections_grid_view')],
                  ['list', List, t('sections_list_view')],
                ] as const
              ).map(([name, glyph, label]) => (
                <Menu.SelectItem
                  key={name}
                  value={() => onViewChange(name)}
                  selected={view === name}
                  withLeftAccessory={<UIIcon src={glyph} size="small" />}
                >
                  {label}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
            {deletion && (
              <Menu.Segment>
                <Row
                  glyph={Trash}
                  isDisabled={deletion.isDisabled}
                  run={() => deletion.onDelete(false)}
                >
                  {deletion.hasItems
                    ? t('stack_section_delete_action_section_only')
                    : t('remove_section')}
                </Row>
                {deletion.hasItems && (
                  <Row
                    glyph={Trash}
                    isDestructive
                    isDisabled={deletion.isDisabled}
                    run={() => deletion.onDelete(true)}
                  >
                    {t('stack_section_delete_action_with_items')}
                  </Row>
                )}
              </Menu.Segment>
            )}
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

interface RowProps {
  glyph: Glyph;
  /**
   * Becomes the value of the menu item, so it is called by the wrapper's onSelection and not by a
   * click handler here.
   */
  run: () => void;
  isDisabled: boolean;
  /**
   * Changes the tone alone; the entry behaves like the others.
   */
  isDestructive?: boolean;
  children: string;
}

function Row({ glyph, run, isDisabled, isDestructive = false, children }: RowProps) {
  return (
    <Menu.ActionItem
      value={run}
      disabled={isDisabled}
      tone={isDestructive ? 'destructive' : 'neutral'}
      withLeftAccessory={<UIIcon src={glyph} size="small" />}
    >
      {children}
    </Menu.ActionItem>
  );
}
