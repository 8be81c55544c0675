/*
 * Shows the menu of one item, beside an anchor or at a point of the window, and runs what is
 * chosen there. A request passes through the wrapper's render function to the panel, where an
 * effect sets the anchor as trigger and opens the menu. The rows don't act by themselves: each
 * carries a closure as its value, and the wrapper calls that closure on selection. Which rows
 * there are depends on the item's restriction, the right to edit, and the item's `api_file_id` and
 * `is_kept`.
 */
import { Bug } from 'lucide-react';
import { useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import type { StackSection } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import {
  ArrowRight,
  Edit,
  External,
  Link,
  Message,
  Sparkles,
  Trash,
} from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { MenuHandles } from '#ui/design/menu/menu-wrapper.tsx';
import { restrictionOf } from './item-kind.ts';

const Fault = createGlyph(Bug);

export interface ItemMenuRequest {
  item: DetailItem;
  /** Of the item, and of those that are selected with it: they are moved and removed together. */
  sectionIds: ReadonlySet<string>;
  /** The menu opens beside it, and gives the keyboard back to it. */
  anchor: HTMLElement;
  /** Pixels in the window, where the menu opens instead of beside the anchor. */
  point?: { left: number; top: number };
  isByKey: boolean;
}

export interface ItemMenuProps {
  /** Another request opens the menu anew. */
  request: ItemMenuRequest;
  onToggle: (event: { isOpen: boolean }) => void;
  /**
   * Needed to rename, move and remove. Open and Copy link stay in the menu without it.
   */
  mayEdit: boolean;
  /**
   * From two sections on there is a submenu to move the item. One without an id counts as the
   * default section and gets a translated title.
   */
  sections: readonly StackSection[];
  /**
   * Called with the item of the request alone, also when others are selected with it.
   */
  actions: Record<
    'open' | 'copyLink' | 'summarize' | 'rename' | 'openComments' | 'reportBug' | 'remove',
    (item: DetailItem) => void
  > & { move: (item: DetailItem, sectionId: string) => void };
}

/** All that can be done with an item. One menu serves the whole page. */
export function ItemMenu({ onToggle, ...others }: ItemMenuProps) {
  // The value of a chosen row arrives here untyped, so anything but a function is passed over.
  return (
    <Menu.Wrapper onSelection={(run) => typeof run === 'function' && run()} onToggle={onToggle}>
      {(menu) => <ItemMenuPanel menu={menu} {...others} />}
    </Menu.Wrapper>
  );
}

/**
 * Two examples: a kept item on a page without the right to edit gets just Open and Copy link, as
 * the conditions of the later segments fail. A restricted item that may be changed shows these two
 * disabled, then Remove.
 */
function ItemMenuPanel({
  menu,
  request,
  mayEdit,
  sections,
  actions,
}: Omit<ItemMenuProps, 'onToggle'> & { menu: MenuHandles }) {
  const { t } = useTranslation();
  const { openMenu, triggerRef, getContentProps } = menu;
  // The trigger has to be set before the menu opens, since the menu is placed by it. The effect
  // depends on the identity of the request: a new object opens the menu again even for the same
  // item, while a render with the same one leaves it as it is.
  useLayoutEffect(() => {
    triggerRef.current = request.anchor;
    openMenu({ autoFocus: true });
  }, [request, openMenu, triggerRef]);

  // Marks the point with an empty fixed span, which takes the trigger's place for the content's
  // position. The portal to the body keeps transformed ancestors from shifting it. The wrapper's
  // own trigger remains the anchor.
  const pointRef = useRef<HTMLSpanElement>(null);
  const { item, point, sectionIds } = request;
  const isOpenable = restrictionOf(item) === undefined;
  // Without an id there is nothing by which a change could name the item.
  const isChangeable = mayEdit && Boolean(item.api_file_id);
  // With items from sections a and b selected, both can be chosen, as either choice moves
  // something. With a alone, a is marked and disabled.
  const isWhereAllAre = (id: string) => sectionIds.size === 1 && sectionIds.has(id);
  return (
    <>
      {point &&
        createPortal(
          <span ref={pointRef} style={{ position: 'fixed', ...point }} />,
          document.body,
        )}
      <Menu.Content
        {...getContentProps()}
        {...(point && { triggerRef: pointRef })}
        placement={point ? 'bottom-start' : 'bottom-end'}
        minWidth={200}
      >
        <Menu.Segment>
          <Row glyph={External} isDisabled={!isOpenable} run={() => actions.open(item)}>
            {t('open_preview')}
          </Row>
          <Row glyph={Link} isDisabled={!isOpenable} run={() => actions.copyLink(item)}>
            {t('copy_link')}
          </Row>
        </Menu.Segment>
        {isOpenable && (isChangeable || !item.is_kept) && (
          <Menu.Segment>
            {isChangeable && (
              <Row glyph={Edit} run={() => actions.rename(item)}>
                {t('rename_stack_item_title')}
              </Row>
            )}
            {isChangeable && sections.length > 1 && (
              <Menu.Submenu
                withLeftAccessory={<UIIcon src={ArrowRight} size="small" />}
                withTriggerContent={t('move_to_section')}
              >
                <Menu.Segment>
                  {sections.map(({ id = defaultSectionId, title }) => (
                    <Menu.SelectItem
                      key={id}
                      value={() => actions.move(item, id)}
                      selected={isWhereAllAre(id)}
                      disabled={isWhereAllAre(id)}
                    >
                      {id === defaultSectionId ? t('default_section') : title}
                    </Menu.SelectItem>
                  ))}
                </Menu.Segment>
              </Menu.Submenu>
            )}
            {item.api_file_id && !item.is_kept && (
              <Row glyph={Message} run={() => actions.openComments(item)}>
                {t('comments')}
              </Row>
            )}
            {!item.is_kept && (
              <Row glyph={Sparkles} run={() => actions.summarize(item)}>
                {t('stack_item_summarize')}
              </Row>
            )}
            {!item.is_kept && (
              <Row glyph={Fault} run={() => actions.reportBug(item)}>
                {t('report_bug')}
              </Row>
            )}
          </Menu.Segment>
        )}
        {isChangeable && (
          <Menu.Segment>
            <Row
              glyph={Trash}
              isDestructive
              testId="StacksItem-deleteButton"
              run={() => actions.remove(item)}
            >
              {t('remove_from_stack')}
            </Row>
          </Menu.Segment>
        )}
      </Menu.Content>
    </>
  );
}

interface RowProps {
  glyph: Glyph;
  run: () => void;
  isDisabled?: boolean;
  isDestructive?: boolean;
  testId?: string;
  children: string;
}

function Row({ glyph, run, isDisabled, isDestructive, testId, children }: RowProps) {
  return (
    <Menu.ActionItem
      value={run}
      disabled={isDisabled}
      tone={isDestructive ? 'destructive' : 'neutral'}
      data-testid={testId}
      withLeftAccessory={<UIIcon src={glyph} size="small" />}
    >
      {children}
    </Menu.ActionItem>
  );
}
