#include "core/config/system_cfg.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/network_manager.h"
#include "play/input/begin_task.h"
#include "properties/role.h"
#include "records/player_records.h"
#include "records/tasks.h"
#include "records/transfers.h"
#include "services/tasks/task_book.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "tables/tasks.h"
#include "tables/transfers.h"
#include "ui/items/tips_util.h"
#include "ui/openings/transfer.h"
#include "ui/panel.h"

struct TransferStageManifest {
  WIDGET(RenderRotation, m_Render);
  WIDGET(Text, occupation_now);
  WIDGET(Text, occupation_later);
  WIDGET(Text, skill_now);      // how high skills can be raised
  WIDGET(Text, skill_later);
  WIDGET(Rect, accomplish);     // the stage is behind the player
  WIDGET(Rect, closed);         // there is another stage before
  WIDGET(Rect, unfinished);     // or he is at it: his task
  WIDGET(Text, stage_Text);
  WIDGET(Text, content_Text);
  WIDGET(Rect, seal);           // nothing more to do for this part of it
  WIDGET(Text, deblocking_equip);
  WIDGET(Text, deblocking_prop);
  WIDGET(TriggerListener, next_button);
  WIDGET(TriggerListener, begin_button);
  WIDGET(TriggerListener, stage_button);
  WIDGET(TriggerListener, automation_button);
  WIDGET(TriggerListener, complete_button);
};

// The page of a stage: what the player is now and will be, the task that he is at, and what the stage opens to him. The
// server counts his tasks; the buttons take him to one, to the next part, and to the end.
class TransferStage : public UIBase {
 protected:
  explicit TransferStage(int stage) : selectTransferIndex(stage) {}

  const int selectTransferIndex;
  TransferStageManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  int currentTaskID = -1;

