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
  /** The part that shows a route, and what its own navigators need to get there. */
  resolveRoute: (routeName: string, params?: object) => { stackName: string; params?: object } | undefined;
}

/** Shows one part at a time. A part is built anew whenever it is entered, and nothing of it outlives its leaving. */
export function SwitchRouter({
  resolveRoute,
  ...options
}: SwitchRouterOptions): Router<SwitchState, CommonNavigationAction> {
  const stack = StackRouter(options) as unknown as Router<SwitchState, CommonNavigationAction>;
  return {
    ...stack,
    getStateForAction(state, action, config) {
      if (action.type !== 'NAVIGATE') return null;
      const target = resolveRoute(action.payload.name, action.payload.params);
      if (!target) return null;
      if (target.stackName === state.routes[0]?.name) return state;
      const newState = stack.getRehydratedState(
        { routes: [{ name: target.stackName, params: target.params }] },
        config,
      );
      return { ...newState, key: state.key };
    },
  };
}
