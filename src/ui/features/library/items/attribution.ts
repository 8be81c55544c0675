import type { PlainMessageKey } from '#i18n/i18n.ts';
import { getDisplayName, getInitials } from '#runtime/text/person-name.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { isBuiltInItem, type LibraryItem } from './library-item.ts';

/** Whom an item is from. */
export interface Attribution {
  /** The short text, for cards. */
  labelKey: PlainMessageKey;
  /** The longer one, for where there is more room. */
  creatorLabelKey: PlainMessageKey;
  /** Absent for what comes with the application. */
  avatar?: { text: string; photoUrl?: string | undefined };
}

export function getLibraryAttribution(
  item: LibraryItem,
  account: Account | undefined,
): Attribution {
  if (isBuiltInItem(item)) {
    return { labelKey: 'ai_tool_library_by_vesk', creatorLabelKey: 'ai_tool_library_by_vesk' };
  }
  if (!item.isOwned && item.accessType === 'team') {
    return {
      labelKey: 'ai_tool_library_from_your_company',
      creatorLabelKey: 'ai_tool_library_created_by_team_member',
      avatar: { text: 'C' },
    };
  }
  return {
    labelKey: 'ai_tool_library_by_you',
    creatorLabelKey: 'ai_tool_library_created_by_you',
    avatar: {
      text: account ? getInitials(getDisplayName(account)) : '',
      photoUrl: account?.profile_photo_url,
    },
  };
}
