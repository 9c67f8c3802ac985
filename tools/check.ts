import { spawnSync } from 'node:child_process';

/** Lints and checks the types: both, so that one run tells of all that is wrong. */
const commands = ['biome check .', 'tsc --noEmit'];

const runCommand = (command: string) => spawnSync(command, { shell: true, stdio: 'inherit' });
process.exitCode = commands.map(runCommand).some(({ status }) => status !== 0) ? 1 : 0;
