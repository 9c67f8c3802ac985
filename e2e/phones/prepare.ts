import { buildPhoneBundles } from '../../tools/buildApp';

/** Before all tests, while the machine does nothing else. */
export default buildPhoneBundles;
