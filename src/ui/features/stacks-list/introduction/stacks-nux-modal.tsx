/*
 * Shows a dialog that introduces stacks, unless the onboarding record says that the user has seen
 * it or has added an item. The record is read through a query whose cached answer alone decides
 * whether the dialog is open. Closing it, by any of its controls, writes true to that cache and
 * notes the step through noteStacksStep.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { People, Sparkles, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { noteStacksStep, readStacksOnboarding } from '#ui/features/stack-sharing/entry.ts';
import { EmptyDrawing } from '../page/empty-drawing.tsx';
import * as styles from './stacks-nux-modal.css.ts';

const queryKey = ['hasSeenStacksIntroduction'];

/**
 * Holds keys, not texts, because translating needs the hook inside the component. The title key
 * also serves as the React key and must differ in each row.
 */
const features: readonly [icon: Glyph, titleKey: PlainMessageKey, textKey: PlainMessageKey][] = [
  [Stack, 'stacks_nux_modal_feature_curate_title', 'stacks_nux_modal_feature_curate_description'],
  [Sparkles, 'stacks_nux_modal_feature_ai_title', 'stacks_nux_modal_feature_ai_description'],
  [
    ...([People, 'stacks_nux_modal_feature_collaborate_title'] as const),
    'stacks_nux_modal_feature_collaborate_description',
  ],
];

/** What stacks are good for: once, on the first page of stacks that the user opens. */
export function StacksNuxModal() {
  const { t } = useTranslation();
  const client = useQueryClient();
  // True until the answer is known, so the dialog doesn't flash up while the record loads and
  // stays shut if reading fails.
  const { data: hasSeen = true } = useQuery({
    queryKey,
    // The endless stale time keeps a later mount from reading the record again while the answer is
    // cached, and so from replacing what close has set.
    queryFn: async () => {
      // Without a record both flags are undefined, which gives false and opens the dialog.
      const { seenNuxModal, addedItem } = (await readStacksOnboarding()) ?? {};
      // Whoever has filled a stack has met them.
      return seenNuxModal === true || addedItem === true;
    },
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
  const close = () => {
    // Closes the dialog at once, whatever becomes of the note that follows.
    client.setQueryData(queryKey, true);
    noteStacksStep('seenNuxModal');
  };
  return (
    <Modal
      open={!hasSeen}
      isCentered
      width={720}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={close}
    >
      <Modal.Body className={styles.body}>
        <div className={styles.text}>
          <Modal.Title size="large">{t('stacks_nux_modal_title')}</Modal.Title>
          {features.map(([icon, titleKey, textKey]) => (
            <div key={titleKey} className={styles.feature}>
              <UIIcon src={icon} width={18} height={18} className={styles.featureIcon} />
              <span>
                <strong className={styles.featureTitle}>{t(titleKey)}</strong>
                {t(textKey)}
              </span>
            </div>
          ))}
          <div className={styles.buttons}>
            <Button variant="primary" size="large" autoFocus onClick={close}>
              {t('stacks_nux_modal_cta_dismiss')}
            </Button>
          </div>
        </div>
        <div className={styles.drawing}>
          <EmptyDrawing />
        </div>
      </Modal.Body>
    </Modal>
  );
}
