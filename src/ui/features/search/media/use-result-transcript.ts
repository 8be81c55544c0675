/*
 * Loads the transcript of a result by its uuid, for videos and audio alone; other types leave the
 * query disabled.
 */
import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import type { Transcript } from '#services/transcripts/contract.ts';
import type { PageResult } from '../driver/page-result.ts';

/**
 * Shared by all calls, so that the list keeps its identity between renders while there is no data.
 */
const noSegments: readonly Transcript[] = [];

/** All that is said in a film or a recording. */
export function useResultTranscript({ uuid, fileTypeInfo }: PageResult) {
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ['resultTranscript', uuid],
    queryFn: () => getp('transcripts').fetchTranscriptFromNzq(uuid),
    enabled: fileTypeInfo?.id === 'video' || fileTypeInfo?.id === 'audio',
  });
  return { transcript: data ?? noSegments, isLoading, isError, refetch };
}
