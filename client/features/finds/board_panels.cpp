#include "features/finds/hunt_panel.h"
#include "platform/device/random.h"
#include "services/draws/draw_lights.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/runes.h"

// A place of the board, and what may be won there.
class TreasureItemCell : public Component {
 public:
  FIELD(Ref<Node>, equip);
  FIELD(Ref<Node>, Select);   // the light
  FIELD(Ref<Node>, TtileObj);
  FIELD(Ref<Text>, ItemNameText);
  FIELD(Ref<Node>, effect);
  Row<TreasureItemInfo> Item;

  void Init(Row<TreasureItemInfo> row) {
    Item = row;
    ShowItem(equip, row->ItemID, row->ItemCount);
    SetText(ItemNameText, GameItemUtil::GetItemName(row->ItemID));
    if (row->Type >= 1 && row->Type <= 3) SetActive(TtileObj, row->Type == 3);
    SetActive(Select, false);
  }
  void Glow() { TransformUtil::PlayEffectByColor(effect, FindLook(Item->ItemID).color); }
};
REGISTER(TreasureItemCell);

struct BoardPanelManifest {
  WIDGET(Rect, board);  // its places, in the order in which the light runs
  WIDGET(Toggle, SkipAnim);
};

// A hunt with a board: a light runs over the prizes, and stays on what was won.
class BoardPanel : public HuntPanel {
  HANDLER(SetSkip);
  BoardPanelManifest its;
  Ref<DrawLights> lights;
  std::vector<Ref<TreasureItemCell>> items;
  virtual bool& SkipTenAnim() = 0;  // until the game ends

 protected:
  bool glows = false;  // its prizes, by their quality

 public:
  FIELD(float, AnimRotateVelocity, 0.08f);  // seconds from place to place

 protected:
  using HuntPanel::HuntPanel;
  void Init() override {
    HuntPanel::Init();
    ReadManifest(its);
    lights = DrawLights::On(node);
  }
  void OnStart() override {
    HuntPanel::OnStart();
    if (its.SkipAnim) its.SkipAnim->SetSilently(SkipTenAnim());
    ShowBoard();
    StartRoutine(Sparkle(), "sparkle");
  }
  void Register() override {
    HuntPanel::Register();
    Listen(player, NamesOf(kind.hunt).board, {this, [this] {
      if (!isPlaying) ShowBoard();
    }});
  }
  void SetSkip(bool on) { SkipTenAnim() = on; }

  void ShowBoard() {
    const std::vector<int> board = BoardOf(player, kind.hunt);
    std::vector<Row<TreasureItemInfo>> rows;
    for (const TreasureItemInfo& row : Pool().items)
      if (std::ranges::count(board, row.ID)) rows.push_back(&row);
    items.clear();
    for (const Ref<Node>& place : its.board->node->Children()) {
      const bool isUsed = items.size() < rows.size();
      place->SetActive(isUsed);
      if (!isUsed) continue;
      items.push_back(place->Get<TreasureItemCell>());
      items.back()->Init(rows[items.size() - 1]);
      if (glows) items.back()->Glow();
    }
  }
  Routine Sparkle() {  // one of the better prizes, now and then
    for (;;) {
      co_await Seconds(Random::Game().Int(500, 2000) / 1000.0);
      std::vector<Ref<TreasureItemCell>> better;
      for (auto& cell : items)
        if (cell->Item->Type != 1) better.push_back(cell);
      if (!better.empty())
        PlayUIEffect(
            8000059, better[size_t(Random::Game().Int(0, int(better.size())))]->effect, SortTypeEnum::FRONT, true);
    }
  }

  void Reveal(const std::vector<Row<TreasureItemInfo>>& prizes) override {
    std::vector<DrawLights::Light> show;
    for (auto& cell : items) show.push_back({cell->Select, false});
    if (prizes.size() == 1) {
      RunTo(prizes[0], show);
    } else {
      Sweep(prizes, show);
    }
    lights->Play(std::move(show), {this, &BoardPanel::ShowRewards});
  }
  // Twelve places on, the light stands on the prize.
  void RunTo(Row<TreasureItemInfo> prize, std::vector<DrawLights::Light>& show) const {
    constexpr int steps = 12;
    const int count = int(items.size());
    const auto won = std::ranges::find(items, prize, &TreasureItemCell::Item);
    if (count == 0) return;
    const int last = won == items.end() ? count - 1 : int(won - items.begin());
    for (int step = steps; step >= 0; --step) {
      const auto& cell = items[size_t(((last - step) % count + count) % count)];
      show.push_back({cell->Select, true, step > 0 ? AnimRotateVelocity : 0.2});
      if (step > 0) show.push_back({cell->Select, false});
    }
  }
  // For each prize once over the board; those that were won stay lit.
  void Sweep(const std::vector<Row<TreasureItemInfo>>& prizes, std::vector<DrawLights::Light>& show) {
    std::vector<Ref<TreasureItemCell>> lit;
    for (size_t i = 0; i < prizes.size(); ++i)
      for (auto& cell : items) {
        const bool isWon = cell->Item == prizes[i], isLit = std::ranges::count(lit, cell) > 0;
        if (isWon) {
          for (bool on : {true, false, true}) show.push_back({cell->Select, on, 0.1});
          lit.push_back(cell);
          if (i + 1 == prizes.size()) return;
        } else if (!SkipTenAnim() && !isLit) {
          show.push_back({cell->Select, true, 0.01});
          show.push_back({cell->Select, false});
        }
      }
  }
};

class RuneTreasureUIPanel : public BoardPanel {
  HANDLER(SeeUnLockRunePanel);
  void SeeUnLockRunePanel(int, Ref<Node>) { OpenPanel(SeeTowerRunes{.kind = SeeTowerRunes::Reached}); }
  static inline bool skips = false;
  bool& SkipTenAnim() override { return skips; }

 public:
  RuneTreasureUIPanel()
      : BoardPanel(
            {Hunt::Runes, "ShowRuneTreasureItems", "test_ui_activity_7", "treasure_11", "treasure_13", "treasure_14"}) {
  }
};
REGISTER(RuneTreasureUIPanel);

struct MasterworkTreasureUIManifest {
  WIDGET(Rect, middleeft);  // where it glitters when the page opens,
  WIDGET(Rect, lefteft1);   // and glows beside the board
  WIDGET(Rect, lefteft2);
};
class MasterworkTreasureUIPanel : public BoardPanel {
  MasterworkTreasureUIManifest glitter;
  static inline bool skips = false;
  bool& SkipTenAnim() override { return skips; }
  void Init() override {
    BoardPanel::Init();
    ReadManifest(glitter);
  }
  void OnStart() override {
    BoardPanel::OnStart();
    PlayUIEffect(8000088, glitter.middleeft, SortTypeEnum::FRONT, true);
    for (const Ref<Rect>& side : {glitter.lefteft1, glitter.lefteft2})
      PlayUIEffect(8000089, side, SortTypeEnum::FRONT, true);
  }

 public:
  MasterworkTreasureUIPanel()
      : BoardPanel({Hunt::Items, "ShowMasterworkTreasureItems", "test_ui_activity_6", "treasure_11", "treasure_13",
            "treasure_12"}) {
    glows = true;
  }
};
REGISTER(MasterworkTreasureUIPanel);
