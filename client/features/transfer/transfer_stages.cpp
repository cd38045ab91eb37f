/*
 * Draws the four stage pages from one shared base. The base finds the quest view, writes names,
 * quest and gains from the stage's row, and redraws when the player's transfer properties change.
 * The first three pages add buttons that send requests to the server, and the third adds a
 * purchase. The fourth swaps between the quest view and a view of soul steps. A page doesn't
 * advance the stage itself: it sends a message and waits for the changed properties.
 */
#include "core/config/system_cfg.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/network_manager.h"
#include "properties/role.h"
#include "records/player_records.h"
#include "records/tasks.h"
#include "records/transfers.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "tables/tasks.h"
#include "tables/transfers.h"
#include "ui/items/tips_util.h"
#include "ui/openings/transfer.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct TransferStageManifest {
  WIDGET(RenderRotation, m_Render);
  WIDGET(Rect, parent);  // contains all other parts, by name
};

// The page of a stage: the player's current and next title, the current quest, and what the stage unlocks. The server
// counts the quests. Buttons lead to the quest, to the next part, and to the end of the stage.
class TransferStage : public UIBase {
 protected:
  explicit TransferStage(int stage) : selectTransferIndex_(stage) {}

  // Set once by the derived class, from 1 to 4. The stage is the player's next one when the level
  // is exactly one lower.
  const int selectTransferIndex_;
  TransferStageManifest ui;
  Ref<Node> tasks_;  // shown while there are quests
  Ref<NetObject> player_ = MainPlayer();
  // Stays -1 until ShowTask finds a quest; Begin hands it to the tracker.
  int currentTaskID_ = -1;

  Row<TransferProfessionCfg> Cfg() const {
    return ConfigManager::Get<TransferProfessionCfgLoader>()->GetTransferProfessionCfg(selectTransferIndex_);
  }

  void Init() override {
    ReadManifest(ui);
    // Must follow the manifest, because the default view is ui.parent, and precede the buttons,
    // which are looked up under it. It is a virtual call, so it belongs here and not in the
    // constructor, where an override wouldn't run.
    tasks_ = TaskView();
    SetBtnClick({tasks_, "begin_button"}, {this, [this] { Begin(); }});
    SetBtnClick({tasks_, "stage_button"}, {this, [] { OpenPanel("TransferStagePanel"); }});
  }
  virtual Ref<Node> TaskView() { return ui.parent->node; }
  void OnStart() override {
    ShowModel();
    Show();
  }
  void Register() override {
    // Any of these can change the quest or the buttons. The redraw leaves the model alone, which
    // OnStart has already set.
    for (const char* property : {"TransferTaskIndex", "TransferSubTaskIndex", "IsTransfer"})
      Listen(player_, property, {this, [this] { Show(); }});
  }

  void ShowModel() { ui.m_Render->SetRenderObject(RenderTextureManager::RenderPlayerEntity(player_, {0, 0.12f, 0})); }
  virtual void Show() {
    ShowNames();
    ShowProgress();
    ShowGains();
  }

