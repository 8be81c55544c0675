/*
 * Turns the raw metadata of a picture into labels and readable values, and gives the order in
 * which fields are sorted. Values take one of three ways: codes are looked up in a table, a few
 * keys have a function of their own, and the rest have no render function and are left to the
 * caller as they are. Order and labels are separate lists, so a key may be in one and not in the
 * other.
 */
import { getUiLocale, type PlainMessageKey, t } from '#i18n/i18n.ts';

/** What a picture's file says of it: name and value. */
export type MediaMetadataField = readonly [key: string, value: string | number];

/**
 * Made anew by getMediaMetadataFields, with the label already translated.
 */
export interface MediaMetadataLabel {
  label: string;
  /** Writes the value for readers. Without it the value shows as it is. */
  render?: (value: string | number) => string;
}

/** In this order they are shown. */
export const mediaMetadataOrder: readonly string[] = [
  'description',
  'copyright',
  'keywords',
  'date_time_original',
  'x_resolution',
  'y_resolution',
  'resolution_unit',
  'color_space',
  'orientation',
  'title',
  'headline',
  'caption',
  'subject',
  'creator',
  'artist',
  'credits',
  'rights_usage_terms',
  'camera_make',
  'camera_model',
  'lens_model',
  'focal_length',
  'exposure_time',
  'megapixels',
  'aperture_value',
  'iso_speed',
  'metering_mode',
  'flash',
  'white_balance',
];

/** Fields without a place of their own come first. */
export function compareMediaMetadataFields([a]: MediaMetadataField, [b]: MediaMetadataField) {
  // indexOf gives -1 for a key that is not in the list, which is less than any real place. Two
  // such keys compare as equal and keep the order they came in, as sorting is stable. For example,
  // licensor_url (-1) comes before description (0), and that before title (9).
  return mediaMetadataOrder.indexOf(a) - mediaMetadataOrder.indexOf(b);
}

/** By key, in the language of the moment. */
export function getMediaMetadataFields(): Readonly<Record<string, MediaMetadataLabel>> {
  // Translation happens in the call and not when the module loads, or the labels would stay in the
  // language of that moment. Whoever keeps the result must ask again after the language changes.
  const fields = labels.map(([key, label]): [string, MediaMetadataLabel] => {
    // A key with a code table uses it even if it had a renderer as well.
    const codes = exifCodes[key];
    // The lookup compares number with number: orientation 6 is found, while 9 or the text '6'
    // reads as unknown. Flash bits are not taken apart either; the whole number must be in the
    // table. So 0x5f, which is 0x40 + 0x18 + 0x06 + 0x01 (red-eye reduction, automatic, return
    // detected, fired), has its own entry.
    const render = codes
      ? (value: string | number) => t(codes.get(value) ?? unknown)
      : renderers[key];
    // For date_time_original the message key becomes media_metadata_date_taken_label. Without a
    // renderer the property is left out altogether, so callers can test for it.
    return [key, { label: t(`media_metadata_${label}_label`), ...(render && { render }) }];
  });
  // Keys without a row in labels, such as megapixels or x_resolution, have no entry. A lookup can
  // therefore give undefined, though the type does not say so.
  return Object.fromEntries(fields);
}

/**
 * First the key as the file's metadata has it, then the middle part of its message key. Being
 * constant, the second part keeps its literal type, from which the full message key is built. A
 * new field needs a row here to get a label, and one in mediaMetadataOrder to get a place.
 */
const labels = [
  ['aperture_value', 'aperture_value'],
  ['artist', 'artist'],
  ['date_time_original', 'date_taken'],
  ['camera_make', 'camera_brand'],
  ['camera_model', 'camera_model'],
  ['caption', 'caption'],
  ['color_space', 'color_profile'],
  ['copyright', 'copyright'],
  ['creator', 'creator'],
  ['credits', 'credits'],
  ['description', 'description'],
  ['exposure_time', 'shutter_speed'],
  ['flash', 'flash'],
  ['focal_length', 'focal_length'],
  ['headline', 'headline'],
  ['iso_speed', 'iso'],
  ['keywords', 'keywords'],
  ['lens_model', 'lens'],
  ['licensor_url', 'licensor_url'],
  ['orientation', 'orientation'],
  ['rights_usage_terms', 'usage_rights'],
  ['subject', 'subject'],
  ['title', 'title'],
  ['white_balance', 'white_balance'],
  ['metering_mode', 'metering'],
] as const;

/**
 * For values that are not codes from a fixed table.
 */
const renderers: Readonly<Record<string, MediaMetadataLabel['render']>> = {
  // The message adds the unit: '1/60' reads as '1/60 s' in English.
  exposure_time: (speed) => t('media_metadata_shutter_speed_value', { speed }),
  date_time_original: formatTimeTaken,
};

