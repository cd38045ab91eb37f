#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/numbers.h"
#include "features/mounts/mount_skin_cell.h"
#include "features/mounts/mounts.h"
#include "kits/companions/companion_figure.h"
#include "net/network_manager.h"
#include "records/mounts.h"
#include "tables/hyperlinks.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/lists/list_rows.h"
#include "ui/motion/digit_view.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct RidingLllusionPanelManifest {
  WIDGET(RenderRotation, m_skinModel);
  WIDGET(Rect, m_list_panel);         // one of these two is shown, or the total
  WIDGET(Rect, m_information_panel);
  WIDGET(TriggerListener, m_see_button);
  WIDGET(TriggerListener, m_total_button);
  WIDGET(Rect, m_total_prop);         // what all looks together give
  WIDGET(Rect, prompt_list);
  WIDGET(Rect, none_yet);
  WIDGET(TriggerListener, m_get_button);
  WIDGET(Text, m_avenue_text);
  WIDGET(Text, m_name_text);
  WIDGET(Text, m_riding_state_text);
  WIDGET(Rect, m_active_prop_list);   // "prompt1" to "prompt3"
  WIDGET(Rect, m_wear_prop_list);     // "prompt1"
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, RoleMainFightPowerCell);
  WIDGET(LoopVerticalScrollView, m_VerticalScrollView, MountSkinCell);
};

// Other looks for mounts: each is tried on here before it is paid for, gives something for good, and a little more
// while it is ridden.
class RidingLllusionPanel : public UIBase {
  HANDLER(OnCellClick);
  HANDLER(OnActiveBtnClick);
  HANDLER(OnHuanBtnClick);
  HANDLER(OnCancelHuanBtnClick);

  RidingLllusionPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  ListRows<Row<MountSkinCfg>> skins;
  int selectSkinId = 0, shownSkin = 0, hyerlinkId = 0;
  bool showsList = true;

  void Init() override {
    ReadManifest(ui);
    skins.Use(ui.m_VerticalScrollView, {this, &RidingLllusionPanel::ShowSkin});
    SetBtnClick(ui.m_see_button, {this, [this](int, Ref<Node>) { ShowSide(!showsList); }});
    SetBtnClick(ui.m_total_button, {this, [this](int, Ref<Node>) {
      if (ui.m_total_prop->node->IsActiveSelf()) {
        ShowSide(showsList);
      } else {
        ShowTotal();
      }
    }});
    SetBtnClick(ui.m_get_button, {this, [this](int, Ref<Node>) {
      if (hyerlinkId > 0) HyperlinkManager::BeginHyperlink(hyerlinkId);
    }});
  }
  void OnStart() override {
    ShowSide(true);
    std::vector<Row<MountSkinCfg>> all;
    for (auto& [id, row] : ConfigManager::Get<MountSkinCfgLoader>()->GetData()) all.push_back(&row);
    if (selectSkinId < 1 && !all.empty()) selectSkinId = all.front()->ID;
    skins.Open(all);
    shownSkin = 0;
    ShowChosen();
    SetTotalProp();
  }
  void Register() override {
    for (const char* change : {MountSkins::Record, MountSkinGains::Record, "MountFacadeCfgId"})
      Listen(m_player, change, {this, &RidingLllusionPanel::ShowAgain});
    Listen(VIEW_ID_EQUIP_BAG, {this, &RidingLllusionPanel::ShowAgain});
    Listen(GameEventTypes::RedPointRefresh, {this, [this] { skins.Show(); }});
  }
  void OnClose() override {
    shownSkin = 0;
    ClearRenderTexture();
  }
  void ShowAgain() {
    skins.Show();
    SetTotalProp();
    if (node->IsActive()) ShowChosen();
  }
  void ShowTotal() {
    SetActive(ui.m_total_prop, true);
    for (auto& side : {ui.m_list_panel, ui.m_information_panel}) SetActive(side, false);
  }
  void ShowSide(bool list) {
    showsList = list;
    SetActive(ui.m_total_prop, false);
    SetActive(ui.m_list_panel, list);
    SetActive(ui.m_information_panel, !list);
    SetCaption(ui.m_see_button, GetLanguageText(list ? "RidingPanel_text_13" : "RidingPanel_text_14"));
  }

  // ---- the list

