/*
 * Describes the calls on the user's files, from copying and uploading to sharing, previews and
 * transcripts, as typed `route` entries. Most are just an argument type, an answer type and a
 * permission. `files/download` and `files/upload` also choose the content host and a style of
 * their own, because they carry file contents. The archive and preview batch routes add a reader
 * for the answer. A folder is listed by `files/list_folder` first, then by its `continue` route
 * with the cursor.
 */
import { needed, recordOf } from '#api/readers/fields.ts';
import { readArchiveFiles, readPreviewResults } from '#api/readers/preview.ts';
import type { FileEntry, FilePage, FileRecord } from '#api/records/file.ts';
import type { MediaTranscodeAnswer, MediaTranscodeRequest } from '#api/records/media-edit.ts';
import type { ArchiveFile, PreviewData, PreviewFileReference } from '#api/records/preview.ts';
import type { TranscriptSegment } from '#api/records/search-hit.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route, routeWithoutArgument } from '#api/route.ts';

/**
 * Spread into the download route, which adds its host and style, so a change here reaches that
 * route too.
 */
const readContent = { auth: 'user', scope: 'files.content.read' } as const;
/**
 * Also covers cutting a recording and creating a Scrivo document, not just plain file operations.
 */
const writeContent = { auth: 'user', scope: 'files.content.write' } as const;
/**
 * Not the same scope as `private:files.metadata.read`, which several routes below spell out;
 * swapping them changes what a caller must have been granted.
 */
const readMetadata = { auth: 'user', scope: 'files.metadata.read' } as const;
/**
 * For the three routes that look up sharing. Creating a link names `sharing.write`, and searching
 * for people names `contacts.read`.
 */
const readSharing = { auth: 'user', scope: 'sharing.read' } as const;
/** Files on a shared page may be seen by people who aren't signed in. */
const eitherReadsMetadata = { auth: 'app, user', scope: 'private:files.metadata.read' } as const;

/**
 * Built once and used by both archive routes, so signed-in and logged-out answers are read in the
 * same way.
 */
const archiveAnswer = recordOf({ archive_files: needed(readArchiveFiles) });

