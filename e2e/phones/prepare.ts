import { buildPhoneBundles } from '../../tools/buildApp';

/** Builds the bundles before all tests, while the machine is idle. */
export default buildPhoneBundles;
