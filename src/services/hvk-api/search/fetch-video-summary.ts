/*
 * Fetches the summary of a video and its episodes and gives it with the application's field names.
 * Episodes that lack a position, a time or a text are left out one by one, without losing the
 * others.
 */
import type { RouteArgument, RouteResult } from '#api/route-table.ts';
import { callRoute } from '../route-calls.ts';
import type { VideoSummary } from './search-answer.ts';

/** Undefined when the cloud has none. */
export async function fetchVideoSummary(
  argument: RouteArgument<'nzqGetVideoSummary'>,
  signal: AbortSignal,
): Promise<VideoSummary | undefined> {
  const { result } = await callRoute('nzqGetVideoSummary', argument, { signal });
  const { video_level_summary: whole, episode_summaries: episodes } = result;
  // Either part is enough. With episodes alone, the text of the whole video is undefined; with the
  // whole alone, the episode list is empty.
  if (!whole && !episodes) return undefined;
  return {
    videoLevelSummary: { fullSummaryText: whole?.full_summary_text },
    episodeSummaries: (episodes ?? []).flatMap(mapEpisode),
  };
}

type Episode = NonNullable<RouteResult<'nzqGetVideoSummary'>['episode_summaries']>[number];

function mapEpisode(episode: Episode): VideoSummary['episodeSummaries'] {
  const {
    episode_index: episodeIndex,
    episode_start_time_seconds: startTime,
    episode_end_time_seconds: endTime,
    full_summary_text: fullSummaryText,
    title,
    visuals = [],
  } = episode;
  // Comparing with null lets index 0 and a start at 0 seconds through. The text must not be empty.
  if (episodeIndex == null || startTime == null || endTime == null || !fullSummaryText) return [];
  return [
    {
      episodeIndex,
      startTime,
      endTime,
      fullSummaryText,
      title,
      visuals: visuals.flatMap(({ keywords = [] }) => keywords),
    },
  ];
}
