#include "features/finds/hunt_panel.h"
#include "platform/device/random.h"
#include "platform/widgets/canvas_group.h"
#include "ui/motion/simple_tween.h"

struct SkillTreasureHuntPanelManifest {
  WIDGET(Rect, m_scrollView);  // tiles with books, which drift by for ever
  WIDGET(Rect, cards);         // ten, of which five fly up at a draw
  WIDGET(Rect, m_animation);   // in their place at rest
};

// Looking for books of skills.
class SkillTreasureHuntPanel : public HuntPanel {
  OPERATION(ClickOneBtn);
  OPERATION(ClickTenBtn);
  void ClickOneBtn() { Play(); }
  void ClickTenBtn() { PlayWithTen(); }

  SkillTreasureHuntPanelManifest its;
  size_t next = 0;  // of his board

 public:
  SkillTreasureHuntPanel()
      : HuntPanel({Hunt::Skills, "ShowSkillTreasureItems", "test_ui_activity_6", "treasure_11", "treasure_15",
            "treasure_12"}) {}

 private:
  void Init() override {
    HuntPanel::Init();
    ReadManifest(its);
  }
  void OnStart() override {
    HuntPanel::OnStart();
    float left = 0;
    for (auto& tile : its.m_scrollView->node->Children()) {
      tile->GetRect()->SetAnchoredPosition({left, 0});
      left += tile->GetRect()->Width();
      FillTile(tile);
    }
    EndCards();
  }
  void OnClose() override { EndCards(); }

  // ---- the books

  void FillTile(const Ref<Node>& tile) {
    const std::vector<int> board = BoardOf(player, kind.hunt);
    const auto row = board.empty() ? nullptr : Pool().Find(board[next++ % board.size()]);
    tile->SetActive(bool(row));
    if (!row) return;
    ShowItem({tile, "slot"}, row->ItemID, row->ItemCount);
    SetText({tile, "name"}, GameItemUtil::GetItemName(row->ItemID));
  }
  void OnUpdate() override {
    constexpr float speed = 48;  // units a second
    const auto& tiles = its.m_scrollView->node->Children();
    for (auto& tile : tiles) {
      Vec2 at = tile->GetRect()->AnchoredPosition();
      const float width = tile->GetRect()->Width(), all = width * float(tiles.size());
      at.x -= speed * FrameClock::FrameTime();
      if (at.x < -width) {
        at.x += all;
        FillTile(tile);
      }
      tile->GetRect()->SetAnchoredPosition(at);
      const float outside = std::max(-at.x, at.x + width - its.m_scrollView->Width());  // of the strip
      tile->GetOrAdd<CanvasGroup>()->opacity = std::clamp(1 - 3 * outside / width, 0.0f, 1.0f);
    }
  }

  // ---- the draw

  void Reveal(const std::vector<Row<TreasureItemInfo>>&) override { StartRoutine(PlayCards(), "cards"); }
  Routine PlayCards() {
    constexpr int shown = 5;
    auto cards = its.cards->node->Children();
    SetActive(its.m_animation, false);
    for (int i = 0; i < shown && !cards.empty(); ++i) {
      const auto card = cards.begin() + Random::Game().Int(0, int(cards.size()));
      const Ref<Node> flies = *card;
      cards.erase(card);
      const Vec2 to = i == shown - 1 ? Vec2(130, 50) : i % 2 == 1 ? Vec2(400, 0) : Vec2(-140, 0);
      flies->SetActive(true);
      if (Ref<SimpleTween> tween = flies->Get<SimpleTween>()) {
        tween->SetTweenPosition({Vec2(130, -180), to});
        tween->Play();
      }
      co_await Seconds(0.2);
      flies->SetActive(false);
      co_await Seconds(0.2);
    }
    EndCards();
    ShowRewards();
  }
  void EndCards() {
    for (auto& card : its.cards->node->Children()) card->SetActive(false);
    SetActive(its.m_animation, true);
  }
};
REGISTER(SkillTreasureHuntPanel);
