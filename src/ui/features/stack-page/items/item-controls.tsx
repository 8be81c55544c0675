import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { Edit, Link, Message, More, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useStackPage } from '../page/stack-page-context.ts';
import { useItemBoard } from './item-board-context.ts';

export interface StackItemSelectCheckboxProps {
  item: DetailItem;
  isSelected: boolean;
  /** The item has the pointer, the keyboard or an open menu. Otherwise the Tab key passes the check box over. */
  isPointed: boolean;
}

/** Puts an item into the selection, or with Shift all up to it. */
export function StackItemSelectCheckbox({
  item,
  isSelected,
  isPointed,
}: StackItemSelectCheckboxProps) {
  const { t } = useTranslation();
  const { toggleSelection } = useItemBoard();
  return (
    <Checkbox
      id={`select-item-${item.api_file_id}`}
      tabIndex={isPointed ? 0 : -1}
      aria-label={t('select_item')}
      checked={isSelected}
      onChange={({ nativeEvent }) => {
        const isRange = nativeEvent instanceof MouseEvent && nativeEvent.shiftKey;
        toggleSelection(item.api_file_id ?? '', isRange);
      }}
    />
  );
}

export interface ItemActionsProps {
  item: DetailItem;
  /** The user can't open it. */
  isRestricted: boolean;
  /** Over a picture there is room for the menu alone. */
  isCompact?: boolean;
}

/** What is done with an item most often, and the menu with all the rest. */
export function ItemActions({ item, isRestricted, isCompact = false }: ItemActionsProps) {
  const { t } = useTranslation();
  const board = useItemBoard();
  const { mayEdit } = useStackPage();
  const menuButton = (
    <IconButton
      variant="borderless"
      size={isCompact ? 'small' : 'medium'}
      iconSize={16}
      isOnPicture={isCompact}
      aria-label={t('more')}
      aria-haspopup="menu"
      onClick={({ currentTarget, detail }) => board.openMenu(item, currentTarget, detail === 0)}
    >
      <UIIcon src={More} />
    </IconButton>
  );
  if (isCompact || item.is_kept) return menuButton;
  const actions = [
    ...(isRestricted
      ? []
      : ([
          ...(mayEdit ? [[Edit, t('rename_stack_item_title'), board.rename] as const] : []),
          [Sparkles, t('stack_item_summarize'), board.summarize],
          [Message, t('comments'), board.openComments],
          [Link, t('copy_link'), board.copyLink],
        ] as const)),
  ];
  return (
    <>
      {actions.map(([glyph, label, run]) => (
        <Tooltip key={label} title={label}>
          <IconButton
            variant="borderless"
            iconSize={16}
            aria-label={label}
            onClick={() => run(item)}
          >
            <UIIcon src={glyph} />
          </IconButton>
        </Tooltip>
      ))}
      {menuButton}
    </>
  );
}
