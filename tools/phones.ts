import { projectFolder } from './buildApp';
import { runExpo } from './expo';

/** Bundles the app for Android and iOS, as a release has it. */
const platforms = ['--platform', 'android', '--platform', 'ios'];
runExpo(projectFolder, ['export', ...platforms, '--output-dir', 'dist/phones'], 'inherit');
