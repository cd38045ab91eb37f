/*
 * Shows a board of prizes and lets a light announce what a draw has won. ShowBoard fills the slots
 * when the panel opens, with a TreasureItemCell for each prize. When a result arrives, OnResult
 * turns it into a list of light steps, hands them to DrawLights, and passes ShowRewards to follow
 * them. The two panels at the end supply the kind of hunt, the texts and the effects. The
 * masterwork panel also changes single slots through OnPlaced, which ShowBoard calls for each
 * filled slot.
 */
#include "features/finds/hunt_panel.h"
#include "platform/device/random.h"
#include "platform/scene/scene.h"
#include "services/draws/draw_lights.h"
#include "things/things.h"
#include "ui/buttons/kept_choice.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/openings/runes.h"

// A slot of the board with a prize.
class TreasureItemCell : public Component {
  HANDLER(ClickItem);
  void ClickItem() { TipsUtil::OnlyShowTipsByID(Item->ItemID); }
  // Puts out a light that is still on when the slot is hidden, so it isn't lit when the board
  // returns.
  void OnDisable() override { Light(false); }

 public:
  FIELD(Ref<Node>, star);
  FIELD(Ref<Node>, effect);
  // Points to the row in the pool. RunTo and Sweep compare it with the rows of the result, so it
  // must not point to a copy.
  Row<TreasureItemInfo> Item;
  int ItemColor = 0;

  // Also runs for a cell that held another prize before, so it has to replace everything that
  // depends on the prize.
  void Init(Row<TreasureItemInfo> row) {
    Item = row;
    const ItemLook look = FindLook(row->ItemID);
    ItemColor = look.color;
    FillSlot({node, "equip/icon", "equip/bj", "equip/frame", "value"}, look, row->ItemCount);
    SetRankNum({node, "equip/JieNum"}, look.rank);
    ShowName({node, "reward_name"});
    SetActive(star, look.star > 0);
    ShowStars(star, look.star);
    // Types 1 and 2 have no title and type 3 has one. Any other type leaves the title as it was.
    if (row->Type == 1 || row->Type == 2) SetActive({node, "title"}, false);
    if (row->Type == 3) {
      SetActive({node, "title"}, true);
      SetText({node, "title/text"}, GameItemUtil::GetLanguage("treasure_02"));
    }
  }
  void ShowName(WidgetOf<Text> text) const {
    SetTextForColor(text, GameItemUtil::GetLanguage("name_" + std::to_string(Item->ItemID)), ItemColor);
  }
  Ref<Node> Select() const { return node->FindChild("select"); }
  void Light(bool on) { SetActive(Select(), on); }
};
REGISTER(TreasureItemCell);

struct BoardPanelManifest {
  WIDGET(Text, OneTime);        // texts of the two buttons
  WIDGET(Text, TenTime);
  WIDGET(Text, AutoBought);     // texts of the two switches
  WIDGET(Text, SkipAnim);
  WIDGET(Rect, AutoBoughtObj);  // marks of the two switches
  WIDGET(Rect, SkipObj);
};

// A draw with a board. A light runs over the prizes and stops at the one that the player has won.
class BoardPanel : public HuntPanel {
  OPERATION(Play);
  OPERATION(PlayWithTen);
  HANDLER(Play);
  HANDLER(PlayWithTen);
  HANDLER(SetAuto);
  HANDLER(SetSkip);
  HANDLER(OnCostIconClick);

 public:
  // Their number limits the board: prizes beyond it are not shown.
  FIELD(Refs<Node>, ItemTransforms);  // the slots, in the order of the light
  FIELD(Ref<Node>, ItemTemplate);                 // the template for the slots' contents
  FIELD(float, AnimRotateVelocity, 0.08f);        // seconds from slot to slot

 protected:
  using HuntPanel::HuntPanel;
  BoardPanelManifest its_;
  // The filled slots: items_[i] lies in ItemTransforms[i]. RunTo moves the light along this order.
  std::vector<Ref<TreasureItemCell>> items_;

  void Init() override {
    HuntPanel::Init();
    ReadManifest(its_);
    SetText(its_.AutoBought, GetLanguageText("treasure_08"));
    SetText(its_.SkipAnim, GetLanguageText("treasure_07"));
    ShowSwitches();
    lights_ = DrawLights::On(node);
  }
  void OnStart() override {
    HuntPanel::OnStart();
    ShowBoard();
    StartRoutine(Sparkle(), "sparkle");
  }
  // Called after the cell's Init, so an override can change what Init has set.
  virtual void OnPlaced(TreasureItemCell&, const Ref<Node>&) {}

 private:
  Ref<DrawLights> lights_;

  void Play() { Draw(1); }
  void PlayWithTen() { Draw(10); }
  void OnCostIconClick() { TipsUtil::OnlyShowTipsByID(Cost().ItemID); }

  // ---- the switches, which stay set until the game ends

