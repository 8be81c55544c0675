/*
 * Draws a chip for each source, with its icon, name and a delete button. The parent owns both the
 * list and the reasons: a source whose id is in the unreadable map turns into an alert chip, and
 * its tooltip explains why.
 */
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { ChatSourceIcon } from './chat-source-icon.tsx';
import { nameOfSource } from './shown-source.ts';
import * as styles from './source-chips.css.ts';

export interface SourceChipsProps {
  sources: readonly ChatSource[];
  onRemove: (uuid: string) => void;
  /**
   * Sources that the assistant can't read, by id, with the reason. They stay when the message goes.
   */
  unreadable?: ReadonlyMap<string, string> | undefined;
}

/** What was given to the assistant to read, a chip each. */
export function SourceChips({ sources, onRemove, unreadable }: SourceChipsProps) {
  const { t } = useTranslation();
  return sources.map((source) => {
    // The id is the key, the handle for removal and the way to look up a reason, so it must be
    // unique within the list.
    const uuid = getChatSourceUuid(source) ?? '';
    const title = nameOfSource(source);
    const reason = unreadable?.get(uuid);
    return (
      <Chip
        key={uuid}
        className={styles.chip}
        variant={reason ? 'alert' : 'standard'}
        title={reason ? `${title}: ${t(reasonText(reason))}` : title}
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

/**
 * Maps a raw reason to a message key. The first match wins, so the order counts:
 * "unsupported_too_large" gives the unsupported text, while "file_too_large" gives the size text.
 * Unknown reasons get the general load error.
 */
function reasonText(reason: string): PlainMessageKey {
  if (reason.startsWith('unsupported')) return 'compose_source_unsupported_error';
  if (reason.includes('too_large')) return 'stack_image_file_too_large';
  if (reason.includes('password')) return 'stack_item_restriction_password_required';
  return 'compose_source_content_load_error';
}
