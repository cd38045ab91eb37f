#include <cmath>
#include <set>

#include "net/network_manager.h"
#include "records/skills.h"
#include "tables/property_texts.h"
#include "tables/talents.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"

struct GeniusTypeCellManifest {
  WIDGET(SImage, skill_ico);
  WIDGET(Text, name);
  WIDGET(Text, gives);  // what its talents strengthen: the choice is for good
};
class GeniusTypeCell : public CellOf<GeniusTypeCellManifest> {};
REGISTER(GeniusTypeCell);

struct SkillGeniusMainPanelManifest {
  WIDGET(LoopVerticalScrollView, list, GeniusTypeCell);
};

// The kinds of talents. A tap opens the tree of one.
class SkillGeniusMainPanel : public UIBase {
  HANDLER(DoShowInfoPanel);

  SkillGeniusMainPanelManifest ui;
  ListRows<Row<GeniusTypeCfg>> types;

  void Init() override {
    ReadManifest(ui);
    types.Use(ui.list, {this, [](Ref<LoopViewPoolCell> cell, const Row<GeniusTypeCfg>& type) {
      auto& its = cell.As<GeniusTypeCell>()->ui;
      SetPhoto(its.skill_ico, type->icon);
      SetText(its.name, type->name);
      SetText(its.gives, WhatGrows(*type));
    }});
  }
  static std::string WhatGrows(const GeniusTypeCfg& type) {
    std::string all;
    std::set<std::string> names;
    for (auto& [node, steps] : ConfigManager::Get<GeniusSkillLoader>()->GetGenuisDataByType(type.ID)) {
      const int property = GameItemUtil::GetPropertyType(ParseLong(steps->front().GeniusEffect));
      if (const std::string name = GameItemUtil::GetPropName(property); names.insert(name).second)
        all += (all.empty() ? "" : ", ") + name;
    }
    return all;
  }
  void OnStart() override { types.Open(ConfigManager::Get<GeniusTypeLoader>()->GenuisTypeData()); }
  void DoShowInfoPanel(int, Ref<Node> cell) {
    if (auto type = types.At(cell)) OpenPanel(SeeGenius{.type = (*type)->ID});
  }
};
REGISTER(SkillGeniusMainPanel);

struct SkillGeniusPanelManifest {
  // the pattern of a node: "skill_icon", its cover "geniusBg", and "skillIconBg" with a text
  WIDGET(Rect, genius);
  WIDGET(Rect, line);         // the pattern of a line between two
  WIDGET(Rect, geniusPanel);  // where they stand
  WIDGET(Text, genius_point_num);
  WIDGET(Text, title);
  WIDGET(Text, howTo);
  WIDGET(SImage, genius_type_icon);
  WIDGET(SImage, genius_type_bg);  // behind the tree
};

