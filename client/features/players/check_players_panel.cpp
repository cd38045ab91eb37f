/*
 * Shows another player's figure, level, strength and worn pieces from a PlayerDocument that is
 * handed in through operations. InitPlayerInfo has to come first: it stores the document in
 * `EquipBox_`, and InitEquipData and WornOfSuit read that field. InitEquipData takes cells from a
 * pool, hangs them on the slots of the worn pieces and returns them before the next filling. A tap
 * on a cell passes its piece, together with the owner's properties, to the tips.
 */
#include "figures/ui_model.h"
#include "hud/replies/player_document.h"
#include "records/friends.h"
#include "tables/equipment.h"
#include "tables/roles.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/items/quality.h"
#include "ui/motion/digit_view.h"
#include "ui/panel.h"

// A slot with a piece that the player wears. A tap opens its tips.
struct PlayerEquipInfoCellManifest {
  WIDGET(Rect, star);
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, equip_frame);
  WIDGET(SImage, equip_bg);
  WIDGET(Text, rankLevel);
};
class PlayerEquipInfoCell : public CellOf<PlayerEquipInfoCellManifest> {
 public:
  // `worn` has to be an element of `player`'s document and not a temporary copy, because only its
  // address is kept until a tap. `owner_` holds the document for the same time.
  void SetEuipInfo(const Ref<PlayerDocument>& player, const object_info& worn, const EquipMainCfg& row) {
    owner_ = player;
    piece_ = &worn;
    // The assignment inside the call also stores the ID that ClickIcon needs later.
    FillSlot({ui.equip_icon, ui.equip_bg, ui.equip_frame, {}, ui.rankLevel, ui.star}, id_ = row.ID);
  }

 private:
  HANDLER(ClickIcon);
  void ClickIcon() { TipsUtil::ShowEuquipInfoByDefine(id_, *piece_, owner_->info.playerInfo); }
  Ref<PlayerDocument> owner_;
  const object_info* piece_ = nullptr;  // belongs to `owner`
  int id_ = 0;
};
REGISTER(PlayerEquipInfoCell);

struct CheckPlayersPanelManifest {
  WIDGET(Text, level);
  WIDGET(Rect, topLevelImage);
  WIDGET(Text, name);
  WIDGET(UIModel, model);
  WIDGET(LoopHorizontalScrollView, power, RoleMainFightPowerCell);
  WIDGET(LoopViewPool, equipPool);
  WIDGET(Rect, Weapon);  // slots of the worn pieces; "label" is shown while one is empty
  WIDGET(Rect, Armguards);
  WIDGET(Rect, Hat);
  WIDGET(Rect, Cloth);
  WIDGET(Rect, Belt);
  WIDGET(Rect, Trousers);
  WIDGET(Rect, Shoe);
  WIDGET(Rect, Necklace);
  WIDGET(Rect, Earrings);
  WIDGET(Rect, Ring);
  WIDGET(Rect, Wing);
};

// Shows another player: figure, strength and equipment, as the server has described them.
class CheckPlayersPanel : public UIBase {
  HANDLER(AddFriend);
  OPERATION(InitPlayerInfo);
  OPERATION(InitEquipData);
  OPERATION(WornOfSuit);
  CheckPlayersPanelManifest ui;
  Ref<PlayerDocument> EquipBox_;  // the player that is shown
  std::string target_;            // the name for a friend request
  Refs<Rect> places_;
  std::vector<Ref<PlayerEquipInfoCell>> worn_;

  void Init() override {
    ReadManifest(ui);
    // The order is a rule: GetIDforEquipType counts places from 1, so place 3 is `places_[2]`, the
    // hat. Moving an entry would put pieces into the wrong slots.
    places_ = {ui.Weapon, ui.Armguards, ui.Hat, ui.Cloth, ui.Belt, ui.Trousers, ui.Shoe, ui.Necklace, ui.Earrings,
        ui.Ring, ui.Wing};
  }
  void OnStart() override { SetText(ui.level, ""); }
  void OnCloseEvent() override { OnDestroyEvent(); }

