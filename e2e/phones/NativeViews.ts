export interface NativeView {
  tag: number;
  type: string;
  props: Record<string, unknown>;
  /** React's reference to the view. Events are sent to it. */
  instanceHandle: unknown;
  children: NativeView[];
}

type EventHandler = (instanceHandle: unknown, event: string, details: object) => void;

/** Returns a changed copy, because React never changes a view that is already on the screen. */
const cloneView = (view: NativeView, props: object = {}, children = view.children): NativeView => ({
  ...view,
  props: { ...view.props, ...props },
  children: [...children],
});

const flattenViews = (views: NativeView[]): NativeView[] =>
  views.flatMap((view) => [view, ...flattenViews(view.children)]);

export const getText = ({ props, children }: NativeView): string =>
  typeof props.text === 'string' ? props.text : children.map(getText).join('');

const screenLayout = { x: 0, y: 0, width: 390, height: 844 };

/** The events that a phone sends once a view has been rendered. The app waits for them. */
const initialEvents: readonly [needsEvent: (view: NativeView) => boolean, event: string, details: object][] =
  [
    [({ props }) => Boolean(props.onLayout), 'topLayout', { layout: screenLayout }],
    [({ type }) => type === 'RCTImageView', 'topLoadEnd', {}],
    [
      ({ type }) => type === 'RNCSafeAreaProvider',
      'topInsetsChange',
      { frame: screenLayout, insets: { top: 0, right: 0, bottom: 0, left: 0 } },
    ],
  ];

/** Replaces the native part that holds React Native's views. It doesn't calculate any layout, and renders nothing. */
export class NativeViews {
  private rootViews: NativeView[] = [];
  private handleEvent: EventHandler = () => {};
  /** The view to which the app has moved the focus of the screen reader. */
  screenReaderFocus?: NativeView;
  /** How often React has changed the views. */
  changeCount = 0;
  private readonly initializedTags = new Set<number>();

  /** All views except plain texts, which don't receive touches. */
  get all(): NativeView[] {
    return flattenViews(this.rootViews).filter(({ type }) => !type.endsWith('RawText'));
  }

  sendEvent({ instanceHandle }: NativeView, event: string, details: object = {}): void {
    this.handleEvent(instanceHandle, event, details);
  }

  readonly uiManager = {
    createNode: (
      tag: number,
      type: string,
      _root: number,
      props: object,
      instanceHandle: unknown,
    ): NativeView => ({
      tag,
      type,
      props: { ...props },
      instanceHandle,
      children: [],
    }),
    cloneNode: (view: NativeView) => cloneView(view),
    cloneNodeWithNewProps: (view: NativeView, props: object) => cloneView(view, props),
    cloneNodeWithNewChildren: (view: NativeView, children: NativeView[] = []) =>
      cloneView(view, {}, children),
    // If there are no children, the props are the first argument.
    cloneNodeWithNewChildrenAndProps: (view: NativeView, childrenOrProps: object, props?: object) =>
      props ? cloneView(view, props, childrenOrProps as NativeView[]) : cloneView(view, childrenOrProps, []),
    appendChild: (parent: NativeView, child: NativeView) => {
      parent.children.push(child);
      return parent;
    },
    createChildSet: (): NativeView[] => [],
    appendChildToSet: (childSet: NativeView[], child: NativeView) => void childSet.push(child),
    completeRoot: (_root: number, childSet: NativeView[]) => {
      this.rootViews = childSet;
      this.changeCount++;
      setTimeout(() => this.sendInitialEvents());
    },
    sendAccessibilityEvent: (view: NativeView) => {
      this.screenReaderFocus = view;
    },
    registerEventHandler: (handler: EventHandler) => {
      this.handleEvent = handler;
    },
  };

  private sendInitialEvents(): void {
    for (const view of this.all.filter(({ tag }) => !this.initializedTags.has(tag))) {
      this.initializedTags.add(view.tag);
      for (const [needsEvent, event, details] of initialEvents)
        if (needsEvent(view)) this.sendEvent(view, event, details);
    }
  }
}
