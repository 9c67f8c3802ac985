import { useEffect, useEffectEvent, useState } from 'react';
import { useStore } from 'zustand';
import { reportThrownValue } from '../../platform/errorReports';
import type { ScreenModel } from '../../platform/ScreenModel';

/** Gives a screen its model for as long as it is mounted, and draws it again at every change of state. */
export function useScreenModel<State extends object, Model extends ScreenModel<State>>(
  createModel: () => Model & ScreenModel<State>,
): [Model, State] {
  const [model, setModel] = useState(createModel);
  const state = useStore(model.store);
  const replaceModel = useEffectEvent(() => setModel(createModel));
  useEffect(() => {
    // Live reload and strict mode end a screen's effects, and begin them anew with what they have closed.
    if (model.isUnmounted) return replaceModel();
    try {
      model.onMount();
    } catch (error) {
      // Nobody else ends what it has begun.
      unmountSafely(model);
      throw error;
    }
    return () => unmountSafely(model);
  }, [model]);
  return [model, state];
}

/** A screen that is gone has no place of its own left: its error would take that of the whole app. */
function unmountSafely(model: ScreenModel<object>): void {
  try {
    model.onUnmount();
  } catch (error) {
    reportThrownValue(error);
  }
}
