/*
 * Turns effect texts into trees of nodes, and SVG drawings into the textures and materials that
 * these nodes use. EffectMaker plans one shared bundle for the pictures and one bundle for each
 * effect. EffectMaking walks the lines of an effect and adds nodes and components, while Values
 * converts the written values to the text that a field's type needs. The walk also collects the
 * places of particle systems and tweens, so the EffectFadeOut on the root can be made only after
 * it.
 */
#include <algorithm>
#include <cctype>
#include <cstdio>

#include "packer/models/tree.h"
#include "packer/pictures/atlas.h"
#include "packer/pictures/drawing.h"
#include "packer/sheets/look.h"
#include "platform/draw/material.h"
#include "platform/effects/values.h"

// Makes effects from the texts in content/effects. The README there explains how to write them.
//
//   effects/fx_NAME.bundle    an effect: a tree of nodes, with an EffectFadeOut to fade it out
//   effects/pictures.bundle   the pictures of all effects, each with a material for every way to use it
namespace {
constexpr const char* folder = "effects";
constexpr int pictureSize = 128;

// The word is both what follows the picture's name in an effect and the end of the material's
// name. Each entry adds one material for every picture.
struct Way {
  const char* word;
  const char* shader;
};  // how a picture is mixed with what is behind it
constexpr Way ways[] = {{"", "Effects/Blended"}, {"light", "Effects/Additive"}, {"ground", "Effects/Ground Blended"},
    {"ground light", "Effects/Ground Additive"}};

// Plan, AddPictures and MaterialOf all build names here, so they agree: "petal" and "ground light"
// give "petal ground light".
std::string MaterialName(const std::string& picture, const std::string& way) {
  return way.empty() ? picture : picture + " " + way;
}

// ---- values: colours by name, and lists that are spread over a particle's life

class Values {
 public:
  explicit Values(NewBundle& bundle) : look_(bundle) {}

  // The declared type of the field decides, not the look of the text: "0,1,0" becomes "0 1 0" for
  // a Vec3. Types that aren't handled here keep their text.
  std::string TextFor(const Field& field, const std::string& text, const SheetLine& line) const {
    const std::type_info& type = *field.type->type;
    if (type == typeid(Color)) return ColorText(text, line);
    if (type == typeid(std::vector<Color>))
      return Each(text, ' ', ";", [&](const std::string& color) { return ColorText(color, line); });
    if (type == typeid(Gradient)) return Spread(text, [&](const std::string& color) { return ColorText(color, line); });
    // A curve by name, such as "Linear".
    if (type == typeid(Curve) && std::isalpha(static_cast<unsigned char>(text[0]))) return text;
    if (type == typeid(Curve)) return Spread(text, [](const std::string& number) { return number; });
    if (type == typeid(bool)) return text == "yes" ? "true" : "false";
    if (type == typeid(Range) || type == typeid(Vec3) || type == typeid(Vec2)) return ReplaceAll(text, ",", " ");
    return text;
  }

 private:
  // Returns the colour for "lantern" or "#F0A53F". An opacity may follow: "lantern/0.5".
  std::string ColorText(const std::string& text, const SheetLine& line) const {
    const size_t slash = text.find('/');
    const std::string name = text.substr(0, slash);
    const std::string* known = look_.FindColor(name);
    if (!known && !name.starts_with('#'))
      line.Fail("there is no colour \"" + name + "\" in content/look. Use one of those, or one such as #A83325");
    if (slash == text.npos) return known ? *known : name;
    // Room for two hex digits and the final zero, which is enough because the opacity is clamped
    // to 0 to 1 first. An opacity of 0.5 gives 128, so "#F0A53F/0.5" becomes "#F0A53F80".
    char alpha[4];
    std::snprintf(
        alpha, sizeof alpha, "%02X", int(std::clamp(ParseDouble(text.substr(slash + 1)), 0.0, 1.0) * 255 + 0.5));
    // Keeps "#" and six digits, so the given opacity replaces one that the colour already has.
    return (known ? *known : name).substr(0, 7) + alpha;
  }

  // Blank entries are skipped, so repeated or trailing separators do no harm.
  template <class Convert>
  static std::string Each(const std::string& text, char between, const char* with, Convert convert) {
    std::string all;
    for (std::string_view entry : Split(text, between))
      if (!Trim(entry).empty()) all += (all.empty() ? "" : with) + convert(std::string(Trim(entry)));
    return all;
  }

