import { useParams } from 'react-router';
import { usePreviewStack } from '#ui/features/stacks/entry.ts';
import { StackDetailPage } from '../page/stack-detail-page.tsx';

/** The page of the stack that the address names. Another stack is another page. */
export function StackPageRoute() {
  const { shareId = '' } = useParams();
  return <StackPage key={shareId} shareId={shareId} />;
}

function StackPage({ shareId }: { shareId: string }) {
  const { stack } = usePreviewStack(shareId, { refresh: true }, 'StackPage');
  if (!stack) return null;
  return <StackDetailPage shareId={shareId} />;
}
