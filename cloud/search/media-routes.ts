/*
 * Answers with the spoken text of a recording, or with a summary made from that same text. Both
 * routes look the item up by its uuid and fail with a CloudError if there is no item or no
 * transcript. Summaries are built on chaptersOf, which search hits use too, so that an episode has
 * the same index in both places.
 */
import { CloudError } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { toSegments } from '../files/transcript.ts';
import type { RequestContext } from '../request-context.ts';
import type { SpokenLine, WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace, wordsOf } from '../workspace/workspace.ts';

const linesPerChapter = 3;

/** What is said in recordings. */
export const mediaRoutes: RouteHandlers = {
  nzqGetTranscript({ entity_uuid }, context) {
    return { segments: toSegments(findRecording(entity_uuid, context)) };
  },

  nzqGetVideoSummary({ entity_uuid }, context) {
    const item = new Workspace(context.store).find(entity_uuid);
    // A transcript that is there but empty passes, and gives a summary without episodes.
    if (!item?.transcript) throw new CloudError('no_summary');
    return {
      video_level_summary: {
        full_summary_text: `${item.body}: ${item.transcript[1]?.text ?? ''}`,
      },
      episode_summaries: chaptersOf(item).map(({ start, end, text }, index) => ({
        episode_index: index,
        episode_start_time_seconds: start,
        episode_end_time_seconds: end,
        title: text.split(/[.,:]/)[0],
        full_summary_text: text,
        visuals: [
          {
            keywords: wordsOf(text)
              .filter((word) => word.length > 7)
              .slice(0, 3),
          },
        ],
      })),
    };
  },
};

/**
 * Seven lines give chapters of three, three and one. A chapter starts with its first line and ends
 * with its last; without a transcript there are none.
 */
export function chaptersOf({ transcript = [] }: WorkspaceItem): SpokenLine[] {
  const chapters: SpokenLine[] = [];
  for (let first = 0; first < transcript.length; first += linesPerChapter) {
    const lines = transcript.slice(first, first + linesPerChapter);
    chapters.push({
      start: lines[0]?.start ?? 0,
      end: lines.at(-1)?.end ?? 0,
      text: lines.map(({ text }) => text).join(' '),
    });
  }
  return chapters;
}

function findRecording(uuid: string, { store }: RequestContext): readonly SpokenLine[] {
  const item = new Workspace(store).find(uuid);
  if (!item?.transcript) throw new CloudError('no_transcript');
  return item.transcript;
}
