import { spawnSync } from 'node:child_process';

/** Lints the code and checks the types. Both always run, so that all errors are shown at once. */
const commands = ['biome check .', 'tsc --noEmit'];

const runCommand = (command: string) => spawnSync(command, { shell: true, stdio: 'inherit' });
process.exitCode = commands.map(runCommand).some(({ status }) => status !== 0) ? 1 : 0;