  bool& SkipTenAnim() const { return KeptChoice("hunts/skip/" + std::to_string(int(kind_.hunt))); }
  void ShowSwitches() {
    SetActive(its_.AutoBoughtObj, AutoBought());
    SetActive(its_.SkipObj, SkipTenAnim());
  }
  void OnAutoBought() override { ShowSwitches(); }
  void SetAuto() {
    // AutoBought() and SkipTenAnim() give references to the kept values, so the assignment is all
    // that is needed to store the choice.
    AutoBought() = !AutoBought();
    ShowSwitches();
  }
  void SetSkip() {
    SkipTenAnim() = !SkipTenAnim();
    ShowSwitches();
  }

  // ---- the board

  void ShowBoard() {  // called only when the panel opens, so that the light can stop at the prize on the old board
    const std::vector<int> board = BoardOf(player_, kind_.hunt);
    items_.clear();
    for (const TreasureItemInfo& row : Pool().items) {
      // The prizes take the order of the pool, not of the player's board. Once the slots are full,
      // the rest are skipped.
      if (!std::ranges::count(board, row.ID) || items_.size() >= ItemTransforms.size()) continue;
      const Ref<Node> place = ItemTransforms[items_.size()];
      Ref<Node> made = place->Child(0);
      if (!made || !made->Get<TreasureItemCell>()) {
        // Destroyed at once, so that the copy becomes child 0, where this function and the loop
        // below look for it.
        if (made) Scene::DestroyNow(made);
        made = NarrowLayout::CopyInto(place, ItemTemplate);
      }
      made->SetActive(true);
      items_.push_back(made->Get<TreasureItemCell>());
      items_.back()->Init(&row);
      OnPlaced(*items_.back(), place);
    }
    // Hides cells from an earlier, fuller board.
    for (size_t i = items_.size(); i < ItemTransforms.size(); ++i) SetActive(ItemTransforms[i]->Child(0), false);
  }
  Routine Sparkle() {  // lets one of the better prizes shine now and then
    for (;;) {
      // Waits between 0.5 and 2 seconds.
      co_await Seconds(Random::Game().Int(500, 2000) / 1000.0);
      // Collected anew each time, because ShowBoard can replace `items_` between two effects.
      std::vector<Ref<TreasureItemCell>> better;
      for (auto& cell : items_)
        if (cell->Item->Type != 1) better.push_back(cell);
      // A board with nothing but prizes of type 1 gets no effect, and no index is drawn from an
      // empty range.
      if (!better.empty())
        PlayUIEffect(
            8000059, better[size_t(Random::Game().Int(0, int(better.size())))]->effect, SortTypeEnum::FRONT, true);
    }
  }

  // ---- the result

  void OnResult() override {
    // Handles just the two sizes that Play and PlayWithTen ask for, and ignores results while the
    // panel is hidden.
    if (!node->IsActive() || (rewardItems_.size() != 1 && rewardItems_.size() != 10)) return;
    IsPlayTreasure = true;
    std::vector<DrawLights::Light> show;
    // Puts out all lights first, because the prizes of the last result are still lit.
    for (auto& cell : items_) show.push_back({cell->Select(), false});
    if (rewardItems_.size() == 1) RunTo(rewardItems_[0], show);
    else Sweep(show);
    lights_->Play(std::move(show), {this, &BoardPanel::ShowRewards});
  }
  // Runs the light over twelve slots to the prize.
  void RunTo(Row<TreasureItemInfo> prize, std::vector<DrawLights::Light>& show) const {
    constexpr int steps = 12;
    const int count = int(items_.size());
    const auto won = std::ranges::find(items_, prize, &TreasureItemCell::Item);
    // An empty board gets no steps. The remainder below would otherwise divide by zero.
    if (count == 0) return;
    // A prize that isn't on the board lets the light stop at the last slot.
    const int last = won == items_.end() ? count - 1 : int(won - items_.begin());
    for (int step = steps; step >= 0; --step) {
      // The remainder of a negative number is negative in C++, so `count` is added and the
      // remainder taken again. With 8 slots and the prize at 2, step 12 gives -10 % 8 = -2, so the
      // light starts at slot 6. Twelve slots later it is at 2.
      const auto& cell = items_[size_t(((last - step) % count + count) % count)];
      // At 0.08 seconds a slot, the run takes 0.96 seconds, and the light then rests for 0.2
      // seconds. The last slot gets no step that puts it out.
      show.push_back({cell->Select(), true, step > 0 ? AnimRotateVelocity : 0.2});
      if (step > 0) show.push_back({cell->Select(), false});
    }
  }
  // Runs the light over the whole board for each prize. The lights on prizes stay on.
  void Sweep(std::vector<DrawLights::Light>& show) const {
    // Prizes that are already lit. The running light leaves them out, since passing them would put
    // them out.
    std::vector<Ref<TreasureItemCell>> lit;
    // After a win the light goes on to the end of the board and starts again for the next prize.
    // At the last prize it stops at once.
    for (size_t i = 0; i < rewardItems_.size(); ++i)
      for (auto& cell : items_) {
        const bool isWon = cell->Item == rewardItems_[i], isLit = std::ranges::count(lit, cell) > 0;
        if (isWon) {
          // Blinks on, off and on again for 0.3 seconds and stays lit. A prize won twice blinks
          // twice.
          for (bool on : {true, false, true}) show.push_back({cell->Select(), on, 0.1});
          lit.push_back(cell);
          if (i + 1 == rewardItems_.size()) return;
        } else if (!SkipTenAnim() && !isLit) {
          show.push_back({cell->Select(), true, 0.01});
          show.push_back({cell->Select(), false});
        }
      }
  }
};

