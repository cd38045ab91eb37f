/*
 * Shows the talent types as a list, and the talents of one type as a tree built from table rows. A
 * tree node stands for the steps that share a CombineType, and that number is its name in the
 * scene; a line is named after both its ends. Lighting and clicks find their nodes by these names.
 * The type's info must be set first, then the tree drawn, and only then can learned talents be
 * lit. A click just sends a request, and TalentLearned updates the tree.
 */
#include <cmath>

#include "net/network_manager.h"
#include "records/skills.h"
#include "tables/talents.h"
#include "things/things.h"
#include "ui/look/narrow_layout.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct SkillGeniusMainPanelManifest {
  WIDGET(Rect, genius, "genius");  // the template of a row, with "skill_ico" and "name"
  WIDGET(Rect, content, "ScrollView/Viewport/Content");
};

// The list of talent types. A tap opens the tree of a type.
class SkillGeniusMainPanel : public UIBase {
  SkillGeniusMainPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto types = ConfigManager::Get<GeniusTypeLoader>()->GenuisTypeData();
    const auto rows = ShowCopies(ui.content->node, ui.genius->node, int(types.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      SetPhoto({rows[i], "skill_ico"}, types[i]->icon);
      SetText({rows[i], "name"}, types[i]->name);
      // The ID is copied into the handler, since the local list of types is gone by the time of a
      // tap.
      TriggerListener::Get(rows[i])->AddEventListener(
          PointerKind::Click, {this, [id = types[i]->ID] { OpenPanel(SeeGenius{.type = id}); }});
    }
  }
};
REGISTER(SkillGeniusMainPanel);

struct SkillGeniusPanelManifest {
  // the template of a node: "skill_icon", its cover "geniusBg", and "skillIconBg" with a text
  WIDGET(Rect, genius, "genius");
  WIDGET(Rect, line, "line");                // the template of a line between two nodes
  WIDGET(Rect, geniusPanel, "geniusPanel");  // contains the nodes and lines
  WIDGET(Text, genius_point_num, "tip/genius_point_num");
  WIDGET(Text, title, "title");
  WIDGET(SImage, genius_type_icon, "tip/genius_type_icon");
  WIDGET(SImage, genius_type_bg, "bg/genius_type_bg");  // the background of the tree
};

