/*
 * Joins the table of skill levels with the view of learned skills into lines_, one line for each
 * skill, and draws a cell from each line. OnStart rebuilds the lines first and then fills in the
 * details of the selected skill; the order matters, because building the list may pick a new
 * selection. Each level of a skill has an ID of its own, so the selected ID has to move when a
 * skill is raised. Learning only sends a request: the screen changes when the view reports the new
 * skill, which runs OnStart again.
 */
#include "features/mounts/mounts.h"
#include "net/network_manager.h"
#include "records/mounts.h"
#include "tables/skills.h"
#include "things/compound_utils.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct RidingSkillUIPanelManifest {
  WIDGET(Rect, m_skillContent, "skillHorizontalScrollView/content");  // contains a cell for each skill, named after it
  WIDGET(Rect, m_skillItem, "skill_main");  // the template for those cells
  WIDGET(TriggerListener, m_learn_button);
  WIDGET(Rect, m_learn_item);
  WIDGET(Text, m_deblocking_num);
  WIDGET(SImage, m_skill_icon);
  WIDGET(Text, m_skill_name);
  WIDGET(Text, m_skill_level);
  WIDGET(Text, m_skill_effect);
  WIDGET(Text, m_skill_effect_next);
  WIDGET(TriggerListener, m_close_button);
};

