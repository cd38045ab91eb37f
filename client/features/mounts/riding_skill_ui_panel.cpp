#include "features/mounts/mounts.h"
#include "hud/skills/dual_touch_utils.h"
#include "net/network_manager.h"
#include "tables/skills.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct RidingSkillCellManifest {
  WIDGET(SImage, skill_icon);  // grey while nobody has learned it
  WIDGET(Text, skill_name);
  WIDGET(Text, describe);      // the mount that it needs
  WIDGET(Rect, bg_light);
  WIDGET(Rect, redPoint);
};
class RidingSkillCell : public CellOf<RidingSkillCellManifest> {};
REGISTER(RidingSkillCell);

struct RidingSkillUIPanelManifest {
  WIDGET(LoopVerticalScrollView, skillHorizontalScrollView, RidingSkillCell);
  WIDGET(Text, m_deblocking_num);
  WIDGET(SImage, m_skill_icon);
  WIDGET(Text, m_skill_name);
  WIDGET(Text, m_skill_level);
  WIDGET(Text, m_skill_effect);
  WIDGET(Text, m_skill_effect_next);
  WIDGET(Rect, m_learn_item);
  WIDGET(TriggerListener, m_learn_button);
};

// What mounts can do for their riders: each skill is learned, and raised, with books.
class RidingSkillUIPanel : public UIBase {
  HANDLER(OnClickSkill);
  HANDLER(OnClickEvent);  // the book

  struct Line {  // a skill as the player has it; level 0: as it would be
    int id = 0, skill = 0, level = 0;
  };
  RidingSkillUIPanelManifest ui;
  Ref<MountSkillCfgLoader> table = ConfigManager::Get<MountSkillCfgLoader>();
  std::vector<Line> lines;
  int curSelectSkillId = 0, m_needItem = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.skillHorizontalScrollView->SetHandler({this, &RidingSkillUIPanel::ShowLine});
    SetBtnClick(ui.m_learn_button, {this, [this](int, Ref<Node>) { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_LEARN_MOUNT_SKILL, {curSelectSkillId}); }});
  }
  void OnStart() override { Show(); }
  void Register() override {
    Listen(NetObjectManager::GetView(VIEW_ID_PET_PASSIVE_CONTAINER), NetView::ViewCallback{this, [this](Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> skill) {
      if (change != NetViewChangeTypes::Add || !skill || !IsOfMounts(skill->ConfigID())) return;
      curSelectSkillId = skill->ConfigID();
      Show();
    }});
    Listen(GameEventTypes::RedPointRefresh, {this, [this](GameEventTypes, QuickVarList&) { ui.skillHorizontalScrollView->Refresh(); }});
  }

  bool IsOfMounts(int skill) const { return table->GetSkillMaxLevel(skill) > 0; }  // allies have theirs in the same container
  static Line LineOf(const std::deque<MountSkillCfg>& levels) {
    Ref<NetView> learned = NetObjectManager::GetView(VIEW_ID_PET_PASSIVE_CONTAINER);
    for (size_t level = 1; level < levels.size(); ++level)
      if (learned && learned->GetViewObjectByID(levels[level].SkillID)) return {levels[level].ID, levels[level].SkillID, int(level)};
    return {levels.front().ID, levels.front().NextSkillID, 0};
  }
  void Show() {
    lines.clear();
    for (auto& [id, levels] : table->GetData()) if (!levels.empty()) lines.push_back(LineOf(levels));
    std::erase_if(lines, [](const Line& line) { return !DualTouchUtils::GetSkillMainCfg(line.skill); });
    if (!lines.empty() && std::ranges::find(lines, curSelectSkillId, &Line::skill) == lines.end()) curSelectSkillId = lines.front().skill;
    SetTextFormat(ui.m_deblocking_num, "{0}/{1}", {int(std::ranges::count_if(lines, [](const Line& line) { return line.level > 0; })), int(lines.size())});
    if (ui.skillHorizontalScrollView->totalCount == int(lines.size())) ui.skillHorizontalScrollView->Refresh();
    else ui.skillHorizontalScrollView->Resume(int(lines.size()));
    ShowChosen();
  }

  static std::string NeededMount(int rank) {  // the last one of that rank
    int needed = 0;
    for (auto& [id, mount] : ConfigManager::Get<MountAttributeCfgLoader>()->GetData()) if (mount.RankLevel == rank) needed = id;
    return needed ? GameItemUtil::GetLanguage("name_" + std::to_string(needed)) + GameItemUtil::GetLanguage("PanelTextTools_201") : "";
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    const Line& line = lines.at(size_t(index));
    auto& its = cell.As<RidingSkillCell>()->ui;
    cell->node->name = std::to_string(line.skill);
    SetPhoto(its.skill_icon, DualTouchUtils::GetSkillMainCfg(line.skill)->SkillIcon);
    SetGrey(its.skill_icon, line.level < 1);
    SetText(its.skill_name, GetLanguageText("skill_name_" + std::to_string(line.skill)));
    auto row = table->GetConfig(line.skill, line.level);
    SetText(its.describe, row ? NeededMount(row->NeedRank) : "");
    SetActive(its.bg_light, line.skill == curSelectSkillId);
    SetActive(its.redPoint, HasNews(line.id - 1));
  }

  void ShowChosen() {
    auto line = std::ranges::find(lines, curSelectSkillId, &Line::skill);
    if (line == lines.end()) return;
    const std::string id = std::to_string(line->skill);
    SetPhoto(ui.m_skill_icon, DualTouchUtils::GetSkillMainCfg(line->skill)->SkillIcon);
    SetText(ui.m_skill_name, GetLanguageText("skill_name_" + id));
    SetTextFormat(ui.m_skill_level, "{0}/{1}", {line->level, table->GetSkillMaxLevel(line->skill)});
    SetText(ui.m_skill_effect, GetLanguageText("skill_description_" + id));
    auto row = table->GetConfig(line->skill, line->level);
    const Things price = row ? Things(GameItemUtil::AnalyseItemString(row->ActiveID)) : Things();
    SetActive(ui.m_learn_item, !price.empty());
    SetActive(ui.m_learn_button, !price.empty());
    if (!price.empty()) ShowCost(ui.m_learn_item, price);
    m_needItem = price.empty() ? 0 : price.front().thing;
    auto next = row && line->level == 0 ? table->GetConfig(line->skill, 1) : row;
    SetText(ui.m_skill_effect_next, next && next->NextSkillID > 0 ? GetLanguageText("skill_description_" + std::to_string(next->NextSkillID)) : "");
  }
  void OnClickSkill(int, Ref<Node> cell) {
    curSelectSkillId = KeyOf(cell);
    ui.skillHorizontalScrollView->Refresh();
    ShowChosen();
  }
  void OnClickEvent(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(m_needItem); }
};
REGISTER(RidingSkillUIPanel);
