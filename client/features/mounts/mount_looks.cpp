/*
 * Lists the rows of the skin table and shows the selected one in detail, with its model, gains,
 * power and the way to get it. ShowSkin draws a row from the player's records and the bag, while
 * ShowChosen reads the selected id from the table. The row buttons just send requests; the
 * listeners in Register redraw when the records, the used look or the bag change. The model is
 * costly to repeat, so shownSkin_ remembers which one is on display and has to be reset when the
 * texture is cleared from outside ShowChosen.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/numbers.h"
#include "features/mounts/mount_skin_cell.h"
#include "features/mounts/mounts.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/mounts.h"
#include "tables/bosses.h"
#include "tables/hyperlinks.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/motion/digit_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// ReadManifest fills these in Init, so nothing may use them earlier.
struct RidingLllusionPanelManifest {
  WIDGET(RenderRotation, m_skinModel);
  WIDGET(Rect, m_list_panel);         // only this or the next is shown
  WIDGET(Rect, m_information_panel);
  WIDGET(TriggerListener, m_see_button);
  WIDGET(TriggerListener, m_total_button);
  WIDGET(Rect, m_total_prop);         // the bonus of all looks together
  WIDGET(TriggerListener, m_get_button);
  WIDGET(Text, m_avenue_text);
  WIDGET(Text, m_name_text);
  WIDGET(Text, m_riding_state_text);
  WIDGET(Text, m_riding_name_text);   // these five repeat the selected look in m_information_panel
  WIDGET(SImage, m_riding_photo);
  WIDGET(SImage, m_riding_frame);
  WIDGET(SImage, m_riding_bg);
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView_info, RoleMainFightPowerCell);
  WIDGET(Rect, m_active_prop_list);   // contains "prompt1" to "prompt3"
  WIDGET(Rect, m_wear_prop_list);     // contains "prompt1"
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, RoleMainFightPowerCell);
  WIDGET(LoopVerticalScrollView, m_VerticalScrollView, MountSkinCell);
};

// Extra looks for mounts. The player can see each before paying. A look gives a permanent bonus, and a little more
// while it is in use.
class RidingLllusionPanel : public UIBase {
  HANDLER(OnCellClick);
  HANDLER(OnActiveBtnClick);
  HANDLER(OnHuanBtnClick);
  HANDLER(OnCancelHuanBtnClick);

  RidingLllusionPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  ListRows<Row<MountSkinCfg>> skins_;
  // selectSkinId_ is the choice and isn't reset on closing. shownSkin_ is the look whose model is
  // rendered, 0 for none. hyerlinkId_ is 0 if the selected look has no link to follow.
  int selectSkinId_ = 0, shownSkin_ = 0, hyerlinkId_ = 0;

  void Init() override {
    ReadManifest(ui);
    skins_.Use(ui.m_VerticalScrollView, {this, &RidingLllusionPanel::ShowSkin});
    SetBtnClick(ui.m_see_button, {this, [this] { ShowSide(!ui.m_list_panel->node->IsActiveSelf()); }});
    SetBtnClick(
        ui.m_total_button, {this, [this] { SetActive(ui.m_total_prop, !ui.m_total_prop->node->IsActiveSelf()); }});
    SetBtnClick(ui.m_get_button, {this, [this] {
      if (hyerlinkId_ > 0) HyperlinkManager::BeginHyperlink(hyerlinkId_);
    }});
  }
  void OnStart() override {
    ShowSide(true);
    std::vector<Row<MountSkinCfg>> all;
    for (auto& [id, row] : ConfigManager::Get<MountSkinCfgLoader>()->GetData()) all.push_back(&row);
    // An earlier choice is kept; otherwise the first row of the table is selected.
    if (selectSkinId_ < 1 && !all.empty()) selectSkinId_ = all.front()->ID;
    skins_.Open(all);
    // Makes ShowChosen build the model even if the selected look is the same as before.
    shownSkin_ = 0;
    ShowChosen();
    SetTotalProp();
  }
  void Register() override {
    for (const char* change : {MountSkins::Record, MountSkinGains::Record, "MountFacadeCfgId"})
      Listen(player_, change, {this, &RidingLllusionPanel::ShowAgain});
    // The bag matters because a row offers activation when its item is there.
    Listen(VIEW_ID_EQUIP_BAG, {this, &RidingLllusionPanel::ShowAgain});
    Listen(GameEventTypes::RedPointRefresh, {this, [this] { skins_.Show(); }});
  }
  void OnClose() override {
    shownSkin_ = 0;
    ClearRenderTexture();
  }
  // Runs after each change of the data. The list and the totals are redrawn even while the panel
  // is hidden, but ShowChosen has to wait, since it may create a model; OnStart calls it anyway.
  void ShowAgain() {
    skins_.Show();
    SetTotalProp();
    if (node->IsActive()) ShowChosen();
  }
  void ShowSide(bool list) {
    SetActive(ui.m_list_panel, list);
    SetActive(ui.m_information_panel, !list);
    SetText({ui.m_see_button->node, "DeselectLabel"},
        GetLanguageText(list ? "RidingPanel_text_13" : "RidingPanel_text_14"));
  }

  // ---- the list of looks

  void ShowSkin(Ref<LoopViewPoolCell> cell, const Row<MountSkinCfg>& listed) {
    // Milliseconds in a day, 24 * 60 * 60 * 1000. It is 64 bits wide because 25 days already
    // exceed a 32-bit int.
    constexpr int64_t day = 86'400'000;
    const MountSkinCfg& skin = *listed;
    auto& its = cell.As<MountSkinCell>()->cellmanifest();
    const auto known = MountSkins::Find(player_, skin.ID);
    const bool isActive = bool(known), isWorn = player_->Get(prop::MountFacadeCfgId) == skin.ID;
    const bool canBegin = !isActive && CountOf(skin.ActiveID, VIEW_ID_EQUIP_BAG) > 0;
    cell->node->name = std::to_string(skin.ID);
    SetTextForColor(its.m_name, GetLanguageText("name_" + cell->node->name), skin.Color);
    FillSlot({its.m_icon, its.m_bg, its.m_frame}, {skin.ID, skin.Photo, skin.Color});
    SetText(its.m_describe, GetLanguageText(skin.ItemFunctionTips));
    if (isActive && skin.ActiveDay > 0) {  // the time isn't updated until the list is shown again
      // The times are in milliseconds, the result in seconds. With ActiveDay 2 and activation 1.5
      // hours ago, left is 172800 - 5400 = 167400, which splits into 1 day, 22 hours, 30 minutes
      // and 0 seconds.
      const int64_t left = (known->activated + skin.ActiveDay * day - ServerTimeManager::GetServerTime()) / 1000;
      SetText(its.m_describe,
          GameItemUtil::GetLanguageThenFormat("activity_Cumulative_04",
              {int(left / 86'400), int(left / 3600 % 24), int(left / 60 % 60), int(left % 60)}));
    }
    // Exactly one of these four is on, because canBegin implies that the look isn't active. A
    // change to one condition must keep them exclusive.
    SetActive(its.m_lock, !isActive && !canBegin);
    SetActive(its.activeBtn, canBegin);
    SetActive(its.huanBtn, isActive && !isWorn);
    SetActive(its.huanCancelBtn, isActive && isWorn);
    SetSelected(cell.As<MountSkinCell>()->selectBtn, skin.ID == selectSkinId_);
    SetActive({cell->node, "redPoint"}, HasNews("RidingSelectPanel", skin.ID));
  }

  void OnCellClick(int, Ref<Node> cell) {
    selectSkinId_ = SkinOf(cell);
    skins_.Show();
    ShowChosen();
  }
  // Finds the listed look for a cell or for a button inside it, so all click handlers can share
  // it. The result is 0 if the node belongs to no entry.
  int SkinOf(const Ref<Node>& button) const {
    auto skin = skins_.At(button);
    return skin ? (*skin)->ID : 0;
  }
  void OnActiveBtnClick(int, Ref<Node> button) { Send(WakeMountSkin{SkinOf(button)}); }
  void OnHuanBtnClick(int, Ref<Node> button) { Send(WearMountSkin{SkinOf(button)}); }
  void OnCancelHuanBtnClick() { Send(TakeOffMountSkin()); }

  // ---- the selected look

  void ShowChosen() {
    auto skin = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(selectSkinId_);
    if (!skin) return;
    // exchange stores the new id and returns the old one. With 5 shown and 7 selected it returns
    // 5, so the model is rebuilt; on the next redraw it returns 7 and the model stays. Without
    // this, each change in the bag would create the figure again.
    if (std::exchange(shownSkin_, skin->ID) != skin->ID) {
      const Vec3 place = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(skin->ID);
      if (place == Vec3(0)) LogWarning("selectSkinId pos is wrong");
      ClearRenderTexture();
      ui.m_skinModel->SetRenderObject(RenderTextureManager::RenderMultiEntity(
          NetObjectManager::CreateClientObject(skin->ID), place, {1, 0, 0}, uiName, false));
    }
    for (auto& name : {ui.m_name_text, ui.m_riding_name_text})
      SetTextForColor(name, GetLanguageText("name_" + std::to_string(skin->ID)), skin->Color);
    FillSlot({ui.m_riding_photo, ui.m_riding_bg, ui.m_riding_frame}, {skin->ID, skin->Photo, skin->Color});
    const char* state = MountSkins::Has(player_, skin->ID) ? "PetMainPanel_text_2" : "PetMainPanel_text_1";
    SetTextForColor(ui.m_riding_state_text, GetLanguageText(state), skin->Color);
    // These three are the permanent gains, and the power is counted from them alone. AddProp3
    // applies while the look is in use and gets its own list below.
    const std::vector<int64_t> gains{skin->AddProp0, skin->AddProp1, skin->AddProp2};
    for (size_t i = 0; i < gains.size(); ++i)
      ShowGain(ui.m_active_prop_list, int(i) + 1, gains[i], std::to_string(GameItemUtil::GetPropertyValue(gains[i])));
    const int worn = GameItemUtil::GetPropertyType(skin->AddProp3);
    ShowGain(ui.m_wear_prop_list, 1, skin->AddProp3,
        GameItemUtil::GetPropValueContent(worn, GameItemUtil::GetPropertyValue(skin->AddProp3), 1));
    for (auto& digits : {ui.m_fightPowerScrollView, ui.m_fightPowerScrollView_info})
      ShowInDigits(digits, PowerOf(gains));
    ShowWay(*skin);
  }
  static int PowerOf(const std::vector<int64_t>& gains) {
    int power = 0;
    for (int64_t packed : gains)  // percentages count as packed numbers
      power +=
          GameItemUtil::PowerFrom(GameItemUtil::GetPropertyName(packed), float(GameItemUtil::GetPropertyValue(packed)));
    return power;
  }
  // Fills one line of a gain list. Lines count from 1, as in the node names, so callers with an
  // index from 0 add one.
  static void ShowGain(const Ref<Rect>& list, int line, int64_t packed, const std::string& amount) {
    if (!list) return;
    Ref<Node> its = list->node->Find(Format("prompt{0}", {line}));
    SetText(its, GameItemUtil::GetPropertyLanguage(packed).value_or(""));
    SetText({its, "num"}, "+" + amount);
  }
  void ShowWay(const MountSkinCfg& skin) {  // shows how to get the look's item
    auto thing = GameItemUtil::GetItemMainCfg(skin.ActiveID);
    // HrefEvent can hold several ids separated by commas, and the first one counts: "12,30" gives
    // 12.
    hyerlinkId_ =
        thing ? ParseInt(Split(thing->HrefEvent, ',').empty() ? "" : Split(thing->HrefEvent, ',').front()) : 0;
    auto way = FindLink(hyerlinkId_);
    // An id without a row in the link table is dropped, so the click handler, which tests for more
    // than 0, can't follow it.
    if (!way) hyerlinkId_ = 0;
    SetText(ui.m_avenue_text, way ? GetLanguageText(way->AvenueDescribe) : "");
    SetActive(ui.m_get_button, bool(way));
  }

  void SetTotalProp() {
    const Ref<Node> list = ui.m_total_prop->node->Find("prompt_list");
    if (!list) return;
    const auto gains = MountSkinGains::Of(player_);
    const auto lines = ShowNumbered(list, "prompt{0}", gains.Count(), 1);
    for (int row = 0; row < int(lines.size()); ++row) {
      const MountSkinGains gain = gains[row];
      // Percentages are stored as fractions, so 0.25 is shown as 25 percent. Other values lose
      // their decimals: 12.9 becomes "+12".
      const bool isPercent = ConfigManager::Get<RolePropCfgLoader>()->GetConfig(gain.property) == 1;
      SetText(lines[size_t(row)], GetLanguageText(gain.property));
      SetText({lines[size_t(row)], "num"},
          isPercent ? Format("+{0}%", {gain.value * 100}) : "+" + std::to_string(int(gain.value)));
    }
  }
};
REGISTER(RidingLllusionPanel);
