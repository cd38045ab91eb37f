#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "platform/widgets/toggle.h"
#include "properties/wardrobe.h"
#include "records/wardrobe.h"
#include "tables/property_texts.h"
#include "tables/wardrobe.h"
#include "ui/items/item_slot.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FashionMainPanelManifest {
  WIDGET(RenderRotation, m_model);
  WIDGET(Slider, expSlider);
  WIDGET(Text, m_exp_value_text);
  WIDGET(Text, m_fashion_level_text);
  WIDGET(Rect, m_fashion_attribute);          // lines: all that fashion gives
  WIDGET(TriggerListener, m_clothes_button);  // what there is for each place
  WIDGET(TriggerListener, m_weapon_button);
  WIDGET(TriggerListener, m_foot_button);
  WIDGET(TriggerListener, m_wing_button);
  WIDGET(Rect, m_cloth);           // what he wears there
  WIDGET(Rect, m_weapon);
  WIDGET(Rect, m_foot);
  WIDGET(Rect, m_wing);
  WIDGET(TriggerListener, m_illustrated_button);
  WIDGET(TriggerListener, m_decomposing_button);
  WIDGET(Toggle, hideFashionToggleBtn);
};

// What the player wears for its looks, and what his taste in it gives him.
class FashionMainPanel : public UIBase {
  HANDLER(ClickFashionIcon);
  FashionMainPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();

  // as Fashion::Places
  std::array<Ref<Rect>, 4> Worn() const { return {ui.m_cloth, ui.m_weapon, ui.m_foot, ui.m_wing}; }
  std::array<Ref<TriggerListener>, 4> Buttons() const {
    return {ui.m_clothes_button, ui.m_weapon_button, ui.m_foot_button, ui.m_wing_button};
  }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    for (size_t i = 0; i < Fashion::Places.size(); ++i) {
      const char* place = Fashion::Places[i];
      SetBtnClick(Buttons()[i], {this, [place](int, Ref<Node>) { OpenPanel(SeeFashion{.place = place}); }});
      std::vector<int> pieces;
      if (auto rows = ConfigManager::Get<EquipMainCfgLoader>()->GetEquipCfgListByEquipType(place))
        for (auto& piece : *rows) pieces.push_back(piece->ID);
      ShowRedPoint(Buttons()[i], pieces);
    }
    SetBtnClick(ui.m_illustrated_button, {this, [](int, Ref<Node>) { OpenPanel("FashionShowPanel"); }});
    SetBtnClick(ui.m_decomposing_button, {this, &FashionMainPanel::ClickDecomposingBtn});
    ui.hideFashionToggleBtn->changed.Add({this, [](bool shows) { Send(ShowFashion{shows}); }});
  }
  void OnStart() override {
    ui.m_model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(m_player, {0, 0.12f, 0}));
    ShowWhetherShown();
    SetFashionInfo();
    SetFashionIncon();
  }
  void Register() override {
    for (const char* place : Fashion::Places) Listen(m_player, place, {this, &FashionMainPanel::SetFashionIncon});
    for (const char* value : {"FashionLevel", "FashionExp", "FashionUpgradeExp"})
      Listen(m_player, value, {this, &FashionMainPanel::SetFashionInfo});
    Listen(m_player, prop::IsShowFashion, {this, &FashionMainPanel::ShowWhetherShown});
    Listen<Fashions>(m_player, Callback<void()>{this, &FashionMainPanel::SetFashionInfo});
    Listen<FashionGains>(m_player, {this, &FashionMainPanel::SetFashionInfo});
  }

  void ShowWhetherShown() { ui.hideFashionToggleBtn->SetSilently(m_player->Get(prop::IsShowFashion) > 0); }
  void SetFashionInfo() {
    const int has = m_player->Get(prop::FashionExp), needs = m_player->Get(prop::FashionUpgradeExp);
    SetText(ui.m_fashion_level_text, Format("Lv. {0}", {m_player->Get(prop::FashionLevel)}));
    SetTextFormat(ui.m_exp_value_text, "{0} / {1}", {has, needs});
    SetSlider(ui.expSlider, needs > 0 ? float(has) / float(needs) : 0);
    const auto gains = GameItemUtil::GainsOf(m_player, FashionGains::Record);
    const auto lines = ShowChildren(ui.m_fashion_attribute->node, int(gains.size()));
    for (size_t i = 0; i < lines.size(); ++i) {
      SetText({lines[i], "name"}, gains[i].name);
      const bool isShare = gains[i].amount.ends_with("%");
      SetText(
          {lines[i], "num"}, "+ " + (isShare ? gains[i].amount : NumberText(FashionGains::Of(m_player)[int(i)].value)));
    }
  }
  void ClickFashionIcon(int, Ref<Node> icon) {
    for (size_t i = 0; i < Fashion::Places.size(); ++i) {
      const int worn = m_player->GetPropInt(Fashion::Places[i]);
      if (Worn()[i] && Worn()[i]->node == icon->Parent() && FindPiece(worn))
        OpenPanel(TellAboutFashion{.piece = worn, .buttons = FASHION_BUTTON_TYPE::Normal});
    }
  }
  void SetFashionIncon() {
    for (size_t i = 0; i < Fashion::Places.size(); ++i) {
      const int worn = m_player->GetPropInt(Fashion::Places[i]);
      if (FindPiece(worn)) {
        ShowItem(Worn()[i], worn);
      } else {
        ShowItem(Worn()[i], Ref<NetObject>());
      }
    }
  }

  void ClickDecomposingBtn(int, Ref<Node>) {
    if (std::ranges::any_of(ThingsIn(VIEW_ID_EQUIP_BAG), Fashion::MayResolve)) OpenPanel("FashionDecomposingPanel");
    else GameItemUtil::ShowSystemMessageByLanguage("text_ui_fashion_8");
  }
};
REGISTER(FashionMainPanel);
