// Names the prices that a screen or an answer has as a number of its own: whoever changes one of the two changes only what
// players are told, or only what they pay.
import { placeOf, sources } from './content.js';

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
for (const line of new Set(found)) console.error(line);
process.exit(found.length || !count ? 1 : 0);
