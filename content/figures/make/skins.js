// Beasts of other paper: the same shapes and clips with other colours. `node skins.js` writes them; build.js does so too.
const fs = require('fs');
const path = require('path');

// Dark, middle and light paper, and how much of the old colours stays.
const skins = {
  mount_snowdeer: { of: 'mount_blossomdeer', paper: ['#54708C', '#C9DCE6', '#FFFFFF'], keep: 0.12 },
  mount_nighthare: { of: 'mount_longhare', paper: ['#141B38', '#3D4F8C', '#B9C6F2'], keep: 0.1 },
  mount_eveningcrane: { of: 'mount_papercrane', paper: ['#6B2147', '#E2763B', '#FFD98A'], keep: 0.1 },
  pet_snowfox: { of: 'pet_emberfox', paper: ['#4A5E7A', '#BFD3E2', '#FFFFFF'], keep: 0.12 },
};

const numbers = (hex) => [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16));
const mix = (a, b, t) => a.map((value, i) => value + (b[i] - value) * t);

function recolour([r, g, b], { paper, keep }) {
  const [dark, middle, light] = paper.map(numbers);
  const shade = (0.3 * r + 0.59 * g + 0.11 * b) / 255;
  const folded = shade < 0.5 ? mix(dark, middle, shade * 2) : mix(middle, light, shade * 2 - 1);
  return mix(folded, [r, g, b], keep).map(Math.round);
}

function write(name, skin) {
  const file = fs.readFileSync(path.join(__dirname, '..', skin.of + '.glb'));
  const length = file.readUInt32LE(12);
  const json = JSON.parse(file.subarray(20, 20 + length).toString());
  const { bufferView, count, byteOffset = 0 } = json.accessors[json.meshes[0].primitives[0].attributes.COLOR_0];
  const view = json.bufferViews[bufferView];
  const start = 28 + length + (view.byteOffset ?? 0) + byteOffset;
  for (let i = 0; i < count; i++) {
    const at = start + i * (view.byteStride ?? 4);
    recolour([file[at], file[at + 1], file[at + 2]], skin).forEach((value, j) => (file[at + j] = value));
  }
  fs.writeFileSync(path.join(__dirname, '..', name + '.glb'), file);
}

for (const [name, skin] of Object.entries(skins)) write(name, skin);
