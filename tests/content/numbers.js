// Reports numbers that stand in two places, such as a price in a screen and in its request handler. If only one
// changes, players pay another price than they read. Also reports IDs of items and events that two files use.
import { matches, nameOf, rowsOf, rules, sheets, sources, wholeFrom, within } from './content.js';

const coins = 'Gold|BoundGold|Silver|\\w+(?:Coin|Dust|Sand|Essence|Core|Breath)';
const pricesIn = new RegExp(`\\{(?:CapitalType::)?(?:${coins}), (\\w+)[ }]|\\bGoldFor\\((?:\\w+, )?(\\w+)\\)|\\bifNeedPopupRecharge\\((\\w+)`, 'g');
const takes = /\b(?:(?:Can)?Pay(?:AtOnce)?|ShowCost|ifNeedPopupRecharge|GoldFor)\(/g;
const found = [];
let count = 0;
const game = sources.filter(({ file }) => /^(client\/(features|hud|kits|play)|sandbox\/answers)/.test(file));
for (const { place, text, index } of matches(game, takes)) {
  const isNumber = name => /^\d+$/.test(name) || new RegExp(`constexpr int\\b[^;]*\\b${name} = \\d`).test(text);
  const asked = wholeFrom(text, index);
  // finds the price in: Amounts price{{Gold, 5}}; ... Pay(p, price)
  const amounts = name => new RegExp(`\\b(?:Amounts|Things|ThingCount) ${name}\\b[^;]*;`).exec(text)?.[0] ?? '';
  const named = [...asked.matchAll(/\b[a-z]\w*/g)].map(([name]) => amounts(name)).join('');
  for (const [, ...names] of (asked + named).matchAll(pricesIn)) {
    const price = names.find(name => name);
    ++count;
    if (isNumber(price))
      found.push(`${place}: client and server must share the price ${price}. Put it into its command ("static constexpr int price"), client/records or a table`);
  }
}

const things = ['item_main_cfg', 'equip_main_cfg'].flatMap(table => rowsOf(table).map(row => row.ID));
const known = new Set([...things, ...rules.flatMap(({ text }) => [...text.matchAll(/<rule\w* ID="(\d+)/g)].map(match => match[1]))]);
const places = new Map(); // by number, then by file
for (const { place, file, 0: number } of matches(sources, /(?<![\w.'"])\d{7,8}(?![\w.'"])/g))
  if (known.has(number) && !file.startsWith('client/devtools'))
    places.set(number, { ...places.get(number), [file]: place });
for (const [number, files] of places)
  if (Object.keys(files).length > 1)
    found.push(`${Object.values(files).join(', ')}: ${number} is in more than one file. Name it in client/tables/named.h`);

// ---- the length of a text: the field and the server must have the same limit

const numberOf = name => Number(/^\d/.test(name) ? name : sources.map(({ text }) => new RegExp(`\\b${name} = (\\d+)`).exec(text)?.[1]).find(value => value));
for (const { place, text, index, 1: most } of matches(within('sandbox/answers'), /\bCharCount\([^()]*\) > ([\w:]+)/g)) {
  const [, command] = /.*\bOn<(\w+)>/s.exec(text.slice(0, index)) ?? [];
  const panels = within('client/features').filter(({ text }) => new RegExp(`\\bSend\\(${command}\\b`).test(text));
  for (const { file, text: sheet } of sheets)
    for (const [, limit] of panels.some(({ text }) => text.includes(`REGISTER(${nameOf(file)})`)) ? sheet.matchAll(/\bfield\b.* limit=(\d+)/g) : [])
      if (Number(limit) > numberOf(most.replace(/.*::/, '')))
        found.push(`${file}: this field takes ${limit} letters, but the server allows ${most} in ${command}, at ${place}`);
}

// ---- bonuses that a page shows as whole numbers

for (const { ID, DesProp, Mul } of rowsOf('role_property_conversion_cfg'))
  if (!Number.isInteger(Number(Mul)))
    found.push(`role_property_conversion_cfg ${ID}: a point adds ${Mul} to ${DesProp}, but its page promises more for some`);

// ---- sums of milliseconds and seconds

const lengths = { second: 1, minute: 60, hour: 3600, day: 86400 };
for (const { place, text, 1: name, 2: unit, 3: seconds } of matches(within('sandbox/answers'), /\bconstexpr \w+ (\w*?(second|minute|hour|day)s?) = (\d+);/gi))
  if (Number(seconds) == lengths[unit.toLowerCase()] && new RegExp(`\\bNow\\(\\) [+-][^;]*\\b${name}\\b`).test(text))
    found.push(`${place}: Now() counts milliseconds, and ${name} seconds`);
for (const { place, 1: length } of matches(within('sandbox/answers'), /\bNow\(\) [+-] (?![^;]*000)([^;,]*\* (?:60|3600|86400)\b)/g))
  found.push(`${place}: Now() counts milliseconds, and ${length} seconds`);
for (const { place, 1: length } of matches(within('sandbox/answers'), /\bNow\(\) [+-] (\d[\d']*)\b(?! \*)/g))
  if (Number(length.replaceAll("'", '')) % 1000)
    found.push(`${place}: Now() counts milliseconds. Write ${length} * 1000 for seconds`);
for (const { place } of matches(sources, />=? ServerMidnight\(\)|\bServerMidnight\(\) <=? /g))
  found.push(`${place}: ServerMidnight() is the next midnight, so nothing has happened after it`);

for (const line of new Set(found)) console.error(line);
process.exit(found.length || !count || !places.size ? 1 : 0);
