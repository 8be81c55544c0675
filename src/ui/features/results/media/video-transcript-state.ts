import { atom, useAtom } from 'jotai';

/**
 * What the places that show a film tell each other: where it is, and how its preview is to open. Who
 * needs only one of these takes its atom, or it draws with every second of the film.
 */
export const videoTranscriptAtoms = {
  /** In seconds, as are the next two. */
  currentVideoTime: atom(0),
  videoStartTime: atom(0),
  transcriptStartTime: atom(0),
  isVideoPlaying: atom(false),
  openWithTranscriptTab: atom(false),
  transcriptTabDefaultSearchTerm: atom(''),
  /** Marked in the transcript without being searched for; in lower case. */
  ghostSearchTerms: atom<readonly string[]>([]),
  shouldJumpToFirstMatch: atom(false),
};

export function useVideoTranscriptState() {
  const atoms = videoTranscriptAtoms;
  const [currentVideoTime, setCurrentVideoTime] = useAtom(atoms.currentVideoTime);
  const [isVideoPlaying, setIsVideoPlaying] = useAtom(atoms.isVideoPlaying);
  const [videoStartTime, setVideoStartTime] = useAtom(atoms.videoStartTime);
  const [transcriptStartTime, setTranscriptStartTime] = useAtom(atoms.transcriptStartTime);
  const [openWithTranscriptTab, setOpenWithTranscriptTab] = useAtom(atoms.openWithTranscriptTab);
  const [transcriptTabDefaultSearchTerm, setTranscriptTabDefaultSearchTerm] = useAtom(
    atoms.transcriptTabDefaultSearchTerm,
  );
  const [ghostSearchTerms, setGhostSearchTerms] = useAtom(atoms.ghostSearchTerms);
  const [shouldJumpToFirstMatch, setShouldJumpToFirstMatch] = useAtom(atoms.shouldJumpToFirstMatch);
  return {
    currentVideoTime,
    setCurrentVideoTime,
    isVideoPlaying,
    setIsVideoPlaying,
    videoStartTime,
    setVideoStartTime,
    transcriptStartTime,
    setTranscriptStartTime,
    openWithTranscriptTab,
    setOpenWithTranscriptTab,
    transcriptTabDefaultSearchTerm,
    setTranscriptTabDefaultSearchTerm,
    ghostSearchTerms,
    setGhostSearchTerms,
    shouldJumpToFirstMatch,
    setShouldJumpToFirstMatch,
  };
}
