import { memo, type ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { getShortcutText } from '#ui/features/results/entry.ts';
import { getDisplayResult, kindOf } from '../kinds/row-kinds.ts';
import * as styles from './list.css.ts';

export interface BaseResultRowProps {
  /** The element's id, by which the field names the chosen row. */
  id: string;
  row: TypeaheadResult;
  /** The text as typed. */
  text: string;
  /** What the text narrows a search to. */
  filters: readonly SearchFilter[];
  index: number;
  isSelected: boolean;
  isMouseActive: boolean;
  /** The Tab key reaches the rows. */
  isFocusable: boolean;
  accessory?: ReactNode;
  onClick: (index: number) => void;
  onHover: (index: number | undefined) => void;
  /** Takes the row out of the list for good. */
  onRemove?: ((row: TypeaheadResult) => void) | undefined;
}

const removalKeys = 'Shift+Delete';

/** A row of the list: what it is, where it is from and what Enter does. */
export const BaseResultRow = memo(function ResultRow({
  id,
  row,
  text,
  filters,
  index,
  isSelected,
  isMouseActive,
  isFocusable,
  accessory,
  onClick,
  onHover,
  onRemove,
}: BaseResultRowProps) {
  const { t } = useTranslation();
  const { icon, title, details = [], side } = getDisplayResult(row, text, filters);
  const shownDetails = details.filter(Boolean);
  const isWaiting = row.type === 'skeleton';
  return (
    <div
      id={id}
      role="option"
      tabIndex={isFocusable && !isWaiting ? 0 : -1}
      aria-selected={isSelected}
      // What only the icon tells: a message, a file and a chat may have one name.
      aria-description={kindOf(row).callToAction(row, false) || undefined}
      aria-disabled={isWaiting || undefined}
      aria-hidden={isWaiting || undefined}
      data-x-uuid={row.uuid}
      data-type={row.type}
      className={styles.row({
        hasDetails: shownDetails.length > 0,
        isHoverable: isMouseActive && !isWaiting,
      })}
      // The field keeps the keyboard.
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onClick(index)}
      onMouseEnter={() => onHover(index)}
      onMouseLeave={() => onHover(undefined)}
    >
      <span className={styles.icon}>{icon}</span>
      <span className={styles.texts}>
        <span className={styles.title}>{title}</span>
        {shownDetails.length > 0 && (
          <span className={styles.details}>
            {shownDetails.map((detail, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: each kind of fact has its place
              <span key={place}>
                {place > 0 && <span className={styles.dot}>·</span>}
                {detail}
              </span>
            ))}
          </span>
        )}
      </span>
      {side && <span className={styles.side}>{side}</span>}
      {accessory}
      {onRemove && (
        <span
          className={styles.remove}
          title={`${t('aria_remove_recent_result')} (${getShortcutText(removalKeys)})`}
          aria-hidden="true"
          onClick={(event) => {
            event.stopPropagation();
            onRemove(row);
          }}
        >
          <UIIcon src={Close} width={14} height={14} />
        </span>
      )}
      {isSelected && (
        <span aria-hidden="true">
          <Keycap symbol="return" size="xsmall" variant="opacity" />
        </span>
      )}
    </div>
  );
});