  void ShowNames() {
    // The title before the stage has the number below it: stage 2 shows profession_1 and then
    // profession_2.
    SetText({tasks_, "occupation_name/now"}, GetLanguageText(Format("profession_{0}", {selectTransferIndex_ - 1})));
    SetText({tasks_, "occupation_name/later"}, GetLanguageText(Format("profession_{0}", {selectTransferIndex_})));
    const auto row = Cfg();
    // The titles above need no row; the skill limits do.
    if (!row) return;
    SetText({tasks_, "skill_update/now"}, row->SkillLimitOld);
    SetText({tasks_, "skill_update/later"}, row->SkillLimitNew);
  }
  void ShowProgress() {
    // For stage 3 the value to match is 2. Level 3 or more shows the stage as done, level 2 shows
    // the quest, and a lower level shows neither.
    const int reached = player_->Get(prop::TransferProfessionLevel), isAt = selectTransferIndex_ - 1;
    SetActive({tasks_, "task/accomplish"}, reached > isAt);
    SetActive({tasks_, "task/unfinished"}, reached == isAt);
    // For the current stage ShowTask decides on the seal and the buttons. Otherwise they are
    // switched off below, so none remains from an earlier state.
    if (reached == isAt) return ShowTask(true);
    SetActive({tasks_, "task/seal"}, false);
    for (const char* button : {"next_button", "begin_button", "stage_button", "automation_button", "complete_button"})
      SetActive({tasks_, button}, false);
  }
  void ShowTask(bool withButtons) {
    const auto row = Cfg();
    // A negative index turns into a huge unsigned number, so the upper bounds in the next check
    // reject it too.
    const size_t part = size_t(player_->Get(prop::TransferTaskIndex)),
                 step = size_t(player_->Get(prop::TransferSubTaskIndex));
    // Leaves before anything is written, so the quest ID and texts from the last valid state
    // remain.
    if (!row || part >= row->TaskIDList.size() || step >= row->TaskIDList[part].size()) return;
    currentTaskID_ = row->TaskIDList[part][step];
    const auto task = FindTask(currentTaskID_);
    // Quests with a positive Relation take their texts from that number, but the tracker still
    // gets the real quest ID.
    const int texts = task && task->Relation > 0 ? task->Relation : currentTaskID_;
    SetText({tasks_, "task/unfinished/stage_Text"}, GetLanguageText(Format("event_name_{0}", {texts})));
    SetText({tasks_, "task/unfinished/content_Text"}, GetLanguageText(Format("event_test_{0}", {texts})));
    if (!withButtons) return;

    // With two parts of three quests each, steps 0 and 1 have more to do. Step 2 of the first part
    // is followed by the next part, and step 2 of the second part by the end of the stage.
    const bool hasMore = step + 1 < row->TaskIDList[part].size(), isLastPart = part + 1 >= row->TaskIDList.size();
    SetActive({tasks_, "task/seal"}, !hasMore);
    SetActive({tasks_, "stage_button"}, hasMore);
    SetActive({tasks_, "begin_button"}, hasMore);
    // At a part's last step exactly one of these two buttons shows: the next part, or the end if
    // no part is left.
    SetActive({tasks_, "next_button"}, !hasMore && !isLastPart);
    SetActive({tasks_, "automation_button"}, !hasMore && isLastPart);
    // Needs the row's permission, and disappears at the last step of the last part, where the
    // stage can be ended in the normal way.
    SetActive({tasks_, "complete_button"}, row->IsCompletion == 1 && (hasMore || !isLastPart));
  }

  void ShowGains() {
    const auto row = Cfg();
    if (!row) return;
    std::vector<std::string> equipment, properties;
    for (const std::string& key : row->UnlockEquipmentList) equipment.push_back(GetLanguageText(key));
    // One number holds both the property and its amount, so it goes to both helpers.
    for (int packed : row->PropAddList)
      properties.push_back(GameItemUtil::GetPropertyLanguage(packed).value_or("") + "<color=#3c9f00>+" +
          GameItemUtil::GetProStr(packed) + "</color>");
    ShowUnlocked("deblocking_equip/Viewport/Content", equipment, "equip_bg", "equip_Text");
    ShowUnlocked("deblocking_prop/Viewport/Content", properties, "attribute_bg", "attribute_Text");
  }
  void ShowUnlocked(
      const char* place, const std::vector<std::string>& texts, const char* ground, const std::string& prefix) {
    const Ref<Node> content = tasks_->Find(place);
    if (!content) return;
    // The background goes too when there is nothing to list.
    SetActive({content, ground}, !texts.empty());
    // The children are numbered from 1, so the first text goes to the prefix followed by 1. One
    // line is requested for each text, which keeps the index in range.
    for (size_t i = 0; auto& line : ShowNumbered(content, prefix + "{0}", int(texts.size()), 1))
      SetText(line, texts[i++]);
  }

