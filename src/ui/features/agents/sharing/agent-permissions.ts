/*
 * The permissions that can be granted, and the message keys that name and describe them.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import type { AgentPermission, AgentSharing } from '#services/agentic-apps/contract.ts';

/** What the owner can let others do, the least first. */
export const grantedPermissions = ['use', 'edit'] as const satisfies AgentSharing['permission'][];

export const permissionLabels: Readonly<Record<AgentPermission, PlainMessageKey>> = {
  owner: 'agent_share_owner',
  use: 'agent_share_permission_use',
  edit: 'agent_share_permission_edit',
};

/**
 * The owner is left out, unlike in the labels, because ownership is not a choice in the menu that
 * shows these descriptions.
 */
export const permissionDescriptions: Readonly<Record<AgentSharing['permission'], PlainMessageKey>> =
  {
    use: 'agent_share_permission_use_description',
    edit: 'agent_share_permission_edit_description',
  };