  Row<TransferProfessionCfg> Cfg() const {
    return ConfigManager::Get<TransferProfessionCfgLoader>()->GetTransferProfessionCfg(selectTransferIndex);
  }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.next_button, {this, [](int, Ref<Node>) { Send(BeginTransferPart()); }});
    SetBtnClick(ui.automation_button, {this, [](int, Ref<Node>) { Send(FinishTransfer()); }});
    SetBtnClick(ui.begin_button, {this, [this](int, Ref<Node>) { Begin(); }});
    SetBtnClick(ui.complete_button, {this, [this](int, Ref<Node>) {
      GameItemUtil::CommonMessage({this, &TransferStage::Buy}, GetLanguageText("transfer_ui_01"));
    }});
  }
  void OnStart() override { Show(); }
  void Register() override {
    for (const char* property :
        {"TransferTaskIndex", "TransferSubTaskIndex", "IsTransfer", "TransferSoul", "GoldCoin", "FightPower"})
      Listen(m_player, property, {this, [this] { Show(); }});
    Listen<AcceptedTasks>(m_player, {this, [this] { Show(); }});
  }

  virtual void Show() {
    if (ui.m_Render) ui.m_Render->SetRenderObject(RenderTextureManager::RenderPlayerEntity(m_player, {0, 0.12f, 0}));
    SetText(ui.occupation_now, GetLanguageText(Format("profession_{0}", {selectTransferIndex - 1})));
    SetText(ui.occupation_later, GetLanguageText(Format("profession_{0}", {selectTransferIndex})));
    auto row = Cfg();
    if (!row) return;
    SetText(ui.skill_now, row->SkillLimitOld);
    SetText(ui.skill_later, row->SkillLimitNew);
    ShowGains(*row);
    const int reached = m_player->Get(prop::TransferProfessionLevel);
    SetActive(ui.accomplish, reached >= selectTransferIndex);
    SetActive(ui.closed, reached < selectTransferIndex - 1);
    SetActive(ui.unfinished, reached == selectTransferIndex - 1);
    for (auto& button : {ui.next_button, ui.begin_button, ui.stage_button, ui.automation_button, ui.complete_button})
      SetActive(button, false);
    if (reached == selectTransferIndex - 1) ShowTask(*row);
  }

  void ShowTask(const TransferProfessionCfg& row) {
    const size_t part = size_t(m_player->Get(prop::TransferTaskIndex)),
                 step = size_t(m_player->Get(prop::TransferSubTaskIndex));
    if (part >= row.TaskIDList.size() || step >= row.TaskIDList[part].size()) return;
    currentTaskID = row.TaskIDList[part][step];
    HandIn(currentTaskID);
    const int texts = TextsOf(currentTaskID);
    SetText(ui.stage_Text, GetLanguageText(Format("event_name_{0}", {texts})));
    SetText(ui.content_Text, GetLanguageText(Format("event_test_{0}", {texts})));

    const bool hasMore = step + 1 < row.TaskIDList[part].size(), isLastPart = part + 1 >= row.TaskIDList.size();
    SetActive(ui.seal, !hasMore);
    SetActive(ui.stage_button, hasMore);
    SetActive(ui.begin_button, hasMore);
    SetActive(ui.next_button, !hasMore && !isLastPart);
    SetActive(ui.automation_button, !hasMore && isLastPart);
    SetActive(ui.complete_button, !Rest().empty());
  }

  // What he has done already ends as he looks at it: it has its tick, and the next step stands there.
  void HandIn(int id) {
    const auto own = TaskBook::Find(id);
    auto task = FindTask(id);
    if (own && own->IsDone() && task && task->IsSubmitSelf == 1) Send(HandInTask{.task = id});
  }

  void ShowGains(const TransferProfessionCfg& row) {
    std::string equipment, properties;
    for (const std::string& key : row.UnlockEquipmentList)
      equipment += (equipment.empty() ? "" : "\n") + GetLanguageText(key);
    for (int packed : row.PropAddList)
      properties += (properties.empty() ? "" : "\n") + GameItemUtil::GetPropertyLanguage(packed).value_or("") +
          "<color=#3c9f00>+" + GameItemUtil::GetProStr(packed) + "</color>";
    SetText(ui.deblocking_equip, equipment);
    if (ui.deblocking_equip) SetActive(ui.deblocking_equip->node->Parent(), !equipment.empty());
    SetText(ui.deblocking_prop, properties);
  }

  // The tracker leads to the task; this is out of the way meanwhile. Trials have no tracker.
  void Begin() {
    if (!GetPanel("CityTaskUIPanel")) return;
    const int task = currentTaskID;
    DestroyPanel("TransferSelectPanel");
    OnDestroyEvent();
    BeginTask(task);
  }
  // What is left to be done and may be bought, as he reads it.
  std::string Rest() const {
    auto row = Cfg();
    if (!row || row->IsCompletion != 1 || m_player->Get(prop::TransferProfessionLevel) != selectTransferIndex - 1)
      return "";
    std::string names;
    for (int task : TransferTasksLeft(*row, m_player->Get(prop::TransferTaskIndex),
             m_player->Get(prop::TransferSubTaskIndex), m_player->Get(prop::FightPower), m_player->Get(prop::Level)))
      if (const auto own = TaskBook::Find(task); !own || !own->IsDone())
        names += (names.empty() ? "" : ", ") + GetLanguageText(Format("event_name_{0}", {TextsOf(task)}));
    return names;
  }
  static int TextsOf(int task) {
    auto row = FindTask(task);
    return row && row->Relation > 0 ? row->Relation : task;
  }
  static int PriceOfRest() { return ParseInt(SystemValue("Transfer", "CompletionSpend")); }
  void Buy() {
    if (m_player->Get(prop::GoldCoin) < PriceOfRest()) OpenPanel("RechargePromptUIPanel");
    else Send(BuyTransfer());
  }
};

struct FirstAttacksManifest {  // the normal attack before and after
  WIDGET(Rect, blow);
  WIDGET(SImage, skill_1);
  WIDGET(Text, skill_1_name);
  WIDGET(SImage, skill_2);
  WIDGET(Text, skill_2_name);
};
class TransferFirstPanel : public TransferStage {
 public:
  TransferFirstPanel() : TransferStage(1) {}

