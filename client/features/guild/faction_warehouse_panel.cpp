#include "platform/text/dropdown.h"
#include "properties/guild.h"
#include "services/guild.h"
#include "tables/equipment.h"
#include "ui/items/back_item_cell.h"
#include "things/bag_choice.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

class FactionWarehouseItemCell : public BackItemCell {};
REGISTER(FactionWarehouseItemCell);

struct FactionWarehouseMsgCellManifest {
  WIDGET(Text, msg);
};
class FactionWarehouseMsgCell : public CellOf<FactionWarehouseMsgCellManifest> {};
REGISTER(FactionWarehouseMsgCell);

struct FactionWarehousePanelManifest {
  WIDGET(LoopVerticalScrollView, grid, FactionWarehouseItemCell);
  WIDGET(LoopVerticalScrollView, log, FactionWarehouseMsgCell);
  WIDGET(Text, score);
  WIDGET(Rect, normal);   // what everybody does here,
  WIDGET(Rect, manage);   // and what the leader and the aide do: throw away what nobody wants
  WIDGET(TriggerListener, clear);
  WIDGET(Dropdown, quality);
  WIDGET(Dropdown, order);
  WIDGET(TriggerListener, destroy);
};

// What members have given, for others to take. Who gives earns points, and pays with them.
class FactionWarehousePanel : public UIBase {
  HANDLER(OnClickEquip);
  HANDLER(OnClickClear);
  HANDLER(OnClickExit);
  HANDLER(OnClickDestorySelectItem);
  HANDLER(OnFilter);

  FactionWarehousePanelManifest ui;
  std::vector<GuildStoreItemInfo> m_guildStoreItemList;
  std::vector<GuildStoreLogItemInfo> log;
  int64_t logOf_ = 0;  // the guild
  std::vector<int> tempSelectItemS;  // places of what is to be thrown away
  int m_warehouseScore = 0;

  static constexpr int nothing = 3;  // the option of a filter that lets it rest

  void Init() override {
    ReadManifest(ui);
    ui.grid->SetHandler({this, &FactionWarehousePanel::ShowThing});
    ui.log->SetHandler({this, &FactionWarehousePanel::ShowLine});
    for (auto& [filter, key] :
        {std::pair(ui.quality, "FactionWare_color_"), std::pair(ui.order, "FactionWare_order_")}) {
      std::vector<std::string> options;
      for (int option = 1; option <= nothing + 1; ++option)
        options.push_back(GetLanguageText(key + std::to_string(option)));
      filter->options = options;
      filter->SetSilently(nothing);
    }
  }
  void OnStart() override {
    Manage(false);
    if (const int64_t guild = MainPlayer()->Get(prop::GuildGuid); guild != std::exchange(logOf_, guild)) {
      log.clear();
      ui.log->Resume(0);
    }
    ui.grid->Resume(GuildStorePlaces);
    AskForAll();
  }
  void Register() override {
    Listen<GuildStore>({this, &FactionWarehousePanel::OnStore});
    Listen<GuildStoreLog>({this, &FactionWarehousePanel::OnLog});
    Listen<PieceDonated>({this, &FactionWarehousePanel::AskForAll});
    Listen<PieceExchanged>({this, &FactionWarehousePanel::AskForAll});
    Listen(MainPlayer(), prop::GuildPosition, {this, [this] {
      SetActive(ui.clear, Guild::Leads());
      if (!Guild::Leads()) Manage(false);
    }});
  }
  void AskForAll() {
    if (!Guild::Exists()) return;
    Send(SeeGuildStore());
    Send(SeeGuildStoreLog());
  }
  void OnStore(const GuildStore& store) {
    SetText(ui.score, m_warehouseScore = store.points);
    m_guildStoreItemList = store.pieces;
    std::erase_if(tempSelectItemS,  // what somebody else has taken meanwhile
        [&](int place) { return !std::ranges::count(store.pieces, place, &GuildStoreItemInfo::m_itemPos); });
    Choose(tempSelectItemS);
  }
  void OnLog(const GuildStoreLog& latest) {
    if (latest.lines.empty()) return;
    log = latest.lines;
    ui.log->Resume(int(log.size()), std::max(0, int(log.size()) - 1));  // the last one in view
  }

  // ---- what is shown

  static Row<EquipMainCfg> PieceOf(const GuildStoreItemInfo& thing) { return FindPiece(thing.m_itemConfigID); }
  const GuildStoreItemInfo* At(int index) const {
    return index >= 0 && index < int(m_guildStoreItemList.size()) ? &m_guildStoreItemList[size_t(index)] : nullptr;
  }
  bool IsChosen(const GuildStoreItemInfo& thing) const {
    return std::ranges::count(tempSelectItemS, thing.m_itemPos) > 0;
  }

