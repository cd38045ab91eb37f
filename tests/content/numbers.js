// Names the numbers that code has twice: prices that a screen or an answer has as its own, so that whoever changes one of
// the two changes only what players are told, or only what they pay; and things and events that two files know.
import { matches, rowsOf, rules, sources, wholeFrom } from './content.js';

const coins = 'Gold|BoundGold|Silver|\\w+(?:Coin|Dust|Sand|Essence|Core|Breath)';
const pricesIn = new RegExp(`\\{(?:CapitalType::)?(?:${coins}), (\\w+)[ }]|\\bGoldFor\\((?:\\w+, )?(\\w+)\\)|\\bifNeedPopupRecharge\\((\\w+)`, 'g');
const takes = /\b(?:(?:Can)?Pay(?:AtOnce|Asking)?|SpendOnClick|PricedAt|ShowCost|AskFor|IsWithinReach|ifNeedPopupRecharge|GoldInWords|GoldFor)\(/g;
const found = [];
let count = 0;
const game = sources.filter(({ file }) => /^(client\/(features|hud|kits|play)|sandbox\/answers)/.test(file));
for (const { place, text, index } of matches(game, takes)) {
  const isNumber = name => /^\d+$/.test(name) || new RegExp(`constexpr int\\b[^;]*\\b${name} = \\d`).test(text);
  const asked = wholeFrom(text, index);
  // Amounts price{{Gold, 5}}; ... Pay(p, price)
  const amounts = name => new RegExp(`\\b(?:Amounts|Things|ThingCount) ${name}\\b[^;]*;`).exec(text)?.[0] ?? '';
  const named = [...asked.matchAll(/\b[a-z]\w*/g)].map(([name]) => amounts(name)).join('');
  for (const [, ...names] of (asked + named).matchAll(pricesIn)) {
    const price = names.find(name => name);
    ++count;
    if (isNumber(price))
      found.push(`${place}: the price ${price} stands here alone: as "static constexpr int price" in its command, in client/records, or in a table both sides read it`);
  }
}

const things = ['item_main_cfg', 'equip_main_cfg'].flatMap(table => rowsOf(table).map(row => row.ID));
const known = new Set([...things, ...rules.flatMap(({ text }) => [...text.matchAll(/<rule\w* ID="(\d+)/g)].map(match => match[1]))]);
const places = new Map(); // by number and file
for (const { place, file, 0: number } of matches(sources, /(?<![\w.'"])\d{7,8}(?![\w.'"])/g))
  if (known.has(number) && !file.startsWith('client/devtools'))
    places.set(number, { ...places.get(number), [file]: place });
for (const [number, files] of places)
  if (Object.keys(files).length > 1)
    found.push(`${Object.values(files).join(', ')}: ${number} stands in more than one file: give it a name in client/tables/named.h`);

for (const line of new Set(found)) console.error(line);
process.exit(found.length || !count || !places.size ? 1 : 0);
