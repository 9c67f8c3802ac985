import { AppState } from 'react-native';

/** Resolves once the user has the app before them. */
export async function whenInFront(): Promise<void> {
  if (AppState.currentState !== 'background') return;
  await new Promise<void>((resolve) => {
    const appStates = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      appStates.remove();
      resolve();
    });
  });
}
