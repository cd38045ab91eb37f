/*
 * Shows skills and buffs as rows that move between two parents: content holds the visible rows,
 * pool the idle ones. Resume compares the requested ids with those shown, fills rows for the new
 * ones and parks the rows no longer wanted. A row's node name is its id, and both the parking and
 * the time update in each frame find rows by that name.
 */
#include "hud/buffs/buff_rows.h"
#include "hud/buffs/passive_cell.h"
#include "records/skills.h"
#include "tables/rules.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"

REGISTER(PassiveCell);

// The player's passive skills and buffs. The caller says which ones to show: CallPanel("BuffDescriptionUIPanel",
// "Resume", {id, id}).

struct BuffDescriptionUIPanelManifest {
  WIDGET(Rect, content);
  WIDGET(Rect, pool);  // unused rows; the first child stays there
  WIDGET(PassiveCell, cell, "pool/cell");
};

class BuffDescriptionUIPanel : public UIBase {
  BuffDescriptionUIPanelManifest manifest_;
  Ref<NetObject> player_ = MainPlayer();
  std::vector<int> passiveSkillID_;  // the ones shown, in this order

  void Init() override {
    ReadManifest(manifest_);
    // FetchRow calls Begin only on the copies it makes, so rows that already exist get theirs
    // here.
    for (auto& row : node->GetAllBelow<PassiveCell>()) row->Begin();
  }
  void OnStart() override {
    // The list and the rows are emptied together: an id left in the list would make Resume skip
    // its row. Park takes the front child out of content, so the loop comes to an end.
    passiveSkillID_.clear();
    while (manifest_.content->node->ChildCount() > 0) Park(manifest_.content->node->Children().front());
  }
  void Register() override {
    Listen(GameEventTypes::OpenPanelEvent, {this, &BuffDescriptionUIPanel::OnOpenPanelEvent});
  }
  void OnOpenPanelEvent(GameEventTypes, QuickVarList& args) {
    const auto [panel] = ArgumentsAs<std::string>(args);
    if (panel != uiName) OnCloseEvent();
  }
  void OnUpdate() override { UpdateBufferCD(); }

  // ---- rows, each named after its skill or buff

  OPERATION(Resume);
  void Resume(QuickVarList& args) {
    std::vector<int> list;
    for (int i = 0; i < args.Count(); ++i) list.push_back(args.GetInt(i));
    // A new id joins passiveSkillID_ at once, so an id given twice gets one row. With {1, 2} shown
    // and {2, 3} requested, 3 gets a row, 2 keeps its own and 1 is parked.
    for (int id : list)
      if (!std::ranges::count(passiveSkillID_, id)) {
        passiveSkillID_.push_back(id);
        OnPassiveItemShow(FetchRow(), id);
      }
    for (int id : passiveSkillID_)
      if (Ref<PassiveCell> gone = std::ranges::count(list, id) ? nullptr : RowOf(id)) Park(gone->node);
    passiveSkillID_ = list;
  }
  Ref<PassiveCell> FetchRow() {
    const Ref<Node> pool = manifest_.pool->node, content = manifest_.content->node;
    // Child 0 doesn't count as idle, so a row can be reused only from two children on.
    const bool hasIdle = pool->ChildCount() >= 2;
    Ref<Node> row = hasIdle ? pool->Children()[1] : NarrowLayout::CopyInto(content, manifest_.cell->node);
    row->SetParent(content);
    row->SetActive(true);
    Ref<PassiveCell> cell = row->Get<PassiveCell>();
    if (!hasIdle) cell->Begin();
    // Hides the time left over from the row's last use; only SetTime shows it again, so a plain
    // skill has none.
    cell->Reset();
    return cell;
  }
  void Park(Ref<Node> row) {
    row->SetActive(false);
    row->SetParent(manifest_.pool->node);
  }
  // Searches content only, so a parked row that still bears its old id isn't found.
  Ref<PassiveCell> RowOf(int id) const {
    Ref<Node> row = manifest_.content->node->Find(std::to_string(id));
    return row ? row->Get<PassiveCell>() : nullptr;
  }

  // ---- the texts of a row

  void OnPassiveItemShow(const Ref<PassiveCell>& row, int id) {
    row->node->name = std::to_string(id);
    auto fill = [&](const std::string& icon, const std::string& name, const std::string& description) {
      SetPhoto(row->manifest.skillIcon, icon);
      SetText(row->manifest.nameText, name);
      SetText(row->manifest.des, description);
    };
    auto skills = ConfigManager::Get<SkillMainCfgLoader>();
    // A skill without an icon is treated like an unknown one: the id is then looked up as a rule.
    if (id > 0 && skills->Has(id) && !skills->GetValue(id)->SkillIcon.empty()) {
      const auto known = StyleSkills::Find(player_, &StyleSkills::skill, id);
      const std::string key = Format("skill_name_{0}", {id});
      fill(skills->GetValue(id)->SkillIcon,
          known ? GameItemUtil::GetLanguageThenFormat(key, {known->name}) : GetLanguageText(key),
          SkillFactionUtil::SetDes(id, known ? known->level : 1));
    } else if (Ref<RuleCfg> rule = FindRule(id)) {
      fill(rule->GetProp("BufferIcon"), GetLanguageText(Format("buff_name_{0}", {id})),
          GetLanguageText(Format("buff_description_{0}", {id})));
    }
  }

  void UpdateBufferCD() {
    for (const Buffs& buff : Buffs::Of(player_))
      if (Ref<PassiveCell> row = RowOf(buff.buff)) row->SetTime(BuffTimeText(buff));
  }
};
REGISTER(BuffDescriptionUIPanel);
