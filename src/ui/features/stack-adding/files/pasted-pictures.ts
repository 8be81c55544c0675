import { useCallback } from 'react';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

/** By type: the ending that a pasted picture gets. */
const endings: Readonly<Record<string, string>> = {
  'image/png': 'png',
  'image/jpeg': 'jpg',
  'image/gif': 'gif',
  'image/webp': 'webp',
};

/** Gives what makes files of the pictures that are pasted. They have no names of their own. */
export function usePastedPictures(): (data: DataTransfer) => File[] {
  const isEnabled = useFeatureEnabled('vesk_stacks_2026_05_01_paste_image_to_stack');
  return useCallback(
    ({ items }) => {
      if (!isEnabled) return [];
      return [...items].flatMap((item) => {
        const { kind, type } = item;
        const ending = endings[type];
        const picture = kind === 'file' && ending ? item.getAsFile() : null;
        return picture
          ? new File([picture], `image-${crypto.randomUUID()}.${ending}`, { type })
          : [];
      });
    },
    [isEnabled],
  );
}
