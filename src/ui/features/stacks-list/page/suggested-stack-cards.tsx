/*
 * Shows one card for each suggested stack and lets the user take the suggestion up or turn it
 * down. Taking it up saves nothing here: the card's data goes along as navigation state to the
 * page for a new stack. Turning it down goes through the browser data service, after which the
 * query for suggestions is invalidated, so that the card leaves with the new list and not by local
 * state.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import type { SuggestedStack } from '#services/browser-data/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import type { NewStackState } from '#ui/features/stack-adding/entry.ts';
import { useStackRoutes } from '#ui/features/stacks/entry.ts';
import * as styles from './suggested-stack-cards.css.ts';

/** Stacks that the bookmarks on this machine would make. */
export function SuggestedStackCards({ stacks }: { stacks: readonly SuggestedStack[] }) {
  const { t } = useTranslation();
  // With no suggestions there is no list at all, as an empty one would still be announced by its
  // label.
  if (stacks.length === 0) return null;
  return (
    <ul aria-label={t('conversation_suggested_for_you_subheader')} className={styles.list}>
      {stacks.map((stack) => (
        <SuggestedCard key={stack.stack_data.name} stack={stack} />
      ))}
    </ul>
  );
}

function SuggestedCard({ stack }: { stack: SuggestedStack }) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const [isBusy, setIsBusy] = useState(false);
  const { name, description } = stack.stack_data;

  // Items without a `url` are dropped, and an empty description or title is left out of the state
  // instead of being passed on as an empty field. Three items of which one has no `url` thus
  // arrive as two shortcuts.
  function create() {
    const state: NewStackState = {
      name,
      colorIndex: 0,
      creationType: 'suggested_stack',
      ...(description && { description }),
      items: stack.items.flatMap(({ url, metadata_title }) =>
        url ? { '.tag': 'shortcut', url, ...(metadata_title && { metadata_title }) } : [],
      ),
    };
    void navigate(routes.newStack(), { state });
  }

  async function dismiss(card: Element | null) {
    // Looked up before anything is awaited, as the card may have left the list afterwards and then
    // has no siblings. Of the cards A, B and C, dismissing B picks C, and dismissing C picks B; a
    // single card has no neighbour and the focus isn't moved.
    const neighbour = card?.nextElementSibling ?? card?.previousElementSibling;
    setIsBusy(true);
    try {
      // The name alone tells the service which suggestion is meant; it is also the key of the card
      // in the list.
      await getp('pelloc-browser-data').dismissStackSuggestion(name);
      // Awaited so that a list on display has been fetched again before the focus moves.
      await client.invalidateQueries({ queryKey: ['browserSuggestedStacks'] });
      // The keyboard would be lost with the card.
      neighbour?.querySelector<HTMLElement>('button:last-of-type')?.focus();
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to dismiss a suggested stack');
      showSnackbar({ title: t('something_went_wrong') });
    }
    // Reached after a failure too: the card is then still there and its buttons must work again.
    setIsBusy(false);
  }

  return (
    <li className={styles.card}>
      <span className={styles.sign}>
        <UIIcon src={Sparkles} size="small" />
      </span>
      <span className={styles.text}>
        <span className={styles.name}>{name}</span>
        <span className={styles.detail}>
          {[t('num_items', { count: stack.items.length }), description].filter(Boolean).join(' · ')}
        </span>
      </span>
      <Button variant="opacity" disabled={isBusy} onClick={create}>
        {t('create_stack')}
      </Button>
      <IconButton
        variant="borderless"
        disabled={isBusy}
        aria-label={`${t('dismiss')}: ${name}`}
        onClick={({ currentTarget }) => void dismiss(currentTarget.closest('li'))}
      >
        <UIIcon src={Close} size="small" />
      </IconButton>
    </li>
  );
}
