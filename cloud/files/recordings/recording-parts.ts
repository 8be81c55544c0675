/*
 * Finds what belongs to a recording beyond its contents: the prepared parts of samples, and the
 * transcript of any file. Parts are found by revision, corrected transcripts by file id within a
 * team. The facts are read and parsed anew at each call.
 */
import type { TranscriptSegment } from '#api/records/search-hit.ts';
import type { Store } from '../../store/store.ts';
import { Workspace } from '../../workspace/workspace.ts';
import { CloudFiles } from '../cloud-files.ts';
import { readSamplePart } from '../sample-folder.ts';
import type { StoredEntry } from '../stored-entry.ts';
import { toSegments } from '../transcript.ts';
import type { RecordingFacts } from './recording-facts.ts';

/** What the cloud has made of a recording: qualities, small pictures, words. Only samples have some. */
export interface RecordingParts {
  facts: RecordingFacts;
  read(name: string): Uint8Array<ArrayBuffer> | undefined;
}

export function findRecordingParts(rev: string, store: Store): RecordingParts | undefined {
  const reference = new CloudFiles(store).sampleOf(rev);
  if (!reference) return undefined;
  const read = (name: string) => readSamplePart(reference, name);
  const facts = read('facts.json');
  // A sample without `facts.json` counts as having no parts, so whoever gets a result can rely on
  // its facts.
  return facts && { facts: JSON.parse(new TextDecoder().decode(facts)), read };
}

/** The transcript as somebody has corrected it, or as it was heard. */
export function findTranscript(
  { id, path_display, rev = '' }: StoredEntry,
  store: Store,
  teamId: string,
): TranscriptSegment[] | undefined {
  const corrected = correctedTranscripts(store, teamId).get(id)?.value;
  if (corrected) return corrected;
  const { transcript } = new Workspace(store).findByPath(path_display) ?? {};
  // The transcript of the workspace item at this path goes before that in the facts. The voice
  // memo, for example, has its words in its facts.
  const heard = transcript ?? findRecordingParts(rev, store)?.facts.transcript;
  return heard && toSegments(heard);
}

export function correctedTranscripts(store: Store, teamId: string) {
  return store.records<TranscriptSegment[]>('transcript', teamId);
}