  void Begin() {  // the tracker leads to the quest, so this window closes
    // If the call doesn't succeed, both windows stay open and the player can try again.
    if (!CallPanel("CityTaskUIPanel", "ExecuteTaskTraceTalk", {currentTaskID_})) return;
    DestroyPanel("TransferSelectPanel");
    OnDestroyEvent();
  }
};

// The first three stages work in the same way. The player asks the server for the next part, and for the end.
class TransferByTasks : public TransferStage {
 protected:
  using TransferStage::TransferStage;
  void Init() override {
    // Has to run first, since it sets the view that the two buttons are looked up in.
    TransferStage::Init();
    SetBtnClick({tasks_, "next_button"}, {this, [] { Send(BeginTransferPart()); }});
    SetBtnClick({tasks_, "automation_button"}, {this, [] { Send(FinishTransfer()); }});
  }
};

class TransferFirstPanel : public TransferByTasks {
 public:
  TransferFirstPanel() : TransferByTasks(1) {}

 private:
  void Show() override {
    const auto stages = ConfigManager::Get<TransferProfessionCfgLoader>();
    const auto before = stages->GetTransferProfessionCfg(0), after = stages->GetTransferProfessionCfg(1);
    // The comparison needs an attack skill on both sides, from row 0 as the starting point and row
    // 1. front() on an empty list would be undefined.
    if (before && after && !before->GetAttackSkillList.empty() && !after->GetAttackSkillList.empty()) {
      SetActive({tasks_, "skill"}, true);
      ShowAttack(before->GetAttackSkillList.front().skillID, tasks_->Find("skill/skill_1"));
      ShowAttack(after->GetAttackSkillList.front().skillID, tasks_->Find("skill/skill_2"));
    }
    TransferStage::Show();
  }
  void ShowAttack(int skill, const Ref<Node>& place) {
    const auto row = FindSkill(skill);
    if (!row) return;
    SetPhoto({place, "icon"}, row->SkillIcon);
    SetText({place, "Text"}, GetLanguageText(Format("skill_name_{0}", {skill})));
  }
};
class TransferSecondPanel : public TransferByTasks {
 public:
  TransferSecondPanel() : TransferByTasks(2) {}
};
// The third stage can also be finished for gold.
class TransferThirdPanel : public TransferByTasks {
 public:
  TransferThirdPanel() : TransferByTasks(3) {}

 private:
  void Init() override {
    TransferByTasks::Init();
    // The click only asks for confirmation. Buy is passed as the callback, and nothing is sent
    // before it runs.
    SetBtnClick({tasks_, "complete_button"}, {this, [this] {
      GameItemUtil::CommonMessage({this, &TransferThirdPanel::Buy}, {}, GetLanguageText("transfer_ui_01"));
    }});
  }
  void Buy() {
    // Having exactly the price is enough. With less, the recharge prompt opens and no request is
    // sent.
    if (player_->Get(prop::GoldCoin) < ParseInt(SystemValue("Transfer", "CompletionSpend")))
      OpenPanel("RechargePromptUIPanel");
    else Send(BuyTransfer());
  }
};

struct SoulManifest {
  WIDGET(Rect, taskparent);
  WIDGET(SImage, m_skillicon);  // the skill that the stage gives
};
// The fourth stage begins with a quest. Then the player needs twelve steps of the soul.
class TransferFourthPanel : public TransferStage {
  HANDLER(OnShowSoulTips);
  HANDLER(Icon_Click);

 public:
  TransferFourthPanel() : TransferStage(4) {}

 private:
  // The quest whose acceptance switches the page to the soul view, the number of soul steps, and
  // the player level needed to finish.
  static constexpr int awakening = 6304, steps = 12, level = 370;
  SoulManifest soul_;  // `ui.parent` shows the steps of the soul instead
  bool showsTask_ = false;

