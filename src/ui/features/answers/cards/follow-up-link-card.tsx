/*
 * Offers a further question as a chip that sends the query when pressed, and shows nothing without
 * one.
 */
import type { FlairComponent } from '#chat-model/flair.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { AnswerCard } from '../answer-card.ts';

/** A question that the answer leads to. */
export function FollowUpLinkCard({
  link,
  ask,
}: {
  link: Extract<FlairComponent, { '.tag': 'follow_up_link' }>;
  ask: AnswerCard['ask'];
}) {
  const { t } = useTranslation();
  // The display text is only the label: the tooltip shows the full query, and ask gets it too.
  // Without ask the chip is disabled.
  const { query = '', display_text: text } = link;
  if (!query) return null;
  return (
    <div>
      <Tooltip title={t('follow_up_link_tooltip', { query })}>
        <Chip disabled={!ask} onClick={() => void ask?.(query)}>
          <Chip.Content>{text || query}</Chip.Content>
        </Chip>
      </Tooltip>
    </div>
  );
}
