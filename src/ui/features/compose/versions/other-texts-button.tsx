import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { OtherText } from '#services/compose/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';

interface OtherTextsButtonProps {
  texts: readonly OtherText[] | undefined;
  draft: string;
  /** The text takes the place of the draft, which is offered here then. */
  onOpen: (markdown: string) => void;
}

/** What was written elsewhere at the same time as the draft. Nothing as long as there is none. */
export function OtherTextsButton({ texts = [], draft, onOpen }: OtherTextsButtonProps) {
  const { t } = useTranslation();
  if (texts.length === 0) return null;
  return (
    <DropdownMenu
      anchor={
        <Button
          variant="opacity"
          tone="attention"
          withIconStart={<UIIcon src={Stack} size="small" />}
          title={t('compose_other_texts_hint')}
        >
          {t('compose_other_texts')}
        </Button>
      }
      config={{
        sections: [
          texts.toReversed().map(({ markdown, time }) => ({
            key: `${time} ${markdown}`,
            title: findOtherWords(markdown, draft) || t('compose_session_untitled_label'),
            subtitle: formatTimeAgo(time),
            onClick: () => onOpen(markdown),
          })),
        ],
      }}
    />
  );
}

/** The first line that the draft hasn't: their titles are mostly the same. */
function findOtherWords(markdown: string, draft: string): string {
  const known = new Set(draft.split('\n'));
  const lines = markdown.split('\n').filter((line) => line.trim());
  const line = lines.find((other) => !known.has(other)) ?? lines[0] ?? '';
  return markdownToPlainText(line.replace(/^#+ */, ''), { keepsBrackets: true });
}
