import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Runs all benchmarks, one after the other. Each is a file in `bench/` whose name ends in ".bench.ts". */
const folder = join(__dirname, 'bench');
const benchmarks = readdirSync(folder).filter((name) => name.endsWith('.bench.ts'));

/**
 * Gives Node.js as much memory for new objects as a browser page has. With less, garbage collection would double the
 * time of some measurements, but not of others.
 */
const memoryOptions = ['--min-semi-space-size=16', '--max-semi-space-size=16'];

const runBenchmark = (name: string) =>
  spawnSync(process.execPath, [...memoryOptions, '--import', 'tsx', join(folder, name)], {
    stdio: 'inherit',
  });
process.exitCode = benchmarks.map(runBenchmark).some(({ status }) => status !== 0) ? 1 : 0;
