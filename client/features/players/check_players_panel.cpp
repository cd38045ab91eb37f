#include "figures/ui_model.h"
#include "hud/replies/player_document.h"
#include "records/friends.h"
#include "tables/equipment.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/motion/digit_view.h"
#include "ui/panel.h"

class CheckPlayersPowerCell : public LoopViewPoolCell {};
REGISTER(CheckPlayersPowerCell);

struct CheckPlayersPanelManifest {
  WIDGET(Text, level);
  WIDGET(Rect, topLevelImage);
  WIDGET(Text, name);
  WIDGET(UIModel, model);
  WIDGET(LoopHorizontalScrollView, power, CheckPlayersPowerCell);
  WIDGET(Rect, left);   // the places of what he wears, in two columns, each named after its kind
  WIDGET(Rect, right);
};

// Another player as the server has described him: how he looks, how strong he is, and what he wears.
class CheckPlayersPanel : public UIBase {
  HANDLER(AddFriend);
  HANDLER(ClickIcon);
  OPERATION(InitPlayerInfo);
  OPERATION(InitEquipData);
  OPERATION(WornOfSuit);
  CheckPlayersPanelManifest ui;
  Ref<PlayerDocument> EquipBox;  // who is shown
  std::string target;            // whom to befriend

  void Init() override { ReadManifest(ui); }
  void OnStart() override { SetText(ui.level, ""); }
  void OnCloseEvent() override { OnDestroyEvent(); }

  std::string Value(const char* property) const {
    auto& all = EquipBox->info.playerInfo.propDic;
    auto found = all.find(property);
    return found == all.end() ? "" : found->second;
  }
  void InitPlayerInfo(const Ref<PlayerDocument>& player) {
    EquipBox = player;
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(ParseInt(Value("RoleKey")));
    if (role) ShowFigure(*role);
    const std::string strength = Value("FightPower"), called = Value("Name"), level = Value("Level");
    if (strength.empty() || called.empty() || level.empty()) return;
    const bool isBeyondTop = role && ParseInt(level) > role->TopLevel;
    SetActive(ui.topLevelImage, isBeyondTop);
    SetText(ui.level, Format("Lv.{0}", {isBeyondTop ? ParseInt(level) - role->TopLevel : ParseInt(level)}));
    SetText(ui.name, PlainText(called));
    target = called;
    ShowInDigits(ui.power, strength);
  }
  void ShowFigure(const RoleKeyCfg& role) {
    Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
    for (const char* property : {"RoleKey", "Weapon", "Body", "Sex", "Faction", "Head"})
      figure->SetProp(property, ParseInt(Value(property)));
    figure->SetProp(prop::Prof, role.Prof);
    const int ofFashion = ParseInt(Value("FashionWing"));
    figure->SetProp("Wing", ofFashion >= 1 ? ofFashion : ParseInt(Value("Wing")));
    ui.model->ChangeNetObjModel(figure, true);
  }

  // Who shows pieces finds each by the place where its kind is worn.
  const object_info* PieceAt(const Ref<Node>& place, int& id) const {
    for (auto& [config, piece] : EquipBox->info.equipInfo) {
      auto row = FindPiece(ParseInt(config));
      if (row && row->EquipType == place->name) {
        id = row->ID;
        return &piece;
      }
    }
    return nullptr;
  }
  void InitEquipData(const Ref<PlayerDocument>&) {
    for (auto& column : {ui.left, ui.right})
      for (auto& place : column->node->Children()) {
        int id = 0;
        const bool isWorn = PieceAt(place, id);
        if (isWorn) {
          ShowItem(place, id);
        } else {
          ShowItem(place, nullptr);
        }
        SetActive({place, "label"}, !isWorn);
      }
  }
  void ClickIcon(int, Ref<Node> place) {
    int id = 0;
    if (const object_info* piece = EquipBox ? PieceAt(place, id) : nullptr)
      TipsUtil::ShowEuquipInfoByDefine(id, *piece, EquipBox->info.playerInfo);
  }
  int WornOfSuit(int suit, int level) {  // for the tips of one of its pieces
    int count = 0;
    for (auto& [config, piece] : EquipBox->info.equipInfo) {
      auto row = FindPiece(ParseInt(config));
      auto made = piece.propDic.find("SuitLevel");
      count += row && row->SuitID == suit && made != piece.propDic.end() && ParseInt(made->second) == level;
    }
    return count;
  }
  void AddFriend() {
    if (!target.empty()) Send(AskForFriend{target});
  }
};
REGISTER(CheckPlayersPanel);