  // A property that the document lacks gives an empty text, which InitPlayerInfo uses to notice
  // missing values.
  std::string Value(const char* property) const {
    auto& all = EquipBox_->info.playerInfo.propDic;
    auto found = all.find(property);
    return found == all.end() ? "" : found->second;
  }
  void InitPlayerInfo(const Ref<PlayerDocument>& player) {
    EquipBox_ = player;
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(ParseInt(Value("RoleKey")));
    // The figure needs only the role's row, so it appears even if the check for missing values
    // below ends the method.
    if (role) ShowFigure(*role);
    const std::string strength = Value("FightPower"), called = Value("Name"), level = Value("Level");
    if (strength.empty() || called.empty() || level.empty()) return;
    const bool isBeyondTop = role && ParseInt(level) > role->TopLevel;
    SetActive(ui.topLevelImage, isBeyondTop);
    // Levels beyond the role's top level count from 1 again: if TopLevel were 400, level 430 would
    // show "Lv.30" with the image, while level 400 would still show "Lv.400".
    SetText(ui.level, Format("Lv.{0}", {isBeyondTop ? ParseInt(level) - role->TopLevel : ParseInt(level)}));
    SetText(ui.name, PlainText(called));
    // Keeps the name as it is in the document and not the PlainText form on the screen, so the
    // friend request carries the unchanged name.
    target_ = called;
    ShowInDigits(ui.power, strength);
  }
  void ShowFigure(const RoleKeyCfg& role) {
    // An object made on the client just to dress the model. The names in the loop serve both as
    // keys in the document and as properties of the object.
    Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
    for (const char* property : {"RoleKey", "Weapon", "Body", "Sex", "Faction", "Head"})
      figure->SetProp(property, ParseInt(Value(property)));
    figure->SetProp(prop::Prof, role.Prof);
    // A fashion wing with an ID of at least 1 is shown in place of the ordinary one.
    const int ofFashion = ParseInt(Value("FashionWing"));
    figure->SetProp("Wing", ofFashion >= 1 ? ofFashion : ParseInt(Value("Wing")));
    ui.model->ChangeNetObjModel(figure, true);
  }

  void InitEquipData(const Ref<PlayerDocument>&) {
    // `worn_` is emptied by the exchange while the old cells go back to the pool, so no cell is
    // returned twice.
    for (auto& cell : std::exchange(worn_, {})) ui.equipPool->PutItem(cell->node);
    // All labels come back first; the loop below then hides those of the slots that get a piece.
    for (auto& place : places_) SetActive({place->node, "label"}, true);
    for (auto& [config, piece] : EquipBox_->info.equipInfo) {
      const auto row = FindPiece(ParseInt(config));
      const int place = row ? GameItemUtil::GetIDforEquipType(row->EquipType) : 0;
      // Skips pieces without a row and types that have no slot here, which also keeps the index
      // below within `places_`.
      if (place < 1 || place > int(places_.size())) continue;
      const Ref<Node> anchor = places_[size_t(place) - 1]->node;
      const auto cell = ui.equipPool->FetchItem<PlayerEquipInfoCell>();
      cell->SetEuipInfo(EquipBox_, piece, *row);
      cell->node->SetParent(anchor);
      cell->node->SetLocalPosition({});
      cell->node->SetActive(true);
      SetActive({anchor, "label"}, false);
      worn_.push_back(cell);
    }
  }
  int WornOfSuit(int suit, int level) {  // used by the tips of a piece of that suit
    int count = 0;
    for (auto& [config, piece] : EquipBox_->info.equipInfo) {
      auto row = FindPiece(ParseInt(config));
      auto made = piece.propDic.find("SuitLevel");
      // The whole condition adds 1 or 0. The level has to be equal: a piece with suit level 3 does
      // not count for level 2.
      count += row && row->SuitID == suit && made != piece.propDic.end() && ParseInt(made->second) == level;
    }
    return count;
  }
  void AddFriend() {
    // The name stays empty until InitPlayerInfo has received a complete document, and until then
    // the button does nothing.
    if (!target_.empty()) Send(AskForFriend{target_});
  }
};
REGISTER(CheckPlayersPanel);
