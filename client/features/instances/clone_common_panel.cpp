#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/instances/clone_text.h"
#include "play/state/scene_data_manager.h"
#include "tables/rules.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct CloneCommonPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Text, sceneFinishCounter);  // until everybody has to leave
  WIDGET(Text, beginTimeText);       // 3, 2, 1
  WIDGET(Rect, cloneTextGo);         // what is to be done here
  WIDGET(Text, cloneTitle);
  WIDGET(Text, cloneText);
};

// Stands over every instance: what is to be done, the way out, how long one may stay, and how long until it begins. The
// player fights by himself two seconds after he has come.
class CloneCommonPanel : public UIBase {
  OPERATION(ShowView);
  OPERATION(SetBtnsActiveOrHide);
  OPERATION(GetCloneProp);  // what the player has gained here: a column of "clone_prop_rec"
  CloneCommonPanelManifest ui;
  Ref<NetObject> scene = NetObjectManager::Scene();
  int64_t m_finishTime = 0;  // by the server's clock; 0: nobody has to leave yet
  bool btnsAndExitActive = true;
  Ref<RuleCfg> told;  // its text, none when there is nothing to say
  CloneText text;
  static constexpr int wedding = 2019214;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { Exit(); }});
  }
  void OnStart() override {
    ClosePanel("CityTaskUIPanel");  // it goes on from there
    const bool fights = !SceneDataManager::IsCreateRole() && scene->GetPropInt("EventID") != wedding;
    if (fights) StartRoutine(FightByHimself(), "fight");
    SetCloneText(scene->GetPropInt("CloneTextExeID"));
  }
  void Register() override {
    Listen(scene, {this, &CloneCommonPanel::OnSceneChanged});
    Listen(MainPlayer(), {this, &CloneCommonPanel::OnPlayerChanged});
    Listen(scene, "clone_prop_rec", {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) { ShowText(); }});
    Listen(SERVER_CUSTOMMSG_CLONE_FINISH_TIME, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) { CountDown(args.GetLong(0)); }});
    Listen(SERVER_CUSTOMMSG_CLONE_SHOW_BEGIN_TIME, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&) { StartRoutine(Begin(), "begin"); }});
    Listen(SERVER_CUSTOMMSG_CLONE_END, {this, [](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&) {
      if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
    }});
  }

  // ---- what is to be done

  void SetCloneText(int node) {
    const Ref<RuleCfg>& rule = SceneDataManager::CloneRule();
    Ref<RuleCfg> next = rule ? rule->RecursiveFindChildByExecute(node) : nullptr;
    if (next && next->NodeName == "exe_clone_text") told = next;
    ShowText();
  }
  void ShowText() {
    SetActive(ui.cloneTextGo, bool(told));
    if (!told) return;
    text = ReadCloneText(*told);
    SetText(ui.cloneTitle, text.title), SetText(ui.cloneText, text.lines);
  }
  void OnSceneChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    if (name == "CloneTextExeID") SetCloneText(now.GetInt());
    else if (name.starts_with("Temp") || text.sceneProperties.contains(name)) ShowText();
  }
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) { if (text.playerProperties.contains(name)) ShowText(); }

  // ---- how long

  Routine FightByHimself() {
    co_await Seconds(2);
    SceneDataManager::CloneAutoBattle();
  }
  Routine Begin() {
    SetActive(ui.beginTimeText, true);
    for (int left = 3; left > 0; --left) {
      SetText(ui.beginTimeText, GameItemUtil::GetLanguageThenFormat("public_46", {left}));
      co_await Seconds(1);
    }
    SetActive(ui.beginTimeText, false);
  }
  void CountDown(int64_t end) {
    m_finishTime = end;
    SetActive(ui.sceneFinishCounter, true);
    ShowTimeLeft(ui.sceneFinishCounter, end, {.form = TimeForm::Seconds, .text = "CloneCommonPanel_1", .onOver = {this, [this] { m_finishTime = 0; }}});
  }

  // ---- the way out

  void Exit() {
    if (m_finishTime > 0) return NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_QUIT);
    const bool isDream = SceneDataManager::IsCreateRole();
    const Ref<RuleCfg>& rule = SceneDataManager::CloneRule();
    const std::string own = rule ? rule->GetProp("ExitSceneLan") : "";
    const std::string question = isDream ? "system_ui_auto_2934" : !own.empty() ? own : scene->GetPropLong("QuesStartTime") > 0 ? "QuestionPanel_8" : "public_40";
    GameItemUtil::CommonMessage({this, [isDream] {
      NetworkManager::SendCustom(isDream ? CLIENT_CUSTOMMSG_SWITCH_BEFORE_SCENE : CLIENT_CUSTOMMSG_CLONE_QUIT);
    }}, GetLanguageText(question));
  }
  void ShowView(bool isShow) { SetActive(ui.exitBtn, isShow && btnsAndExitActive); }
  std::string GetCloneProp(int column, bool inWords) { return OwnCount(column, inWords); }
  void SetBtnsActiveOrHide(bool active) {
    btnsAndExitActive = active;
    SetActive(ui.exitBtn, active);
  }
};
REGISTER(CloneCommonPanel);
