/*
 * Draws what a conversation has attached: a chip for each source or one for many, a chip for each
 * upload on its way, a notice while videos are among them, and the upload errors. Everything is
 * read from the atoms that `sourcesOf` keeps under the conversation id, so the components hold no
 * state of their own. Removing and cancelling go back to that same object, and its atoms bring the
 * change here. `AttachedSources` loads this code late and mounts it only once there is something
 * to show.
 */
import { useAtomValue } from 'jotai';
import type { PendingUpload } from '#chat-model/attachment-rules.ts';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { FileUploadErrors } from '#ui/features/attachments/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { useConversationFileChecks } from '../contents/file-checks.ts';
import { nameOfSource } from '../rows/shown-source.ts';
import * as chipStyles from '../rows/source-chips.css.ts';
import { SourceChips } from '../rows/source-chips.tsx';
import * as styles from './attached-sources.css.ts';
import { sourcesOf } from './conversation-sources.ts';

/** More that hold for the whole chat, such as all of a stack, are one chip. */
const mostScopedChips = 2;

/** The sources and files that are attached or on their way, and why others aren't. */
export function AttachedList({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { addedAtom, scopedAtom, uploads, remove } = sourcesOf(conversationId);
  const scoped = useAtomValue(scopedAtom);
  const added = useAtomValue(addedAtom);
  // Two scoped sources still get a chip each; with three, a single chip bears the count 3 and only
  // the added ones are listed singly.
  const isSummed = scoped.length > mostScopedChips;
  const sources = isSummed ? added : [...scoped, ...added];
  // Sources behind the summed chip aren't checked here, as they have no chip to mark;
  // `resolveSourceAttachments` checks them on sending.
  const unreadable = useConversationFileChecks(sources);
  const pending = useAtomValue(uploads.pendingAtom);
  const errors = useAtomValue(uploads.errorsAtom);
  // Errors can be all there is, so the row of chips has its own condition and the errors stand
  // outside it.
  return (
    <>
      {scoped.length + added.length + pending.length > 0 && (
        <div className={styles.chips}>
          {isSummed && (
            <Chip
              className={chipStyles.chip}
              title={scoped.map(nameOfSource).join('\n')}
              onDelete={() => {
                // This empties the whole scope, not just one entry. The empty string matches
                // nothing, since `add` takes no source without a uuid.
                for (const source of scoped) remove(getChatSourceUuid(source) ?? '');
              }}
            >
              <Chip.Content>{t('compose_num_sources', { count: scoped.length })}</Chip.Content>
            </Chip>
          )}
          <SourceChips sources={sources} onRemove={remove} unreadable={unreadable} />
          {pending.map((upload) => (
            <UploadChip
              key={upload.id}
              upload={upload}
              onCancel={() => uploads.cancel(upload.id)}
            />
          ))}
        </div>
      )}
      <TranscribingNotice pending={pending} />
      {errors.length > 0 && <FileUploadErrors errors={errors} onDismiss={uploads.dismissErrors} />}
    </>
  );
}

function UploadChip({ upload, onCancel }: { upload: PendingUpload; onCancel: () => void }) {
  const { t } = useTranslation();
  // Progress counts from 0 to 100: 42.4 is shown as 42% and scales the bar to 0.424 of its width.
  const { file, progress } = upload;
  return (
    <Chip
      className={chipStyles.chip}
      title={`${t('compose_assistant_file_uploading')} ${file.name}`}
      onDelete={onCancel}
    >
      <Chip.Accessory className={chipStyles.icon}>
        <FileExtensionIcon extension={fileExtension(file.name)} size={16} />
      </Chip.Accessory>
      <Chip.Content>{file.name}</Chip.Content>
      <Chip.Accessory className={styles.percent}>{Math.round(progress)}%</Chip.Accessory>
      <span className={styles.progress} style={{ transform: `scaleX(${progress / 100})` }} />
    </Chip>
  );
}

/** Recordings take a while after they have been sent. */
function TranscribingNotice({ pending }: { pending: readonly PendingUpload[] }) {
  const { t } = useTranslation();
  // The type that the file reports decides, not its extension, so a video without a type isn't
  // counted.
  const { length: count } = pending.filter(({ file }) => file.type.startsWith('video/'));
  if (count === 0) return null;
  return (
    <ShimmerText
      role="status"
      className={styles.notice}
      title={t('transcribing_sources_banner_tooltip')}
    >
      {t(count === 1 ? 'transcribing_sources_banner_file_name' : 'transcribing_sources_banner')}
    </ShimmerText>
  );
}
