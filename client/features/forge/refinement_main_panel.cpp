#include <map>
#include <set>

#include "core/config/system_cfg.h"
#include "features/forge/forge_page.h"
#include "net/things_in.h"
#include "properties/forge.h"
#include "records/equipment.h"
#include "tables/forge.h"
#include "tables/property_texts.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"

struct RefinementMainPanelManifest {
  WIDGET(Rect, worth);
  WIDGET(Text, shopisticaGrade);    // what the piece is worth
  WIDGET(Text, shopisticaCount);    // free washes
  WIDGET(Text, shopisticaPropNum);  // of a piece that has never been washed
  WIDGET(Text, rests);              // of a weapon that gives nothing, since only the best one counts
  WIDGET(Rect, lines);              // "0" to "3"
  WIDGET(Rect, ways);               // "1" to "4": what a wash may be paid with
  WIDGET(Rect, pay);                // they, and the button
  WIDGET(TriggerListener, shopisticaBtn);
  WIDGET(TriggerListener, explainBtn);
};

// Washing: up to four properties more for a piece, rolled anew as often as one likes. Lines that are kept make it
// dearer.
class RefinementMainPanel : public ForgePage {
  HANDLER(GetLockIndex);
  HANDLER(OpenClick);
  HANDLER(OnClickWay);
  RefinementMainPanelManifest ui;
  static constexpr int most = OpenWashLine::most;
  struct Line {  // it is another one as soon as it says something else
    std::pair<int, int> piece;
    int line, property, value;
    auto operator<=>(const Line&) const = default;
  };
  struct Choice {
    std::map<Line, bool> locks;  // that he has set or taken off; the others are as the last wash has left them
    Wash way = Wash::Material;
  };
  Choice mine;
  std::set<int> kept;        // lines of the chosen piece
  int washTotalCount = 0;
  Subscriptions lines;       // of the chosen piece

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    ExplainOnClick(ui.explainBtn, "reset_equip_tips");
    SetBtnClick(ui.shopisticaBtn, {this, &RefinementMainPanel::ShopisticaClick});
    washTotalCount = ParseInt(SystemValue("ResetEquip", "FreeCount"));
  }
  void OnStart() override {
    mine = {};
    ForgePage::OnStart();
  }
  void Register() override {
    ForgePage::Register();
    Listen(player, prop::wash_count, {this, &RefinementMainPanel::ShowAgain});
  }
  void OnChoose() override { mine.way = Wash::Material; }

  // ---- pieces: what is worn, then the weapons that are kept

  std::vector<WornPiece> FindPieces() const override {
    auto pieces = WornPieces(nullptr);
    std::erase_if(pieces, [](const WornPiece& piece) { return piece.Config()->EquipType == "Wing"; });
    for (auto& weapon : ThingsIn(VIEW_ID_WEAPON_BOX))
      if (WornPiece piece{1, weapon, weapon}; piece.Config()) pieces.push_back(std::move(piece));
    // The order holds while the page is open: a washed weapon may become the best one.
    if (!Pieces().empty())
      std::ranges::stable_sort(pieces, {}, [this](const WornPiece& piece) {
        return std::ranges::find(Pieces(), piece.Key(), &WornPiece::Key) - Pieces().begin();
      });
    return pieces;
  }
  std::string NameOf(const WornPiece& piece) const override { return NameAndLevel(piece); }
  static int LinesOf(const WornPiece& piece) { return WashedLines::Of(piece.thing).Count(); }
  static WashedLines LineAt(const WornPiece& piece, int line) { return WashedLines::Of(piece.thing)[line]; }
  void Describe(const WornPiece& piece, WornPieceCell& cell) override {
    SetLanguageTextFormat(cell.ui.note, "reset_equip_count", {std::max(1, LinesOf(piece))});
  }

  // ---- the chosen one

  void ShowPiece(const WornPiece* piece) override {
    lines.EndAll();
    for (auto& part : {ui.worth, ui.lines, ui.pay}) SetActive(part, piece);
    const bool rests = piece && piece->thing->ID() == VIEW_ID_WEAPON_BOX;
    SetActive(ui.rests, rests);
    SetActive(ui.shopisticaPropNum, piece && !rests && LineAt(*piece, 0).property == 0);
    SetText(ui.shopisticaCount, Format("{0}/{1}", {player->Get(prop::wash_count), washTotalCount}));
    SetText(ui.shopisticaGrade, piece ? std::to_string(piece->thing->Get(prop::FightPower)) : "");
    if (!piece) return;
    lines.Listen<WashedLines>(piece->thing, {this, &RefinementMainPanel::ShowAgain});
    kept.clear();
    for (int line = 0; line < std::min(most, LinesOf(*piece)); ++line)
      if (IsLocked(*piece, line)) kept.insert(line);
    for (int line = 0; line < most; ++line) ShowLine(*piece, line, ui.lines->node->FindChild(std::to_string(line)));
    if (IsFree() && mine.way == Wash::Gold) mine.way = Wash::Material;  // which brings the same, for nothing
    for (Wash way : {Wash::Material, Wash::Gold, Wash::OrangeStone, Wash::RedStone}) ShowWay(*piece, way);
  }

  static Line LineIn(const WornPiece& piece, int line) {
    return {piece.Key(), line, LineAt(piece, line).property, LineAt(piece, line).value};
  }
  bool IsLocked(const WornPiece& piece, int line) const {
    auto own = mine.locks.find(LineIn(piece, line));
    return own == mine.locks.end() ? LineAt(piece, line).locked == 1 : own->second;
  }
  void ShowLine(const WornPiece& piece, int line, const Ref<Node>& place) {
    const int open = LinesOf(piece);
    const bool isOpen = line < open || line == 0, isKept = kept.contains(line);
    SetActive(place->FindBelow("property"), isOpen);
    SetActive(place->FindBelow("open"), line == open && line > 0);
    SetActive(place->FindBelow("closed"), line > open && line > 0);
    SetActive(place->FindBelow("lock"), line < open && open > 1 && (isKept || open - int(kept.size()) > 1));
    SetActive(place->FindBelow("Image"), isKept);
    SetText(place->FindBelow("label"), isOpen ? GetLanguageText("reset_equip_none") : "");
    for (const char* part : {"num", "limit"}) SetText(place->FindBelow(part), "");
    if (line < open) ShowValue(LineAt(piece, line).property, LineAt(piece, line).value, GroupOf(piece), place);
  }
  static Row<ShopisticaCfgLoader::Rows> CostsOf(const WornPiece& piece) {
    return ConfigManager::Get<ShopisticaCfgLoader>()->GetResetEquip(piece.slot, piece.Config()->WeaponType);
  }
  static int GroupOf(const WornPiece& piece) {
    auto rows = CostsOf(piece);
    return rows ? rows->front().Rprop : 0;
  }
  static int ColorOf(int property, int value, int group) {
    auto bands = ConfigManager::Get<RestEquipPropCfgLoader>()->GetCfgList(group, property);
    if (!bands) return 0;
    auto band = std::ranges::find_if(
        *bands, [&](const RestEquipPropCfg& row) { return row.ValueMin <= value && value <= row.ValueMax; });
    return band == bands->end() ? 1 : int(band - bands->begin()) + 1;
  }
  static std::string Amount(int property, int value, int group) {
    auto bands = ConfigManager::Get<RestEquipPropCfgLoader>()->GetCfgList(group, property);
    return bands && bands->back().IsPercent == 1 ? "+" + NumberText(std::round(float(value) / 10) / 10) + "%"
                                                 : "+" + std::to_string(value);
  }
  static void ShowValue(int property, int value, int group, const Ref<Node>& place) {
    auto bands = ConfigManager::Get<RestEquipPropCfgLoader>()->GetCfgList(group, property);
    if (!bands) return;
    const int color = ColorOf(property, value, group), least = bands->front().ValueMin, best = bands->back().ValueMax;
    SetText(place->FindBelow("label"), Colored(GameItemUtil::GetPropertyLanguageByType(property).value_or(""), color));
    SetText(place->FindBelow("num"), Colored(Amount(property, value, group), color));
    if (bands->back().IsPercent == 1) {
      SetText(place->FindBelow("limit"), Format("({0:f1}%-{1:f1}%)", {double(least) / 100, double(best) / 100}));
    } else {
      SetText(place->FindBelow("limit"), Format("({0}-{1})", {least, best}));
    }
  }

  // ---- what it costs

  bool IsFree() const { return player->Get(prop::wash_count) > 0; }
  Things PriceOf(const WornPiece& piece, Wash way) const {
    auto row =
        ConfigManager::Get<ShopisticaCfgLoader>()->Find(piece.slot, piece.Config()->WeaponType, way, int(kept.size()));
    return row && row->Price().first != 0 ? Things{{row->Price().first, row->Price().second}} : Things{};
  }
  Wash WayNow() const { return mine.way == Wash::Material && IsFree() ? Wash::Free : mine.way; }
  Things PriceNow(const WornPiece& piece) const { return WayNow() == Wash::Free ? Things() : PriceOf(piece, mine.way); }
  void ShowWay(const WornPiece& piece, Wash way) {
    Ref<Node> tile = ui.ways->node->FindChild(std::to_string(int(way)));
    const Things price = PriceOf(piece, way);
    SetActive(tile, !price.empty() && !(way == Wash::Gold && IsFree()));
    SetActive({tile, "chosen"}, way == mine.way);
    if (price.empty()) return;
    const int64_t has = CountOf(price[0].thing);
    const bool isFree = way == Wash::Material && IsFree();
    const std::string cost = price[0].thing > 0
        ? HaveAndNeed(has, price[0].count)
        : Format(has < price[0].count ? "<color=#FF0000FF>{0}</color>" : "{0}", {price[0].count});
    ShowItem({tile, "slot"}, FindLook(price[0].thing), isFree ? GetLanguageText("reset_equip_free") : cost);
  }
  void OnClickWay(int, Ref<Node> tile) {
    mine.way = Wash(std::clamp(KeyOf(tile), 1, 4));
    ShowAgain();
  }

  // ---- asked

  int LineOf(Ref<Node> button) const {
    while (button->Parent() != ui.lines->node) button = button->Parent();
    return KeyOf(button);
  }
  void GetLockIndex(int, Ref<Node> lock) {
    const int line = LineOf(lock);
    if (Chosen()) mine.locks[LineIn(*Chosen(), line)] = !kept.contains(line);
    ShowAgain();
  }
  void OpenClick(int, Ref<Node> button) {
    const int line = LineOf(button);
    if (!Chosen()) return;
    GameItemUtil::CommonMessage(
        {this, [piece = *Chosen(), line] { Send(OpenWashLine{piece.slot, piece.Config()->WeaponType, line}); }}, {},
        GetLanguageText("reset_equip_open"));
  }
  void ShopisticaClick(int, Ref<Node>) {
    const WornPiece* piece = Chosen();
    if (!piece) return;
    Listed<int32_t> washed;
    for (int line = 0; line < std::clamp(LinesOf(*piece), 1, most); ++line)
      if (!kept.contains(line)) washed.push_back(line);
    Send(WashPiece{piece->slot, piece->Config()->WeaponType, int(WayNow()), washed});
  }
};
REGISTER(RefinementMainPanel);
