import type { CoworkFileContext } from '#chat-model/cowork/file-context.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';

export interface FileChipProps {
  file: CoworkFileContext;
  onDismiss?: () => void;
}

/** The file that a prompt is about, and the lines if it is about some: "plan.md 3–9". */
export function FileChip({ file, onDismiss }: FileChipProps) {
  const { fileName, filePath, startLine, endLine } = file;
  const lines = startLine && endLine ? [startLine, endLine] : [];
  return (
    <Chip size="small" title={filePath} onDelete={onDismiss}>
      <Chip.IconAccessory>
        <UIIcon src={Document} />
      </Chip.IconAccessory>
      <Chip.Content>
        {[fileName, [...new Set(lines)].join('–')].filter(Boolean).join(' ')}
      </Chip.Content>
    </Chip>
  );
}
