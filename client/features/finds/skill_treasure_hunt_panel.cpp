/*
 * Lets tiles with books drift past and plays five cards while a draw is under way. The buttons
 * call Draw, whose OnSent picks the cards and starts the animation; OnUpdate then advances it
 * through PlayCards. The cards and the server's answer can finish in either order, and whichever
 * comes last calls ShowRewards. An empty rewardItems_ means that the answer is still awaited.
 */
#include "features/finds/hunt_panel.h"
#include "platform/device/random.h"
#include "tables/items.h"
#include "ui/items/quality.h"
#include "ui/motion/simple_tween.h"

struct SkillTreasureHuntPanelManifest {
  WIDGET(Rect, m_scrollView);  // contains the tiles with books, "item_0" and so on, which move past endlessly
  WIDGET(Rect, m_animation);   // shown until a draw begins; then five cards replace it
  WIDGET(Rect, m_image_1);
  WIDGET(Rect, m_image_2);
  WIDGET(Rect, m_image_3);
  WIDGET(Rect, m_image_4);
  WIDGET(Rect, m_image_5);
  WIDGET(Rect, m_image_6);
  WIDGET(Rect, m_image_7);
  WIDGET(Rect, m_image_8);
  WIDGET(Rect, m_image_9);
  WIDGET(Rect, m_image_10);
  WIDGET(TriggerListener, m_oneButton);
  WIDGET(TriggerListener, m_tenButton);
  WIDGET(SImage, HaveImg);
};

// Draws for skill books.
class SkillTreasureHuntPanel : public HuntPanel {
  OPERATION(ClickOneBtn);
  OPERATION(ClickTenBtn);
  HANDLER(SetAuto);

  SkillTreasureHuntPanelManifest its_;
  // The first holds all ten cards, the second the five chosen for the current draw, in the order
  // they appear.
  Refs<Rect> animationObjList_, showAnimationObjList_;
  std::deque<Row<TreasureItemInfo>> showItems_;  // books for the next tiles
  bool playAnimation_ = false;
  // The next card to show; the one before it may still be visible.
  size_t curPlayIndex_ = 0;
  double curPlayTime_ = 0;

 public:
  SkillTreasureHuntPanel() : HuntPanel({Hunt::Skills, "ShowSkillTreasureItems", "test_ui_activity_6", "treasure_15"}) {}

