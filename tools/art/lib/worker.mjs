// One of the worker threads of draw.mjs: draws the jobs that it is sent.

import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { parentPort, workerData } from 'node:worker_threads';
import { draw } from './files.mjs';
import { drawSheet } from './sheet.mjs';
import { loadGroup } from './tables.mjs';

async function files({ group, kind, index }) {
    const entry = (await loadGroup(group))[kind][index];
    return kind === 'sheets' ? drawSheet(...entry) : [[entry[0], await draw(entry)]];
}

parentPort.on('message', async (job) => {
    try {
        const folder = join(workerData.target, job.folder);
        mkdirSync(folder, { recursive: true });
        const paths = [];
        let bytes = 0;
        for (const [name, content] of await files(job)) {
            writeFileSync(join(folder, name), content);
            paths.push(join(folder, name));
            bytes += content.length;
        }
        parentPort.postMessage({ job, paths, bytes });
    } catch (error) {
        parentPort.postMessage({ job, error: error.stack });
    }
});
