import type { CoworkFileContext } from '#chat-model/cowork/file-context.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';

export interface FileChipProps {
  file: CoworkFileContext;
  onDismiss: () => void;
}

/** The file that goes along with a prompt, unless the user takes it away. */
export function FileChip({ file, onDismiss }: FileChipProps) {
  return (
    <Chip size="small" title={file.filePath} onDelete={onDismiss}>
      <Chip.IconAccessory>
        <UIIcon src={Document} />
      </Chip.IconAccessory>
      <Chip.Content>{describeFile(file)}</Chip.Content>
    </Chip>
  );
}

/** With the lines that are meant, if it is about some: "plan.md 3–9". */
export function describeFile({ fileName, startLine, endLine }: CoworkFileContext): string {
  if (!startLine || !endLine) return fileName;
  return `${fileName} ${startLine === endLine ? startLine : `${startLine}–${endLine}`}`;
}
