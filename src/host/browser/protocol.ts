/**
 * The part of the browser's debugging protocol that we use: parameters and result of each command.
 * Those for a page need its session.
 */
export interface BrowserCommands {
  'Browser.getVersion': (params: None) => { product: string };
  'Browser.close': (params: None) => None;
  'Browser.setPermission': (params: {
    permission: { name: string };
    setting: 'granted' | 'denied' | 'prompt';
    origin: string;
  }) => None;
  'Browser.getWindowForTarget': (params: { targetId: string }) => { windowId: number };
  'Browser.setContentsSize': (params: { windowId: number; width: number; height: number }) => None;
  'Storage.setCookies': (params: {
    cookies: {
      name: string;
      value: string;
      url: string;
      httpOnly: boolean;
      sameSite: 'Strict';
    }[];
  }) => None;
  'Tracing.start': (params: {
    traceConfig: { recordMode: 'recordContinuously'; includedCategories: string[] };
  }) => None;
  'Tracing.end': (params: None) => None;
  'SystemInfo.getProcessInfo': (params: None) => {
    processInfo: { type: string; id: number; cpuTime: number }[];
  };
  'Target.setDiscoverTargets': (params: { discover: boolean }) => None;
  'Target.createTarget': (params: {
    /**
     * May be a blank page, so that a session can be attached and its requests caught before the
     * real address is loaded.
     */
    url: string;
    newWindow?: boolean;
    background?: boolean;
    width?: number;
    height?: number;
  }) => { targetId: string };
  'Target.attachToTarget': (params: { targetId: string; flatten: true }) => { sessionId: string };
  'Target.closeTarget': (params: { targetId: string }) => None;
  'Target.openDevTools': (params: { targetId: string; panelId?: string }) => { targetId: string };

  'Page.enable': (params: None) => None;
  'Page.navigate': (params: { url: string }) => { errorText?: string };
  'Page.reload': (params: None) => None;
  'Page.handleJavaScriptDialog': (params: { accept: boolean }) => None;
  'Runtime.evaluate': (params: {
    expression: string;
    /**
     * Makes the browser count this as a touch by the user, without which a page's beforeunload
     * question isn't asked.
     */
    userGesture?: boolean;
    /**
     * Without it an object or array comes back as a handle, and `value` is missing.
     */
    returnByValue?: boolean;
    /**
     * Holds the answer until the promise settles; a rejection then comes as `exceptionDetails`.
     */
    awaitPromise?: boolean;
  }) => {
    result: { value?: unknown };
    /**
     * Set when the expression threw. The command itself still succeeds, so `send` doesn't reject
     * and the caller has to look here.
     */
    exceptionDetails?: { exception?: { description?: string } };
  };
  'Fetch.enable': (params: None) => None;
  'Fetch.fulfillRequest': (params: {
    requestId: string;
    responseCode: number;
    responseHeaders: { name: string; value: string }[];
    body: string;
  }) => None;
  'Emulation.setEmulatedMedia': (params: { features: { name: string; value: string }[] }) => None;
  'Emulation.setDefaultBackgroundColorOverride': (params: {
    /**
     * Channels run from 0 to 255, but `a` from 0 to 1: "#ff8000" becomes r 255, g 128, b 0, a 1.
     * Without a color the override ends.
     */
    color?: { r: number; g: number; b: number; a: number };
  }) => None;
  'Input.dispatchKeyEvent': (params: {
    type: 'keyDown' | 'rawKeyDown' | 'keyUp';
    key?: string;
    code?: string;
    modifiers?: number;
    windowsVirtualKeyCode?: number;
    /**
     * Editing commands that run with the key event, such as "copy"; `key` and `code` may then be
     * absent.
     */
    commands?: string[];
  }) => None;
  'Input.dispatchMouseEvent': (params: {
    type: 'mouseMoved' | 'mousePressed' | 'mouseReleased';
    x: number;
    y: number;
    button?: 'left';
    /**
     * Press and release need it to make a click; a mere move leaves it out.
     */
    clickCount?: number;
  }) => None;
}

/** What the browser reports by itself. Those of a page come with its session. */
export interface BrowserEvents {
  'Target.targetCreated': { targetInfo: TargetInfo };
  'Target.targetDestroyed': { targetId: string };
  'Target.targetCrashed': { targetId: string; status: string; errorCode: number };
  'Tracing.dataCollected': { value: object[] };
  'Tracing.tracingComplete': { dataLossOccurred: boolean };
  'Page.javascriptDialogOpening': { type: string };
  'Page.loadEventFired': { timestamp: number };
  /** A request waits for what we say to it. */
  'Fetch.requestPaused': { requestId: string };
}

export interface TargetInfo {
  /**
   * Names the target across the whole browser. Commands to the page itself go by the `sessionId`
   * that attaching returns.
   */
  targetId: string;
  /** "page", "iframe", "worker" and others. */
  type: string;
  url: string;
}

/**
 * An object without keys: senders pass `{}`, and as a result it has nothing to read.
 */
type None = Record<string, never>;
