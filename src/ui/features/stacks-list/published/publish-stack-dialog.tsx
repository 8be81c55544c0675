/*
 * Lets the user search the stacks that may be published, choose one and confirm it. The stacks
 * from the atom are narrowed twice: first to those that are eligible, then to those that match the
 * search. Only the id of the choice is kept in state, and the stack itself is looked up again at
 * each render. The dialog publishes nothing: it hands the chosen stack to its caller, who also has
 * to close it.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  canEditStack,
  isNormalLifecycleStack,
  isStackArchived,
  isStackOwner,
} from '#stack-model/stack.ts';
import { getStackName, stackNameMatches } from '#stack-model/stack-summaries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Check, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { StackTile, stacksAtom } from '#ui/features/stacks/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './published-content.css.ts';

export interface PublishStackDialogProps {
  /** Stacks that are published already and can't be chosen. */
  published: readonly Stack[];
  onClose: () => void;
  /**
   * Called with a stack that was still eligible at the last render. The dialog stays open until
   * the caller stops rendering it.
   */
  onPublish: (stack: Stack) => void;
}

/** Chooses a stack for the whole company to see. */
export function PublishStackDialog({ published, onClose, onPublish }: PublishStackDialogProps) {
  const { t } = useTranslation();
  // With the flag on, whoever can edit a stack may publish it; without it, only its owner. The
  // subtitle of the dialog changes along with the rule.
  const mayEditorsPublish = useFeatureEnabled(
    'vesk_web_2025_03_05_publish_company_stack_as_editor',
  );
  const team = useAccount()?.team?.name ?? '';
  // As long as the atom has no value the dialog works with an empty list: it shows that there are
  // no results, and the publish button stays disabled.
  const stacks = useAtomValue(stacksAtom) ?? [];
  const [query, setQuery] = useState('');
  const [chosenId, setChosenId] = useState<string>();
  const publishedIds = new Set(published.map(({ namespace_id }) => namespace_id));
  const eligible = stacks.filter(
    (stack) =>
      (mayEditorsPublish ? canEditStack(stack) : isStackOwner(stack)) &&
      isNormalLifecycleStack(stack) &&
      !isStackArchived(stack) &&
      !publishedIds.has(stack.namespace_id),
  );
  // Spaces around the search are ignored, and a search of nothing but spaces lists every eligible
  // stack.
  const found = eligible.filter((stack) => !query.trim() || stackNameMatches(stack, query.trim()));
  // Looked up among the eligible stacks, not the found ones, so a choice outlasts a search that
  // hides its row. If the stack stops being eligible while the dialog is open, such as by turning
  // up in `published`, the choice is gone and the button is disabled.
  const chosen = eligible.find(({ namespace_id }) => namespace_id === chosenId);

  return (
    <Modal open isCentered withCloseButton={t('close_modal_aria')} onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title size="small">{t('publish_button_text')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text color="subtle">
          {mayEditorsPublish
            ? t('publish_content_modal_updated_subtitle')
            : t('publish_content_modal_subtitle')}
        </Text>
        <h3 className={styles.label}>{t('add_a_stack')}</h3>
        <TextInput.Container>
          <TextInput.Accessory position="start">
            <UIIcon src={Search} size="small" />
          </TextInput.Accessory>
          <TextInput.Input
            autoFocus
            aria-label={t('search_stacks')}
            placeholder={t('search_stacks')}
            value={query}
            onChange={(event) => setQuery(event.currentTarget.value)}
            onKeyDown={({ key, nativeEvent }) => {
              // Enter chooses the first match but doesn't publish it; without a match it clears
              // the choice. An Enter that only confirms the text of an input method is ignored, or
              // it would choose a stack in the middle of a word.
              if (key === 'Enter' && !nativeEvent.isComposing) setChosenId(found[0]?.namespace_id);
            }}
          />
        </TextInput.Container>
        <ul className={styles.choices}>
          {found.map((stack) => {
            // Comparing the objects is enough, since both come out of `eligible` in the same
            // render. Pressing the chosen row again clears the choice.
            const isChosen = stack === chosen;
            return (
              <li key={stack.namespace_id}>
                <StylelessButton
                  aria-pressed={isChosen}
                  className={styles.choice}
                  onClick={() => setChosenId(isChosen ? undefined : stack.namespace_id)}
                >
                  <StackTile stack={stack} size={24} />
                  <span className={styles.choiceName}>{getStackName(stack)}</span>
                  {isChosen && <UIIcon src={Check} size="small" />}
                </StylelessButton>
              </li>
            );
          })}
        </ul>
        {found.length === 0 && <Text color="subtle">{t('no_results')}</Text>}
        <h3 className={styles.label}>{t('permissions')}</h3>
        <Text id="publish-stack-permission" color="subtle">
          {t('company_stack_team_permission_description', { team })}
        </Text>
      </Modal.Body>
      <Modal.Footer hasTopBorder>
        <Button variant="opacity" onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button variant="primary" disabled={!chosen} onClick={() => chosen && onPublish(chosen)}>
          {t('publish_button_text')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
