import { useEffect, useEffectEvent, useState } from 'react';
import { reportThrownValue } from '../../platform/errorReports';
import type { ScreenModel } from '../../platform/ScreenModel';
import { useStore } from './useStore';

/**
 * Creates a screen's model, mounts it together with the screen, and renders the screen again whenever the model's state
 * changes.
 */
export function useScreenModel<State extends object, Model extends ScreenModel<State>>(
  createModel: () => Model & ScreenModel<State>,
): [Model, State] {
  const [model, setModel] = useState(createModel);
  const state = useStore(model.store);
  const replaceModel = useEffectEvent(() => setModel(createModel));
  useEffect(() => {
    // Live reload and strict mode run the effects again with a model that has been unmounted. Replace that model.
    if (model.isUnmounted) return replaceModel();
    try {
      model.onMount();
    } catch (error) {
      // Clean up what the model has started, because React runs no cleanup for an effect that failed.
      unmountSafely(model);
      throw error;
    }
    return () => unmountSafely(model);
  }, [model]);
  return [model, state];
}

/**
 * Unmounts a model and reports errors instead of throwing them. The screen is already gone, so a thrown error would
 * replace the whole app with an error message.
 */
function unmountSafely(model: ScreenModel<object>): void {
  try {
    model.onUnmount();
  } catch (error) {
    reportThrownValue(error);
  }
}
