import { File } from 'lucide-react';
import { useEffect } from 'react';
import { useIntl } from 'react-intl';
import { EmptyNote } from './empty-note.tsx';

/** @param onShown as for what the file would have held */
export function EmptyFile({ onShown }: { onShown: () => void }) {
  const intl = useIntl();
  useEffect(onShown, [onShown]);
  return (
    <EmptyNote Illustration={File}>
      {intl.formatMessage({ id: 'VkR1eF', defaultMessage: 'This file is empty' })}
    </EmptyNote>
  );
}
