// Names the texts and properties that code asks for and nothing in the game has: such a line would show nothing, silently.
import { readFileSync, readdirSync } from 'node:fs';

const files = (folder, ending) => readdirSync(folder, { recursive: true }).filter(name => ending.test(name)).map(name => `${folder}/${name}`);
const rowsOf = file => readFileSync(file, 'utf8').split('\n').filter(line => line && !line.startsWith('#')).map(line => line.split('\t'));
const firsts = (folder, ending) => files(folder, ending).flatMap(file => rowsOf(file).map(row => row[0]));

const texts = firsts('content/texts', /\.tsv$/);
const properties = [
  ...firsts('content/sandbox', /(properties|records)\.tsv$/),
  ...files('content/tables', /\.tsv$/).flatMap(file => rowsOf(file)[0]), // things have what their rows have
  'RobotFlag', 'ProfRank', // other servers send them
];
const code = [...files('client', /\.(cpp|h)$/), ...files('sandbox', /\.(cpp|h)$/)].map(file => ({ file, text: readFileSync(file, 'utf8').replace(/(^|\s)\/\/.*$/gm, '') }));
for (const { text } of code)
  for (const [, set, field] of text.matchAll(/(?:SetProp\w+|SendVirtualRecord)\(\s*"(\w+)"|FIELD\([^;]*?, (\w+)\)/g)) properties.push(set ?? field);

const asks = [
  [texts, 'text', /(?:GetLanguage\w*|ShowSystemMessageByLanguage)\(\s*"([^"]+)"(\s*\+)?/g],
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
process.exit(isWhole && texts.length && properties.length ? 0 : 1);
