import { PreviewType } from './preview-type.ts';

/** Bytes. None, and 0, mean that there is no limit. */
export interface PreviewSizeLimits {
  archive_size_limit?: number;
  text_size_limit?: number;
  linkfile_size_limit?: number;
  excel_size_limit?: number;
  three_dimensional_size_limit?: number;
  /** By extension, with its dot. They go before the limit of the kind. */
  other_size_limits?: Readonly<Record<string, number>>;
}

/** @param extension as the name has it, with its dot */
export function isWithinPreviewSizeLimit(
  extension: string,
  size: number,
  type: PreviewType,
  limits: PreviewSizeLimits,
): boolean {
  if (!Number.isFinite(size)) return true;
  const { other_size_limits: others = {} } = limits;
  const ofExtension = Object.hasOwn(others, extension) ? others[extension] : 0;
  const limit = ofExtension || limitOf(type, limits);
  return !limit || size <= limit;
}

function limitOf(type: PreviewType, limits: PreviewSizeLimits): number | undefined {
  switch (type) {
    case PreviewType.Archive:
      return limits.archive_size_limit;
    case PreviewType.Text:
      return limits.text_size_limit;
    case PreviewType.Linkfile:
      return limits.linkfile_size_limit;
    case PreviewType.Excel:
      return limits.excel_size_limit;
    case PreviewType.ThreeDimensional:
      return limits.three_dimensional_size_limit;
    default:
      return undefined;
  }
}
