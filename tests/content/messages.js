// Names the messages that the client waits for and the local server never sends: what hangs on them never happens here.
// What is meant so stands in messages.txt.
import { finish, sources } from './content.js';

// Both sides have the rooms for records and tables; consoles and packers hear nothing.
const isShared = file => /^client\/(records|tables|net|devtools|packer)\//.test(file);
const sent = new Set(sources.filter(({ file }) => file.startsWith('sandbox') || isShared(file)).flatMap(({ text }) => text.match(/\bSERVER_\w+/g) ?? []));
const found = new Map();
for (const { file, text } of sources)
  if (file.startsWith('client') && !isShared(file))
    for (const message of text.match(/\bSERVER_\w+/g) ?? []) if (message != 'SERVER_CUSTOM_MESSAGE_ENUM' && !sent.has(message)) found.set(message, `${file} waits for it, and the local server never sends it`);
finish(found, 'messages.txt');
