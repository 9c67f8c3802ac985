import { join } from 'node:path';

// The build settings read the environment when they load: import this file before them.
process.loadEnvFile(join(__dirname, '../../.env'));
