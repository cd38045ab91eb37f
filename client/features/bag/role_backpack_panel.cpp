#include "features/bag/bag_pages.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "tables/equipment.h"
#include "tables/roles.h"
#include "features/bag/worn_tips.h"
#include "ui/bindings/view_changes.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/panel.h"

struct RoleBackpackPanelManifest {
  WIDGET(RenderRotation, model);
  WIDGET(Text, nameText);
  WIDGET(Rect, topLevelImage);
  WIDGET(Rect, left);   // the places of what is worn, in two columns
  WIDGET(Rect, right);
};

// What the player wears, around his figure. A tap on a piece tells about it and takes it off.
class RoleBackpackPanel : public UIBase {
  HANDLER(ClickIcon);
  HANDLER(Open_Weapon);
  RoleBackpackPanelManifest ui;
  Ref<ViewChanges> worn;
  Ref<NetObject> shown;  // the piece whose tips are open

  void Init() override {
    ReadManifest(ui);
    worn = New<ViewChanges>(VIEW_ID_EQUIP);
  }
  void OnStart() override {
    ui.model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer(), {0, 0.12f, 0}));
    ShowName();
    isShown = false;
    ShowPieces();
    isShown = true;
  }
  void Register() override {
    for (const char* property : {"Name", "Level"}) Listen(MainPlayer(), property, {this, &RoleBackpackPanel::ShowName});
  }
  void OnLateUpdate() override {
    if (worn->Take()) ShowPieces();
  }

  void ShowName() {
    Ref<NetObject> player = MainPlayer();
    const int level = player->Get(prop::Level);
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player->Get(prop::RoleKey));
    const bool isBeyondTop = role && level >= role->TopLevel && player->Get(prop::TransferProfessionLevel) > 3;
    SetActive(ui.topLevelImage, isBeyondTop);
    SetText(ui.nameText,
        Format("Lv.{0} {1}", {isBeyondTop ? level - role->TopLevel : level, PlainText(player->Get(prop::Name))}));
  }

  // Each place is named after the kind of equipment that is worn there.
  void ShowPieces() {
    for (auto& column : {ui.left, ui.right})
      for (auto& place : column->node->Children()) {
        Ref<NetObject> piece = PieceAt(place);
        ShowItem(place, piece);
        if (Ref<NetObject>& before = pieces[place->name]; before != piece) {
          constexpr int putOn = 8000033;
          if (piece && isShown) PlayUIEffect(putOn, place, SortTypeEnum::FRONT, true);
          before = piece;
        }
        SetActive({place, "label"}, !piece);
      }
  }
  std::map<std::string, Ref<NetObject>> pieces;  // as they are shown
  bool isShown = false;                          // what is there from the beginning doesn't shine
  Ref<NetObject> PieceAt(const Ref<Node>& place) const {
    return worn->View() ? worn->View()->GetViewObject(GameItemUtil::GetIDforEquipType(place->name)) : nullptr;
  }

  void ClickIcon(int, Ref<Node> place) {
    shown = PieceAt(place);
    if (!shown) return;
    ShowWornTips(shown, {this, &RoleBackpackPanel::TakeOff});
  }
  void Open_Weapon(int, Ref<Node>) { ExchangePages(uiName, "WeaponsCartridgePanel"); }
  void TakeOff() {
    const bool isOfSuit =
        shown->Get(prop::SuitID) > 0 && shown->Get(prop::ForgingID) > 0 && shown->Get(prop::SuitLevel) > 0;
    const Callback<void()> move{shown.get(), [piece = shown] {
      if (NetObjectManager::GetViewObjectIndex(piece) > 0 && !GameItemUtil::PutDownEquip(piece))
        GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
    }};
    if (isOfSuit) {
      GameItemUtil::CommonMessage(move, GetLanguageText("text_suitchange"));
    } else {
      move();
    }
  }
};
REGISTER(RoleBackpackPanel);
