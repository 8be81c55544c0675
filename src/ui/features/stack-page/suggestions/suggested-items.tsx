/*
 * Shows suggested links as buttons that can be pressed or dragged. A press runs `addAt`, which
 * moves the focus and then calls the `add` that came with the links. A drag adds nothing by
 * itself: it carries an id made by `draggedSuggestion`, by which the link can be found again where
 * it is dropped.
 */
import { draggable } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { ContentSuggestionLink } from '#stack-model/stack-summaries.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { holdDoubleClick } from '#ui/design/element/hold-double-click.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { showDragImage } from '../items/drag-image.ts';
import * as styles from './suggested-items.css.ts';
import { draggedSuggestion, type SuggestedItems } from './use-suggested-items.ts';

/** What else would fit into the stack. A press adds it; it can be dragged to its place as well. */
export function SuggestedItemList({ links, add }: SuggestedItems) {
  const { t } = useTranslation();
  const ref = useRef<HTMLUListElement>(null);
  // Stands after the hooks, since they have to run on each render.
  if (links.length === 0) return null;

  /** The added one goes, and the next takes its place: the keyboard stays in the list. */
  function addAt(index: number) {
    // The next suggestion moves under the pointer after a press, and the second click of a double
    // click would add it too.
    holdDoubleClick();
    // The indexes fit those of `links` as long as each entry holds one button.
    const buttons = ref.current?.querySelectorAll('button') ?? [];
    // Focus moves before the link is added, while the pressed button is still there. Of three,
    // pressing the last (index 2) finds no index 3 and goes back to 1. A single one has no
    // neighbour to go to.
    (buttons[index + 1] ?? buttons[index - 1])?.focus();
    const link = links[index];
    if (link) add(link);
  }

  return (
    <section aria-label={t('conversation_suggested_for_you_subheader')} className={styles.part}>
      <h2 className={styles.title}>{t('conversation_suggested_for_you_subheader')}</h2>
      <ul ref={ref} className={styles.list}>
        {links.map((link, index) => (
          <li key={link.url} className={styles.entry}>
            <SuggestedItem link={link} onAdd={() => addAt(index)} />
          </li>
        ))}
      </ul>
    </section>
  );
}

function SuggestedItem({ link, onAdd }: { link: ContentSuggestionLink; onAdd: () => void }) {
  const { t } = useTranslation();
  const ref = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    const element = ref.current;
    if (!element) return;
    // What `draggable` returns ends it again: React calls that when the link changes or the button
    // goes.
    return draggable({
      element,
      getInitialData: () => ({ stackItems: [draggedSuggestion(link)] }),
      onGenerateDragPreview: ({ nativeSetDragImage }) =>
        showDragImage(nativeSetDragImage, { source: element, name: link.title, count: 1 }),
    });
  }, [link]);
  return (
    <StylelessButton
      ref={ref}
      className={styles.item}
      title={link.title}
      aria-description={t('add_to_stack')}
      onClick={onAdd}
    >
      <LinkFavicon url={link.url} size={16} />
      <span className={styles.name}>{link.title || link.url}</span>
      <UIIcon src={Plus} width={16} height={16} />
    </StylelessButton>
  );
}
