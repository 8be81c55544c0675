import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { ChatSourceIcon } from './chat-source-icon.tsx';
import { nameOfSource } from './shown-source.ts';
import * as styles from './source-chips.css.ts';

export interface SourceChipsProps {
  sources: readonly ChatSource[];
  onRemove: (uuid: string) => void;
  /** By their ids. These stay here when the message goes. */
  unreadable?: Pick<ReadonlySet<string>, 'has'> | undefined;
}

/** What was given to the assistant to read, a chip each. */
export function SourceChips({ sources, onRemove, unreadable }: SourceChipsProps) {
  const { t } = useTranslation();
  return sources.map((source) => {
    const uuid = getChatSourceUuid(source) ?? '';
    const title = nameOfSource(source);
    const isUnreadable = unreadable?.has(uuid) ?? false;
    return (
      <Chip
        key={uuid}
        className={styles.chip}
        variant={isUnreadable ? 'alert' : 'standard'}
        title={isUnreadable ? `${title}: ${t('compose_source_unsupported_error')}` : title}
        onDelete={() => onRemove(uuid)}
      >
        <Chip.Accessory className={styles.icon}>
          <ChatSourceIcon source={source} size={16} />
        </Chip.Accessory>
        <Chip.Content>{title}</Chip.Content>
      </Chip>
    );
  });
}
