/*
 * Adds the large picture beside the chat pane. The component follows the conversation's picture
 * atom and draws nothing while that is undefined, and the viewer's module is imported only through
 * a late part.
 */
import { useAtomValue } from 'jotai';
import { latePart } from '#ui/page/late-part.tsx';
import type { Chat, ChatPart } from '../chat-part.ts';
import { largePictureAtom } from './large-picture.ts';

const PictureViewer = latePart(async () => (await import('./picture-viewer.tsx')).PictureViewer);

function PictureOfAnswer({ chat: { conversationId } }: { chat: Chat }) {
  const picture = useAtomValue(largePictureAtom(conversationId));
  return picture && <PictureViewer conversationId={conversationId} picture={picture} />;
}

const part: ChatPart = {
  besidePane: [{ id: 'picture', order: 5, Component: PictureOfAnswer }],
};

export default part;
