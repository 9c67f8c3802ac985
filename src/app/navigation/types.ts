/** The one navigation object that every screen gets. */
export interface ScreenNavigation {
  navigate(routeName: string, params?: object): void;
  replace(routeName: string, params?: object): void;
  pop(): void;
  goBack(): void;
  popToTop(): void;
  setParams(params: object): void;
  getParam<Value>(name: string): Value | undefined;
  getParam<Value>(name: string, fallback: Value): Value;
  isFocused(): boolean;
  addListener(event: 'didFocus' | 'didBlur', handler: () => void): { remove(): void };
}