// Skills of mounts. The player learns and raises them with books.
class RidingSkillUIPanel : public UIBase {
  HANDLER(OnClickSkill);
  HANDLER(OnClickEvent);
  struct Line {
    int skill = 0, level = 0;
    int news = 0;  // its number in the red points
  };
  RidingSkillUIPanelManifest ui;
  Ref<MountSkillCfgLoader> skillLoader_ = ConfigManager::Get<MountSkillCfgLoader>();
  Ref<NetView> petPassiveView_;  // the learned skills
  std::vector<Line> lines_;
  // The selection is the ID of one level of a skill, so it no longer matches a line once that
  // skill is raised. needItem_ stays 0 until a cost that names an item has been shown.
  int curSelectSkillId_ = 0, needItem_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close_button, {this, [this] { Close(); }});
    FollowRedPoints(node);
    petPassiveView_ = NetObjectManager::GetView(VIEW_ID_PET_PASSIVE_CONTAINER);
    // The selected ID is read on the click, not here, so the request names the skill that was
    // chosen last.
    SetBtnClick(ui.m_learn_button, {this, [this] { Send(TeachMount{curSelectSkillId_}); }});
  }
  void OnStart() override {
    ShowPanelInfo();
    SetCurSelectInfo();
  }
  void Register() override {
    // Without the view nothing counts as learned, and the list shows every skill at level 0.
    if (petPassiveView_) Listen(petPassiveView_, NetView::ViewCallback{this, &RidingSkillUIPanel::OnLearned});
    Listen(GameEventTypes::RedPointRefresh, {this, &RidingSkillUIPanel::ShowNews});
    Listen(VIEW_ID_EQUIP_BAG, {this, &RidingSkillUIPanel::SetCurSelectInfo});
  }
  void OnLearned(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> skill) {
    if (change != NetViewChangeTypes::Add || !skill) return;
    // The player may have chosen another skill before the answer came.
    if (RowsOf(curSelectSkillId_) == RowsOf(skill->ConfigID())) curSelectSkillId_ = skill->ConfigID();
    // Has to come after the selection has moved: ShowPanelInfo falls back to the first line if no
    // line has the selected ID.
    OnStart();
  }
  int RowsOf(int skill) const {  // the ID of the rows for all levels of a skill
    const auto learned = skillLoader_->GetConfig(skill, 1);
    return learned ? learned->ID : 0;
  }

  // ---- the list of skills

  void ShowPanelInfo() {
    lines_.clear();
    int learned = 0;
    for (auto& [id, levels] : skillLoader_->GetData()) {
      Line line{.news = id - 1};
      // A row with SkillID 0 stands for "not learned" and gives the ID of the first level. Take
      // rows with SkillID and NextSkillID 0 and 501, 501 and 502, 502 and 503: if the view holds
      // 502, the line ends as skill 502 at level 2; if it holds none of them, it stays 501 at
      // level 0.
      for (size_t level = 0; level < levels.size(); ++level) {
        const int skill = levels[level].SkillID;
        if (skill == 0) line.skill = levels[level].NextSkillID;
        else if (petPassiveView_ && petPassiveView_->GetViewObjectByID(skill)) {
          line.skill = skill;
          line.level = int(level);
          ++learned;
          break;
        }
      }
      lines_.push_back(line);
    }
    if (!lines_.empty() && !std::ranges::count(lines_, curSelectSkillId_, &Line::skill))
      curSelectSkillId_ = lines_.front().skill;
    const auto cells = ShowCopies(ui.m_skillContent->node, ui.m_skillItem->node, int(lines_.size()));
    for (size_t i = 0; i < cells.size(); ++i) SetSkillItemInfo(cells[i], lines_[i]);
    SetTextFormat(ui.m_deblocking_num, "{0}/{1}", {learned, int(lines_.size())});
    ShowNews();
  }
  void SetSkillItemInfo(const Ref<Node>& cell, const Line& line) {
    auto skill = FindSkill(line.skill);
    cell->SetActive(bool(skill));
    if (!skill) return;
    cell->name = std::to_string(line.skill);
    SetPhoto({cell, "skill_icon"}, skill->SkillIcon);
    SetGrey({cell, "skill_icon"}, line.level < 1);
    SetText({cell, "skill_name"}, GetLanguageText("skill_name_" + cell->name));
    if (auto row = skillLoader_->GetConfig(line.skill, line.level))
      SetText({cell, "describe"}, NeededMount(row->NeedRank));
  }
  std::string NeededMount(int rank) const {
    // 0 means that no mount has this rank, which gives an empty text. For rank 3 the second part
    // is the text PanelTextTools_203.
    int needed = 0;
    for (auto& [id, mount] : ConfigManager::Get<MountAttributeCfgLoader>()->GetData())
      if (mount.RankLevel == rank) needed = id;  // the last row counts
    return needed ? GetLanguageText("name_" + std::to_string(needed)) + "/" +
            GetLanguageText(Format("PanelTextTools_{0}", {200 + rank}))
                  : "";
  }
  void ShowNews() {
    const auto cells = ui.m_skillContent->node->Children();
    // Cells and lines are matched by position, so both must keep the order in which ShowPanelInfo
    // made them.
    for (size_t i = 0; i < std::min(cells.size(), lines_.size()); ++i)
      SetActive({cells[i], "redPoint"}, HasNews("RidingPanel", lines_[i].news));
  }
  void OnClickSkill(int, Ref<Node> cell) {
    curSelectSkillId_ = KeyOf(cell);
    SetCurSelectInfo();
  }
  void OnClickEvent() { TipsUtil::OnlyShowTipsByID(needItem_); }

  // ---- the selected skill

  void SetCurSelectInfo() {
    const std::string id = std::to_string(curSelectSkillId_);
    for (auto& cell : ui.m_skillContent->node->Children()) SetActive({cell, "bg_light"}, cell->name == id);
    const auto line = std::ranges::find(lines_, curSelectSkillId_, &Line::skill);
    auto skill = FindSkill(curSelectSkillId_);
    if (!skill || line == lines_.end()) return;
    SetPhoto(ui.m_skill_icon, skill->SkillIcon);
    SetText(ui.m_skill_name, GetLanguageText("skill_name_" + id));
    SetTextFormat(ui.m_skill_level, "{0}/{1}", {line->level, skillLoader_->GetSkillMaxLevel(curSelectSkillId_)});
    auto row = skillLoader_->GetConfig(curSelectSkillId_, line->level);
    ShowCostOf(row ? row->ActiveID : "");
    SetText(ui.m_skill_effect, GetLanguageText("skill_description_" + id));
    // At level 0 the row's NextSkillID is the selected skill itself, whose effect is already shown
    // above, so the following row is needed. If 501 isn't learned, the effect is that of 501 and
    // the next one that of 502.
    if (row && row->NextSkillID == curSelectSkillId_)  // the skill isn't learned yet
      row = skillLoader_->GetConfig(curSelectSkillId_, line->level + 1);
    SetText(
        ui.m_skill_effect_next, row ? GetLanguageText("skill_description_" + std::to_string(row->NextSkillID)) : "");
  }
  // A cost such as "1203,5" means five of item 1203, shown as "3/5" if the bag holds three. An
  // empty cost hides both the item and the button.
  void ShowCostOf(const std::string& cost) {
    for (Ref<Node> part : {ui.m_learn_item->node, ui.m_learn_button->node}) part->SetActive(!cost.empty());
    const auto parts = Split(cost, ',');
    if (parts.size() != 2) return;
    needItem_ = ParseInt(parts[0]);
    const int has = CompoundUtils::FindItemCount(needItem_, {VIEW_ID_EQUIP_BAG});
    FillSlot(
        {ui.m_learn_item->node, "icon", "", "bg1", "number"}, needItem_, Format("{0}/{1}", {has, ParseInt(parts[1])}));
  }
};
REGISTER(RidingSkillUIPanel);