  // Spreads values over the lifetime: "a b c" means at 0, 0.5 and 1. "0 a; 0.2 b; 1 c" gives the times.
  template <class Convert>
  static std::string Spread(const std::string& text, Convert convert) {
    auto keyed = [&](const std::string& entry) {
      const size_t gap = entry.find(' ');
      return gap == entry.npos ? entry : entry.substr(0, gap) + " " + convert(std::string(Trim(entry.substr(gap))));
    };
    if (text.find(';') != text.npos) return Each(text, ';', ";", keyed);
    std::vector<std::string> entries;
    for (std::string_view entry : Split(text, ' '))
      if (!entry.empty()) entries.emplace_back(entry);
    std::string all;
    // "a b c" becomes "0.000000 a;0.500000 b;1.000000 c", with each value converted. A single
    // value gets time 0, which also avoids dividing by zero.
    for (size_t i = 0; i < entries.size(); ++i)
      all += (i ? ";" : "") + std::to_string(entries.size() > 1 ? float(i) / float(entries.size() - 1) : 0.0f) + " " +
          convert(entries[i]);
    return all;
  }

  const Look look_;
};

// ---- a single effect

class EffectMaking {
 public:
  explicit EffectMaking(NewBundle& bundle) : bundle_(bundle), values_(bundle) {}

  NodeData Make(const SheetLine& effect) {
    NodeData root = MakeNode(effect.words[0]);
    AddBelow(root, effect, "");
    root.Components.push_back(MakeComponent("EffectFadeOut", {"particleSystems", particles_, "tweeners", tweens_}));
    return root;
  }

 private:
  static void Add(std::string& list, const std::string& entry) { list += (list.empty() ? "" : ";") + entry; }

  // A "+" line adds a component to the parent itself. Other lines become child nodes, and only
  // these count in places.
  void AddBelow(NodeData& parent, const SheetLine& line, const std::string& place) {
    for (const SheetLine& below : line.below) {
      if (below.part == "+")
        parent.Components.push_back(ReadComponent(below, below.words.empty() ? "" : below.words[0]));
      else AddNode(parent, below, place);
    }
  }

  void AddNode(NodeData& parent, const SheetLine& line, const std::string& above) {
    // The number of children so far is the index this node will get, because it is appended at the
    // end of this method. The first node below the root's second child is "#1/0".
    const std::string place = above + (above.empty() ? "#" : "/") + std::to_string(parent.Children.size());
    NodeData node = MakeNode(line.name);
    // One number counts for all three axes: "2" gives 2, 2, 2. If the value isn't given, the list
    // stays empty, which AddFlat and AddWarning rely on to choose their own turn.
    auto numbers = [&](const char* name, std::vector<float>& three) {
      const std::string* text = line.Find(name);
      if (!text) return;
      for (std::string_view number : Split(*text, ',')) three.push_back(float(ParseDouble(number)));
      if (three.size() == 1) three.resize(3, three[0]);
      if (three.size() != 3) line.Fail(std::string(name) + " is one number or three");
    };
    numbers("at", node.Position);
    numbers("scale", node.Scale);
    if (line.part != "particles") numbers("turn", node.Turn);  // for particles, "turn" applies to each of them
    node.Active = !line.Find("hidden");

    if (line.part == "particles") {
      AddDrawn(node, line, "ParticleSystem");
      Add(particles_, place);
    } else if (line.part == "trail") AddDrawn(node, line, "TrailRenderer");
    else if (line.part == "flat") AddFlat(node, line, place);
    else if (line.part == "warning") AddWarning(node, line);
    else if (line.part != "node")
      line.Fail("\"" + line.part + "\" is not one of particles, trail, flat, warning, node");
    // Must follow the code above, because AddFlat and AddWarning assign the whole list of
    // components and would drop those from "+" lines. It must also come before the node is moved
    // into its parent.
    AddBelow(node, line, place);
    parent.Children.push_back(std::move(node));
  }

