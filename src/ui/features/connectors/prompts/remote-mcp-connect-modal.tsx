/*
 * Asks for the address of a tool server and for one of three ways to sign in, then hands the
 * trimmed result to the caller. State holds the raw text of each field, and `toParams` derives the
 * parameters from it on each render. That one derived object both decides whether the dialog is
 * valid and goes to `onSubmit`, so what was checked is what is sent. Nothing is connected here:
 * `isLoading` comes from the caller and locks the fields and the choice of method.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import type { Connector } from '../model/connector-records.ts';
import { FormDialog, FormField } from './form-dialog.tsx';
import * as styles from './prompts.css.ts';

export type RemoteMcpAuthMethod = 'oauth' | 'pre_registered_oauth' | 'token';

/** What connects a server of tools. The texts are trimmed. */
export interface RemoteMcpConnectParams {
  mcp_server_uri: string;
  auth_method: RemoteMcpAuthMethod;
  /**
   * Set for `token` alone. The two client fields below are set for `pre_registered_oauth` alone,
   * and `oauth` carries none of the three.
   */
  auth_token?: string;
  client_id?: string;
  client_secret?: string;
}

export interface RemoteMcpConnectModalProps {
  /**
   * Without one the modal draws nothing, though what was typed is kept while it stays mounted.
   */
  connector: Connector | undefined;
  isLoading?: boolean;
  /** See `FormDialog`. */
  canGiveUp?: boolean;
  onSubmit: (params: RemoteMcpConnectParams) => void;
  onCancel: () => void;
}

/**
 * Gives the order of the tabs. Each value is also a tab id and the end of a translation key, as in
 * `remote_mcp_auth_method_token`, so a new method needs its text too.
 */
const methods = ['oauth', 'pre_registered_oauth', 'token'] as const;

/** Asks where a server of tools is, and how to sign in there. */
export function RemoteMcpConnectModal({
  connector,
  isLoading = false,
  canGiveUp = false,
  onSubmit,
  onCancel,
}: RemoteMcpConnectModalProps) {
  const { t } = useTranslation();
  const [url, setUrl] = useState('');
  const [method, setMethod] = useState<RemoteMcpAuthMethod>('oauth');
  const [token, setToken] = useState('');
  const [clientId, setClientId] = useState('');
  const [clientSecret, setClientSecret] = useState('');
  // Has to stay below the hooks: React needs the same hooks in the same order on each render, with
  // or without a connector.
  if (!connector) return null;

  // `URL.parse` gives null instead of throwing, so half-typed text such as `tools/mcp` just counts
  // as not accepted. A well-formed `http:` address parses but fails on its protocol.
  const isUrlAccepted = URL.parse(url.trim())?.protocol === 'https:';
  // A blank field becomes an empty string here, and one empty value makes `isValid` false. With
  // `token` chosen, three spaces trim to nothing and block submitting, while an empty client id
  // doesn't matter because it isn't in the object.
  const params = toParams(method, url, token, clientId, clientSecret);
  return (
    <FormDialog
      connector={connector}
      subtitle={t('remote_mcp_connect_subheading')}
      isValid={isUrlAccepted && Object.values(params).every(Boolean)}
      isLoading={isLoading}
      canGiveUp={canGiveUp}
      onSubmit={() => onSubmit(params)}
      onCancel={onCancel}
    >
      <Tabs
        selectedTab={method}
        onSelection={(id) => {
          const chosen = methods.find((it) => it === id);
          // Ids outside the list are ignored. So is a switch while loading, which would otherwise
          // show another method than the one submitted.
          if (chosen && !isLoading) setMethod(chosen);
        }}
      >
        <Tabs.Group aria-label={t('remote_mcp_connect_subheading')}>
          {methods.map((it) => (
            <Tabs.Tab key={it} id={it}>
              {t(`remote_mcp_auth_method_${it}`)}
            </Tabs.Tab>
          ))}
        </Tabs.Group>
        <Tabs.Panel tabId={method} className={styles.form}>
          <FormField
            autoFocus
            label={t('remote_mcp_server_url_label')}
            placeholder="https://tools.example.com/mcp"
            value={url}
            onChange={setUrl}
            disabled={isLoading}
            error={url && !isUrlAccepted ? t('remote_mcp_invalid_url_error') : undefined}
          />
          {method === 'pre_registered_oauth' && (
            <>
              <FormField
                label={t('remote_mcp_client_id_label')}
                placeholder={t('remote_mcp_client_id_placeholder')}
                value={clientId}
                onChange={setClientId}
                disabled={isLoading}
              />
              <FormField
                label={t('remote_mcp_client_secret_label')}
                placeholder={t('remote_mcp_client_secret_placeholder')}
                hint={t('remote_mcp_client_secret_hint')}
                value={clientSecret}
                onChange={setClientSecret}
                disabled={isLoading}
                secret={{
                  showLabel: t('remote_mcp_show_client_secret'),
                  hideLabel: t('remote_mcp_hide_client_secret'),
                }}
              />
            </>
          )}
          {method === 'token' && (
            <FormField
              label={t('remote_mcp_auth_token_label')}
              placeholder="Token <key> / Bearer <token>"
              hint={t('remote_mcp_auth_token_hint')}
              value={token}
              onChange={setToken}
              disabled={isLoading}
              secret={{
                showLabel: t('remote_mcp_show_auth_token'),
                hideLabel: t('remote_mcp_hide_auth_token'),
              }}
            />
          )}
        </Tabs.Panel>
      </Tabs>
    </FormDialog>
  );
}

/** Only what belongs to the method: what was entered for another one stays here. */
function toParams(
  auth_method: RemoteMcpAuthMethod,
  url: string,
  token: string,
  clientId: string,
  clientSecret: string,
): RemoteMcpConnectParams {
  const common = { mcp_server_uri: url.trim(), auth_method };
  // There is no default: under strict null checks, a method added to the type without a case here
  // fails to compile.
  switch (auth_method) {
    case 'token':
      return { ...common, auth_token: token.trim() };
    case 'pre_registered_oauth':
      return { ...common, client_id: clientId.trim(), client_secret: clientSecret.trim() };
    case 'oauth':
      return common;
  }
}
