/*
 * Shows the player's heart lock with its flowers, cost, progress and gains, and sends the requests
 * to raise it. The level comes from the player's "love_lock", and the table row of that level
 * gives the rest; the partner's "lover_lol" selects the shared gains in the same table. A click
 * sends a request, the server changes the properties, and ReflashPanelBaseInfo() redraws the panel
 * and, with auto-raise on, asks for the next step.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "features/marriage/couple.h"
#include "features/marriage/couple_growth.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "things/things.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct HeartLockPanelManifest {
  WIDGET(TriggerListener, getHeartLockWayBtn);  // shown if the player has no heart lock
  WIDGET(Rect, flower);                       // contains ten flowers; ten make a stage
  WIDGET(Rect, itemHeartLockBtn);             // the heart lock
  WIDGET(Rect, itemStoneBtn);                 // the item that the next step costs
  WIDGET(SImage, itemStoneIconImg);
  WIDGET(SImage, itemStoneFrameImg);
  WIDGET(Text, itemCountText);
  WIDGET(Rect, rightPropAdd);                 // the gains for the player
  WIDGET(Rect, couplePropAdd);                // the gains from the partner's lock, in rows from the second child on
  WIDGET(Rect, addPropImgTrans);
  WIDGET(Text, heartLockJieNumText);
  WIDGET(TriggerListener, upHeartLockBtn);
  WIDGET(TriggerListener, oneKeyHeartLockBtn);  // raises the lock step by step
  WIDGET(Image, oneKeyUpImg);
  WIDGET(Slider, expSlider);
  WIDGET(Text, expText);
  WIDGET(LoopHorizontalScrollView, fightPowerLHSV, RoleMainFightPowerCell);
};

// The player's heart lock. Each step costs stones and adds to the next flower. It makes the player stronger, and a part
// of the gain goes to the partner.
class HeartLockPanel : public UIBase {
  FIELD(Ref<Sprite>, stopImg);  // the button's picture while auto-raise is off
  FIELD(Ref<Sprite>, autoImg);  // the button's picture while auto-raise is on
  HANDLER(ClickShowHeartLockInfo);
  HANDLER(ClickShowStoneItemInfo);
  HANDLER(ShowHeartLockPlayRule);
  HeartLockPanelManifest ui;
  Ref<MarryHeartLockCfgLoader> levels_ = ConfigManager::Get<MarryHeartLockCfgLoader>();
  AutoRaise raises_;

  void Init() override {
    ReadManifest(ui);
    raises_ = {ui.oneKeyHeartLockBtn, "HeartLockPanel_1", "HeartLockPanel_2", ui.oneKeyUpImg, stopImg, autoImg};
    SetBtnClick(ui.upHeartLockBtn, {this, &HeartLockPanel::OnClickForUpBtn});
    SetBtnClick(ui.oneKeyHeartLockBtn, {this, &HeartLockPanel::OnClickForUpOneKeyBtn});
    SetBtnClick(ui.getHeartLockWayBtn, {this, [] {
      constexpr int waysToGetOne = 17000058;
      HyperlinkManager::BeginHyperlink(waysToGetOne);
    }});
  }
  void OnStart() override { ShowAll(); }
  void Register() override {
    Listen(MainPlayer(), {this, &HeartLockPanel::ReflashPanelBaseInfo});
    // Stones can come or go without any change of the lock, so the bag has its own listener, which
    // refreshes just the slot of the stones.
    Listen(VIEW_ID_EQUIP_BAG, {this, &HeartLockPanel::ShowStones});
  }
  void OnDisable() override { raises_.Turn(false); }

  static int Level() { return Couple::Own("love_lock"); }
  // Gives none for a level outside the table. The code relies on this for a missing lock at level
  // 0 and to notice that there is no next level.
  Row<MarryHeartLockCfg> RowOf(int level) const { return levels_->GetItemInfoByID(level); }
  int Stone() const {  // also works without a lock
    // Level 0 uses the row of level 1, so the cost of the first step is known before there is a
    // lock. 0 means that no row was found.
    auto row = RowOf(std::max(1, Level()));
    return row ? ParseInt(row->PropID) : 0;
  }

  // ---- showing the lock

  void ShowAll() {
    SetHeartLockBaseInfo();
    ShowExperience();
    ShowPower();
    SetSelfAddPropValue();
    SetCoupleAddPropValue();
  }
  void SetHeartLockBaseInfo() {
    FillSlot({ui.itemHeartLockBtn->node, "icon", "bg", "frame"}, Named::HeartLock);
    ShowStones();
    // Without a lock the way to get one is offered, and the lock's icon is grey.
    SetActive(ui.getHeartLockWayBtn, Level() < 1);
    SetGrey({ui.itemHeartLockBtn->node, "icon"}, Level() < 1);
    LightUp(ui.flower->node, Level());
  }
  void ShowStones() {
    if (Stone() == 0) return;
    FillSlot({ui.itemStoneIconImg, {ui.itemStoneBtn->node, "bg"}, ui.itemStoneFrameImg, ui.itemCountText}, Stone(),
        CountOf(Stone()));
  }
  void ShowExperience() {
    auto row = RowOf(Level());
    if (!row && Level() > 0) {
      LogInfo("满级了");
      return SetText(ui.expText, "已满级");
    }
    // Without a lock the bar shows 0 of what level 1 needs. The level was tested above, so a
    // missing row here means level 0 or less.
    ShowProgress(ui.expSlider, ui.expText, row ? Couple::Own("llock_exp") : 0, (row ? row : RowOf(1))->UpgradeExp);
  }
  void ShowPower() {
    auto row = RowOf(Level());
    if (Level() < 1) ShowCouplePower(ui.fightPowerLHSV, {});
    else if (row) ShowCouplePower(ui.fightPowerLHSV, {row->PropList.begin(), row->PropList.end()});
  }
  static std::optional<int64_t> At(
      const Row<MarryHeartLockCfg>& row, std::vector<int> MarryHeartLockCfg::* gains, size_t place) {
    // None if the row is missing or its list is shorter. ShowGain() takes that as "no further
    // rise".
    return row && place < ((*row).*gains).size() ? std::optional<int64_t>(((*row).*gains)[place]) : std::nullopt;
  }
  void ShowGains(const Ref<Rect>& rows, int level, std::vector<int> MarryHeartLockCfg::* gains) {
    // At level 0 there is no present row, so the gains of level 1 appear as first gains. At the
    // highest level there is just the present row, and no increase is shown. With neither row the
    // lines stay untouched.
    const auto now = RowOf(level), next = RowOf(level + 1), shown = now ? now : next;
    if (!shown) return;
    const std::vector<int>& amounts = (*shown).*gains;
    const auto lines = ShowChildren(rows->node, int(amounts.size()), 1);  // each line's own text is the name
    for (size_t i = 0; i < lines.size(); ++i) {
      // Both lists share this code. Comparing `rows` with the partner's list tells ShowFirstGain()
      // whether to write the shared form, which starts from "0%".
      if (now) ShowGain(lines[i], lines[i], {lines[i], "add_icon"}, amounts[i], At(next, gains, i));
      else ShowFirstGain(lines[i], lines[i], amounts[i], rows == ui.couplePropAdd);
    }
  }
  void SetSelfAddPropValue() {
    ShowGains(ui.rightPropAdd, Level(), &MarryHeartLockCfg::PropList);
    // Levels 0 to 9 are stage 1, and level 10 starts stage 2. A missing lock thus shows stage 1
    // here, unlike in Couple::LockText(), which gives 0.
    SetText(ui.heartLockJieNumText, StageText(Level() / 10 + 1));
  }
  void SetCoupleAddPropValue() {
    // The shared gains depend on the partner's level, not on the player's, so they can appear even
    // if the player has no lock.
    const int level = Couple::Own("lover_lol");
    SetActive(ui.addPropImgTrans, level < 1);
    ShowGains(ui.couplePropAdd, level, &MarryHeartLockCfg::SharePropList);
  }

  // ---- changes from the server

  void ReflashPanelBaseInfo(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    constexpr int rises = 30000100, gains = 30000101;
    if (!node->IsActive()) return;
    if (name == prop::love_lock) PlayAudio(rises);
    // The partner's lock changes the shared gains, so it causes a full redraw as well, but without
    // a sound.
    if (name == prop::love_lock || name == prop::lover_lol) ShowAll();
    if (name != prop::llock_exp) return;
    PlayAudio(gains);
    ShowExperience();
    // The next automatic step waits for this answer, so requests follow the server's pace.
    if (raises_.isOn) StartRoutine(raises_.Next(0.1, {this, &HeartLockPanel::SendUpLevelMsg}));
  }

  // ---- requests to the server

  void OnClickForUpBtn() {
    if (Level() < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_8");
    SendUpLevelMsg();
    // A single step by hand ends auto-raise, after its own request has gone out.
    raises_.Turn(false);
  }
  void OnClickForUpOneKeyBtn() {
    if (Level() < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_8");
    // Only switching on sends a request; a second click just stops the loop.
    if (raises_.Turn(!raises_.isOn)) SendUpLevelMsg();
  }
  void SendUpLevelMsg() {
    // No row for the next level means that the highest is reached. MayRaise() then shows a
    // message, stops auto-raise and keeps the request from being sent.
    if (MayRaise(raises_, !RowOf(Level() + 1), Stone())) Send(RaiseHeartLock());
  }

  void ClickShowHeartLockInfo() { TipsUtil::OnlyShowTipsByID(Named::HeartLock); }
  void ClickShowStoneItemInfo() { TipsUtil::OnlyShowTipsByID(Stone()); }
  void ShowHeartLockPlayRule() { Explain(GetLanguageText("HeartLock_rule_1")); }
};
REGISTER(HeartLockPanel);
