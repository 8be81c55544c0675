import { useSubjectValue } from '../stores/use-subject-value.ts';
import { type DraftVersions, draftVersionsOf } from './draft-versions.ts';
import { VersionCard } from './version-card.tsx';

interface VersionOfAnswerProps {
  versions: DraftVersions;
  answerId: string;
  /** The editor is on screen. */
  isDraftShown: boolean;
  onOpen: (answerId: string) => void;
}

/** Below an answer: what it has made of the draft. Nothing below those that left it alone. */
export function VersionOfAnswer({
  versions: owner,
  answerId,
  isDraftShown,
  onOpen,
}: VersionOfAnswerProps) {
  const { versions, shownId } = useSubjectValue(owner.state$);
  const version = versions.find((found) => found.answerId === answerId);
  if (!version) return null;
  return (
    <VersionCard
      version={version}
      isShown={isDraftShown && answerId === shownId}
      onOpen={() => onOpen(answerId)}
    />
  );
}

export function useHasDraftVersions(draftId: string): boolean {
  return useSubjectValue(draftVersionsOf(draftId).state$).versions.length > 0;
}
