/*
 * Follows a host's text option through the whole viewer: a preview is loaded from stubbed answers,
 * its text is selected, the option is clicked and the matching layer appears. The option and the
 * layer are linked only by the key that the option writes to the atom.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Preview } from '../../preview/preview.tsx';
import { viewerQueryClient } from '../../queries/viewer-query.ts';
import { useSetViewerValue } from '../../state/viewer-store.ts';
import { renderInViewer } from '../../testing/render-in-viewer.tsx';
import { activeTextHighlighterAtom } from './text-highlighter.ts';

function CommentOption() {
  // The value set on a click must equal the key of the entry in highlighters, here 'comment'.
  const activate = useSetViewerValue(activeTextHighlighterAtom);
  return (
    <button type="button" onClick={() => activate('comment')}>
      Comment
    </button>
  );
}

/**
 * An entry that is undefined stands beside the real one, so the viewer has to cope with it.
 */
const highlighters = {
  comment: {
    highlightMenuOption: CommentOption,
    layerUI: { Layer: () => <p>Write a comment</p> },
  },
  translate: undefined,
};

/**
 * One page of 600 by 800 with a single text box, whose left edge is at 50 and whose baseline is at
 * 700.
 */
const pages = {
  metadata: { page_count: 1, dimensions: [[600, 800]] },
  text: { pages: { 0: [{ t: 'A sentence', r: [50, 700, 200, 20], h: 20 }] } },
};

test('what a host offers for a selected text opens its own layer over the pages', async () => {
  // The query cache outlives a single test; pages left in it could be used in place of the stubbed
  // answer.
  viewerQueryClient.clear();
  // Whatever is fetched, the answer is these pages. Each call makes a new Response, as a body can
  // be read only once.
  vi.stubGlobal('fetch', async () => Response.json(pages));
  onTestFinished(() => void vi.unstubAllGlobals());
  const at = 'https://cloud.example/page';
  const content = { '.tag': 'ssr_doc', text_url_tmpl: at, image_url_tmpl: at } as const;
  await renderInViewer(
    <Preview
      sharedLinkInfo={{
        url: 'https://www.havlund.example/shared/fi/a/b.pdf',
        displayName: 'b.pdf',
      }}
      textHighlighters={highlighters}
    />,
    {
      api: {
        previewsGetPreviewDataBatch: async () => ({
          results: [{ file: { file_id: 'id:1' }, file_size: 9, preview: { content } }],
        }),
      },
    },
  );
  const sentence = page.getByText('A sentence');
  await expect.element(sentence).toBeInTheDocument();
  // Makes sure that the layer is absent at first, so that its later appearance is owed to the
  // click.
  expect(page.getByText('Write a comment').elements()).toEqual([]);
  getSelection()?.selectAllChildren(sentence.element());
  await page.getByRole('button', { name: 'Comment' }).click();
  await expect.element(page.getByText('Write a comment')).toBeVisible();
});