  // Returns the material for "particles petal light": the picture, and how it is used.
  std::string MaterialOf(const SheetLine& line, const char* always = "") {
    if (line.words.empty()) line.Fail("name a picture, as in \"particles petal\"");
    // AddFlat passes "ground", so "flat petal light" uses the way "ground light", while "flat
    // petal ground" is rejected.
    std::string way = always;
    for (size_t i = 1; i < line.words.size(); ++i) way += (way.empty() ? "" : " ") + line.words[i];
    if (std::ranges::find(ways, way, &Way::word) == std::end(ways))
      line.Fail("\"" + way + "\" is not one of light, ground, ground light");
    std::string found = bundle_.Find("Material", MaterialName(line.words[0], way));
    if (found.empty()) {
      // Each picture has a material for every way, and the way was checked above, so the picture's
      // name must be wrong. The known names are gathered only for the sentence.
      std::vector<std::string> known;
      for (const std::string& file : bundle_.Files(std::string(folder) + "/pictures", ".svg"))
        known.push_back(StemOf(file));
      line.Fail("there is no picture " + line.words[0] + OrNearest(line.words[0], known));
    }
    return found;
  }

  void AddDrawn(NodeData& node, const SheetLine& line, const char* kind) {
    ComponentData drawn = ReadComponent(line, kind);
    // Fields holds names and values in turn, so both are inserted together.
    drawn.Fields.insert(drawn.Fields.end(), {"materials", MaterialOf(line)});
    node.Components.push_back(std::move(drawn));
  }

  std::string FindMaterial(const std::string& name, const SheetLine& line) {
    const std::string found = bundle_.Find("Material", name);
    if (found.empty()) line.Fail("there is no material \"" + name + "\"");
    return found;
  }

  static bool IsPlace(std::string_view value) {
    return value == "at" || value == "turn" || value == "scale" || value == "hidden";
  }

  ComponentData ReadComponent(const SheetLine& line, const std::string& kind) {
    const ClassInfo* info = bundle_.Class(kind);
    if (!info) line.Fail("there is no component " + kind);
    ComponentData component = MakeComponent(kind);
    for (auto& [name, text] : line.values) {
      // AddNode has already read these for the node. On a "+" line they are fields of the
      // component instead, as is the "turn" of particles.
      if (IsPlace(name) && line.part != "+" && !(name == "turn" && line.part == "particles")) continue;
      const Field* field = info->Declared().FindField(name);
      if (!field) line.Fail(kind + " has no " + name);
      // A material is written by name, but the field needs what the bundle finds under that name.
      // Other types go through TextFor.
      const bool isMaterial = *field->type->type == typeid(Ref<Material>);
      component.Fields.insert(
          component.Fields.end(), {name, isMaterial ? FindMaterial(text, line) : values_.TextFor(*field, text, line)});
    }
    return component;
  }

  // Adds a picture that lies on the ground and fades in and out. It is a metre wide unless "size" is given.
  void AddFlat(NodeData& node, const SheetLine& line, const std::string& place) {
    // Stands in for a real field, so that TextFor treats the tint as a Color.
    static const Field color{.name = "color", .type = &fieldType<Color>, .offset = 0};
    std::string tint = "#FFFFFF";
    for (auto& [name, text] : line.values) {
      if (name == "color") tint = values_.TextFor(color, text, line);
      else if (name == "size")
        for (std::string_view side : Split(text, ',')) node.Scale.push_back(float(ParseDouble(side)));
      else if (!IsPlace(name)) line.Fail("\"flat\" takes color, size, at and turn, but no " + name);
    }
    // A size of "2" becomes 2, 2, 1 and "3,2" becomes 3, 2, 1. The last number is 1 because the
    // quad has no depth.
    if (node.Scale.size() == 1) node.Scale.push_back(node.Scale[0]);
    if (node.Scale.size() == 2) node.Scale.push_back(1);
    // The quad stands upright, so a quarter turn about x lays it on the ground. A turn in the text
    // replaces this one completely.
    if (node.Turn.empty()) node.Turn = {90, 0, 0};
    node.Components = {MakeComponent("GroundPicture",
                           {"mesh", bundle_.Find("Mesh", "effect_quad"), "materials", MaterialOf(line, "ground"),
                               "castsShadow", "false"}),
        MakeComponent("SoftTint", {"color", tint}),
        MakeComponent("TweenTint", {"from", tint, "to", tint.substr(0, 7) + "00", "duration", "0.3"})};
    // This is the TweenTint, which must stay last in the list above. It starts disabled, and the
    // node's place goes to EffectFadeOut through tweens_. It fades to the same colour with opacity
    // 00, such as "#F0A53F80" to "#F0A53F00".
    node.Components.back().Enabled = false;
    Add(tweens_, place);
  }

