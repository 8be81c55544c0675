/*
 * Opens the dialog for adding items over fake services and answers the handles a test needs to
 * watch and steer it. The given results and files become the answers of search and of the API,
 * while added links gather in `added` and API calls in `calls`. The fakes are in place before the
 * dialog is rendered, so its first requests already meet them. Disposing of the result disposes of
 * the page's run.
 */
import { NEVER, of } from 'rxjs';
import { vi } from 'vitest';
import { render } from 'vitest-browser-react';
import type { FileEntry } from '#api/records/file.ts';
import type { PreviewRecord } from '#api/records/preview.ts';
import type { Stack } from '#api/records/stack.ts';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import type { FoundResult, SearchBatch } from '#services/search/contract.ts';
import type { NewStackLink } from '#services/stacks/contract.ts';
import { sectionsOf, withSections } from '#stack-model/detail/section-list.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
} from '../../stacks/testing/stack-page.tsx';
import { AddStackItemModal } from '../dialog/add-stack-item-modal.tsx';

interface SampleResult {
  title: string;
  /**
   * Defaults to the title, so results with equal titles need ids of their own.
   */
  id?: string;
  isFolder?: boolean;
  /** The text of a chat message. */
  text?: string;
}

/** The dialog above a stack with one item, over a cloud that finds these things and has these files. */
export async function openAddDialog(
  results: readonly SampleResult[] = [],
  files: readonly FileEntry[] = [],
  /** Addresses of pictures, by the ids of files. */
  pictures: Readonly<Record<string, PreviewRecord>> = {},
) {
  Object.assign(buildSettings, { stackItemsRefreshDelayMs: 1 });
  // A loopback address: requests that miss the fakes don't leave the machine.
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage(sampleStack, [], ['stacks_2026_06_04_stacks_detail_page_v2_apis']);
  // `stackDetails` is shared between tests, so a new id keeps this stack apart from what an
  // earlier one left there.
  const stack: Stack = { ...sampleStack, sharing_id: crypto.randomUUID() };
  // Puts the stack and its one item in place beforehand; the fake `listStackItems` below would
  // answer none.
  stackDetails.takeStack(stack.sharing_id ?? '', stack, [sampleItem('old')]);

  // A result with only the title "Plan" gets the uuid "Plan" and an address ending in "/Plan". One
  // marked as a folder gets the address of a shared folder instead.
  const found = results.map(({ title, id = title, isFolder, text }) => {
    const url = isFolder ? folderLink(id) : `https://example.com/${id}`;
    // Text turns the result into a chat message with that text as its highlighted body; otherwise
    // nothing is added.
    const message: Partial<FoundResult> = text
      ? { logicalType: 'message', highlights: { body: { text: [text] } } }
      : {};
    return { uuid: id, title, url, searchResultSource: 'server', ...message } as FoundResult;
  });
  const calls: [route: string, argument: unknown][] = [];
  // Already resolved, so uploads end at once unless `holdUploads` puts another promise here.
  let uploadsMayEnd = Promise.resolve();
  // Looked up by the name of the route. The argument is typed `never` so that handlers with
  // different arguments fit in one record.
  const answers: Record<string, (argument: never) => unknown> = {
    sharingGetSharedLinkMetadata: () => ({ '.tag': 'folder', id: 'id:plans', name: 'Plans' }),
    filesListFolder: () => ({ entries: files }),
    // Answers in the order asked; a file without a picture still gets an entry, with an undefined
    // preview.
    previewsGetPreviewDataBatch: ({ files: asked }: { files: { file_id: string }[] }) => ({
      results: asked.map(({ file_id }) => ({ preview: pictures[file_id] })),
    }),
    stacksAddFolderSection: () => ({ section: { id: 'followed' }, expected_item_count: 0 }),
    async filesUpload({ path }: { path: string }) {
      // Reads the variable when the upload begins, so one that is already waiting isn't affected
      // by a later hold.
      await uploadsMayEnd;
      // The path "/a/b.txt" gives the id "id:/a/b.txt" and the name "b.txt".
      return { id: `id:${path}`, name: path.split('/').at(-1), path_display: path };
    },
    sharingGetFileMetadataBatch: ({ files: ids }: { files: string[] }) =>
      ids.map((id) => ({
        result: { '.tag': 'metadata', id, preview_url: `https://example.com/${id}` },
      })),
  };
  run.main.provide('hvk-api', {
    callApiV2: (async (route: string, argument: never) => {
      // Noted before answering, so an upload that is being held already shows in `uploadedPaths`.
      calls.push([route, argument]);
      // Routes without a handler answer an empty object instead of failing.
      return answers[route]?.(argument) ?? {};
    }) as never,
    fetchSearchResults: async () => ({ results: found }) as never,
  });
  run.main.provide('vesk-connectors', {
    getConnections: async () => [],
    // Neither emits nor completes, so no change of connections ever arrives.
    listenForConnections: () => NEVER,
    getCachedOrListConnectors: async () => [],
  });
  run.main.provide('search', {
    performSearch: () => of({ results: found } as unknown as SearchBatch),
  });

  const sections = sectionsOf(stack) ?? [];
  // Missing from the stack that the dialog is given, so a test can tell whether its changes take
  // account of sections made elsewhere.
  const theirs = { id: 'theirs', title: 'Theirs', sort_key: 'a2' };
  const added: NewStackLink[] = [];
  // Both ways of adding items end here, so `added` holds the links whichever API the dialog uses.
  const take = (links: readonly NewStackLink[]) => {
    added.push(...links);
    return links.map((link) => ({
      '.tag': 'shortcut',
      ...link,
      api_file_id: crypto.randomUUID(),
    }));
  };
  const updateStackData = vi.fn(async (_target: unknown, updates: unknown) => {
    // Reads the first update only and takes it to be one of sections. The answer is built from the
    // original stack each time, so earlier updates don't add up.
    const [{ field }] = updates as [{ field: { sections: [] } }];
    const stack_data = { ...stack.stack_data, section_data: { sections: field.sections } };
    return { stack: { ...stack, stack_data } };
  });
  run.main.provide('stacks', {
    listStackItems: async () => ({ items: [] }),
    // Somebody else has just made a section.
    queryStacks: async () => ({ stacks: [withSections(stack, [...sections, theirs])] }),
    createStackItemsV2: async ({ items }) => take(items),
    createKqzStackItemsBatch: async (_id, links) => {
      take(links);
      return { isKept: false };
    },
    updateStackData,
  });
  const onClose = vi.fn();
  const { unmount } = await render(
    <StackPage>
      <AddStackItemModal edited={{ stack }} onClose={onClose} />
    </StackPage>,
  );
  // `added` and `calls` are the live arrays: they go on growing after this returns.
  return {
    added,
    calls,
    onClose,
    unmount,
    updateStackData,
    urls: () => added.map(({ url }) => url),
    // An empty list drops out in `flatMap`, which leaves the paths of uploads alone, in the order
    // they were begun.
    uploadedPaths: () =>
      calls.flatMap(([route, argument]) =>
        route === 'filesUpload' ? (argument as { path: string }).path : [],
      ),
    /** No upload ends until this is resolved. */
    holdUploads() {
      // Has to be called before the upload starts, and the test must resolve the gate itself.
      const gate = Promise.withResolvers<void>();
      uploadsMayEnd = gate.promise;
      return gate;
    },
    [Symbol.dispose]: () => run[Symbol.dispose](),
  };
}

/**
 * The host is read at each call, so the address follows the build settings of that moment.
 */
export const folderLink = (id: string) =>
  `https://${buildSettings.makerWebHost}/shared/fo/${id}/${id}`;
