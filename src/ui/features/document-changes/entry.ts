/** Tells beside the name of a document that it has changed since the user last saw it, and how. */

export {
  TrackedDocumentChangeBadge,
  type TrackedDocumentChangeBadgeProps,
} from './tracked-document-change-badge.tsx';
