import type { ReactNode } from 'react';
import { getConnectorTypeFromUrl } from '#chat-model/connector-of-url.ts';
import { isRecord } from '#mesh/is-record.ts';
import { fileKindFromName } from '#runtime/text/file-name.ts';
import { Monitor, Storage } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { FileExtensionIcon, hasFileIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import {
  isDesktopApplicationResult,
  isDesktopLocalFileResult,
  isDesktopLocalFolder,
  type ShownResult,
} from '../shown-result.ts';
import { getUrlExtension } from '../texts/result-paths.ts';
import {
  RemoteLogoIcon,
  ResultConnectorIcon,
  ResultFileTypeIcon,
  ResultSiteIcon,
  toGoogleDocKind,
} from './connector-icon.tsx';

/** A thing beside results that brings its own image, such as an app that can be added. */
export interface IconOwner {
  type: string;
  title?: ReactNode;
  /** The address of an image. */
  icon?: string | undefined;
}

export type IconContent = ShownResult | IconOwner;

export interface IconWishes {
  /** Takes the place of the icon that the content has. */
  icon?: ReactNode;
  /** Takes the place of the usual badge; false for none. */
  badge?: ReactNode;
  /** In pixels. */
  size: number;
  badgeSize: number;
  /** A picture covers the icon, so that only the badge tells where it comes from. */
  hasThumbnail: boolean;
}

export interface ResolvedResultIcon {
  icon: ReactNode;
  badge: ReactNode;
}

/** What a thing is, and in a corner where it comes from. */
export function resolveResultIcon(content: IconContent, wishes: IconWishes): ResolvedResultIcon {
  const { icon, size, badgeSize, hasThumbnail } = wishes;
  const badgeOr = (usual: ReactNode): ReactNode =>
    wishes.badge === undefined || wishes.badge === true ? usual : wishes.badge;

  if (isTypedContent(content)) {
    if (icon) return { icon, badge: badgeOr(undefined) };
    const name = typeof content.title === 'string' ? content.title : '';
    if (content.icon) {
      return {
        icon: <RemoteLogoIcon name={name} iconUrl={content.icon} size={size} />,
        badge: null,
      };
    }
    return unknownFile();
  }

  const source = badgeOr(<ResultConnectorIcon result={content} size={badgeSize} />);
  if (icon) return { icon, badge: source };
  if (content.fileTypeInfo?.icon) {
    return { icon: <ResultFileTypeIcon result={content} size={size} />, badge: source };
  }
  if (content.brandedSiteInfo?.icon) {
    return { icon: <ResultSiteIcon result={content} size={size} />, badge: source };
  }
  if (isDesktopApplicationResult(content) || isDesktopLocalFileResult(content)) {
    const here = badgeOr(<UIIcon src={Monitor} width={badgeSize} height={badgeSize} />);
    const own = ownImageOf(content);
    if (own)
      return {
        icon: <RemoteLogoIcon name={content.title} iconUrl={own} size={size} />,
        badge: here,
      };
    return {
      icon: <FileExtensionIcon extension={localExtensionOf(content)} size={size} />,
      badge: here,
    };
  }
  const extension = fileExtensionOf(content);
  if (extension && isOwnFile(content)) {
    return { icon: <FileExtensionIcon extension={extension} size={size} />, badge: inStorage() };
  }
  if (extension && isFile(content) && hasFileIcon(extension)) {
    return { icon: <FileExtensionIcon extension={extension} size={size} />, badge: source };
  }
  if (!content.recordType && !content.connectorInfo) return unknownFile();
  return {
    icon: <ResultConnectorIcon result={content} size={size} />,
    // A badge would only repeat the icon.
    badge: hasThumbnail || wishes.badge ? source : null,
  };

  function unknownFile(): ResolvedResultIcon {
    return { icon: <FileExtensionIcon extension="" size={size} />, badge: inStorage() };
  }

  function inStorage(): ReactNode {
    return badgeOr(<UIIcon src={Storage} width={badgeSize} height={badgeSize} />);
  }
}

function isTypedContent(content: IconContent): content is IconOwner {
  return 'type' in content;
}

function ownImageOf({ displayIconOverride }: ShownResult): string | undefined {
  const image = displayIconOverride?.icon;
  const url = isRecord(image) ? image.url : undefined;
  return typeof url === 'string' && url ? url : undefined;
}

/** Names alone don't tell "Makefile" from a folder, nor the folder "v1.2" from a file. */
function localExtensionOf(result: ShownResult): string {
  if (isDesktopLocalFolder(result)) return 'folder';
  const extension = getUrlExtension(result) ?? '';
  return extension === 'folder' && result.desktopLocalFileMetadata ? '' : extension;
}

/** A file of our own storage of which the search doesn't know more. */
function isOwnFile({ recordType, url }: ShownResult): boolean {
  return (
    recordType?.['.tag'] === 'unknown_record_type' &&
    getConnectorTypeFromUrl(url ?? '') === 'havlund'
  );
}

function isFile({ logicalType, mimeType, url }: ShownResult): boolean {
  const isLikeFile = logicalType === 'file' || logicalType === 'folder' || Boolean(mimeType);
  return isLikeFile && !(url && toGoogleDocKind(url));
}

function fileExtensionOf({ logicalType, title }: ShownResult): string {
  return logicalType === 'folder' ? 'folder' : fileKindFromName(title);
}
