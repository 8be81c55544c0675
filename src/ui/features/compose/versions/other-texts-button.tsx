import { getDraftTitle } from '#chat-model/markdown-draft.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { OtherText } from '#services/compose/contract.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';

interface OtherTextsButtonProps {
  texts: readonly OtherText[] | undefined;
  /** The text takes the place of the draft, which is offered here then. */
  onOpen: (markdown: string) => void;
}

/** What was written elsewhere at the same time as the draft. Nothing as long as there is none. */
export function OtherTextsButton({ texts = [], onOpen }: OtherTextsButtonProps) {
  const { t } = useTranslation();
  if (texts.length === 0) return null;
  return (
    <DropdownMenu
      anchor={
        <IconButton
          variant="borderless"
          iconSize={18}
          aria-label={t('compose_other_texts')}
          title={t('compose_other_texts_hint')}
        >
          <UIIcon src={Stack} />
        </IconButton>
      }
      config={{
        sections: [
          texts.toReversed().map(({ markdown, time }) => ({
            key: `${time} ${markdown}`,
            title: getDraftTitle(markdown) || t('compose_session_untitled_label'),
            subtitle: formatTimeAgo(time),
            onClick: () => onOpen(markdown),
          })),
        ],
      }}
    />
  );
}
