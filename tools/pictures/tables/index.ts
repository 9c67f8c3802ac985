/*
 * Gathers the picture tables of the neighbouring modules into one list, so that code working on
 * the pictures needs a single import.
 */
import type { PictureFolder } from '../picture';
import { common } from './common';
import { deviceFaces } from './deviceFaces';
import { deviceLists } from './deviceLists';
import { deviceNotify } from './deviceNotify';
import { deviceSettings } from './deviceSettings';
import { exerciseDuration, exerciseMain } from './exercise';
import { exerciseHistory, exerciseStatics, home } from './home';
import { mine } from './mine';
import { login, navigationAndTabs, setting } from './navigation';
import { quickCardSports, quickCards } from './quickCards';
import { sports } from './sports';
import { appIcons, start, test, watchDial } from './start';

/**
 * A new table has to be added here as well as imported. Tables may share a folder, as deviceNotify
 * and deviceSettings do, so their keys must not overlap.
 */
export const pictureFolders: PictureFolder[] = [
  appIcons,
  common,
  deviceFaces,
  deviceLists,
  deviceNotify,
  deviceSettings,
  exerciseMain,
  exerciseDuration,
  home,
  exerciseHistory,
  exerciseStatics,
  login,
  mine,
  navigationAndTabs,
  setting,
  quickCards,
  quickCardSports,
  sports,
  start,
  test,
  watchDial,
];
