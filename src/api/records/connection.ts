import type { Tagged } from './tagged.ts';

/** A work app that can be connected. */
export interface ConnectorRecord {
  id_attrs?: { id?: string; type?: string; platform?: ConnectorPlatform };
  branding?: ConnectorBranding;
  details?: {
    supports_upstream?: boolean;
    /** Administrators connect it for all. */
    supports_team_auth?: boolean;
  };
  auth_details?: {
    /** Set when the user has to enter something before connecting. */
    prompt_configuration?: Record<string, unknown>;
    federated_connector_id?: string;
    group_id?: string;
  };
}

/** An account of the user, or of their team, at a work app. */
export interface ConnectionRecord {
  id_attributes?: {
    id?: string;
    connector?: { id?: string; type?: string; platform?: ConnectorPlatform };
  };
  connection_status?: Tagged<'connected' | 'reauth' | 'expired'>;
  sync_status?: {
    sync_progress?: {
      start_time?: string;
      end_time?: string;
      /** Empty until the first sync is through. */
      last_successful_sync_time?: string;
    };
  };
  metadata?: {
    owner?: { owner?: Tagged<'user' | 'team'> };
    /** Usually an e-mail address. */
    display_identifier?: string;
  };
  branding?: ConnectorBranding;
  /** The user's private connection below one that their team owns. */
  descendant?: ConnectionRecord;
  /** What is connected. Not from the cloud: the connectors service adds it. */
  connector?: ConnectorRecord;
  upgrade_available?: boolean;
}

export type ConnectorPlatform = Tagged<'duarc' | 'paragon' | 'other'>;

export interface ConnectorBranding {
  display_name?: string;
  brief_description?: string;
  icon_src?: string;
  icon_dark_src?: string;
  png_icon_src?: string;
  png_icon_dark_src?: string;
}