class RuneTreasureUIPanel : public BoardPanel {
  HANDLER(SeeUnLockRunePanel);
  void SeeUnLockRunePanel() { OpenPanel(SeeTowerRunes{.kind = SeeTowerRunes::Reached}); }
  void OnUpdate() override {
    // Written in every frame, so the button follows FreeText() without a listener.
    SetText(its_.OneTime, FreeText());
    SetText(its_.TenTime, GetLanguageText("treasure_14"));
  }

 public:
  RuneTreasureUIPanel() : BoardPanel({Hunt::Runes, "ShowRuneTreasureItems", "test_ui_activity_7", "treasure_13"}) {}
};
REGISTER(RuneTreasureUIPanel);

struct MasterworkTreasureUIManifest {
  WIDGET(Rect, EffectGo);   // effects in the middle and beside the board
  WIDGET(Rect, middleeft);
  WIDGET(Rect, lefteft1);
  WIDGET(Rect, lefteft2);
};
class MasterworkTreasureUIPanel : public BoardPanel {
  MasterworkTreasureUIManifest glitter_;
  // Closing one of these panels brings the effects back. A panel that hides them and isn't listed
  // here would leave them hidden until OnStart runs again.
  static constexpr std::string_view above[] = {"BoxOpenUIPanel", "FashionTipsPanel", "EquipContrastPanel",
      "ItemTipsPanel", "CommonMessagePanel", "TaskChatPanel"};

  void Init() override {
    BoardPanel::Init();
    ReadManifest(glitter_);
    SetText(its_.OneTime, GetLanguageText("treasure_11"));
    SetText(its_.TenTime, GetLanguageText("treasure_12"));
  }
  void OnStart() override {
    // Builds the board first, which also calls OnPlaced below.
    BoardPanel::OnStart();
    PlayUIEffect(8000088, glitter_.middleeft, SortTypeEnum::FRONT, true);
    for (const Ref<Rect>& side : {glitter_.lefteft1, glitter_.lefteft2})
      PlayUIEffect(8000089, side, SortTypeEnum::FRONT, true);
    // Shows the effects again if another panel had hidden them before this one was closed.
    SetActive(glitter_.EffectGo, true);
  }
  // The effects are hidden while another panel is open, because they would shine through it.
  void Register() override {
    HuntPanel::Register();
    Listen(GameEventTypes::OpenPanelEvent, {this, &MasterworkTreasureUIPanel::OnPanelOpens});
    Listen(GameEventTypes::ClosePanelEvent, {this, &MasterworkTreasureUIPanel::OnPanelCloses});
  }
  void OnPanelOpens(GameEventTypes, QuickVarList& args) {
    const std::string panel = args.GetString(0);
    // The opening of this panel itself is reported too and must not hide its own effects.
    // CityPromptUIPanel also leaves them on.
    if (panel != uiName && panel != "CityPromptUIPanel") SetActive(glitter_.EffectGo, false);
  }
  void OnPanelCloses(GameEventTypes, QuickVarList& args) {
    if (std::ranges::count(above, args.GetString(0))) SetActive(glitter_.EffectGo, true);
  }
  void OnPlaced(TreasureItemCell& cell, const Ref<Node>& place) override {
    TransformUtil::PlayEffectByColor(cell.effect, cell.ItemColor);
    // The special slot is optional. Without it, every slot keeps its normal look.
    if (!m_rewardBtn8 || place != m_rewardBtn8) return;
    // Hides what Init has just filled in. The text is switched on after this loop, so it stays
    // visible even if it is one of these parts.
    for (auto& part : cell.node->Children()) part->SetActive(false);
    SetActive(m_rewardBtn8Text, true);
    cell.ShowName(m_rewardBtn8Text);
  }

 public:
  FIELD(Ref<Node>, m_rewardBtn8);  // a slot that only shows a name
  FIELD(Ref<Text>, m_rewardBtn8Text);  // the text for that name
  MasterworkTreasureUIPanel() : BoardPanel({Hunt::Items, "ShowMasterworkTreasureItems", "test_ui_activity_6", ""}) {}
};
REGISTER(MasterworkTreasureUIPanel);
