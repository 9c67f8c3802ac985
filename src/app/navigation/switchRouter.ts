import {
  type CommonNavigationAction,
  type DefaultRouterOptions,
  type NavigationState,
  type ParamListBase,
  type Router,
  StackRouter,
} from '@react-navigation/native';

export type SwitchState = NavigationState<ParamListBase>;

export interface SwitchRouterOptions extends DefaultRouterOptions {
  /** Returns the stack that contains a route, and the params that its navigators need to open the route. */
  resolveRoute: (routeName: string, params?: object) => { stackName: string; params?: object } | undefined;
}

/** Shows one stack at a time. A stack is created again whenever it's opened, and keeps no state when it's left. */
export function SwitchRouter({
  resolveRoute,
  ...options
}: SwitchRouterOptions): Router<SwitchState, CommonNavigationAction> {
  const stackRouter = StackRouter(options) as unknown as Router<SwitchState, CommonNavigationAction>;
  return {
    ...stackRouter,
    getStateForAction(state, action, config) {
      if (action.type !== 'NAVIGATE') return null;
      const target = resolveRoute(action.payload.name, action.payload.params);
      if (!target) return null;
      if (target.stackName === state.routes[0]?.name) return state;
      const newState = stackRouter.getRehydratedState(
        { routes: [{ name: target.stackName, params: target.params }] },
        config,
      );
      return { ...newState, key: state.key };
    },
  };
}
