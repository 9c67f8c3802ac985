import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Runs one bench after the other: each is a file in `bench/` whose name ends in ".bench.ts". */
const folder = join(__dirname, 'bench');
const benches = readdirSync(folder).filter((name) => name.endsWith('.bench.ts'));
const results = benches.map((name) => spawnSync('npx', ['tsx', join(folder, name)], { stdio: 'inherit' }));
process.exitCode = results.some(({ status }) => status !== 0) ? 1 : 0;
