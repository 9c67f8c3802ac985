import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { ScreenModel } from '../../platform/ScreenModel';

/** Gives a screen its model for as long as it is mounted, and draws it again at every change of state. */
export function useScreenModel<State extends object, Model extends ScreenModel<State>>(
  create: () => Model & ScreenModel<State>,
): [Model, State] {
  const [model] = useState(create);
  const state = useStore(model.store);
  useEffect(() => {
    model.open();
    return () => model.close();
  }, [model]);
  return [model, state];
}
