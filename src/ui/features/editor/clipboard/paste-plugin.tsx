import { $isCodeNode } from '@lexical/code';
import { LinkNode, TOGGLE_LINK_COMMAND } from '@lexical/link';
import type { Transformer } from '@lexical/markdown';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { DRAG_DROP_PASTE } from '@lexical/rich-text';
import { $findMatchingParent, mergeRegister } from '@lexical/utils';
import {
  $getSelection,
  $insertNodes,
  $isRangeSelection,
  $isTextNode,
  COMMAND_PRIORITY_LOW,
  type LexicalEditor,
  PASTE_COMMAND,
  type RangeSelection,
  SELECTION_INSERT_CLIPBOARD_NODES_COMMAND,
} from 'lexical';
import { useEffect } from 'react';
import { t } from '#i18n/i18n.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { $keepOwnNumbers } from '../lists/own-numbers.ts';
import { $readWithSources } from '../markdown/kept-source.ts';
import { isAddress, isSafeLink, toLink } from '../markdown/safe-link.ts';
import { $clearIfAllSelected } from '../markdown-editor/whole-selection.ts';
import { hasPictures, readForeignElements } from './foreign-elements.ts';
import { $insertIntoCell, $insertIntoSentence, $insertWithEnd } from './insert-into-sentence.ts';
import { readOfficeLists } from './office-lists.ts';
import { readQuotedParagraphs } from './quoted-paragraphs.ts';

/** Signs that nobody writes but for their meaning: headings, lists, code, tables, strong words, links. */
const markdownSigns =
  /^(?:#{1,6} |\s*(?:[-*+]|\d{1,3}\.) |```|\|(?: *:?-{3,}:? *\|)+ *$)|\*\*\S[^*\n]*\*\*|\]\(https?:/m;

/** Each gives a page that the library understands better, or undefined. None changes what it has given. */
const readers = [readOfficeLists, readForeignElements, readQuotedParagraphs];

/** Takes what the library doesn't know: lists of office programs, and markdown that comes as a text. */
export function PastePlugin({ transformers }: { transformers: Transformer[] }) {
  const [editor] = useLexicalComposerContext();
  useEffect(
    () =>
      mergeRegister(
        editor.registerCommand(
          PASTE_COMMAND,
          (event) => {
            if (!(event instanceof ClipboardEvent)) return false;
            // What the readers have made of a page comes here again, without its pictures.
            const html = event.clipboardData?.getData('text/html');
            if (html && hasPictures(html)) tellOfPictures();
            return $paste(event, editor, transformers);
          },
          COMMAND_PRIORITY_LOW,
        ),
        editor.registerCommand(
          DRAG_DROP_PASTE,
          (files) => {
            if (files.some(({ type }) => type.startsWith('image/'))) tellOfPictures();
            return true;
          },
          COMMAND_PRIORITY_LOW,
        ),
        editor.registerCommand(
          SELECTION_INSERT_CLIPBOARD_NODES_COMMAND,
          ({ nodes }) => {
            $keepOwnNumbers(nodes);
            return $insertIntoSentence(nodes) || $insertIntoCell(nodes) || $insertWithEnd(nodes);
          },
          COMMAND_PRIORITY_LOW,
        ),
        // Unsafe links come with pages, too. Their text stays.
        editor.registerNodeTransform(LinkNode, (link) => {
          if (isSafeLink(link.getURL())) return;
          for (const child of link.getChildren()) link.insertBefore(child);
          link.remove();
        }),
      ),
    [editor, transformers],
  );
  return null;
}

function tellOfPictures(): void {
  showSnackbar({ title: t('compose_editor_images_left_out') });
}

/** Words get the address. One that is selected itself is replaced by it. */
function $canBeLink(selection: RangeSelection): boolean {
  const nodes = selection.getNodes();
  return (
    !selection.isCollapsed() &&
    !isAddress(selection.getTextContent().trim()) &&
    nodes.every((node) => $isTextNode(node) && node.isSimpleText())
  );
}

/** Leaves everything else to the library. */
function $paste(event: ClipboardEvent, editor: LexicalEditor, transformers: Transformer[]) {
  const { clipboardData: data } = event;
  if (!data) return false;
  const html = data.getData('text/html');
  const text = data.getData('text/plain');
  if (html || text) $clearIfAllSelected();
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return false;
  // Code is taken letter by letter.
  if ($findMatchingParent(selection.anchor.getNode(), $isCodeNode)) return false;
  if (isAddress(text.trim()) && $canBeLink(selection)) {
    event.preventDefault();
    return editor.dispatchCommand(TOGGLE_LINK_COMMAND, toLink(text) ?? null);
  }
  if (html) {
    const readable = readers.reduce((page, read) => read(page) ?? page, html);
    if (readable === html) return false;
    event.preventDefault();
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/html', readable);
    clipboardData.setData('text/plain', text);
    return editor.dispatchCommand(PASTE_COMMAND, new ClipboardEvent('paste', { clipboardData }));
  }
  if (!markdownSigns.test(text)) return false;
  event.preventDefault();
  const nodes = $readWithSources(text, transformers);
  // Tables take others into their cells in a way of their own.
  const request = { nodes, selection };
  if (!editor.dispatchCommand(SELECTION_INSERT_CLIPBOARD_NODES_COMMAND, request)) {
    $insertNodes(nodes);
  }
  return true;
}
