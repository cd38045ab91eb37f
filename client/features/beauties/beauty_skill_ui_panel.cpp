/*
 * Lists the skills that allies can learn and shows the selected one with its level, its texts and
 * the item that the next step costs. GetPassiveSkill turns the player's view of learned skills
 * into a level for each group. OnItemShow and Select read these levels, so it must run before they
 * draw. Select stores the skill ID that the learn button sends. The button itself redraws nothing:
 * when the view gains an object, OnLearned counts again and refreshes the list and the details.
 */
#include "kits/companions/companion.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "tables/skills.h"
#include "things/compound_utils.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct BeautySkillCellManifest {
  WIDGET(Text, skill_name);
  WIDGET(Text, describle);      // the ally and the rank that the skill needs
  WIDGET(SImage, skill_icon);   // grey until the skill is learned
  WIDGET(Rect, skill_lock);
};
class BeautySkillCell : public CellOf<BeautySkillCellManifest> {};
REGISTER(BeautySkillCell);

// A level of a skill: its effect in fights, and its permanent effect.
struct BeautySkillLevelManifest {
  WIDGET(Text, level);
  WIDGET(SImage, skill_photo);
  WIDGET(SImage, photo_image);
  WIDGET(SImage, frame_image);
};
class BeautyinitiativeCell : public CellOf<BeautySkillLevelManifest> {
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.level, "");
  }
};
class BeautypassivityCell : public BeautyinitiativeCell {};
REGISTER(BeautyinitiativeCell);
REGISTER(BeautypassivityCell);

struct BeautySkillUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, BeautySkillCell);
  WIDGET(SImage, skill_icon);
  WIDGET(Text, skill_name);
  WIDGET(Text, skill_Count);
  WIDGET(Text, skillLevel);
  WIDGET(Text, curSkillDesText);
  WIDGET(Text, nextSkillDesText);
  WIDGET(Rect, itemTrans);
  WIDGET(TriggerListener, learnBtn);
  WIDGET(TriggerListener, m_esc);
};