/** The user's cloud files: contents, revisions, sharing, previews, transcripts. */
export const fileRoutes = {
  'files/copy': route<{ from_path: string; to_path: string }, { metadata: FileEntry }>(
    writeContent,
  ),
  'files/create_folder': route<{ path: string }, { path_lower: string }>(writeContent),
  'files/create_folder_v2': route<
    { path: string; autorename?: boolean },
    { metadata: { name?: string; path_display?: string } }
  >(writeContent),
  'files/delete': route<{ path: string }, { metadata: FileEntry }>(writeContent),
  'files/download': route<
    /** A path, or "rev:" and the name of a revision. */
    { path: string },
    FileRecord & { fileBlob: Blob }
  >({ ...readContent, host: 'content', style: 'download' }),
  'files/get_file_content_metadata': route<
    { file_path_or_id: string; url?: string },
    { metadata: Tagged & Record<string, unknown> }
  >(eitherReadsMetadata),
  /** Answers 409 when there is none. */
  'files/get_file_info': route<
    { file: Tagged<'fq_path'> & { fq_path: string } },
    { file: FileEntry }
  >({
    auth: 'user',
    scope: 'private:files.metadata.read',
  }),
  'files/get_metadata': route<{ path: string }, FileEntry>(readMetadata),
  'files/get_metadata_batch': route<
    /** Paths or ids. */
    { files: string[] },
    { entries: FileEntry[] }
  >(readMetadata),
  'files/list_folder': route<{ path: string; include_preview_url_for_files?: boolean }, FilePage>(
    readMetadata,
  ),
  'files/list_folder/continue': route<{ cursor: string }, FilePage>(readMetadata),
  'files/list_revisions': route<{ path: string; limit?: number }, { entries: FileRecord[] }>(
    readMetadata,
  ),
  /** Cuts a recording. It answers a job; ask again with its id until that has ended. */
  'files/media_transcode': route<MediaTranscodeRequest, MediaTranscodeAnswer>(writeContent),
  'files/move': route<{ from_path: string; to_path: string }, { metadata: FileEntry }>(
    writeContent,
  ),
  'files/scrivo/create': route<
    { import_format: Tagged; path: string; contents?: string },
    { url: string; result_path: string }
  >(writeContent),
  'files/upload': route<
    {
      path: string;
      /**
       * A Blob or a buffer has no JSON form, which is why this route can't do without the `upload`
       * style.
       */
      contents: Blob | BufferSource | string;
      /** "update" fails when the file is no longer at that revision. */
      mode: Tagged<'overwrite'> | (Tagged<'update'> & { update: string });
    },
    FileRecord
  >({ ...writeContent, host: 'content', style: 'upload' }),

  'media_addon/get_features': routeWithoutArgument<{ frame_precise_comments: boolean }>({
    auth: 'user',
    scope: 'private:files.metadata.read',
  }),

  'previews/get_archive_files': route<ArchiveRequest, ArchiveAnswer>(
    { auth: 'user', scope: 'private:files.metadata.read' },
    archiveAnswer,
  ),
  'previews/get_preview_data_batch': route<
    { files: PreviewFileReference[]; scrubber_resolution?: Tagged<'res_248_140'> },
    { results: PreviewData[] }
  >(eitherReadsMetadata, recordOf({ results: needed(readPreviewResults) })),
  'previews/logged_out/get_archive_files': route<ArchiveRequest, ArchiveAnswer>(
    { auth: 'app', scope: 'private:files.metadata.read' },
    archiveAnswer,
  ),
  'previews/set_video_thumbnail_timestamp': route<{
    /**
     * Pass a large id as a string: a number is exact only up to 9007199254740991, and
     * 9007199254740993, for instance, would turn into 9007199254740992.
     */
    ns_id: string | number;
    /** Seconds into the video. */
    thumbnail_timestamp: number;
    /**
     * Required along with `ns_id`; neither may be left out.
     */
    file_path: string;
  }>({ auth: 'app, user', scope: 'private:files.metadata.write' }),

  'sharing/create_shared_link_with_settings': route<{ path: string }, { url: string }>({
    auth: 'user',
    scope: 'sharing.write',
  }),
  'sharing/get_file_metadata/batch': route<
    { files: string[]; actions: unknown[] },
    { result?: Tagged<'metadata'> & { id?: string; preview_url?: string } }[]
  >(readSharing),
  'sharing/get_shared_link_metadata': route<
    { url: string },
    Tagged<'file' | 'folder'> & { id: string; name: string }
  >(readSharing),
  'sharing/list_shared_links': route<
    { path: string; direct_only: boolean },
    { links: (Tagged<'file' | 'folder'> & { url?: string })[] }
  >(readSharing),
  'sharing/targets/search': route<{ query: string; limit: number }, { entries: SharingTarget[] }>({
    auth: 'user',
    scope: 'contacts.read',
  }),
  'sharing_receiving/generate_download_url': route<{ link_url: string }, { download_url: string }>({
    auth: 'app, user',
    scope: 'private:files.content.read',
  }),

  'transcript_edit/create_transcript': route<
    { file_id: string },
    { segments: TranscriptSegment[] }
  >({ auth: 'user', scope: 'private:files.metadata.write' }),
  'transcript_edit/get_transcript': route<
    { file_id?: string; feature?: string; level?: Tagged<'caption'> } & Record<string, unknown>,
    {
      /**
       * These are what `update_transcript` takes back, so edit them rather than the captions,
       * which are the same text in another format.
       */
      segments: TranscriptSegment[];
      /** The segments as a WebVTT file, in Base64. */
      closed_captions: string;
    }
  >(eitherReadsMetadata),
  'transcript_edit/update_transcript': route<{ file_id: string; segments: TranscriptSegment[] }>({
    auth: 'user',
    scope: 'private:files.metadata.write',
  }),
};

/**
 * Shared by the signed-in and the logged-out route, which differ only in `auth`. A field added
 * here shows up in both.
 */
interface ArchiveRequest {
  root_file_info: PreviewFileReference;
  /**
   * A list, so one call can ask for several paths under the same root file.
   */
  subpaths: string[];
  /**
   * Optional, so code that builds a request may leave it out.
   */
  subpath_sizes?: number[];
}

/**
 * The type has to match the reader `archiveAnswer`: rename `archive_files` here and the key there
 * must change with it.
 */
interface ArchiveAnswer {
  archive_files: ArchiveFile[];
}

/**
 * Narrow by the tag first, since only `name` and `sort_key` exist on both kinds. All fields but
 * the tag are optional, so a search result may lack even a name to show.
 */
export type SharingTarget =
  | (Tagged<'user'> & {
      name?: string;
      /**
       * Calls that name people by address, such as `members_to_remove` when sharing an agent, need
       * this, so handle a user without one before going on.
       */
      email?: string;
      photo_url?: string;
      sort_key?: string;
      /**
       * A plain number here, while `delete_all_user_conversations` takes a bigint. Convert before
       * comparing or passing it on, as `1 === 1n` is false.
       */
      user_id?: number;
      hvk_account_id?: string;
    })
  | (Tagged<'group'> & {
      name?: string;
      /**
       * A string, unlike `user_id`, so keep the tag with the id when users and groups share one
       * list.
       */
      group_id?: string;
      /**
       * Absent means that the size wasn't given, which isn't the same as 0; a truthiness test
       * would mix up the two.
       */
      group_size?: number;
      sort_key?: string;
    });
