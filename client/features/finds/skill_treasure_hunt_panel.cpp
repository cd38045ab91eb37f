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

  SkillTreasureHuntPanelManifest its;
  Refs<Rect> animationObjList, showAnimationObjList;
  std::deque<Row<TreasureItemInfo>> showItems;  // books for the next tiles
  bool playAnimation = false;
  size_t curPlayIndex = 0;
  double curPlayTime = 0;

 public:
  SkillTreasureHuntPanel() : HuntPanel({Hunt::Skills, "ShowSkillTreasureItems", "test_ui_activity_6", "treasure_15"}) {}

 private:
  void Init() override {
    HuntPanel::Init();
    ReadManifest(its);
    animationObjList = {its.m_image_1, its.m_image_2, its.m_image_3, its.m_image_4, its.m_image_5, its.m_image_6,
        its.m_image_7, its.m_image_8, its.m_image_9, its.m_image_10};
    SetPhoto(its.HaveImg, CostPhoto());
    SetBtnClick(its.m_oneButton, {this, &SkillTreasureHuntPanel::ClickOneBtn});
    SetBtnClick(its.m_tenButton, {this, &SkillTreasureHuntPanel::ClickTenBtn});
  }
  void OnStart() override {
    HuntPanel::OnStart();
    SetText({its.m_tenButton->node, "Text"}, GetLanguageText("treasure_12"));
    showItems.clear();
    for (auto& tile : its.m_scrollView->node->Children()) FillTile(tile);
  }
  void ClickOneBtn() { Draw(1); }
  void ClickTenBtn() { Draw(10); }
  void SetAuto() { AutoBought() = !AutoBought(); }
  void TellLacking(int currency) override {
    constexpr int gold = 1;
    if (currency == gold) HuntPanel::TellLacking(currency);
    else GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(currency));
  }

  // ---- the moving books

  void FillTile(const Ref<Node>& tile) {
    if (showItems.empty())
      for (const TreasureItemInfo& row : loader->GetSkills())
        if (GameItemUtil::GetItemMainCfg(row.ItemID)) showItems.push_back(&row);
    if (showItems.empty()) return;
    const int id = showItems.front()->ItemID;
    showItems.pop_front();
    FillSlot({tile, "skill_icon", "skill_bg", "skill_frame"}, id);
    SetText({tile, "skill_name"}, GameItemUtil::GetItemName(id));
    tile->SetActive(true);
  }
  void OnUpdate() override {
    // `speed` is in units per second; `end` is the distance from the middle at which a tile starts again.
    constexpr float speed = 24, end = 900;
    for (auto& tile : its.m_scrollView->node->Children()) {
      Vec2 at = tile->GetRect()->AnchoredPosition();
      at.x -= speed * FrameClock::FrameTime();
      if (at.x <= -end) {
        FillTile(tile);
        at.x = end;
      }
      tile->GetRect()->SetAnchoredPosition(at);
    }
    SetActive(its.m_animation, !playAnimation);
    if (playAnimation) PlayCards();
    SetText({its.m_oneButton->node, "Text"}, FreeText());
  }

  // ---- a draw: cards fly up until the result arrives

  bool IsPlaying() const override { return playAnimation; }
  void OnSent() override {
    constexpr size_t showAnimationNum = 5;
    rewardItems.clear();
    Refs<Rect> rest = animationObjList;
    showAnimationObjList.clear();
    while (showAnimationObjList.size() < showAnimationNum) {
      const auto card = rest.begin() + Random::Game().Int(0, int(rest.size()));
      showAnimationObjList.push_back(*card);
      rest.erase(card);
    }
    playAnimation = IsPlayTreasure = true;
    curPlayIndex = 0;
  }
  void PlayCards() {
    constexpr double step = 0.2;
    if (FrameClock::Now() - curPlayTime < step) return;
    curPlayTime = FrameClock::Now();
    const Ref<Node> before = curPlayIndex > 0 ? showAnimationObjList[curPlayIndex - 1]->node : nullptr;
    const bool isShown = before && before->IsActiveSelf();
    if (isShown) before->SetActive(false);
    if (curPlayIndex == showAnimationObjList.size()) {
      playAnimation = IsPlayTreasure = false;
      if (!rewardItems.empty()) ShowRewards();
    } else if (!isShown) {
      ShowCard(curPlayIndex++);
    }
  }
  void ShowCard(size_t index) {
    const Ref<Node> card = showAnimationObjList[index]->node;
    const Vec2 to = index + 1 == showAnimationObjList.size() ? Vec2(130, 50)
        : index % 2 == 1                                     ? Vec2(400, 0)
                                                             : Vec2(-140, 0);
    card->SetActive(true);
    if (Ref<SimpleTween> tween = card->Get<SimpleTween>()) {
      tween->SetTweenPosition({Vec2(130, -180), to});
      tween->Play();
    }
  }
  void OnResult() override {
    ShowLuck();
    if (!playAnimation) ShowRewards();
  }
};
REGISTER(SkillTreasureHuntPanel);
