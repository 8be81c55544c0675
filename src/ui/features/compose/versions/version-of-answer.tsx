import { useSubjectValue } from '../stores/use-subject-value.ts';
import { type DraftVersions, draftVersionsOf, originalIdOf } from './draft-versions.ts';
import { VersionCard } from './version-card.tsx';

interface VersionOfAnswerProps {
  versions: DraftVersions;
  answerId: string;
  /** The editor is on screen. */
  isDraftShown: boolean;
  onOpen: (answerId: string) => void;
}

/**
 * Below an answer: what it has made of the draft, and the user's own text when the answer was the first to change it.
 * Nothing below those that left it alone.
 */
export function VersionOfAnswer({
  versions: owner,
  answerId,
  isDraftShown,
  onOpen,
}: VersionOfAnswerProps) {
  const { versions, shownId } = useSubjectValue(owner.state$);
  const ids = [originalIdOf(answerId), answerId];
  return versions
    .filter((version) => ids.includes(version.answerId))
    .map((version) => (
      <VersionCard
        key={version.answerId}
        version={version}
        isShown={isDraftShown && version.answerId === shownId}
        onOpen={() => onOpen(version.answerId)}
      />
    ));
}

export function useHasDraftVersions(draftId: string): boolean {
  return useSubjectValue(draftVersionsOf(draftId).state$).versions.length > 0;
}
