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
  locate: (routeName: string, params?: object) => { part: string; params?: object } | undefined;
}

/** Shows one part at a time. A part is built anew whenever it is entered, and nothing of it outlives its leaving. */
export function SwitchRouter({
  locate,
  ...options
}: SwitchRouterOptions): Router<SwitchState, CommonNavigationAction> {
  const stack = StackRouter(options) as unknown as Router<SwitchState, CommonNavigationAction>;
  return {
    ...stack,
    getStateForAction(state, action, config) {
      if (action.type !== 'NAVIGATE') return null;
      const place = locate(action.payload.name, action.payload.params);
      if (!place) return null;
      if (place.part === state.routes[0]?.name) return state;
      const entered = stack.getRehydratedState(
        { routes: [{ name: place.part, params: place.params }] },
        config,
      );
      return { ...entered, key: state.key };
    },
  };
}