  void ShowThing(Ref<LoopViewPoolCell> cell, int index) {
    auto place = cell.As<FactionWarehouseItemCell>();
    const GuildStoreItemInfo* thing = At(index);
    if (!thing) return place->Show(nullptr);
    Ref<NetObject> stored = NetObjectManager::CreateClientObject(thing->m_itemConfigID);
    place->Show(stored);
    if (auto piece = PieceOf(*thing)) {
      stored->Set(prop::Grade, piece->EquipScore);
      place->ShowWorth(stored, &GradeOf);
      SetActive(place->cellmanifest().prompt_tween, false);  // it isn't his to put on
    }
    SetActive(place->cellmanifest().chosen, IsChosen(*thing));
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    if (index < 0 || index >= int(log.size())) return cell->node->SetActive(false);
    const GuildStoreLogItemInfo& line = log[size_t(index)];
    SetText(cell.As<FactionWarehouseMsgCell>()->ui.msg,
        Format("{0}\n{1} {2}{3}\n{4}",
            {line.m_optDate, Guild::PositionText(line.m_rolePosition), PlainText(line.m_roleName),
                GetLanguageText(line.m_type == 1 ? "system_91000072" : "system_91000073"),
                GameItemUtil::GetItemName(line.m_itemCfg)}));
  }

  // ---- taking, and throwing away

  void OnClickEquip(int, Ref<Node> cell) {
    const GuildStoreItemInfo* thing = At(ui.grid->GetIndex(cell));
    if (!thing) return;
    if (!ui.manage->node->IsActiveSelf())
      return TipsUtil::ShowTipsByOneCallback(thing->m_itemConfigID, BUTTON_CONTENT::Exchange,
          {this,
              [place = thing->m_itemPos, id = thing->m_itemConfigID] {
        Send(ExchangePiece{place, id});
        for (auto tips : {"EquipContrastPanel", "ItemTipsPanel"}) ClosePanel(tips);
      }},
          thing->m_itemInfo, m_warehouseScore);
    if (std::erase(tempSelectItemS, thing->m_itemPos) == 0) tempSelectItemS.push_back(thing->m_itemPos);
    Choose(tempSelectItemS);
  }
  void Choose(std::vector<int> places) {
    tempSelectItemS = std::move(places);
    ui.grid->Refresh();
  }
  void Manage(bool on) {
    SetActive(ui.normal, !on);
    SetActive(ui.manage, on);
    SetActive(ui.clear, Guild::Leads());
    Choose({});
  }
  void OnClickClear() {
    if (Guild::Leads()) Manage(true);
  }
  void OnClickExit() { Manage(false); }

  // Only what is seen: nobody throws away what he has never looked at.
  void OnFilter(int) {
    auto hasQuality = [option = int(ui.quality->value)](int color) {
      return option == nothing || (option == 0 ? color <= 5 : option == 1 ? color <= 4 : color == 3);
    };
    auto hasRank = [option = int(ui.order->value)](int rank) {
      return option == nothing || (option == 0 ? rank <= 2 : option == 1 ? rank == 1 : rank >= 0);
    };
    std::vector<int> places;
    const bool isOn = ui.quality->value != nothing || ui.order->value != nothing;
    for (int index = ui.grid->itemTypeStart; isOn && index < ui.grid->itemTypeEnd; ++index)
      if (const GuildStoreItemInfo* thing = At(index))
        if (auto piece = PieceOf(*thing); piece && hasQuality(piece->Color) && hasRank(piece->Rank))
          places.push_back(thing->m_itemPos);
    Choose(std::move(places));
  }
  void OnClickDestorySelectItem() {
    if (tempSelectItemS.empty()) return;
    Send(DestroyPieces{{tempSelectItemS.begin(), tempSelectItemS.end()}});
    Choose({});
  }
};
REGISTER(FactionWarehousePanel);

class FactionDonateCell : public BackItemCell {};
REGISTER(FactionDonateCell);

struct FactionDonatePanelManifest {
  WIDGET(LoopVerticalScrollView, list, FactionDonateCell);
  WIDGET(Text, points);  // what the chosen pieces bring
  WIDGET(TriggerListener, donate);
};

// Pieces out of the player's bag for the store of the guild.
class FactionDonatePanel : public UIBase {
  HANDLER(OnClickEquip);
  HANDLER(OnClickDonate);

  FactionDonatePanelManifest ui;
  Ref<BagChoice> choice;

  static int PointsOf(const Ref<NetObject>& thing) {
    auto piece = FindPiece(thing->ConfigID());
    return piece ? piece->Gral : 0;
  }
  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      auto place = cell.As<FactionDonateCell>();
      const bool isThere = choice && index < int(choice->Offered().size());
      place->Show(isThere ? choice->Offered()[size_t(index)] : nullptr);
      if (const Row<EquipMainCfg> row = isThere ? FindPiece(choice->Offered()[size_t(index)]->ConfigID()) : nullptr)
        place->ShowRank(*row);
      SetActive(place->cellmanifest().chosen, isThere && choice->Has(index));
    }});
  }
  void OnStart() override {
    choice = New<BagChoice>(VIEW_ID_EQUIP_BAG, [](auto& thing) { return PointsOf(thing) >= 1; },
        Callback<void()>{this, &FactionDonatePanel::ShowChoice});
    choice->keepsSent = true;
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    ui.list->Resume(bag ? bag->Capacity() : 0);
    ShowChoice();
  }
  void OnClose() override { choice = nullptr; }
  void ShowChoice() {
    if (!choice) return;  // closed
    int points = 0;
    for (auto& thing : choice->Chosen()) points += PointsOf(thing);
    SetText(ui.points, points);
    ui.list->Refresh();
  }
  void OnClickEquip(int, Ref<Node> cell) {
    const int index = ui.list->GetIndex(cell);
    if (choice && index >= 0 && index < int(choice->Offered().size())) choice->Toggle(index);
  }
  void OnClickDonate() { choice->Send(DonatePieces()); }
};
REGISTER(FactionDonatePanel);