  void AddWarning(NodeData& node, const SheetLine& line) {
    if (node.Turn.empty()) node.Turn = {90, 0, 0};
    // The shape completes the name of a material from AddPictures: "warning" alone uses "warning
    // circle".
    const std::string shape = line.words.empty() ? "circle" : line.words[0];
    node.Components = {MakeComponent("GroundPicture",
        {"mesh", bundle_.Find("Mesh", "effect_quad"), "materials", bundle_.Find("Material", "warning " + shape),
            "castsShadow", "false"})};
  }

  NewBundle& bundle_;
  const Values values_;
  // Both lists grow during the whole walk, separated by ";", so an EffectMaking serves a single
  // effect.
  std::string particles_, tweens_;  // the nodes to fade out at the end
};

// ---- pictures and materials for all effects

void AddPictures(NewBundle& bundle, const std::vector<std::string>& files) {
  for (const std::string& file : files) {
    const std::string name = StemOf(file);
    Ref<Texture> picture;
    // A drawing mistake is thrown again with the name of the file, which Draw isn't given.
    try {
      picture = Draw(bundle.Read(file), pictureSize, pictureSize);
    } catch (const std::runtime_error& error) { throw ContentError(file, 0, error.what()); }
    FillClearPixels(*picture);
    picture->mipmaps = true;
    // Added before the materials, because they look it up by this name.
    bundle.Add("effect_" + name, "Texture", Texture::Save(*picture));
    for (const Way& way : ways)
      bundle.Add(MaterialName(name, way.word), "Material",
          Packed(MaterialData{.Shader = way.shader,
              .Values = {{.Name = "_MainTex", .Texture = bundle.Find("Texture", "effect_" + name)}}}));
  }
  bundle.Add("warning circle", "Material", Packed(MaterialData{.Shader = "World/Circle Warning"}));
  bundle.Add("warning strip", "Material", Packed(MaterialData{.Shader = "World/Strip Warning"}));

  Mesh quad;  // upright, facing back
  // One unit wide and high around its centre, so a node's scale is also its size: 3, 2, 1 gives 3
  // by 2.
  quad.positions = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
  quad.uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  quad.parts = {{0, 1, 2, 0, 2, 3}};
  quad.FitBounds();
  bundle.Add("effect_quad", "Mesh", Mesh::Save(quad));
}
}  // namespace

class EffectMaker : public Maker {
  int Version() const override { return 5; }
  void Plan(Packer& packer) override {
    const std::vector<std::string> pictures = packer.Files(std::string(folder) + "/pictures", ".svg");
    // Without pictures no effects are planned either.
    if (pictures.empty()) return;
    // This list must match what AddPictures adds: three fixed assets, then a texture and four
    // materials for each picture. Two pictures make 3 + 2 * 5 = 13.
    std::vector<AssetName> shared{
        {"effect_quad", "Mesh"}, {"warning circle", "Material"}, {"warning strip", "Material"}};
    for (const std::string& file : pictures) {
      shared.push_back({"effect_" + StemOf(file), "Texture"});
      for (const Way& way : ways) shared.push_back({MaterialName(StemOf(file), way.word), "Material"});
    }
    // The function gets its own copy of the list and doesn't depend on the locals of Plan.
    packer.Add("effects/pictures.bundle", shared, [pictures](NewBundle& bundle) { AddPictures(bundle, pictures); });

    for (const std::string& file : packer.Files(folder, ".txt"))
      for (const SheetLine& line : ReadSheetText(file, packer.Read(file))) {
        // Texts are read while planning, because their first words name the bundles. "effect
        // Petals" gives the bundle effects/fx_petals.bundle, but the template in it keeps the name
        // "Petals".
        if (line.part != "effect" || line.words.size() != 1) line.Fail("begin an effect with \"effect NAME\"");
        packer.Add("effects/fx_" + LowerCase(line.words[0]) + ".bundle", {{line.words[0], "NodeTemplate"}},
            [line](NewBundle& bundle) { AddTemplate(bundle, line.words[0], EffectMaking(bundle).Make(line)); },
            KeyOf(line));
      }
  }

  static std::string KeyOf(const SheetLine& line) {  // changes with every word of the line
    // The line's number is included, so an effect's key also changes when lines are inserted above
    // it. The lines below are added recursively, so a change at any depth reaches the key of the
    // effect.
    std::string key = std::to_string(line.number) + line.name + ":" + line.part;
    for (const std::string& word : line.words) key += " " + word;
    for (auto& value : line.values) key += " " + value.name + "=" + value.text;
    for (const SheetLine& below : line.below) key += "\n" + KeyOf(below);
    return key;
  }
};
REGISTER(EffectMaker);
