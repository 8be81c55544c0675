/*
 * Asks the cloud for prompts that suit a folder and draws each one as a chip, whose click hands
 * its prompt to the caller.
 */
import { useQuery } from '@tanstack/react-query';
import { Chip } from '#ui/design/chip/chip.tsx';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { ideas } from './landing.css.ts';

export interface SuggestionChipsProps {
  /** Undefined for suggestions that suit any folder. */
  folder: string | undefined;
  onChoose: (prompt: string) => void;
}

/** What an agent could do in a folder. */
export function SuggestionChips({ folder, onChoose }: SuggestionChipsProps) {
  const path = folder === undefined ? {} : { path: folder };
  const { data } = useQuery(cloudQuery('codingAgentGetFolderSuggestionChips', path));
  // Before the answer is there this is an empty list, and the row is drawn without chips. An entry
  // without a label or a prompt is left out.
  const chips = (data?.chips ?? []).filter(({ label, prompt }) => label && prompt);
  return (
    <div className={ideas}>
      {chips.map(({ label, prompt = '' }) => (
        <Chip key={prompt} onClick={() => onChoose(prompt)}>
          <Chip.Content>{label}</Chip.Content>
        </Chip>
      ))}
    </div>
  );
}
