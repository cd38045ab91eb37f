// Names the numbers that code has twice: prices that a screen or an answer has as its own, so that whoever changes one of
// the two changes only what players are told, or only what they pay; and things and events that two files know.
import { placeOf, rowsOf, rules, sources } from './content.js';

const coins = 'Gold|BoundGold|Silver|\\w+(?:Coin|Dust|Sand|Essence|Core|Breath)';
const found = [];
let count = 0;
for (const { file, text } of sources.filter(({ file }) => /^(client\/(features|hud|kits|play)|sandbox\/answers)/.test(file))) {
  const isNumber = name => /^\d+$/.test(name) || new RegExp(`constexpr int\\b[^;]*\\b${name} = \\d`).test(text);
  const takes = /\b(?:(?:Can)?Pay(?:AtOnce|Asking)?|SpendOnClick|PricedAt|ShowCost|AskFor|IsWithinReach|ifNeedPopupRecharge|GoldInWords|GoldFor)\(/g;
  for (const { index, 0: call } of text.matchAll(takes)) {
    let end = index + call.length;
    for (let depth = 1; depth > 0 && end < text.length; ++end) depth += text[end] == '(' ? 1 : text[end] == ')' ? -1 : 0;
    const asked = text.slice(index, end);
    // Amounts price{{Gold, 5}}; ... Pay(p, price)
    const named = [...asked.matchAll(/\b[a-z]\w*/g)].map(([name]) => new RegExp(`\\b(?:Amounts|Things|ThingCount) ${name}\\b[^;]*;`).exec(text)?.[0] ?? '').join('');
    const prices = [...(asked + named).matchAll(new RegExp(`\\{(?:CapitalType::)?(?:${coins}), (\\w+)[ }]|\\bGoldFor\\((?:\\w+, )?(\\w+)\\)|\\bifNeedPopupRecharge\\((\\w+)`, 'g'))];
    count += prices.length;
    for (const [, ...names] of prices) {
      const price = names.find(name => name);
      if (isNumber(price)) found.push(`${placeOf(file, text, index)}: the price ${price} stands here alone: as "static constexpr int price" in its command, in client/records, or in a table both sides read it`);
    }
  }
}

const known = new Set([...['item_main_cfg', 'equip_main_cfg'].flatMap(table => rowsOf(table).map(row => row.ID)), ...rules.flatMap(({ text }) => [...text.matchAll(/<rule\w* ID="(\d+)/g)].map(match => match[1]))]);
const places = new Map();  // by number and file
for (const { file, text } of sources.filter(({ file }) => !/^client\/devtools/.test(file)))
  for (const { index, 0: number } of text.matchAll(/(?<![\w.'"])\d{7,8}(?![\w.'"])/g))
    if (known.has(number)) places.set(number, { ...places.get(number), [file]: placeOf(file, text, index) });
for (const [number, files] of places)
  if (Object.keys(files).length > 1) found.push(`${Object.values(files).join(', ')}: ${number} stands in more than one file: give it a name in client/tables/named.h`);

for (const line of new Set(found)) console.error(line);
process.exit(found.length || !count || !places.size ? 1 : 0);