 private:
  FirstAttacksManifest attacks;
  void Init() override {
    TransferStage::Init();
    ReadManifest(attacks);
  }
  void Show() override {
    TransferStage::Show();
    auto stages = ConfigManager::Get<TransferProfessionCfgLoader>();
    auto before = stages->GetTransferProfessionCfg(0), after = stages->GetTransferProfessionCfg(1);
    const bool changes = before && after && !before->GetAttackSkillList.empty() && !after->GetAttackSkillList.empty();
    SetActive(attacks.blow, changes);
    if (!changes) return;
    auto show = [&](const TransferProfessionSkill& skill, const Ref<SImage>& icon, const Ref<Text>& name) {
      SetPhoto(icon, SkillIcon(skill.skillID));
      SetText(name, GetLanguageText(Format("skill_name_{0}", {skill.skillID})));
    };
    show(before->GetAttackSkillList.front(), attacks.skill_1, attacks.skill_1_name);
    show(after->GetAttackSkillList.front(), attacks.skill_2, attacks.skill_2_name);
  }
};
class TransferSecondPanel : public TransferStage {
 public:
  TransferSecondPanel() : TransferStage(2) {}
};
class TransferThirdPanel : public TransferStage {
 public:
  TransferThirdPanel() : TransferStage(3) {}
};

struct SoulManifest {
  WIDGET(Rect, taskparent);
  WIDGET(Rect, parent);  // the steps of the soul: "button_1" to "button_12"
  WIDGET(Text, Text5);  // how many are done, and the level
  WIDGET(Text, Text6);
  WIDGET(SImage, m_skillicon);  // the skill that the stage gives
  WIDGET(TriggerListener, soul_button);
};
// The fourth stage begins with a task like the others. Then twelve steps of the soul lead to it.
class TransferFourthPanel : public TransferStage {
  HANDLER(OnShowSoulTips);
  HANDLER(Icon_Click);

 public:
  TransferFourthPanel() : TransferStage(4) {}

 private:
  static constexpr int awakening = 6304, steps = 12, level = 370;
  SoulManifest soul;

  void Init() override {
    TransferStage::Init();
    ReadManifest(soul);
    SetBtnClick(soul.soul_button, {this, [this](int, Ref<Node>) {
      if (IsReady()) Send(FinishSoulTransfer());
    }});
  }
  void Register() override {
    TransferStage::Register();
    Listen(m_player, prop::Level, {this, [this] { Show(); }});
  }
  void Show() override {
    const bool isOfSoul = m_player->Get(prop::TransferProfessionLevel) >= 4 || GameItemUtil::TaskIsAccepted(awakening);
    SetActive(soul.taskparent, !isOfSoul);
    SetActive(soul.parent, isOfSoul);
    if (auto row = Cfg()) SetPhoto(soul.m_skillicon, SkillIcon(row->GivenSkill));
    if (isOfSoul) {
      ShowSoul();
    } else {
      TransferStage::Show();
    }
  }
  void ShowSoul() {
    const int done = m_player->Get(prop::TransferSoul), reached = m_player->Get(prop::Level);
    auto color = [](bool isMet) { return isMet ? "#1EBD00FF" : "#FF0000FF"; };
    SetLanguageTextFormat(soul.Text5, "text_transfer_4_4", {color(done >= steps), done});
    SetLanguageTextFormat(soul.Text6, "text_transfer_4_3", {color(reached >= level), reached});
    for (int step = 1; step <= steps; ++step) {
      Ref<Node> button = soul.parent ? soul.parent->node->FindBelow(Format("button_{0}", {step})) : nullptr;
      SetActive({button, "success"}, done >= step);
      SetActive({button, "now"}, done == step - 1);
      if (auto row = ConfigManager::Get<SoulAwakeCfgLoader>()->GetConfig(step))
        SetText({button, "Text"}, GetLanguageText(row->Name));
    }
    SetActive(soul.soul_button, m_player->Get(prop::TransferProfessionLevel) < 4);
  }
  bool IsReady() const { return m_player->Get(prop::Level) >= level && m_player->Get(prop::TransferSoul) >= steps; }

  void OnShowSoulTips(int, Ref<Node> button) {
    OpenPanel(TellTransferStep{.step = ParseInt(std::string_view(button->name).substr(7))});
  }
  void Icon_Click(int, Ref<Node>) {
    if (auto row = Cfg()) TipsUtil::OnlyShowTipsByID(row->GivenSkill);
  }
};
REGISTER(TransferFirstPanel);
REGISTER(TransferSecondPanel);
REGISTER(TransferThirdPanel);
REGISTER(TransferFourthPanel);
