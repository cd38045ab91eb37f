/*
 * Plans the bundles of pictures and makes them. Plan goes through the files, notes the name of
 * each picture, and registers each bundle with the list of its assets and a function that makes
 * it. These functions, MakeAtlas and MakeSingle, read the sources again, so they must arrive at
 * the same names as Plan. That is why a picture that can't be read or drawn is reported and
 * replaced in an atlas, not left out. The last step of Plan writes the table of names and bundles.
 */
#include <map>
#include <nlohmann/json.hpp>

#include "core/config/table_text.h"
#include "packer/parallel.h"
#include "packer/pictures/atlas.h"
#include "packer/pictures/compression.h"
#include "packer/pictures/icon.h"
#include "platform/draw/png.h"

// Makes the pictures of the UI. The folder content/pictures/basic_ui/ becomes the bundle "ui/texture/basic_ui.bundle",
// with a sprite for each picture:
//
//   page.png      the sprite "page"
//   frames.json   how frames are stretched, and which pictures repeat
//   icons.tsv     more sprites, from the drawings of an npm package
//
// A picture outside these folders gets its own bundle and texture. The game finds pictures by name, so each name must
// be unique; the table "icon_cfg" lists their bundles. Pictures in the folder "start" go into the resources, because
// the game shows them before it loads other bundles.
namespace {
// Like the other paths here, this starts from the content folder, so node_modules lies beside it.
constexpr const char* drawingsFile = "../node_modules/@iconify-json/game-icons/icons.json";

// Returns the size of an atlas's icons in pixels. Panels show items, gear and corner buttons with up to 100 pixels,
// other icons are larger.
int IconSize(const std::string& atlas) {
  for (const char* small : {"item_ui", "equip_ui", "city_ui"})
    if (atlas == small) return 96;
  return 128;
}

using Json = nlohmann::json;

// The parser's byte position goes into the error together with the text, so that the place of the
// mistake can be shown.
Json ReadJson(NewBundle& bundle, const std::string& file) {
  const std::string text = bundle.Read(file);
  try {
    return Json::parse(text);
  } catch (const Json::parse_error& error) { throw MistakeInJson(file, text, error.byte, error.what()); }
}

Picture ReadPicture(NewBundle& bundle, const std::string& file) {
  Picture picture{StemOf(file), New<Texture>()};
  try {
    // The reader knows nothing of the file's name, so its error is thrown again with it.
    ReadPng(bundle.Read(file), *picture.pixels);
  } catch (const std::runtime_error& error) { throw ContentError(file, 0, error.what()); }
  FillClearPixels(*picture.pixels);
  return picture;
}

// Changes pictures that are already in the list, found by name. An unknown picture or key is
// reported, and the rest of the file still applies.
void ApplyFrames(NewBundle& bundle, const std::string& file, std::vector<Picture>& pictures) {
  // Only "cut" and "tile" are used here. The other keys are listed so that they don't count as
  // typing mistakes.
  static const std::vector<std::string> known{
      "cut", "tile", "size", "out", "inside", "face", "text", "tint", "knob", "spot", "use"};
  const Json described = ReadJson(bundle, file);
  if (!described.contains("frames")) return bundle.Complain(file, 0, "\"frames\" is missing");
  for (auto& [name, frame] : described["frames"].items()) {
    auto picture = std::ranges::find(pictures, name, &Picture::name);
    if (picture == pictures.end()) {
      bundle.Complain(file, 0, "there is no picture \"" + name + "\"");
      continue;
    }
    for (auto& [key, value] : frame.items())
      if (std::ranges::find(known, key) == known.end())
        bundle.Complain(file, 0, Format("{0}: there is no \"{1}\"{2}", {name, key, OrNearest(key, known)}));
    const Json cut = frame.value("cut", Json::array());
    // The file goes clockwise from the top, Picture::cuts starts at the left and goes the other
    // way: [10, 20, 30, 40] becomes 40, 30, 20, 10. Without "cut", or with an empty one, the
    // picture has no frame.
    if (cut.size() == 4) picture->cuts = {cut[3], cut[2], cut[1], cut[0]};
    else if (!cut.empty()) bundle.Complain(file, 0, name + ": \"cut\" needs four numbers: top, right, bottom, left");
    picture->pixels->repeats = frame.value("tile", false);
  }
}

struct Icon {
  int line;
  std::string name, drawing, material;
};

// Called by Plan for the names and by DrawIcons for the pictures, so both leave out the same
// incomplete lines. `complain` passes mistakes to whichever of them is reading.
std::vector<Icon> ReadIcons(const std::string& file, const std::string& text, const Complain& complain) {
  const TableText table(text);
  auto column = [&](std::string_view name) {
    const size_t at = size_t(std::ranges::find(table.Columns(), name) - table.Columns().begin());
    if (at == table.Columns().size())  // all icons of the file would go
      throw ContentError(file, table.LineOfColumns(), "there is no column \"" + std::string(name) + "\"");
    return at;
  };
  const size_t name = column("name"), drawing = column("icon"), material = column("tint");
  std::vector<Icon> icons;
  for (auto& line : table.Lines()) {
    // The columns may be in any order, so the line must reach the last of the three: with columns
    // 0, 2 and 3, it needs four cells.
    if (line.cells.size() <= std::max({name, drawing, material})) {
      complain(line.number, "write a name, a drawing and a tint");
      continue;
    }
    icons.push_back({line.number, std::string(Trim(line.cells[name])), std::string(Trim(line.cells[drawing])),
        std::string(Trim(line.cells[material]))});
  }
  return icons;
}

void DrawIcons(NewBundle& bundle, const std::string& file, int size, std::vector<Picture>& pictures) {
  const Complain complain = [&](int line, const std::string& sentence) { bundle.Complain(file, line, sentence); };
  const std::vector<Icon> icons = ReadIcons(file, bundle.Read(file), complain);
  // Checked before reading, so that the message can say what to do.
  if (bundle.Files("../node_modules/@iconify-json", "/icons.json").empty())
    throw ContentError(file, 0, "the drawings of the icons are missing. Run tools/setup");
  const Json drawings = ReadJson(bundle, drawingsFile)["icons"];
  const size_t first = pictures.size();
  // The list gets its full size before the threads start. Each of them then writes to its own
  // element, and no element moves meanwhile.
  pictures.resize(first + icons.size());
  // Mistakes are reported in this separate loop, so they come in the order of the lines, and the
  // threads below don't need the bundle.
  for (const Icon& icon : icons) {
    if (!drawings.contains(icon.drawing)) {
      std::vector<std::string> known;
      for (auto& [name, each] : drawings.items()) known.push_back(name);
      complain(icon.line, "there is no drawing \"" + icon.drawing + "\"" + OrNearest(icon.drawing, known));
    }
    if (TintOf(icon.material).empty())
      complain(icon.line, "there is no tint \"" + icon.material + "\"" + OrNearest(icon.material, Tints()));
  }
  ForEachOnAllThreads(icons.size(), [&](size_t i) {
    const Icon& icon = icons[i];
    const auto drawing = drawings.find(icon.drawing);
    if (drawing == drawings.end() || TintOf(icon.material).empty()) {
      // Plan has already promised a sprite of this name, so a picture without a drawing takes its
      // place.
      pictures[first + i] = {icon.name, Texture::Make(size, size)};
      return;
    }
    pictures[first + i] = {icon.name, DrawIcon((*drawing)["body"], TintOf(icon.material), size)};
    // DrawIcon leaves fully transparent pixels black, which would darken the rim when the icon is
    // scaled.
    FillClearPixels(*pictures[first + i].pixels);
  });
}

// The order matters: frames.json is applied before the icons are added, so it can describe PNG
// pictures but not icons.
void MakeAtlas(NewBundle& bundle, const std::string& atlas) {
  const std::string folder = "pictures/" + atlas;
  std::vector<Picture> pictures;
  for (const std::string& file : bundle.Files(folder, ".png")) try {
      pictures.push_back(ReadPicture(bundle, file));
    } catch (const ContentError& error) {
      bundle.Complain(file, 0, error.sentence);
      // A small substitute keeps the promised sprite, and lets frames.json refer to the picture
      // without a second complaint.
      pictures.push_back({StemOf(file), Texture::Make(8, 8)});
    }
  for (const std::string& file : bundle.Files(folder, "/frames.json")) try {
      // A value of the wrong type, such as a text in "cut", ends up here and gets the file's name.
      ApplyFrames(bundle, file, pictures);
    } catch (const Json::exception& error) { throw ContentError(file, 0, error.what()); }
  const std::vector<std::string> icons = bundle.Files(folder, "/icons.tsv");
  for (const std::string& file : icons) DrawIcons(bundle, file, IconSize(atlas), pictures);
  AddAtlas(bundle, atlas, std::move(pictures), !icons.empty());  // icons are drawn in many sizes
}

// The texture and its sprite have the same name and differ in type, as Plan announces them. An
// unreadable file isn't replaced here, because the bundle has no other pictures.
void MakeSingle(NewBundle& bundle, const std::string& file) {
  const Picture picture = ReadPicture(bundle, file);
  MsgWriter sprite;
  Write(sprite, SpriteData{.Texture = picture.name, .SolidFrom = SolidFrom(*picture.pixels)});
  AddTexture(bundle, picture.name, *picture.pixels);
  bundle.Add(picture.name, "Sprite", std::move(sprite.data));
}
}  // namespace