// A tree of talents, opened with its type. The root is lit, and whatever follows a learned talent; a tap on a lit node
// learns its next step for what stands below it, as soon as the server agrees.
class SkillGeniusPanel : public UIBase {
  SkillGeniusPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  Ref<GeniusSkillLoader> table = ConfigManager::Get<GeniusSkillLoader>();
  Row<GeniusTypeCfg> type;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    type = ConfigManager::Get<GeniusTypeLoader>()->GetValue(std::max(1, Given<SeeGenius>().type));
    if (!type || !ui.geniusPanel || !ui.genius || !ui.line) return;
    SetText(ui.title, GetLanguageText(Format("GeniusTitle_{0}", {type->ID})));
    SetPhoto(ui.genius_type_icon, type->GeniusTypeIcon);
    SetPhoto(ui.genius_type_bg, type->GeniusTypeBg);
    ShowPoints();
    Draw();
    Light();
  }
  void Register() override {
    Listen(player, prop::GeniusPoint, {this, [this] {
      ShowPoints();
      Light();
    }});
    Listen<Talents>(player, {this, [this] { Light(); }});
  }
  void ShowPoints() { SetText(ui.genius_point_num, player->Get(prop::GeniusPoint)); }

  // ---- the tree

  static Vec2 PlaceOf(const GeniusSkillCfg& talent) {
    const auto parts = Split(talent.PanelPosition, ';');
    return parts.size() == 2 ? Vec2(ParseNumber<float>(parts[0]), ParseNumber<float>(parts[1])) : Vec2(0);
  }
  static std::vector<int> NextOf(const GeniusSkillCfg& talent) {
    std::vector<int> nodes;
    for (std::string_view node : SplitList(talent.NextCombineType, ';')) nodes.push_back(ParseInt(node));
    return nodes;
  }
  Ref<Node> Make(const Ref<Rect>& pattern, const std::string& name, Vec2 place) {
    Ref<Node> made = Scene::Copy(Ref<Node>(pattern->node), Ref<Node>(ui.geniusPanel->node));
    made->name = name;
    made->GetRect()->SetAnchoredPosition(place);
    made->SetActive(true);
    return made;
  }

  void Draw() {
    for (auto& child : std::vector(ui.geniusPanel->node->Children())) Scene::Destroy(child);
    for (auto& [node, steps] : table->GetGenuisDataByType(type->ID))
      for (const GeniusSkillCfg& step : *steps) {
        if (step.NextCombineType.empty()) continue;
        Ref<Node> drawn = Make(ui.genius, std::to_string(node), PlaceOf(step));
        SetPhoto({drawn, "skill_icon"}, step.GeniusIcon);
        SetText({drawn, "effect"},
            GameItemUtil::GetPropertyFullFormat(ParseLong(step.GeniusEffect), "{0} +{1}", 1).value_or(""));
        for (int next : NextOf(step))
          if (auto following = table->GetValueByType(next, type->ID))
            for (const GeniusSkillCfg& other : *following)
              if (!other.NextCombineType.empty()) DrawLine(node, PlaceOf(step), next, PlaceOf(other));
      }
  }
  void DrawLine(int from, Vec2 start, int to, Vec2 end) {
    const std::string name = Format("{0}_{1}", {from, to});
    if (ui.geniusPanel->node->FindChild(name) || ui.geniusPanel->node->FindChild(Format("{0}_{1}", {to, from}))) return;
    Ref<Node> line = Make(ui.line, name, (start + end) / 2.0f);
    const Vec2 way = end - start;
    constexpr float thickness = 6;
    line->GetRect()->SetSizeDelta({glm::length(way), thickness});
    line->SetRotation(FromEuler({0, 0, glm::degrees(std::atan2(way.y, way.x))}));
    line->SetAsFirst();
  }

  // ---- what is learned

  std::vector<int> Learned() const {
    std::vector<int> talents;
    for (const Talents& his : Talents::Of(player)) talents.push_back(his.talent);
    return talents;
  }
  // All of it, from the record: the root, what is learned, and what that leads to.
  void Light() {
    if (!type) return;
    const auto learned = Learned();
    auto root = table->GetValue(type->FirstGeniusID);
    const bool isClosed = !learned.empty() && learned.front() != type->FirstGeniusID;  // he has chosen another tree
    SetText(ui.howTo, GetLanguageText(isClosed ? "genius_closed" : "genius_how_to"));
    if (isClosed) return;
    if (root) LightNode(root->CombineType);
    for (int talent : learned) {
      auto step = table->GetValue(talent);
      if (!step || step->GeniusType != type->ID) continue;
      LightNode(step->CombineType);
      for (int next : NextOf(*step)) LightNode(next);
      LightLines(step->CombineType);
    }
  }
  void LightNode(int node) {
    Ref<Node> drawn = ui.geniusPanel->node->FindChild(std::to_string(node));
    auto steps = table->GetValueByType(node, type->ID);
    if (!drawn || !steps) return;
    const auto learned = Learned();
    const auto count =
        std::ranges::count_if(*steps, [&](auto& step) { return std::ranges::find(learned, step.ID) != learned.end(); });
    SetActive({drawn, "geniusBg"}, false);
    SetActive({drawn, "skillIconBg"}, true);
    SetTextFormat({drawn, "skillIconBg/skillText"}, "{0}/{1}", {int(count), steps->back().TotalConsume});
    auto next =
        std::ranges::find_if(*steps, [&](auto& step) { return std::ranges::find(learned, step.ID) == learned.end(); });
    auto expense =
        next == steps->end() ? nullptr : ConfigManager::Get<GeniusExpendLoader>()->GetValue(next->GeniusExpend);
    SetActive({drawn, "cost"}, bool(expense));
    const Things cost = expense ? Things(expense->Cost()) : Things();
    if (!cost.empty()) SetPhoto({drawn, "cost/icon"}, GameItemUtil::GetItemPhoto(cost.front().thing));
    const int talent = expense ? next->ID : 0;
    ShowCost({drawn, "cost/count"}, cost);
    TriggerListener::Get(drawn)->AddEventListener(PointerKind::Click, {this, [cost, talent](int, Ref<Node>) {
      if (!talent) return;
      if (!cost.empty() && CountOf(cost.front().thing) < cost.front().count)
        return GameItemUtil::ShowSystemMessageByLanguage("system_91000004");
      if (ConsumeHelper::Has(cost)) Send(LearnTalent{talent});
    }});
  }
  void LightLines(int node) {
    for (auto& line : ui.geniusPanel->node->Children()) {
      const auto ends = Split(line->name, '_');
      Ref<Image> image = line->Get<Image>();
      if (ends.size() == 2 && image && (ParseInt(ends[0]) == node || ParseInt(ends[1]) == node))
        image->color = Color{0.94f, 0.65f, 0.25f, 1};
    }
  }
};
REGISTER(SkillGeniusPanel);