  void ShowSkin(Ref<LoopViewPoolCell> cell, const Row<MountSkinCfg>& listed) {
    constexpr int64_t day = 86'400'000;
    const MountSkinCfg& skin = *listed;
    auto& its = cell.As<MountSkinCell>()->cellmanifest();
    const auto known = MountSkins::Find(m_player, skin.ID);
    const bool isActive = bool(known), isWorn = m_player->Get(prop::MountFacadeCfgId) == skin.ID;
    const bool canBegin = !isActive && CountOf(skin.ActiveID) > 0;
    cell->node->name = std::to_string(skin.ID);
    SetTextForColor(its.m_name, GetLanguageText("name_" + cell->node->name), skin.Color);
    SetPhoto(its.m_icon, skin.Photo);
    SetPhoto(its.m_frame, "quality_" + std::to_string(skin.Color));
    SetPhoto(its.m_bg, "quality_bg_" + std::to_string(skin.Color));
    SetText(its.m_describe, GetLanguageText(skin.ItemFunctionTips));
    if (isActive && skin.ActiveDay > 0)
      ShowTimeLeft(its.m_describe, known->activated + skin.ActiveDay * day, ActivityTime);
    SetActive(its.m_lock, !isActive && !canBegin);
    SetActive(its.activeBtn, canBegin);
    SetActive(its.huanBtn, isActive && !isWorn);
    SetActive(its.huanCancelBtn, isActive && isWorn);
    SetActive({cell->node, "chosen"}, skin.ID == selectSkinId);
    SetActive({cell->node, "redPoint"}, HasNews("RidingSelectPanel", skin.ID));
  }

  void OnCellClick(int, Ref<Node> cell) {
    selectSkinId = KeyOf(cell);
    skins.Show();
    ShowChosen();
  }
  int SkinOf(const Ref<Node>& button) const {
    auto skin = skins.At(button);
    return skin ? (*skin)->ID : 0;
  }
  void OnActiveBtnClick(int, Ref<Node> button) { Send(WakeMountSkin{SkinOf(button)}); }
  void OnHuanBtnClick(int, Ref<Node> button) { Send(WearMountSkin{SkinOf(button)}); }
  void OnCancelHuanBtnClick(int, Ref<Node>) { Send(TakeOffMountSkin()); }

  // ---- the chosen one

  void ShowChosen() {
    auto skin = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(selectSkinId);
    if (!skin) return;
    if (std::exchange(shownSkin, skin->ID) != skin->ID) ShowCompanion(ui.m_skinModel, skin->ID, uiName);
    SetTextForColor(ui.m_name_text, GetLanguageText("name_" + std::to_string(skin->ID)), skin->Color);
    const char* state = MountSkins::Has(m_player, skin->ID) ? "PetMainPanel_text_2" : "PetMainPanel_text_1";
    SetTextForColor(ui.m_riding_state_text, GetLanguageText(state), skin->Color);
    const std::vector<int64_t> gains{skin->AddProp0, skin->AddProp1, skin->AddProp2};
    for (size_t i = 0; i < gains.size(); ++i)
      ShowGain(ui.m_active_prop_list, int(i) + 1, gains[i], std::to_string(GameItemUtil::GetPropertyValue(gains[i])));
    const int worn = GameItemUtil::GetPropertyType(skin->AddProp3);
    ShowGain(ui.m_wear_prop_list, 1, skin->AddProp3,
        GameItemUtil::GetPropValueContent(worn, GameItemUtil::GetPropertyValue(skin->AddProp3), 1));
    ShowInDigits(ui.m_fightPowerScrollView, GameItemUtil::GetFightPowerByPropList(gains));
    ShowWay(*skin);
  }
  static void ShowGain(const Ref<Rect>& list, int line, int64_t packed, const std::string& amount) {
    if (!list) return;
    Ref<Node> its = list->node->FindChild(Format("prompt{0}", {line}));
    SetActive(its, packed > 0);
    SetText({its, "name"}, GameItemUtil::GetPropertyLanguage(packed).value_or(""));
    SetText({its, "num"}, "+" + amount);
  }
  void ShowWay(const MountSkinCfg& skin) {  // where its thing comes from
    auto thing = GameItemUtil::GetItemMainCfg(skin.ActiveID);
    hyerlinkId = thing ? ParseInt(Split(thing->HrefEvent, ',').empty() ? "" : Split(thing->HrefEvent, ',').front()) : 0;
    auto way = FindLink(hyerlinkId);
    if (!way) hyerlinkId = 0;
    SetText(ui.m_avenue_text, way ? GetLanguageText(way->AvenueDescribe) : "");
    SetActive(ui.m_get_button, bool(way));
  }

  void SetTotalProp() {
    if (!ui.prompt_list) return;
    const auto gains = GameItemUtil::GainsOf(m_player, MountSkinGains::Record);
    const auto lines = ShowChildren(ui.prompt_list->node, int(gains.size()));
    SetActive(ui.none_yet, gains.empty());
    for (size_t row = 0; row < lines.size(); ++row) {
      SetText({lines[row], "name"}, gains[row].name);
      SetText({lines[row], "num"}, "+" + gains[row].amount);
    }
  }
};
REGISTER(RidingLllusionPanel);
