#include "behaviour/links/hyperlink_manager.h"
#include "features/marriage/couple.h"
#include "features/marriage/couple_growth.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "things/bag_requests.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/panel.h"

struct HeartLockPanelManifest {
  WIDGET(Rect, itemHeartLockBtn);             // the lock itself
  WIDGET(TriggerListener, getHeartLockWayBtn);  // for who has none
  WIDGET(Text, heartLockJieNumText);
  WIDGET(Rect, flower);                       // ten are a stage
  WIDGET(Rect, itemStoneBtn);                 // what the next step takes
  WIDGET(Text, expText);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, rightPropAdd);                 // what it gives him,
  WIDGET(Rect, couplePropAdd);                // and what his partner's does
  WIDGET(Rect, addPropImgTrans);
  WIDGET(LoopHorizontalScrollView, fightPowerLHSV, CouplePowerCell);
  WIDGET(TriggerListener, upHeartLockBtn);
  WIDGET(TriggerListener, oneKeyHeartLockBtn);  // one step after the other
  WIDGET(Rect, effect);
};

// The player's heart lock: stones open it, flower by flower. It makes him stronger, and a part of it his partner.
class HeartLockPanel : public UIBase {
  HANDLER(ShowHeartLockPlayRule);
  HeartLockPanelManifest ui;
  Ref<MarryHeartLockCfgLoader> levels = ConfigManager::Get<MarryHeartLockCfgLoader>();
  bool isOneKeyState = false;  // one step after the other
  static constexpr int waysToGetOne = 17000058;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.upHeartLockBtn, {this, &HeartLockPanel::OnClickForUpBtn});
    SetBtnClick(ui.oneKeyHeartLockBtn, {this, &HeartLockPanel::OnClickForUpOneKeyBtn});
    SetBtnClick(ui.getHeartLockWayBtn, {this, [](int, Ref<Node>) {
      if (const Ref<NetObject> lock = Waiting()) BagRequests::Use(lock);
      else HyperlinkManager::BeginHyperlink(waysToGetOne);
    }});
  }
  void OnStart() override {
    SetOneKeyState(false);
    ShowLock();
    ShowPartnersGains();
  }
  void Register() override {
    Listen(MainPlayer(), prop::love_lock, {this, &HeartLockPanel::OnLevel});
    Listen(MainPlayer(), prop::llock_exp, {this, &HeartLockPanel::OnExperience});
    Listen(MainPlayer(), prop::lover_lol, {this, &HeartLockPanel::ShowPartnersGains});
    Listen(VIEW_ID_EQUIP_BAG, {this, &HeartLockPanel::ShowStones});
  }

  static Ref<NetObject> Waiting() {  // one that he has bought, and not opened yet
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    return bag ? bag->GetViewObjectByID(Named::HeartLock) : nullptr;
  }
  static int Level() { return std::max(0, Couple::Own("love_lock")); }
  Row<MarryHeartLockCfg> Now() const { return levels->GetItemInfoByID(Level()); }
  int Stone() const {
    auto row = levels->GetItemInfoByID(std::max(1, Level()));
    return row ? ParseInt(row->PropID) : 0;
  }
  static PackedGains Gains(const Row<MarryHeartLockCfg>& row, std::vector<int> MarryHeartLockCfg::* list) {
    return row ? PackedGains(((*row).*list).begin(), ((*row).*list).end()) : PackedGains();
  }

  void ShowLock() {
    const int level = Level();
    auto now = Now();
    ShowItem(ui.itemHeartLockBtn, Named::HeartLock);
    SetActive(ui.getHeartLockWayBtn, level < 1);
    SetText(ui.heartLockJieNumText,
        GameItemUtil::GetLanguageThenFormat(
            "companion_rank", {GetLanguageText("public_num_" + std::to_string(level / 10 + 1))}));
    LightUp(ui.flower->node, level % 10);
    ShowGainSteps(ui.rightPropAdd->node,
        {Gains(now, &MarryHeartLockCfg::PropList),
            Gains(levels->GetItemInfoByID(level + 1), &MarryHeartLockCfg::PropList)});
    ShowCouplePower(ui.fightPowerLHSV, Gains(now, &MarryHeartLockCfg::PropList));
    ShowExperience();
    ShowStones();
  }
  void ShowExperience() {
    auto row = levels->GetItemInfoByID(std::max(1, Level()));
    const bool isHighest = !levels->GetItemInfoByID(Level() + 1);
    const int need = row ? row->UpgradeExp : 0, has = Level() > 0 ? Couple::Own("llock_exp") : 0;
    SetText(ui.expText, isHighest ? GetLanguageText("heart_lock_full") : Format("{0}/{1}", {has, need}));
    SetSlider(ui.expSlider, isHighest || need < 1 ? 1 : std::min(1.0f, float(has) / float(need)));
  }
  void ShowStones() {
    SetCaption(ui.getHeartLockWayBtn, GetLanguageText(Waiting() ? "heart_lock_open" : "heart_lock_way"));
    const int64_t stones = CountOf(Stone());
    ShowItem(ui.itemStoneBtn, FindLook(Stone()), std::to_string(stones));
  }
  void ShowPartnersGains() {
    const int level = std::max(0, Couple::Own("lover_lol"));
    SetActive(ui.addPropImgTrans, level < 1);
    ShowGainSteps(ui.couplePropAdd->node,
        {Gains(levels->GetItemInfoByID(level), &MarryHeartLockCfg::SharePropList),
            Gains(levels->GetItemInfoByID(level + 1), &MarryHeartLockCfg::SharePropList), true});
  }

  void OnLevel() {
    constexpr int rises = 30000100, effect = 8000087;
    PlayAudio(rises);
    PlayUIEffect(effect, ui.effect, SortTypeEnum::FRONT, true);
    ShowLock();
  }
  void OnExperience() {
    constexpr int gains = 30000101;
    PlayAudio(gains);
    ShowExperience();
    if (isOneKeyState && node->IsActive()) StartRoutine(WaitTime());
  }
  Routine WaitTime() {
    co_await Seconds(0.1);
    SendUpLevelMsg();
  }

  void SetOneKeyState(bool on) {
    isOneKeyState = on;
    SetCaption(ui.oneKeyHeartLockBtn, GetLanguageText(on ? "HeartLockPanel_2" : "HeartLockPanel_1"));
  }
  void OnClickForUpBtn(int, Ref<Node>) {
    if (Level() < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_8");
    SendUpLevelMsg();
    SetOneKeyState(false);
  }
  void OnClickForUpOneKeyBtn(int, Ref<Node>) {
    if (Level() < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_8");
    SetOneKeyState(!isOneKeyState);
    if (isOneKeyState) SendUpLevelMsg();
  }
  void SendUpLevelMsg() {
    if (!levels->GetItemInfoByID(Level() + 1)) {
      GameItemUtil::ShowSystemMessageByLanguage("GradeMainUIPanel_2");
    } else if (CountOf(Stone()) > 0) {
      return Send(RaiseHeartLock());
    } else {
      TipsUtil::OnlyShowTipsByID(Stone());
      GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    }
    SetOneKeyState(false);
  }
  void ShowHeartLockPlayRule() { Explain(GetLanguageText("HeartLock_rule_1")); }
};
REGISTER(HeartLockPanel);