// Shows the talents of one type as a tree. At first the player can only learn the root. Each learned talent uncovers
// the nodes after it. Tapping an uncovered node buys its next step.
class SkillGeniusPanel : public UIBase {
  SkillGeniusPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<GeniusSkillLoader> table_ = ConfigManager::Get<GeniusSkillLoader>();
  int geniusTypeId_ = 0, firstGeniusId_ = 0,
      firstGeniusType_ = 0;  // the type, its first talent, and the node of that talent

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (auto type = ConfigManager::Get<GeniusTypeLoader>()->GetValue(Given<SeeGenius>().type)) ShowGeniusInfo(*type);
    ShowGeniusPanelInfo();
    ShowExistingGenius();
  }
  void Register() override {
    Listen<TalentLearned>({this, [this](const TalentLearned& learned) { OnRefreshData(learned.talent); }});
    Listen(player_, prop::GeniusPoint, {this, &SkillGeniusPanel::ShowPoints});
  }
  void ShowPoints() { SetText(ui.genius_point_num, player_->Get(prop::GeniusPoint)); }
  void ShowGeniusInfo(const GeniusTypeCfg& type) {
    const auto root = table_->GetValue(type.FirstGeniusID);
    geniusTypeId_ = type.ID;
    firstGeniusId_ = type.FirstGeniusID;
    firstGeniusType_ = root ? root->CombineType : 0;
    ShowPoints();
    SetText(ui.title, GetLanguageText(Format("GeniusTitle_{0}", {root ? root->GeniusType : 0})));
    SetPhoto(ui.genius_type_icon, type.GeniusTypeIcon);
    SetPhoto(ui.genius_type_bg, type.GeniusTypeBg);
  }

  // ---- drawing the tree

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
    Ref<Node> made = NarrowLayout::CopyInto(ui.geniusPanel->node, pattern->node);
    made->name = name;
    made->SetLocalPosition({place, 0});
    made->SetLocalScale(Vec3(1));
    made->SetActive(true);
    return made;
  }

  void ShowGeniusPanelInfo() {
    // Loops over a copy of the list, because destroying a child can change the list of children.
    for (auto& child : std::vector(ui.geniusPanel->node->Children())) Scene::Destroy(child);
    for (auto& [node, steps] : table_->GetGenuisDataByType(geniusTypeId_))
      for (const GeniusSkillCfg& step : *steps) {
        // A step that names no following nodes is left out, and the same test below keeps lines
        // from being drawn to it.
        if (step.NextCombineType.empty()) continue;
        Ref<Node> drawn = Make(ui.genius, std::to_string(node), PlaceOf(step));
        SetPhoto({drawn, "skill_icon"}, step.GeniusIcon);
        TriggerListener::Get(drawn)->AddEventListener(PointerKind::Click, {this, [this, node] { DoClickNode(node); }});
        for (int next : NextOf(step))
          if (auto following = table_->GetValueByType(next, geniusTypeId_))
            for (const GeniusSkillCfg& other : *following)
              if (!other.NextCombineType.empty()) DrawLine(node, PlaceOf(step), next, PlaceOf(other));
      }
  }
  void DrawLine(int from, Vec2 start, int to, Vec2 end) {
    const std::string name = Format("{0}_{1}", {from, to});
    if (ui.geniusPanel->node->FindChild(name) || ui.geniusPanel->node->FindChild(Format("{0}_{1}", {to, from}))) return;
    // The line is placed halfway, stretched to the distance and turned. From 0, 0 to 30, 40 it
    // lies at 15, 20, is 50 long and 2 thick, and is turned by about 53 degrees.
    Ref<Node> line = Make(ui.line, name, (start + end) / 2.0f);
    const Vec2 way = end - start;
    line->GetRect()->SetSize({glm::length(way), 2});
    line->SetRotation(FromEuler({0, 0, glm::degrees(std::atan2(way.y, way.x))}));
    // First among its siblings, so that the nodes are drawn over its ends.
    line->SetAsFirst();
  }

  // ---- learned talents

  void ShowExistingGenius() {
    const auto learned = Talents::Of(player_);
    if (learned.Count() == 0) {
      for (auto& drawn : ui.geniusPanel->node->Children())
        if (drawn->name == std::to_string(firstGeniusType_)) SetGoLighten(drawn, firstGeniusType_);
    } else if (learned[0].talent == firstGeniusId_) {  // otherwise the player has learned another type of talents
      for (const Talents& his : learned) OnRefreshData(his.talent);
    }
  }
  // Runs both for talents learned earlier and for one learned while the tree is open. It uncovers
  // the talent's own node, then the nodes after it, and colours the lines that touch it.
  void OnRefreshData(int talent) {
    const auto step = table_->GetValue(talent);
    if (!step) return;
    LightNode(step->CombineType);
    if (step->NextCombineType.empty()) return;
    for (int next : NextOf(*step)) LightNode(next);
    SetLineLighten(step->CombineType);
  }
  void LightNode(int node) {
    if (Ref<Node> drawn = ui.geniusPanel->node->FindChild(std::to_string(node))) SetGoLighten(drawn, node);
  }
  // Uncovers the node and writes its progress. With 2 of its steps learned and a TotalConsume of 5
  // in the last step, the text is 2/5.
  void SetGoLighten(const Ref<Node>& drawn, int node) {
    const auto steps = table_->GetValueByType(node, geniusTypeId_);
    if (!steps) return;
    SetActive({drawn, "geniusBg"}, false);
    SetActive({drawn, "skillIconBg"}, true);
    const auto learned = std::ranges::count_if(*steps, [this](auto& step) { return Talents::Has(player_, step.ID); });
    SetTextFormat({drawn, "skillIconBg/skillText"}, "{0}/{1}", {int(learned), steps->back().TotalConsume});
  }
  void SetLineLighten(int node) {
    for (auto& line : ui.geniusPanel->node->Children()) {
      const auto ends = Split(line->name, '_');
      Ref<Image> image = line->Get<Image>();
      // Only a line's name has two parts: 3_5 gives 3 and 5, while a node's 3 gives one part and
      // is passed over. A match at either end counts, so the line that leads to the node turns
      // yellow as well.
      if (ends.size() == 2 && image && (ParseInt(ends[0]) == node || ParseInt(ends[1]) == node))
        image->color = Color{1, 1, 0, 1};
    }
  }

  void DoClickNode(int node) {
    const Ref<Node> cover = ui.geniusPanel->node->Find(Format("{0}/geniusBg", {node}));
    const auto steps = table_->GetValueByType(node, geniusTypeId_);
    if (!steps || (cover && cover->IsActiveSelf())) return;
    // Steps are bought in table order: the first one that isn't learned is next. If all are
    // learned, nothing is sent.
    const auto next = std::ranges::find_if(*steps, [this](auto& step) { return !Talents::Has(player_, step.ID); });
    if (next != steps->end() && IsItemEnough(*next)) Send(LearnTalent{next->ID});
  }
  static bool IsItemEnough(const GeniusSkillCfg& talent) {
    const auto expense = ConfigManager::Get<GeniusExpendLoader>()->GetValue(talent.GeniusExpend);
    if (!expense) return false;
    for (auto [thing, count] : expense->Cost()) {
      // The larger of the two counts has to cover the price; they aren't added up. With a price of
      // 5, counts of 3 and 4 aren't enough.
      if (std::max(CountOf(thing), CountOf(thing, VIEW_ID_TOOL)) >= count) continue;
      // Only a missing thing with a negative ID brings up this message; other shortages just stop
      // the purchase.
      if (thing < 0) GameItemUtil::ShowSystemMessageByLanguage("system_91000004");
      return false;
    }
    return true;
  }

 public:
  std::string NoteOf(int node) const {  // the name, effect and price of the node's next step
    const auto steps = table_->GetValueByType(node, geniusTypeId_);
    if (!steps) return "";
    const auto next = std::ranges::find_if(*steps, [this](auto& step) { return !Talents::Has(player_, step.ID); });
    // If all steps are learned, the last one is used, so the note still has a price to show.
    const GeniusSkillCfg& dearest = next == steps->end() ? steps->back() : *next;
    std::string price;
    if (const auto expense = ConfigManager::Get<GeniusExpendLoader>()->GetValue(dearest.GeniusExpend))
      for (auto [thing, count] : expense->Cost())
        price += Format(price.empty() ? "{0} {1}" : ", {0} {1}", {count, GameItemUtil::GetItemName(thing)});
    return GameItemUtil::GetLanguageThenFormat(
        "talent_note", {GetLanguageText(Format("talent_{0}", {steps->front().ID})), price});
  }
};
REGISTER(SkillGeniusPanel);

// Add it to a text in a node of the tree. It shows the node's effect and the price of its next step.
class TalentNote : public Component {
  std::string shown_;
  void OnLateUpdate() override {
    const Ref<Text> text = node->Get<Text>();
    const Ref<SkillGeniusPanel> tree = node->GetAbove<SkillGeniusPanel>();
    const std::string note = tree && text ? tree->NoteOf(KeyOf(node->Parent())) : shown_;
    // exchange stores the new note and returns the old one. Comparing on each update picks up
    // newly learned steps without a listener, and the text is only set if the note has changed.
    if (std::exchange(shown_, note) != note) text->SetText(note);
  }
};
REGISTER(TalentNote);
