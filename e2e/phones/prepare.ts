import { buildPhones } from '../../tools/buildApp';

/** Before all tests, while the machine does nothing else. */
export default buildPhones;
