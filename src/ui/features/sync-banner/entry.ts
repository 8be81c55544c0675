/** New apps are still being read, wherever the user may miss what is in them. */
export {
  ConnectionSyncBanner,
  type ConnectionSyncBannerProps,
} from './connection-sync-banner.tsx';
