// Draws the game's pictures and sheets into data/.
//
//   node tools/art/draw.mjs                         everything
//   node tools/art/draw.mjs buttons 'btn_*_n.png'   some groups or files
//   options: --sheet <folder>  contact sheets too    --jobs <n>  worker threads    --out <folder>  instead of data/

import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { Worker } from 'node:worker_threads';
import { contactSheets } from './lib/contact.mjs';
import { allJobs } from './lib/tables.mjs';

const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: { sheet: { type: 'string' }, jobs: { type: 'string' }, out: { type: 'string' } },
});
const target = values.out ?? fileURLToPath(new URL('../../data', import.meta.url));
const threads = Number(values.jobs ?? Math.ceil(availableParallelism() / 2));

const pattern = (wish) => new RegExp(`^${wish.replace(/[.+^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*')}$`);
const patterns = positionals.map(pattern);
const jobs = (await allJobs()).filter(
    ({ group, name }) => !patterns.length || patterns.some((p) => p.test(group) || p.test(name)),
);
if (!jobs.length) {
    console.error(`nothing is called ${positionals.join(', ')}`);
    process.exit(1);
}

const started = performance.now();
const done = new Map(jobs.map((job) => [job.name, job])); // keeps the order of the tables
const queue = [...jobs];
let failures = 0;

await Promise.all(
    Array.from(
        { length: Math.min(threads, jobs.length) },
        () =>
            new Promise((finished) => {
                const worker = new Worker(new URL('lib/worker.mjs', import.meta.url), { workerData: { target } });
                const next = () => (queue.length ? worker.postMessage(queue.shift()) : worker.terminate().then(finished));
                worker.on('message', ({ job, error, ...result }) => {
                    if (error) {
                        failures++;
                        console.error(`${job.group}: ${job.name}: ${error}`);
                    }
                    done.set(job.name, { ...job, ...result });
                    next();
                });
                worker.on('error', (error) => {
                    failures++;
                    console.error(error);
                    finished();
                });
                next();
            }),
    ),
);

for (const group of new Set(jobs.map((job) => job.group))) {
    const drawn = [...done.values()].filter((result) => result.group === group && result.paths);
    const size = drawn.reduce((sum, { bytes }) => sum + bytes, 0);
    console.log(`${group}: ${drawn.length} files, ${Math.round(size / 1024)} KB`);
    if (values.sheet)
        await contactSheets(
            values.sheet,
            group,
            drawn.flatMap(({ paths }) => paths.filter((path) => !path.endsWith('.plist'))),
        );
}
console.log(`${jobs.length - failures} of ${jobs.length} drawn in ${((performance.now() - started) / 1000).toFixed(1)} s`);
if (failures) process.exitCode = 1;
