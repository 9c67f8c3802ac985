/*
 * Combines sizes read once at load with the current dynamics into the props for screens.
 */
import { useMemo } from 'react';
import { phone } from '../../platform/phone';
import { useDynamicsContext } from '../context/dynamics';
import type { ScreenProps, WindowSizes } from './types';

const statusHeight = phone.statusBarHeight ?? 0;

/**
 * For example, a screen height of 800, a window height of 730 and a status bar of 24 give a
 * `bottomHeight` of 46.
 */
const windowSizes: WindowSizes = {
  screen: phone.screen,
  window: phone.window,
  statusHeight,
  bottomHeight: phone.screen.height - phone.window.height - statusHeight,
};

export function useScreenProps(): ScreenProps {
  const dynamics = useDynamicsContext();
  return useMemo(() => ({ ...dynamics, size: windowSizes }), [dynamics]);
}
