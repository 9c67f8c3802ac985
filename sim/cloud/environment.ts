import { join } from 'node:path';
import { parseProjectEnv } from '@expo/env';

// The build settings read the environment variables when they load, so import this file before them.
const { env } = parseProjectEnv(join(__dirname, '../..'), { mode: 'development', silent: true });
Object.assign(process.env, { ...env, ...process.env });
