/*
 * Shows the dialog in which the user picks a stack or starts a new one, and reports the outcome
 * through callbacks without changing any stack itself. The stacks that can be edited come sorted
 * from `useWritableStacks`, and `findByWords` narrows them with each change of the typed text. The
 * first stack left over decides much of the rest: Enter chooses it, its row is highlighted, and
 * only when there is none does the typed text become the name of a new stack.
 */
import { useAtomValue } from 'jotai';
import { type KeyboardEvent, useCallback, useMemo, useRef, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { canEditStack, isPublishedStack, isStackArchived, membersOf } from '#stack-model/stack.ts';
import { sortStacksByDefault } from '#stack-model/stack-order.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { WindowedList, type WindowedListHandle } from '#ui/design/windowed-list/windowed-list.tsx';
import { usePublicSharingAllowed } from '#ui/features/stack-sharing/entry.ts';
import {
  accessLevelIcon,
  StackTile,
  stacksAtom,
  useStackLastViewedData,
} from '#ui/features/stacks/entry.ts';
import * as styles from './stack-picker-modal.css.ts';

export interface StackPickerModalProps {
  onChoose: (stack: Stack) => void;
  /** Gets what the user has typed: a name, if no stack is called so. */
  onCreate: (name: string) => void;
  /** Lets the user collect more links first. No button for it when absent. */
  onAddMore?: (() => void) | undefined;
  /** Called when the dialog is closed and no stack was chosen. */
  onClose: () => void;
}

/** Asks for one of the user's stacks, or for a new one. */
export function StackPickerModal({
  onChoose,
  onCreate,
  onAddMore,
  onClose,
}: StackPickerModalProps) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  const listRef = useRef<WindowedListHandle>(null);
  // Undefined until the stacks are known. Field and list are absent then, but the button that
  // creates a stack works already.
  const all = useWritableStacks();
  const shown = useMemo(() => findByWords(all ?? [], text), [all, text]);
  const isPublicAllowed = usePublicSharingAllowed();
  const [first] = shown;
  // As long as a stack matches, the text counts as a search and no name is handed on: "buoy" gives
  // an empty name if "Harbor buoy launch" is shown, whereas "Moorings" without a match is passed
  // as typed, trimmed.
  const name = first ? '' : text.trim();
  // Comparing by identity works because `first` is taken from the same array that the list draws.
  // It has to be a dependency, or the highlight would stay on the old row.
  const renderRow = useCallback(
    (stack: Stack) => (
      <StackRow stack={stack} isPublicAllowed={isPublicAllowed} isFirst={stack === first} />
    ),
    [isPublicAllowed, first],
  );

  function handleKeys(event: KeyboardEvent) {
    // An input method uses Enter and the arrows to settle on characters. Without this, confirming
    // a word would choose a stack.
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Enter') {
      // An empty field matches every stack, so Enter without typing takes the one at the top.
      if (first) onChoose(first);
      else onCreate(name);
    } else if (event.key === 'ArrowDown' && first) listRef.current?.focusRow(keyOf(first));
    else return;
    // Only keys that were handled get here. The others return before it and keep their usual
    // effect in the field.
    event.preventDefault();
  }

  return (
    <Modal
      open
      isCentered
      width="small"
      aria-label={t('add_to_stack')}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
      data-testid="StackPicker"
    >
      <Modal.Header>
        <Modal.Title size="small">{t('add_to_stack')}</Modal.Title>
      </Modal.Header>
      <Modal.Body className={styles.body}>
        {all && all.length > 0 && (
          <TextInput.Container size="large">
            <TextInput.Accessory position="start">
              <UIIcon src={Search} width={16} height={16} />
            </TextInput.Accessory>
            <TextInput.Input
              autoFocus
              type="search"
              aria-label={t('search_stacks')}
              placeholder={t('search_stacks')}
              value={text}
              onChange={({ currentTarget }) => setText(currentTarget.value)}
              onKeyDown={handleKeys}
            />
          </TextInput.Container>
        )}
        {shown.length > 0 && (
          <WindowedList
            ref={listRef}
            aria-label={t('stacks')}
            className={styles.list}
            items={shown}
            getKey={keyOf}
            renderRow={renderRow}
            estimatedHeight={rowHeight}
            onActivate={onChoose}
          />
        )}
      </Modal.Body>
      <Modal.Footer hasTopBorder>
        {onAddMore && (
          <Button variant="outline" onClick={onAddMore}>
            {t('add_more')}
          </Button>
        )}
        <Button
          variant={first ? 'opacity' : 'primary'}
          iconSize={16}
          withIconStart={<UIIcon src={Plus} />}
          onClick={() => onCreate(name)}
        >
          {t('create_stack')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/** Pixels. */
const rowHeight = 44;

/**
 * The list's `getKey` and the `focusRow` call both use this. They have to agree, or the arrow key
 * would not find its row.
 */
const keyOf = ({ namespace_id, sharing_id }: Stack) => namespace_id ?? sharing_id ?? '';

interface StackRowProps {
  stack: Stack;
  isPublicAllowed: boolean;
  /** The Enter key in the field chooses the first row. */
  isFirst: boolean;
}

function StackRow({ stack, isPublicAllowed, isFirst }: StackRowProps) {
  const accessLevel = stack.sharing_data?.shared_link?.access_level;
  const icon = accessLevelIcon(
    ...[membersOf(stack).length, accessLevel, isPublishedStack(stack)],
    isPublicAllowed,
  );
  // The style sheet asks only whether `data-is-first` is present. React would write out a `false`,
  // which would light up every row, whereas `undefined` leaves the attribute away.
  return (
    <div className={styles.row} data-is-first={isFirst || undefined}>
      <StackTile stack={stack} size={24} />
      <span className={styles.name}>{getStackName(stack)}</span>
      <UIIcon src={icon} width={14} height={14} className={styles.access} />
    </div>
  );
}

/** Stacks that the user can add to, the last seen first. */
function useWritableStacks(): readonly Stack[] | undefined {
  const stacks = useAtomValue(stacksAtom);
  const lastViewedData = useStackLastViewedData();
  // The order matters beyond looks, as the top stack is what Enter chooses. Memoizing keeps the
  // array the same between renders, so the search isn't repeated needlessly.
  return useMemo(
    () =>
      stacks &&
      sortStacksByDefault(
        stacks.filter((stack) => canEditStack(stack) && !isStackArchived(stack)),
        {},
        lastViewedData,
      ),
    [stacks, lastViewedData],
  );
}

/** The stacks whose names have all these words, in any order. */
export function findByWords(stacks: readonly Stack[], text: string): readonly Stack[] {
  // Blanks at the ends or in a row leave empty pieces, which are dropped: "buoy  HARB" becomes
  // "buoy" and "harb".
  const words = text.toLowerCase().split(/\s+/).filter(Boolean);
  if (words.length === 0) return stacks;
  return stacks.filter((stack) => {
    const name = getStackName(stack).toLowerCase();
    // Parts of words count as well, so "harb" finds "Harbor plans".
    return words.every((word) => name.includes(word));
  });
}
