import { useNavigate } from 'react-router';
import { useStacksListReturnPath } from '#ui/features/stacks/entry.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';

/**
 * Gives what leads to the list once a stack is gone. Whoever has left its page meanwhile stays where they are: that is
 * told by the component that calls this, so it has to be one that stays as long as the page does.
 */
export function useLeaveStackPage(): () => void {
  const navigate = useNavigate();
  const returnPath = useStacksListReturnPath();
  const isHere = useIsHere();
  return () => {
    if (returnPath && isHere.current) void navigate(returnPath);
  };
}
