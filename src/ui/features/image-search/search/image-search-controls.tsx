/*
 * Shows the picture that is searched for as a chip that can be removed, and a button that opens
 * the file chooser. The picture isn't kept here but read from the router state, so clearing it
 * means navigating to the same address with a state that lacks it. A chosen file goes to the
 * upload hook together with the omnibox text, and the hook does the navigating. The button rests
 * while an upload is under way.
 */
import { useRef } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  getSearchedImage,
  withoutSearchedImage,
} from '#typeahead/search-filters/searched-image.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Image } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { type Omnibox, submissionTime } from '#ui/features/omnibox/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import * as styles from './image-search-controls.css.ts';
import { acceptedImageTypes, useImageQueryUpload } from './use-image-query-upload.ts';

export interface ImageSearchControlsProps {
  /**
   * Only its text is read, at the moment a file is chosen.
   */
  omnibox: Omnibox;
  /** The picture that the page searches for, which the omnibox of a dialog above it has nothing to do with. */
  isShown?: boolean;
}

/** In an omnibox: the picture that is searched for, and the way to choose one. */
export function ImageSearchControls({ omnibox, isShown = true }: ImageSearchControlsProps) {
  const { t } = useTranslation();
  const isOn = useFeatureEnabled('vesk_2026_04_14_image_similarity_search');
  const { pathname, search, state } = useLocation();
  const navigate = useNavigate();
  const { reportSessionAwareQepEvent } = useAnalytics();
  const { processFile, isUploading } = useImageQueryUpload();
  const inputRef = useRef<HTMLInputElement>(null);
  // Stands after the hooks, which React needs in the same order at each render, whether the flag
  // is on or not.
  if (!isOn) return null;
  // Without a picture both names are undefined, and the chip stays away.
  const { imageFileName, imagePreviewUrl } = getSearchedImage(state) ?? {};
  const clear = () => {
    reportSessionAwareQepEvent(['search-session'], (properties) => ({
      class: 'vesk',
      action: 'clear',
      object: 'vesk_image_search',
      properties: { ...properties, featureLine: 'search' },
    }));
    // The address keeps its text and filters. Because the entry is replaced, going back doesn't
    // bring the picture up again.
    void navigate(
      { pathname, search },
      {
        replace: true,
        state: {
          ...withoutSearchedImage(state),
          // What is shown looks like the picture.
          isSearched: false,
          querySubmissionTimestamp: submissionTime(),
        },
      },
    );
  };
  const label = t('find_similar_images');
  return (
    <>
      {isShown && imageFileName && (
        <Chip size="small" className={styles.image} title={imageFileName} onDelete={clear}>
          <Chip.Accessory>
            {imagePreviewUrl ? (
              <img src={imagePreviewUrl} alt="" className={styles.preview} />
            ) : (
              <UIIcon src={Image} width={14} height={14} />
            )}
          </Chip.Accessory>
          <Chip.Content>{imageFileName}</Chip.Content>
        </Chip>
      )}
      {/* biome-ignore lint/correctness/noRestrictedElements: it is never seen, only opens the file chooser */}
      <input
        ref={inputRef}
        type="file"
        hidden
        aria-label={label}
        accept={acceptedImageTypes.join()}
        onChange={({ currentTarget }) => {
          // Taken out before the value is emptied, which empties the list of files too. It is
          // undefined when nothing was chosen.
          const file = currentTarget.files?.[0];
          // The same one may be chosen again.
          currentTarget.value = '';
          // Not awaited: processFile catches a failed upload itself and tells the user.
          if (file) void processFile(file, omnibox.typeahead.text);
        }}
      />
      <Tooltip title={label}>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={label}
          disabled={isUploading}
          onClick={() => inputRef.current?.click()}
        >
          <UIIcon src={Image} size="small" />
        </IconButton>
      </Tooltip>
    </>
  );
}
