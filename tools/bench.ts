import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Runs one bench after the other: each is a file in `bench/` whose name ends in ".bench.ts". */
const folder = join(__dirname, 'bench');
const benchmarks = readdirSync(folder).filter((name) => name.endsWith('.bench.ts'));

/**
 * Room for new objects, as a browser's page has it once the app has started. With less, a measured piece of work may or
 * may not be the one during which Node.js clears up, and takes twice as long by turns.
 */
const memoryOptions = ['--min-semi-space-size=16', '--max-semi-space-size=16'];

const runBenchmark = (name: string) =>
  spawnSync(process.execPath, [...memoryOptions, '--import', 'tsx', join(folder, name)], {
    stdio: 'inherit',
  });
process.exitCode = benchmarks.map(runBenchmark).some(({ status }) => status !== 0) ? 1 : 0;
