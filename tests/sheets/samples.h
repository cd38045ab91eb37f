#pragma once
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "ui/panel.h"

// Fills a panel or a cell with texts, pictures and lists that fit the names of the widgets.
inline void FillSamples(const std::string& manifest, const Ref<Node>& root, int seed);

inline std::string SampleText(const std::string& name, int seed) {
  const std::string key = LowerCase(name);
  auto has = [&](std::initializer_list<const char*> any) {
    for (auto each : any)
      if (key.find(each) != key.npos) return true;
    return false;
  };
  static const char* names[] = {
      "Heron Wing", "Pine resin for the lamps", "Lin Yue", "The late ferry", "River jade", "Old Peng"};
  static const char* notes[] = {"Headman Luo · 25 min", "Third strike in a row lands twice while you stand in water.",
      "The evening boat has not come back. Ask Old Peng, then walk the bank to the second bend."};
  if (has({"name", "title", "headline"})) return names[seed % 6];
  if (has({"tips", "desc", "content", "msg", "message", "info"})) return notes[1 + seed % 2];
  if (has({"note", "particular", "target"})) return notes[0];
  if (has({"time"})) return "15 min";
  if (has({"itemval", "num", "count", "number"})) return std::to_string(3 + seed * 7 % 90);
  if (has({"coin", "gold", "money"})) return "48,210";
  if (has({"percent", "quantity"})) return "26 / 60";
  return std::to_string(20 + seed * 13 % 70);
}

inline void FillSample(const std::string& name, const Ref<Node>& at, int seed) {
  static const char* items[] = {
      "long sword", "robe", "necklace", "boots", "belt", "ring", "lotus", "scroll", "herbs", "bread"};
  const std::string key = LowerCase(name), quality = std::to_string(1 + seed % 5);
  if (Ref<Text> text = at->Get<Text>();
      text && !at->Get<TriggerListener>() && !at->GetBelow<TriggerListener>() && text->text->empty())
    SetText(text, SampleText(name, seed));
  if (at->Get<SImage>()) {
    const bool frame = key.find("frame") != key.npos || key == "photobg",
               ground = key.ends_with("bg") || key == "photobj";
    SetPhoto(at, frame ? "quality_" + quality : ground ? "quality_bg_" + quality : items[(seed * 3) % 10]);
  }
  if (Ref<Slider> slider = at->Get<Slider>()) slider->value = 0.6f;
  if (Ref<LoopScrollView> list = at->Get<LoopScrollView>()) {
    list->SetHandler({[](Ref<LoopViewPoolCell> cell, int index) { FillSamples(cell->panelData, cell->node, index); }});
    list->Resume(26);
  }
}

inline void FillSamples(const std::string& manifest, const Ref<Node>& root, int seed) {
  const nlohmann::json widgets = nlohmann::json::parse(manifest);
  for (auto& [name, place] : widgets.items())
    if (Ref<Node> at = place.is_object() ? root->Find(place["path"].get<std::string>()) : nullptr)
      FillSample(name, at, seed);
}

template <class Manifest>
class SamplePanel : public UIBase {
 public:
  Manifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override { FillSamples(panelData, node, 3); }
};
template <class Manifest>
class SampleCell : public LoopViewPoolCell {
 public:
  Manifest ui;
  void Init() override { ReadManifest(ui); }
};