 private:
  void Init() override {
    HuntPanel::Init();
    ReadManifest(its_);
    animationObjList_ = {its_.m_image_1, its_.m_image_2, its_.m_image_3, its_.m_image_4, its_.m_image_5, its_.m_image_6,
        its_.m_image_7, its_.m_image_8, its_.m_image_9, its_.m_image_10};
    SetPhoto(its_.HaveImg, CostPhoto());
    SetBtnClick(its_.m_oneButton, {this, &SkillTreasureHuntPanel::ClickOneBtn});
    SetBtnClick(its_.m_tenButton, {this, &SkillTreasureHuntPanel::ClickTenBtn});
  }
  void OnStart() override {
    HuntPanel::OnStart();
    SetText({its_.m_tenButton->node, "Text"}, GetLanguageText("treasure_12"));
    showItems_.clear();
    for (auto& tile : its_.m_scrollView->node->Children()) FillTile(tile);
  }
  void ClickOneBtn() { Draw(1); }
  void ClickTenBtn() { Draw(10); }
  void SetAuto() { AutoBought() = !AutoBought(); }
  void TellLacking(int currency) override {
    constexpr int gold = 1;
    // Only a lack of gold leads to the recharge prompt; currency 2, for example, shows the message
    // "capital_type_2".
    if (currency == gold) HuntPanel::TellLacking(currency);
    else GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(currency));
  }

  // ---- the moving books

  void FillTile(const Ref<Node>& tile) {
    // Refills the queue when it runs out, so the books repeat in table order. Items without a
    // configuration are left out; if none remain, the tile stays as it is. The queue points at the
    // loader's rows, which must outlive it.
    if (showItems_.empty())
      for (const TreasureItemInfo& row : loader_->GetSkills())
        if (GameItemUtil::GetItemMainCfg(row.ItemID)) showItems_.push_back(&row);
    if (showItems_.empty()) return;
    const int id = showItems_.front()->ItemID;
    showItems_.pop_front();
    FillSlot({tile, "skill_icon", "skill_bg", "skill_frame"}, id);
    SetText({tile, "skill_name"}, GameItemUtil::GetItemName(id));
    tile->SetActive(true);
  }
  void OnUpdate() override {
    // `speed` is in units per second; `end` is the distance from the middle at which a tile starts again.
    constexpr float speed = 24, end = 900;
    for (auto& tile : its_.m_scrollView->node->Children()) {
      Vec2 at = tile->GetRect()->AnchoredPosition();
      at.x -= speed * FrameClock::FrameTime();
      // A tile that leaves on the left gets the next book and starts again on the right. The way
      // from 900 to -900 takes 1800 / 24 = 75 seconds.
      if (at.x <= -end) {
        FillTile(tile);
        at.x = end;
      }
      tile->GetRect()->SetAnchoredPosition(at);
    }
    SetActive(its_.m_animation, !playAnimation_);
    if (playAnimation_) PlayCards();
    // Set every frame, because the text counts down to the next free draw.
    SetText({its_.m_oneButton->node, "Text"}, FreeText());
  }

  // ---- a draw: cards fly up until the result arrives

  bool IsPlaying() const override { return playAnimation_; }
  void OnSent() override {
    constexpr size_t showAnimationNum = 5;
    // Drops the previous prizes, which PlayCards would otherwise take for the new result.
    rewardItems_.clear();
    Refs<Rect> rest = animationObjList_;
    showAnimationObjList_.clear();
    // Chosen cards are removed from the copy, so none comes twice and animationObjList_ stays
    // complete.
    while (showAnimationObjList_.size() < showAnimationNum) {
      const auto card = rest.begin() + Random::Game().Int(0, int(rest.size()));
      showAnimationObjList_.push_back(*card);
      rest.erase(card);
    }
    playAnimation_ = IsPlayTreasure = true;
    curPlayIndex_ = 0;
  }
  void PlayCards() {
    constexpr double step = 0.2;
    if (FrameClock::Now() - curPlayTime_ < step) return;
    curPlayTime_ = FrameClock::Now();
    // Steps alternate between showing a card and hiding it. Card 0 appears at step 0 and goes at
    // step 1, card 1 appears at step 2, and the fifth card appears at step 8. Step 9 hides it and
    // ends the animation, about 1.8 seconds after the first card.
    const Ref<Node> before = curPlayIndex_ > 0 ? showAnimationObjList_[curPlayIndex_ - 1]->node : nullptr;
    const bool isShown = before && before->IsActiveSelf();
    if (isShown) before->SetActive(false);
    if (curPlayIndex_ == showAnimationObjList_.size()) {
      playAnimation_ = IsPlayTreasure = false;
      if (!rewardItems_.empty()) ShowRewards();
    } else if (!isShown) {
      ShowCard(curPlayIndex_++);
    }
  }
  void ShowCard(size_t index) {
    const Ref<Node> card = showAnimationObjList_[index]->node;
    // Cards 0 and 2 fly to the left, 1 and 3 to the right, and the last one straight up from the
    // common start.
    const Vec2 to = index + 1 == showAnimationObjList_.size() ? Vec2(130, 50)
        : index % 2 == 1                                      ? Vec2(400, 0)
                                                              : Vec2(-140, 0);
    card->SetActive(true);
    if (Ref<SimpleTween> tween = card->Get<SimpleTween>()) {
      tween->SetTweenPosition({Vec2(130, -180), to});
      tween->Play();
    }
  }
  void OnResult() override {
    ShowLuck();
    // If the cards are still playing, the prizes wait in rewardItems_ until PlayCards has
    // finished.
    if (!playAnimation_) ShowRewards();
  }
};
REGISTER(SkillTreasureHuntPanel);
