/*
 * Shows the player's figure, the four worn pieces, the fashion level with its experience bar and
 * the total bonus, and leads to the other wardrobe panels. The worn slots, their buttons and
 * Fashion::Places share one order, so one index fits all three. OnStart draws each part once, and
 * the listeners in Register then redraw only the part that a change touches. The switch for
 * showing fashion goes out as a request, and ShowSwitch sets it again from the player's property.
 */
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "platform/widgets/toggle.h"
#include "properties/wardrobe.h"
#include "records/wardrobe.h"
#include "tables/wardrobe.h"
#include "ui/items/quality.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FashionMainPanelManifest {
  WIDGET(RenderRotation, m_model);
  WIDGET(Slider, expSlider);
  WIDGET(Text, m_exp_value_text);
  WIDGET(Text, m_fashion_level_text);
  WIDGET(Rect, m_fashion_attribute);          // lines "property_1" and so on: the total bonus of fashion
  WIDGET(TriggerListener, m_clothes_button);  // these four buttons list the pieces for a slot
  WIDGET(TriggerListener, m_weapon_button);
  WIDGET(TriggerListener, m_foot_button);
  WIDGET(TriggerListener, m_wing_button);
  WIDGET(Rect, m_cloth);           // these four show the worn piece: "icon", "frame" and "quality_bg"
  WIDGET(Rect, m_weapon);
  WIDGET(Rect, m_foot);
  WIDGET(Rect, m_wing);
  WIDGET(TriggerListener, m_illustrated_button);
  WIDGET(TriggerListener, m_decomposing_button);
  WIDGET(Toggle, hideFashionToggleBtn);
};

// The fashion that the player wears, and the bonus of the fashion level.
class FashionMainPanel : public UIBase {
  HANDLER(ClickFashionIcon);
  HANDLER(Close_Click);
  FashionMainPanelManifest ui;
  // Taken once when the panel is made; the listeners, the drawing and the clicks all use this same
  // object.
  Ref<NetObject> player_ = MainPlayer();

  // In the order of Fashion::Places.
  std::array<Ref<Rect>, 4> Worn() const { return {ui.m_cloth, ui.m_weapon, ui.m_foot, ui.m_wing}; }
  std::array<Ref<TriggerListener>, 4> Buttons() const {
    return {ui.m_clothes_button, ui.m_weapon_button, ui.m_foot_button, ui.m_wing_button};
  }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    for (size_t i = 0; i < Fashion::Places.size(); ++i) {
      const char* place = Fashion::Places[i];
      // The pointer is copied into the callback, because the loop variable is gone by the time of
      // a click.
      SetBtnClick(Buttons()[i], {this, [place] { OpenPanel(SeeFashion{.place = place}); }});
      // The red point of a button covers the ids of all pieces for its place; if the table has no
      // rows for the place, the list stays empty.
      std::vector<int> pieces;
      if (auto rows = ConfigManager::Get<EquipMainCfgLoader>()->GetEquipCfgListByEquipType(place))
        for (auto& piece : *rows) pieces.push_back(piece->ID);
      ShowRedPoint(Buttons()[i], pieces);
    }
    SetBtnClick(ui.m_illustrated_button, {this, [] { OpenPanel("FashionShowPanel"); }});
    SetBtnClick(ui.m_decomposing_button, {this, &FashionMainPanel::ClickDecomposingBtn});
    ui.hideFashionToggleBtn->changed.Add({this, [](bool shows) { Send(ShowFashion{shows}); }});
  }
  void OnStart() override {
    ui.m_model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(player_, {0, 0.12f, 0}));
    ShowSwitch();
    SetFashionInfo();
    ShowPictures();
  }
  void Register() override {
    for (const char* place : Fashion::Places) Listen(player_, place, {this, &FashionMainPanel::ShowPictures});
    // SetFashionInfo reads all its values anew, so a change to any of these can share the one
    // callback.
    for (const char* value : {"FashionLevel", "FashionExp", "FashionUpgradeExp"})
      Listen(player_, value, {this, &FashionMainPanel::SetFashionInfo});
    Listen<Fashions>(player_, Callback<void()>{this, &FashionMainPanel::SetFashionInfo});
    Listen<FashionGains>(player_, {this, &FashionMainPanel::SetFashionInfo});
    Listen(player_, prop::IsShowFashion, {this, &FashionMainPanel::ShowSwitch});
  }
  // Set silently, since raising the changed event here would send ShowFashion for a state that
  // just came from the player's property.
  void ShowSwitch() { ui.hideFashionToggleBtn->SetSilently(player_->Get(prop::IsShowFashion) > 0); }

  void SetFashionInfo() {
    const int has = player_->Get(prop::FashionExp), needs = player_->Get(prop::FashionUpgradeExp);
    SetText(ui.m_fashion_level_text, Format("Lv. {0}", {player_->Get(prop::FashionLevel)}));
    SetTextFormat(ui.m_exp_value_text, "{0} / {1}", {has, needs});
    // If nothing is needed, the bar stays empty instead of dividing by zero. The casts keep the
    // fraction: 30 of 120 gives 0.25, where whole numbers would give 0.
    SetSlider(ui.expSlider, needs > 0 ? float(has) / float(needs) : 0);
    const auto gains = FashionGains::Of(player_);
    // Asks for one line per gain, numbered from 1, while i counts the gains from 0: "property_1"
    // shows gains[0].
    for (int i = 0; auto& line : ShowNumbered(ui.m_fashion_attribute, "property_{0}", gains.Count(), 1)) {
      const FashionGains& gain = gains[i++];
      SetText(line, GetLanguageText(gain.property));
      SetText({line, "now_value"}, "+ " + NumberText(gain.value));
    }
  }
  void ClickFashionIcon(int, Ref<Node> icon) {
    // Has to keep the order of Fashion::Places, as the index found here is used there: "weapon" is
    // 1 and reads Places[1]. An index of 4, the end of the names, means no slot, and worn becomes
    // 0.
    constexpr std::array<std::string_view, 4> names{"cloth", "weapon", "foot", "wing"};
    const auto place = size_t(FindAround(names, icon) - names.begin());
    const int worn = place < names.size() ? player_->GetPropInt(Fashion::Places[place]) : 0;
    // An empty slot, or an id without a piece, opens no tips.
    if (FindPiece(worn)) OpenPanel(TellAboutFashion{.piece = worn, .buttons = FASHION_BUTTON_TYPE::Normal});
  }
  void Close_Click() { Close(); }
  void ShowPictures() {
    for (size_t i = 0; i < Fashion::Places.size(); ++i) {
      const int worn = player_->GetPropInt(Fashion::Places[i]);
      SetActive({Worn()[i]->node, "icon"}, bool(FindPiece(worn)));
      // Called for an empty place too, so that the frame and background also follow when a piece
      // is taken off.
      FillSlot({Worn()[i]->node, "icon", "quality_bg", "frame"}, worn);
    }
  }

  void ClickDecomposingBtn() {
    // The decomposing panel fills its list with this same test, so from here it isn't opened with
    // nothing to list.
    if (std::ranges::any_of(ThingsIn(VIEW_ID_EQUIP_BAG), Fashion::MayResolve)) OpenPanel("FashionDecomposingPanel");
    else GameItemUtil::ShowSystemMessageByLanguage("text_ui_fashion_8");
  }
};
REGISTER(FashionMainPanel);
