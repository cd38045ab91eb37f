// Reports result screens of events that no script tests for a player who was away at the end.
// Add new ones to tests/play/instances/results.txt.
import { readFileSync, readdirSync } from 'node:fs';

const table = readFileSync('client/play/state/instance_results.cpp', 'utf8');
const named = [...table.matchAll(/"(\w+Panel)"/g)].map(found => found[1]);
const screens = new Set(named.filter(name => !/CloneCommon|MakinoBattle|CommonMessage/.test(name))); // these are no results themselves

const seen = new Set();
for (const script of readdirSync('tests/play', { recursive: true }).filter(name => name.endsWith('.txt'))) {
  let isBack = false;
  for (const line of readFileSync(`tests/play/${script}`, 'utf8').split('\n')) {
    if (/^(\d )?away/.test(line)) isBack = true;
    else if (/ scene /.test(line)) isBack = false;
    const shown = /wait panel (\w+)/.exec(line);
    if (isBack && shown) seen.add(shown[1]);
  }
}
const missing = [...screens].filter(name => !seen.has(name));
for (const name of missing) console.error(`no script shows ${name} to a player who was away. Add it to tests/play/instances/results.txt`);
process.exit(missing.length || !screens.size ? 1 : 0);