static std::string BundleOf(const std::string& atlas) {
  return atlas == "start" ? "resources.bundle" : "ui/texture/" + atlas + ".bundle";
}

class PictureMaker : public Maker {
  int Version() const override { return 9; }

  // The values are short names such as "basic_ui", not paths. The map is sorted, so the table
  // doesn't depend on the order in which pictures are found.
  std::map<std::string, std::string> bundles_;  // by the picture's name without folder and ending
  std::map<std::string, std::string> places_;   // where each picture is defined

  // Returns false, and keeps the first one, if the name is already used.
  bool Note(
      Packer& packer, const std::string& picture, const std::string& bundle, const std::string& file, int line = 0) {
    const bool isNew = bundles_.emplace(picture, bundle).second;
    const std::string place = "content/" + file + (line ? Format(":{0}", {line}) : "");
    if (isNew) places_[picture] = place;
    else
      packer.Complain(file, line,
          Format("the picture \"{0}\" is already defined in {1}. Choose another name", {picture, places_[picture]}));
    return isNew;
  }

  // PNG files come before the icon tables, so if both use a name, the PNG file keeps it and the
  // icon is reported.
  void Plan(Packer& packer) override {
    std::map<std::string, std::vector<AssetName>> atlases;
    for (const std::string& file : packer.Files("pictures", ".png")) {
      const auto path = Split(file, '/');
      // "pictures/basic_ui/page.png" has three parts and belongs to the atlas "basic_ui".
      // "pictures/Map.png" has two, so it gets the bundle "map", while the picture is still called
      // "Map".
      const std::string name = StemOf(file), bundle = path.size() > 2 ? std::string(path[1]) : LowerCase(name);
      // The atlas of that folder would otherwise use the same bundle name.
      if (path.size() == 2 && !packer.Files("pictures/" + bundle, "").empty()) {
        packer.Complain(file, 0, "there is also a folder of this name. Choose another name");
        continue;
      }
      if (!Note(packer, name, bundle, file)) continue;
      if (path.size() > 2) atlases[bundle].push_back({name, "Sprite"});
      else
        packer.Add("ui/texture/" + bundle + ".bundle", {{name, "CompressedTexture"}, {name, "Sprite"}},
            [=](NewBundle& made) { MakeSingle(made, file); });
    }
    for (const std::string& file : packer.Files("pictures", ".tsv"))
      if (!file.ends_with("/icons.tsv"))
        packer.Complain(file, 0, "the game ignores this file. Put icons into icons.tsv");
    for (const std::string& file : packer.Files("pictures", "/icons.tsv")) {
      if (file == "pictures/icons.tsv") {
        packer.Complain(file, 0, "move this into the folder of an atlas");
        continue;
      }
      // The file at the top level was skipped above, so part 1 is a folder.
      const std::string atlas(Split(file, '/')[1]);
      const Complain complain = [&](int line, const std::string& sentence) { packer.Complain(file, line, sentence); };
      for (const Icon& icon : ReadIcons(file, packer.Read(file), complain)) {
        if (Note(packer, icon.name, atlas, file, icon.line)) atlases[atlas].push_back({icon.name, "Sprite"});
      }
    }
    // Registered after both loops, because an atlas can have PNG files, icons or both, and its
    // list of sprites must be complete. The function keeps its own copy of the name.
    for (auto& [atlas, sprites] : atlases)
      packer.Add(BundleOf(atlas), sprites, [atlas = atlas](NewBundle& bundle) { MakeAtlas(bundle, atlas); });

    // The table is a plain sequence of pairs: a picture's name, then its bundle. Pictures in
    // "start" are left out, as they are in the resources and need no bundle to be loaded.
    MsgWriter table(Encoding::Plain);
    for (auto& [picture, bundle] : bundles_)
      if (bundle != "start") {
        table.WriteText(picture);
        table.WriteText(bundle);
      }
    // This asks for pictures, not for entries: if all of them are in "start", the table is still
    // added, without entries.
    if (!bundles_.empty())
      packer.Add("configbin.bundle", {{"icon_cfg", "TextAsset"}},
          [data = table.data](NewBundle& bundle) { bundle.Add("icon_cfg", "TextAsset", data); }, table.data);
  }
};
REGISTER(PictureMaker);