// Skills that allies can learn. Each needs a certain ally of a certain rank. A learned skill helps the player with any
// ally.
class BeautySkillUIPanel : public UIBase {
  HANDLER(OnClick);
  HANDLER(OnClickItemInfoEvent);
  BeautySkillUIPanelManifest ui;
  Ref<CommonGrowthSkillCfgLoader> beautySkillLoader_ = ConfigManager::Get<CommonGrowthSkillCfgLoader>();
  std::vector<Row<CommonGrowthSkillCfg>> beautyAllSkillList_;  // the first level of each skill
  Ref<NetView> beautySkillView_;                               // the learned skills
  // From a group ID to the highest level found in the view. A group that isn't learned has no
  // entry, and LevelOf reads that as 0.
  std::map<int, int> skillLevelDic_;
  int currentSelectIndex_ = 0, currentSkillID_ = 0, needItem_ = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    beautySkillView_ = NetObjectManager::GetView(VIEW_ID_PET_PASSIVE_CONTAINER);
    ui.m_scrollView->SetHandler({this, &BeautySkillUIPanel::OnItemShow});
    SetBtnClick(ui.m_esc, {this, [this] { Close(); }});
    SetBtnClick(ui.learnBtn, {this, [this] { Send(TeachCompanion::AllAllies(currentSkillID_)); }});
  }
  void OnStart() override {
    beautyAllSkillList_ = beautySkillLoader_->GetAllSkillBaseList();
    GetPassiveSkill();
    ui.m_scrollView->Resume(int(beautyAllSkillList_.size()));
    Select(currentSelectIndex_);
  }
  void Register() override {
    // Without the view no skill counts as learned, and there is nothing to listen to.
    if (beautySkillView_) Listen(beautySkillView_, NetView::ViewCallback{this, &BeautySkillUIPanel::OnLearned});
    Listen(GameEventTypes::RedPointRefresh, {this, [this] { ui.m_scrollView->Refresh(); }});
    // The count of the needed item comes from this bag, so a change there draws the selected skill
    // again.
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { Select(currentSelectIndex_); }});
  }
  void OnLearned(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject>) {
    if (change != NetViewChangeTypes::Add) return;
    GetPassiveSkill();
    ui.m_scrollView->Refresh();
    Select(currentSelectIndex_);
  }

  void GetPassiveSkill() {
    int learned = 0;
    skillLevelDic_.clear();
    // The index of a row is its level. Row 0 is the state before learning, so the search starts at
    // 1. Later rows overwrite earlier ones: with levels 1 and 3 in the view, the entry ends as 3.
    for (auto& [group, rows] : beautySkillLoader_->GetData())
      for (size_t level = 1; level < rows.size(); ++level)
        if (beautySkillView_ && beautySkillView_->GetViewObjectByID(rows[level].SkillID)) {
          skillLevelDic_[group] = int(level);
          ++learned;
        }
    SetTextFormat(ui.skill_Count, "{0}/{1}", {learned, int(beautySkillLoader_->GetData().size())});
  }
  int LevelOf(int group) const {
    auto found = skillLevelDic_.find(group);
    return found == skillLevelDic_.end() ? 0 : found->second;
  }

  // ---- the list of skills

  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    // This row is the state before the first level, so its NextSkillID is the skill that the cell
    // shows.
    const CommonGrowthSkillCfg& first = *beautyAllSkillList_.at(size_t(index));
    auto& its = cell.As<BeautySkillCell>()->ui;
    cell->node->name = std::to_string(index);
    SetActive({cell->node, "bg_light"}, index == currentSelectIndex_);
    SetActive({cell->node, "redPoint"}, HasNews(index));
    auto skill = FindSkill(first.NextSkillID);
    if (!skill) return;
    SetPhoto(its.skill_icon, skill->SkillIcon);
    SetGrey(its.skill_icon, LevelOf(first.ID) < 1);
    SetText(its.skill_name, GetLanguageText("skill_name_" + std::to_string(skill->ID)));
    SetTextFormat(its.describle, "{0}/{1}",
        {GetLanguageText("name_" + std::to_string(first.NeedPet)),
            GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {first.NeedRank})});
    // With a NeedRank of 3, rank 2 keeps the lock and rank 3 removes it. StageOf gives 0 for an
    // ally that the player hasn't met, which locks a skill that needs rank 1 or more.
    SetActive(its.skill_lock, StageOf(first.NeedPet) < first.NeedRank);
  }
  // The parts of a red point are compared with the row index, so they must follow the order of
  // beautyAllSkillList_.
  static bool HasNews(int index) {  // uses the red points of the button that opens this panel
    auto rows = ConfigManager::Get<RedPointCfgLoader>();
    return std::ranges::any_of(rows->GetRedPointPanelDic("BeautyPanel"), [&](int id) {
      const redPoint* point = RedPoints::Find(id);
      return point && point->redPointStatus > 0 && rows->GetValue(id)->Button == "button_pasy" &&
          std::ranges::count(point->Parts(), index) > 0;
    });
  }
  static int StageOf(int id) {  // the ally's rank; 0: the player hasn't met this ally
    for (auto box : {VIEW_ID_PET_BAG, VIEW_ID_PET_BOX})
      if (Ref<NetView> view = NetObjectManager::GetView(box))
        if (const Companion ally(view->GetViewObjectByID(id)); ally) return ally.level->JieNum;
    return 0;
  }
  void OnClick(int, Ref<Node> cell) {
    // A negative index keeps the selection. The refresh below moves the highlight, which
    // OnItemShow sets from currentSelectIndex_.
    if (const int index = ui.m_scrollView->GetIndex(cell); index >= 0) Select(index);
    ui.m_scrollView->Refresh();
  }

  // ---- the selected skill

  void Select(int index) {
    currentSelectIndex_ = index;
    // Also covers an empty list, where index 0 is already too high.
    if (index >= int(beautyAllSkillList_.size())) return;
    const int group = beautyAllSkillList_[size_t(index)]->ID, level = LevelOf(group);
    auto row = beautySkillLoader_->GetSkillByIDAndLevel(group, level);
    if (!row) return;
    // A row without a skill ID of its own, as before learning, gives the ID of its next skill.
    // Otherwise the ID of the present level is sent.
    currentSkillID_ = row->SkillID > 0 ? row->SkillID : row->NextSkillID;
    // Level 0 is raised to 1, so an unlearned skill shows the texts of its first level.
    if (auto shown = beautySkillLoader_->GetSkillByIDAndLevel(group, std::max(1, level))) ShowSkillMes(*shown);
    // Row 0 isn't a level to learn, so 11 rows give a highest level of 10.
    SetItemUseCount(*row, level, int(beautySkillLoader_->GetConfig(group)->size()) - 1);
  }
  void ShowSkillMes(const CommonGrowthSkillCfg& row) {
    auto skill = FindSkill(row.SkillID);
    if (!skill) return;
    const std::string id = std::to_string(skill->ID);
    SetPhoto(ui.skill_icon, skill->SkillIcon);
    SetText(ui.skill_name, GetLanguageText("skill_name_" + id));
    SetText(ui.curSkillDesText, GetLanguageText("skill_description_" + id));
    // If there is no next skill, the empty text clears what the skill selected before has left
    // there.
    auto next = FindSkill(row.NextSkillID);
    SetText(ui.nextSkillDesText, next ? GetLanguageText("skill_description_" + std::to_string(next->ID)) : "");
  }
  void SetItemUseCount(const CommonGrowthSkillCfg& row, int level, int highest) {
    SetTextFormat(ui.skillLevel, "{0}/{1}", {level, highest});
    SetActive(ui.itemTrans, row.HasItem);
    // HasItem comes from the row and not from the bag, so the button stays visible when the player
    // holds too few items.
    SetActive(ui.learnBtn, row.HasItem);
    if (!row.HasItem) return;
    needItem_ = row.ItemID;
    const int has = CompoundUtils::FindItemCount(needItem_, {VIEW_ID_EQUIP_BAG});
    FillSlot({ui.itemTrans->node, "icon", nullptr, "bg", "number"}, needItem_, Format("{0}/{1}", {has, row.ItemCount}));
  }
  void OnClickItemInfoEvent() {
    if (needItem_ > 0) TipsUtil::OnlyShowTipsByID(needItem_);
  }
};
REGISTER(BeautySkillUIPanel);