  // Called from the base's Init, so the second manifest is read before anything uses it.
  Ref<Node> TaskView() override {
    ReadManifest(soul_);
    return soul_.taskparent->node;
  }
  void Init() override {
    TransferStage::Init();
    SetBtnClick({ui.parent->node, "next_button"}, {this, [this] {
      // The button can be visible before the conditions are met; a click then does nothing.
      if (IsReady()) Send(FinishSoulTransfer());
    }});
  }
  // Doesn't call the base version, because Show draws the model itself when the quest view
  // appears.
  void OnStart() override {
    Show();
    if (const auto row = Cfg())
      if (const auto skill = FindSkill(row->GivenSkill)) SetPhoto(soul_.m_skillicon, skill->SkillIcon);
  }
  // The soul view also depends on the steps done and the level, and the choice of view on the
  // accepted quests, so each of them needs a redraw.
  void Register() override {
    TransferStage::Register();
    Listen(player_, prop::TransferSoul, {this, [this] { Show(); }});
    Listen(player_, prop::Level, {this, [this] { Show(); }});
    Listen<AcceptedTasks>(player_, {this, [this] { Show(); }});
  }
  void Show() override {
    // A finished stage keeps the soul view, even if the quest is no longer among the accepted
    // ones.
    const bool isOfSoul = player_->Get(prop::TransferProfessionLevel) > 3 || GameItemUtil::TaskIsAccepted(awakening);
    // Stores the new state and returns the old one. It starts as false, so the first quest view
    // draws the model, and later redraws of the same view skip that work.
    const bool wasShown = std::exchange(showsTask_, !isOfSoul);
    SetActive(tasks_, !isOfSoul);
    SetActive(ui.m_Render, !isOfSoul);
    SetActive(ui.parent, isOfSoul);
    if (isOfSoul) return ShowSoul();
    if (!wasShown) ShowModel();
    ShowNames();
    // Without buttons, since this page doesn't move through parts by request.
    ShowTask(false);
    ShowGains();
  }
  void ShowSoul() {
    const int done = player_->Get(prop::TransferSoul), reached = player_->Get(prop::Level);
    auto color = [](bool isMet) { return isMet ? "#1EBD00FF" : "#FF0000FF"; };
    const Ref<Node>& view = ui.parent->node;
    SetLanguageTextFormat({view, "lift_side/task/Text5"}, "text_transfer_4_4", {color(done >= steps), done});
    SetLanguageTextFormat({view, "lift_side/task/Text6"}, "text_transfer_4_3", {color(reached >= level), reached});
    // With 4 steps done, buttons 1 to 4 show success, button 5 is marked as the current one and
    // the rest show neither. At 12 no button is current.
    for (int step = 1; step <= steps; ++step) {
      const Ref<Node> button = view->Find(Format("right_side/button_{0}", {step}));
      SetActive({button, "success"}, done >= step);
      SetActive({button, "now"}, done == step - 1);
      if (auto row = ConfigManager::Get<SoulAwakeCfgLoader>()->GetConfig(step))
        SetText({button, "Text"}, GetLanguageText(row->Name));
    }
    // Disappears once the stage has been reached, so the end can't be requested again from here.
    SetActive({view, "next_button"}, player_->Get(prop::TransferProfessionLevel) < 4);
  }
  // Uses the same two limits as the colours in ShowSoul; both must hold.
  bool IsReady() const { return player_->Get(prop::Level) >= level && player_->Get(prop::TransferSoul) >= steps; }

  // The place among the children serves as the step number, so their order in the layout must
  // match the steps.
  void OnShowSoulTips(int, Ref<Node> button) {
    // The first child isn't a step.
    OpenPanel(TellTransferStep{.step = PlaceInRow({ui.parent->node, "right_side"}, button)});
  }
  void Icon_Click() {
    // Looks the skill up in the stage's row on each tap; without a row no tip opens.
    if (auto row = Cfg()) TipsUtil::OnlyShowTipsByID(row->GivenSkill);
  }
};
REGISTER(TransferFirstPanel);
REGISTER(TransferSecondPanel);
REGISTER(TransferThirdPanel);
REGISTER(TransferFourthPanel);
