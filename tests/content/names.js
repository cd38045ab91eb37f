// Names the texts and properties that code asks for and nothing in the game has: such a line would show nothing, silently.
import { sources as code, tables, texts } from './content.js';

const properties = [
  ...tables.filter(({ table }) => /^(properties|records)$/.test(table)).flatMap(({ head, rows }) => [head, ...rows].map(row => row[0])),
  ...tables.flatMap(({ head }) => head), // things have what their rows have
  'RobotFlag', 'ProfRank', // other servers send them
];
for (const { text } of code)
  for (const [, set, field] of text.matchAll(/(?:SetProp\w+|SendVirtualRecord)\(\s*"(\w+)"|FIELD\([^;]*?, (\w+)\)/g)) properties.push(set ?? field);

const asks = [
  [[...texts.keys()], 'text', /(?:GetLanguage\w*|ShowSystemMessageByLanguage)\(\s*"([^"]+)"(\s*\+)?/g],
  [properties, 'property', /(?:GetProp(?:Int|Long|String|Bool|Float|Object)|RegisterPropertyChange)\(\s*"([^"]+)"(\s*\+)?/g],
  [properties, 'property', /Listen\(\s*\w+(?:\(\))?(?:->\w+)?,\s*"([^"]+)"(\s*\+)?/g],
  [properties, 'property or record', /\bp(?:layer)?\.(?:Int|Set|Real|Text|Long|Add|Record)\(\s*"([^"]+)"(\s*\+)?/g],
];
let isWhole = true;
for (const { file, text } of code)
  for (const [known, kind, ask] of asks)
    for (const [, name, goesOn] of text.matchAll(ask))
      if (!(goesOn ? known.some(each => each?.startsWith(name)) : known.includes(name))) {
        console.error(`${file} asks for ${kind} "${name}", which nothing has`);
        isWhole = false;
      }
process.exit(isWhole && texts.size && properties.length ? 0 : 1);
