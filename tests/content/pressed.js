// Reports handlers that use the parent or the place of the pressed
// button. They break if the button moves within its row.
import { matches, sources, wholeFrom } from './content.js';

const found = [];
for (const { place, file, text, index, 1: node } of matches(sources, /\(int(?: \w+)?, (?:const )?Ref<Node>&? (\w+)\)[^;{]*\{/g)) {
  const body = wholeFrom(text, text.indexOf('{', index));
  const line = Number(place.split(':')[1]);
  for (const { 0: call, index: at } of body.matchAll(new RegExp(`\\b${node}->(?:Parent|SiblingIndex)\\(\\)`, 'g')))
    found.push(`${file}:${line + text.slice(index, text.indexOf('{', index) + at).split('\n').length - 1}: ${call}. Take KeyOf(${node}), PlaceInRow(row, ${node}), ${node}->Above() or ${node}->GetAbove<ItsCell>()`);
}
for (const line of found) console.error(line);
process.exit(found.length || !sources.length ? 1 : 0);
