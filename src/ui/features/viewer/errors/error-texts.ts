/*
 * Maps reasons for a failed preview to a sign, a title, a message and whether a download is
 * offered. The texts are descriptors, so whoever draws the page formats them with react-intl.
 * PreviewErrorView looks a reason up here after its own special cases and takes genericErrorText
 * when there is no entry: file_switched, for one, has none. The map is partial for that reason,
 * and a new error type compiles without a text.
 */
import { FileClock, FileLock, FileWarning, type LucideIcon, WifiOff } from 'lucide-react';
import type { MessageDescriptor } from 'react-intl';
import { PreviewErrorType } from './file-preview-error.ts';

/**
 * Title and message are formatted without values, so their texts can't hold placeholders.
 */
export interface ErrorText {
  Illustration: LucideIcon;
  title: MessageDescriptor;
  message: MessageDescriptor;
  /** The file itself wouldn't help where it isn't whole, or can't be reached. */
  isDownloadOffered: boolean;
}

/**
 * Serves as a title, unlike openWithPassword below, which is a message. The entry that uses it
 * offers no download, and its message speaks of opening the archive instead.
 */
const encryptedArchive = {
  id: 'VkR3mA',
  defaultMessage: 'Files in password-protected archives can’t be previewed',
};
/**
 * Tells the user to download the file, so an entry that uses it has to keep isDownloadOffered
 * true; otherwise the page would ask for something that it doesn't offer.
 */
const openWithPassword = {
  id: '/CXhFG',
  defaultMessage:
    'Download and open in an app that supports this file type. Then enter the password.',
};

/** For whatever has no text of its own. */
export const genericErrorText: ErrorText = {
  Illustration: FileWarning,
  title: { id: '0ljH1z', defaultMessage: 'This file cannot be previewed' },
  message: { id: 'VkR9gN', defaultMessage: 'Something went wrong. Close the file and try again.' },
  isDownloadOffered: true,
};

/** Why files aren't shown, where the reason alone says it. */
export const errorTexts: Readonly<Partial<Record<PreviewErrorType, ErrorText>>> = {
  [PreviewErrorType.NoExtension]: {
    Illustration: FileWarning,
    title: { id: 'VkR1nE', defaultMessage: 'This file’s type is unknown' },
    message: {
      id: 'VkR2nE',
      defaultMessage: 'Its name has no extension, such as .pdf. Add one to preview the file.',
    },
    isDownloadOffered: true,
  },
  [PreviewErrorType.FileTooLarge]: {
    Illustration: FileWarning,
    title: { id: 'VkR1tL', defaultMessage: 'This file is too large to preview' },
    message: { id: 'VkR2tL', defaultMessage: 'Open it in an app to see what’s in it.' },
    isDownloadOffered: true,
  },
  [PreviewErrorType.FileDamaged]: {
    Illustration: FileWarning,
    title: { id: 'VkR1dM', defaultMessage: 'This file is damaged' },
    message: {
      id: 'VkR2dM',
      defaultMessage: 'It’s empty or incomplete. Ask for it again where it came from.',
    },
    isDownloadOffered: true,
  },
  [PreviewErrorType.PasswordProtected]: {
    Illustration: FileLock,
    title: { id: 'jvUwnG', defaultMessage: 'This file is password protected' },
    message: openWithPassword,
    isDownloadOffered: true,
  },
  [PreviewErrorType.FileEncrypted]: {
    Illustration: FileLock,
    title: { id: 'VkR1eN', defaultMessage: 'This file is encrypted' },
    message: { id: 'VkR2eN', defaultMessage: 'Only an app that has its key can open it.' },
    isDownloadOffered: true,
  },
  [PreviewErrorType.FileUploading]: {
    Illustration: FileClock,
    title: { id: 'VkR1uP', defaultMessage: 'This file is still uploading' },
    message: { id: 'VkR2uP', defaultMessage: 'You can preview it as soon as all of it is there.' },
    isDownloadOffered: false,
  },
  [PreviewErrorType.UserOffline]: {
    Illustration: WifiOff,
    title: { id: 'VkR1oF', defaultMessage: 'You’re offline' },
    message: { id: 'VkR2oF', defaultMessage: 'Connect to the internet to preview this file.' },
    isDownloadOffered: false,
  },
  [PreviewErrorType.PasswordProtectedArchivesNotSupported]: {
    Illustration: FileLock,
    title: encryptedArchive,
    message: { id: 'VkR4mA', defaultMessage: 'Open the archive in an app to enter its password.' },
    isDownloadOffered: false,
  },
};
