export interface NativeView {
  tag: number;
  kind: string;
  props: Record<string, unknown>;
  /** By which React knows the view. */
  handle: unknown;
  children: NativeView[];
}

type EventHandler = (handle: unknown, event: string, details: object) => void;

/** React changes no view that it has shown, but asks for another one. */
const changed = (view: NativeView, props: object = {}, children = view.children): NativeView => ({
  ...view,
  props: { ...view.props, ...props },
  children: [...children],
});

const allOf = (views: NativeView[]): NativeView[] => views.flatMap((view) => [view, ...allOf(view.children)]);

export const textOf = ({ props, children }: NativeView): string =>
  typeof props.text === 'string' ? props.text : children.map(textOf).join('');

const layout = { x: 0, y: 0, width: 390, height: 844 };

/** What a phone tells of a view once it is drawn, where the app waits for it. */
const firstEvents: readonly [isTold: (view: NativeView) => boolean, event: string, details: object][] = [
  [({ props }) => Boolean(props.onLayout), 'topLayout', { layout }],
  [({ kind }) => kind === 'RCTImageView', 'topLoadEnd', {}],
  [
    ({ kind }) => kind === 'RNCSafeAreaProvider',
    'topInsetsChange',
    { frame: layout, insets: { top: 0, right: 0, bottom: 0, left: 0 } },
  ],
];

/** Where React Native puts its views on a phone. Nothing is laid out or drawn here. */
export class NativeViews {
  private top: NativeView[] = [];
  private tellReact: EventHandler = () => {};
  /** Where the app has led the screen reader. */
  readerPlace?: NativeView;
  private readonly drawn = new Set<number>();

  /** Without the bare texts in them, which hear no touch. */
  get all(): NativeView[] {
    return allOf(this.top).filter(({ kind }) => !kind.endsWith('RawText'));
  }

  tell({ handle }: NativeView, event: string, details: object = {}): void {
    this.tellReact(handle, event, details);
  }

  readonly manager = {
    createNode: (tag: number, kind: string, _root: number, props: object, handle: unknown): NativeView => ({
      tag,
      kind,
      props: { ...props },
      handle,
      children: [],
    }),
    cloneNode: (view: NativeView) => changed(view),
    cloneNodeWithNewProps: (view: NativeView, props: object) => changed(view, props),
    cloneNodeWithNewChildren: (view: NativeView, children: NativeView[] = []) => changed(view, {}, children),
    // The children may be left out in front of the props.
    cloneNodeWithNewChildrenAndProps: (view: NativeView, first: object, props?: object) =>
      props ? changed(view, props, first as NativeView[]) : changed(view, first, []),
    appendChild: (parent: NativeView, child: NativeView) => {
      parent.children.push(child);
      return parent;
    },
    createChildSet: (): NativeView[] => [],
    appendChildToSet: (set: NativeView[], child: NativeView) => void set.push(child),
    completeRoot: (_root: number, set: NativeView[]) => {
      this.top = set;
      setTimeout(() => this.tellOfNewViews());
    },
    sendAccessibilityEvent: (view: NativeView) => {
      this.readerPlace = view;
    },
    registerEventHandler: (handler: EventHandler) => {
      this.tellReact = handler;
    },
  };

  private tellOfNewViews(): void {
    for (const view of this.all.filter(({ tag }) => !this.drawn.has(tag))) {
      this.drawn.add(view.tag);
      for (const [isTold, event, details] of firstEvents) if (isTold(view)) this.tell(view, event, details);
    }
  }
}