/** The camera's clock showed it, wherever that was: files call it UTC all the same. */
function formatTimeTaken(value: string | number): string {
  // Without the Z the text is read as local time and is then written as local time, so the two
  // cancel out. '2026-03-05T10:30:00Z' thus shows 10:30 in every zone; with the Z, a reader one
  // hour ahead of UTC would see 11:30.
  const date = new Date(String(value).replace('Z', ''));
  // Text that is no date is shown unchanged, where formatting it would give 'Invalid Date'.
  if (Number.isNaN(date.getTime())) return String(value);
  // The locale is that of the interface, which may differ from the browser's.
  return date.toLocaleString(getUiLocale(), {
    year: 'numeric',
    month: 'numeric',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });
}

/**
 * The fallback for codes that a table does not have. In the type below, the same word means
 * TypeScript's unknown and not this constant.
 */
const unknown = 'media_metadata_unknown_value';

/** The numbers of the EXIF standard for what cameras were set to. */
const exifCodes: Readonly<Record<string, ReadonlyMap<unknown, PlainMessageKey> | undefined>> = {
  color_space: new Map([
    [1, 'media_metadata_color_space_srgb_value'],
    [2, 'media_metadata_color_space_adobe_rgb_value'],
    [0xfffd, 'media_metadata_color_space_wide_gamut_rgb_value'],
    [0xfffe, 'media_metadata_color_space_icc_profile_value'],
    [0xffff, 'media_metadata_color_space_uncalibrated_value'],
  ]),
  orientation: new Map([
    [1, 'media_metadata_orientation_horizontal_normal_value'],
    [2, 'media_metadata_orientation_mirror_horizontal_value'],
    [3, 'media_metadata_orientation_rotate_180_value'],
    [4, 'media_metadata_orientation_mirror_vertical_value'],
    [5, 'media_metadata_orientation_mirror_horizontal_rotate_270_cw_value'],
    [6, 'media_metadata_orientation_rotate_90_cw_value'],
    [7, 'media_metadata_orientation_mirror_horizontal_rotate_90_cw_value'],
    [8, 'media_metadata_orientation_rotate_270_cw_value'],
  ]),
  white_balance: new Map([
    [0, 'media_metadata_white_balance_auto_value'],
    [1, 'media_metadata_white_balance_manual_value'],
  ]),
  metering_mode: new Map([
    [1, 'media_metadata_metering_mode_average_value'],
    [2, 'media_metadata_metering_mode_center_weighted_average_value'],
    [3, 'media_metadata_metering_mode_spot_value'],
    [4, 'media_metadata_metering_mode_multi_spot_value'],
    [5, 'media_metadata_metering_mode_multi_segment_value'],
    [6, 'media_metadata_metering_mode_partial_value'],
    [255, 'media_metadata_other_value'],
  ]),
  // Bits: fired, what came back, automatic or not, no flash at all, against red eyes.
  flash: new Map([
    [0x0, 'media_metadata_flash_setting_no_flash_value'],
    [0x1, 'media_metadata_flash_setting_fired_value'],
    [0x5, 'media_metadata_flash_setting_fired_return_not_detected_value'],
    [0x7, 'media_metadata_flash_setting_fired_return_detected_value'],
    [0x8, 'media_metadata_flash_setting_on_did_not_fire_value'],
    [0x9, 'media_metadata_flash_setting_on_fired_value'],
    [0xd, 'media_metadata_flash_setting_on_return_not_detected_value'],
    [0xf, 'media_metadata_flash_setting_on_return_detected_value'],
    [0x10, 'media_metadata_flash_setting_off_did_not_fire_value'],
    [0x14, 'media_metadata_flash_setting_off_did_not_fire_return_not_detected_value'],
    [0x18, 'media_metadata_flash_setting_auto_did_not_fire_value'],
    [0x19, 'media_metadata_flash_setting_auto_fired_value'],
    [0x1d, 'media_metadata_flash_setting_auto_fired_return_not_detected_value'],
    [0x1f, 'media_metadata_flash_setting_auto_fired_return_detected_value'],
    [0x20, 'media_metadata_flash_setting_no_flash_function_value'],
    [0x30, 'media_metadata_flash_setting_off_no_flash_function_value'],
    [0x41, 'media_metadata_flash_setting_fired_red_eye_reduction_value'],
    [0x45, 'media_metadata_flash_setting_fired_red_eye_reduction_return_not_detected_value'],
    [0x47, 'media_metadata_flash_setting_fired_red_eye_reduction_return_detected_value'],
    [0x49, 'media_metadata_flash_setting_on_red_eye_reduction_value'],
    [0x4d, 'media_metadata_flash_setting_on_red_eye_reduction_return_not_detected_value'],
    [0x4f, 'media_metadata_flash_setting_on_red_eye_reduction_return_detected_value'],
    [0x50, 'media_metadata_flash_setting_off_red_eye_reduction_value'],
    [0x58, 'media_metadata_flash_setting_auto_did_not_fire_red_eye_reduction_value'],
    [0x59, 'media_metadata_flash_setting_auto_fired_red_eye_reduction_value'],
    [0x5d, 'media_metadata_flash_setting_auto_fired_red_eye_reduction_return_not_detected_value'],
    [0x5f, 'media_metadata_flash_setting_auto_fired_red_eye_reduction_return_detected_value'],
  ]),
};
