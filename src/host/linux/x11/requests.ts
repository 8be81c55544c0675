/**
 * The requests of the display protocol that we use, by the names and arguments that the package
 * "x11" gives them. Add what you need; a request without an answer returns nothing.
 *
 * Windows, pixmaps, atoms and the like are numbers. A time of 0 means "now".
 */
export interface CoreRequests {
  CreateWindow(
    window: number,
    parent: number,
    x: number,
    y: number,
    width: number,
    height: number,
    borderWidth: number,
    depth: number,
    /** 0 as the parent, 1 input and output, 2 input only. */
    kind: number,
    visual: number,
    values: WindowAttributes,
  ): void;
  ChangeWindowAttributes(window: number, values: Omit<WindowAttributes, 'eventMask'>): void;
  GetWindowAttributes(window: number): {
    /** 0 unmapped, 1 mapped below something unmapped, 2 on screen. */
    mapState: number;
    overrideRedirect: number;
    myEventMasks: number;
    visual: number;
    colormap: number;
  };
  DestroyWindow(window: number): void;
  ReparentWindow(window: number, parent: number, x: number, y: number): void;
  MapWindow(window: number): void;
  UnmapWindow(window: number): void;
  ConfigureWindow(
    window: number,
    values: {
      x?: number;
      y?: number;
      width?: number;
      height?: number;
      sibling?: number;
      /** 0 above the others, 1 below them. */
      stackMode?: number;
    },
  ): void;
  GetGeometry(drawable: number): {
    depth: number;
    xPos: number;
    yPos: number;
    width: number;
    height: number;
  };
  TranslateCoordinates(
    from: number,
    to: number,
    x: number,
    y: number,
  ): { destX: number; destY: number; child: number };
  QueryTree(window: number): { root: number; parent: number; children: number[] };
  DeleteProperty(window: number, property: number): void;
  SetSelectionOwner(owner: number, selection: number, time: number): void;
  /** 0 when nobody owns it. */
  GetSelectionOwner(selection: number): number;
  ConvertSelection(
    requestor: number,
    selection: number,
    target: number,
    property: number,
    time: number,
  ): void;
  SendEvent(
    destination: number,
    propagate: number,
    eventMask: number,
    event: Readonly<Record<string, unknown>> & { name: string },
  ): void;
  /** Answers 0 when the grab succeeded. */
  GrabPointer(
    window: number,
    ownerEvents: number,
    eventMask: number,
    pointerMode: number,
    keyboardMode: number,
    confineTo: number,
    cursor: number,
    time: number,
  ): number;
  /** Answers 0 when the grab succeeded. */
  GrabKeyboard(
    window: number,
    ownerEvents: number,
    time: number,
    pointerMode: number,
    keyboardMode: number,
  ): number;
  /** Ends what `GrabKeyboard` or a pressed key of `GrabKey` has begun. */
  UngrabKeyboard(time: number): void;
  GrabKey(
    window: number,
    ownerEvents: number,
    modifiers: number,
    keycode: number,
    pointerMode: number,
    keyboardMode: number,
  ): void;
  UngrabKey(window: number, keycode: number, modifiers: number): void;
  /** Goes on with the keyboard that one of our grabs has stopped; see `keyboardModes`. */
  AllowEvents(mode: number, time: number): void;
  QueryPointer(window: number): {
    child: number;
    rootX: number;
    rootY: number;
    /** Modifiers and pressed buttons. */
    keyMask: number;
  };
  /** `revertTo`: 0 nothing, 1 the pointer's root, 2 the parent. */
  SetInputFocus(window: number, revertTo: number): void;
  GetInputFocus(): { focus: number; revertTo: number };
  CreatePixmap(
    pixmap: number,
    drawable: number,
    depth: number,
    width: number,
    height: number,
  ): void;
  /** `subwindowMode` 1 draws and reads through the windows inside. */
  CreateGC(
    context: number,
    drawable: number,
    values: { subwindowMode?: number; graphicsExposures?: number },
  ): void;
  CopyArea(
    from: number,
    to: number,
    context: number,
    fromX: number,
    fromY: number,
    toX: number,
    toY: number,
    width: number,
    height: number,
  ): void;
  /** `format` 2 gives whole pixels. */
  GetImage(
    format: number,
    drawable: number,
    x: number,
    y: number,
    width: number,
    height: number,
    planes: number,
  ): { depth: number; data: Buffer };
  /** Ends the connection that has made this, and removes all that it has made. */
  KillClient(resource: number): void;
  /** Key symbols by keycode, one row for each code from the first on. */
  GetKeyboardMapping(first: number, count: number): number[][];
  /** Keycodes of the eight modifiers: Shift, Lock, Control, Mod1 to Mod5. */
  GetModifierMapping(): number[][];
}

export interface WindowAttributes {
  /** 0 for none: the server leaves the pixels as they are until the owner draws. */
  backgroundPixmap?: number;
  backgroundPixel?: number;
  borderPixel?: number;
  colormap?: number;
  overrideRedirect?: number;
  eventMask?: number;
}

/** Requests of the extensions that we use, by the name under which the package loads them. */
export interface ExtensionRequests {
  /** Who owns a window. */
  res: {
    /** Programs that are connected, with the numbers that theirs begin at. */
    QueryClients(): { resourceBase: number; resourceMask: number }[];
    /** `client` 0 asks for all, `mask` 2 for their process ids. */
    QueryClientIds(
      specs: readonly { client: number; mask: number }[],
    ): { client: number; mask: number; value: number[] }[];
  };
  /** Monitors and their modes. */
  randr: {
    /** `mask`: 1 screen changes, 2 CRTC, 4 output. */
    SelectInput(window: number, mask: number): void;
    GetScreenResourcesCurrent(window: number): {
      config_timestamp: number;
      crtcs: number[];
      outputs: number[];
    };
    GetOutputInfo(
      output: number,
      configTimestamp: number,
    ): {
      /** 0 when the output shows nothing. */
      crtc: number;
      mm_width: number;
      mm_height: number;
      /** 0 connected, 1 disconnected, 2 unknown. */
      connection: number;
      name: string;
    };
    GetCrtcInfo(
      crtc: number,
      configTimestamp: number,
    ): { x: number; y: number; width: number; height: number; mode: number };
    GetOutputPrimary(window: number): number;
  };
  /** Keys and pointers, whichever window has them. */
  xinput: {
    /** Takes the place of what was selected before for these devices. */
    XISelectEvents(window: number, selection: { deviceId: number; mask: readonly string[] }): void;
  };
  /** Input as if from the user's own keyboard and pointer. */
  xtest: {
    FakeInput(
      type: number,
      detail: number,
      delayMs: number,
      root: number,
      x: number,
      y: number,
    ): void;
  };
}

/** Requests that nobody answers: the package takes no callback for them in extensions. */
export const unansweredExtensionRequests: ReadonlySet<string> = new Set([
  'SelectInput',
  'XISelectEvents',
  'FakeInput',
]);
