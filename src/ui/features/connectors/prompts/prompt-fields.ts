import { t } from '#i18n/i18n.ts';
import type { Connector } from '../model/connector-records.ts';

/** What an app wants to know before it can be connected, in this order. */
export function getPromptFields({ auth_details }: Connector): string[] {
  const fields = auth_details?.prompt_configuration?.fields;
  if (!Array.isArray(fields)) return [];
  return fields.filter((field) => typeof field === 'string');
}

/** Empty for a field that we don't know. */
export function getFieldLabel(field: string, displayName: string): string {
  switch (field) {
    case 'subdomain':
      return t('subdomain_connect_label', { displayName });
    case 'site_url':
      return t('site_url_connect_label', { displayName });
    case 'api_key':
      return t('api_key_connect_label');
    case 'team_name':
      return t('team_name_connect_label');
    case 'client_id':
      return t('client_id_label');
    case 'secret_value':
      return t('secret_value_label');
    case 'url_team_id':
      return t('url_team_id_label');
    default:
      return '';
  }
}

export const secretFields: ReadonlySet<string> = new Set(['api_key', 'secret_value']);

/** What follows the subdomain in the address of an app. */
export const subdomainSuffixByType: Readonly<Record<string, string>> = {
  basecamp: '.basecamp.com',
  'custom.okta': '.okta.com',
  'custom.servicenow': '.service-now.com',
  freshdesk: '.freshdesk.com',
  zendesk: '.zendesk.com',
};
