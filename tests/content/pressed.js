// Reports handlers that take the pressed node for its row. It may be a button inside the row, so handlers go up from it
// with KeyOf, FindAround, PlaceInRow, GetAbove or IsBelow. pressed.txt lists the exceptions.
import { finish, matches, placeOf, sources, wholeFrom } from './content.js';

const found = new Map(), seen = new Set(), textOf = new Map(sources.map(({ file, text }) => [file, text]));
function tell(file, index, why) {
  let type, name; // the class and function around it
  const heads = /^(?:class|struct) (\w+)|^(?:  )?(?!return |else |co_)(?:[\w:<>,&*]+ )+(?:(\w+)::)?(\w+)\(/gm;
  for (const [, its, owner = its ?? type, call] of textOf.get(file).slice(0, index).matchAll(heads)) [type, name] = [owner, call];
  const what = `${type}.${name}`, line = `${placeOf(file, textOf.get(file), index)} ${why}`;
  if (!found.get(what)?.includes(line)) found.set(what, found.has(what) ? `${found.get(what)}, ${line}` : line);
}

// Looks at all uses of `node` in the function that begins at `index`, and in functions of its class that get the node.
const goesUp = /^(?:->GetAbove<|->IsBelow\(|->SetActive\(|->name [!=]= "|[,)\];])/, inFind = /\bfind\((?:[^()]|\([^()]*\))*$/;
function follow(file, index, node) {
  const start = textOf.get(file).indexOf('{', index), body = wholeFrom(textOf.get(file), start);
  if (seen.size == seen.add(`${file} ${start} ${node}`).size) return;
  const alias = body.match(`(\\w+) = ${node}->name;`)?.[1]; // a variable with the node's name
  for (const { 0: use, index: at } of body.matchAll(new RegExp(`(?<![\\w.>])(?:${node}(?!->name;)|${alias}(?! = ))\\b`, 'g'))) {
    const before = body.slice(0, at), after = (use == alias ? '->name' : '') + body.slice(at + use.length);
    if (!goesUp.test(after) || inFind.test(before) || /(?:\{|[!=]= )$/.test(before)) tell(file, start + at, `asks ${node}${after.match(/^->\w+/) ?? ''}`);
    const [, called, others] = before.match(/(\w+)\(((?:(?:[^(){};]|\([^()]*\))*, )?)$/) ?? [];
    for (const its of called ? [file, file.replace(/cpp$/, 'h'), file.replace(/h$/, 'cpp')] : [])
      for (const { 1: list, index } of textOf.get(its)?.matchAll(new RegExp(`\\b${called}\\(([^(){};]*)\\)[^;{]*\\{`, 'g')) ?? []) {
        const taken = list.split(',')[others.split(',').length - 1]?.match(/Ref<Node>&? (\w+)/);
        if (taken) follow(its, index, taken[1]);
      }
  }
}
for (const { file, index, 1: node } of matches(sources, /\(int, (?:const )?Ref<Node>&? (\w+)\)[^;{]*\{/g)) follow(file, index, node);

// Panels that switch a row's button on, off or to "selected" have to find it inside the row, too.
for (const { file, index, 0: use } of matches(sources, /->Get<TriggerListener>\(\)|\bTriggerListener::Get\([\w.]+->node\)(?!->Add)/g))
  if (!file.startsWith('client/ui')) tell(file, index, `takes ${use} in place of ButtonOn or GetBelow`);
finish(found, 'pressed.txt');
