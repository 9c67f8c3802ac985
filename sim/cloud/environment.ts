import { join } from 'node:path';
import { load } from '@expo/env';

// The build settings read the environment when they load: import this file before them.
load(join(__dirname, '../..'), { silent: true });
