/*
 * Shows a card of tips and closes it when a touch ends elsewhere. ShowTips keeps a copy of the
 * request, and the later steps read and adjust that copy: ShowWorth may rename the sell button, so
 * it runs before ShowButtons puts the captions on screen.
 */
#include "features/tips/tips_card.h"

#include "base/clock.h"
#include "platform/draw/camera.h"
#include "platform/input/input.h"
#include "platform/widgets/pointer.h"
#include "ui/items/item_slot.h"
#include "ui/widgets/node_looks.h"

void TipsCard::ShowTips(const Tips& what) {
  tips = what;
  if (tips.captions.size() != tips.actions.size()) {  // then it has no buttons
    LogError("number wrong");
    tips.captions.clear();
    tips.actions.clear();
  }
  shownAt_ = FrameClock::Frame();
  Fill();
  ShowWorth();
  ShowButtons();
  Place();
}

// Puts the card in the half away from the finger. With a card of 0.4 screens the limit is 0.75 -
// 0.2 = 0.55: a finger at 0.4 sends it right, one at 0.6 left.
void TipsCard::Place() {
  const float screen = node->GetOrAdd<Rect>()->Width(), half = head.card->Width() / 2;
  if (const auto& touches = Input::Touches(); !touches.empty()) {  // or it stays in its half
    const float finger = touches.front().position.x / PanelManager::uiCamera()->PixelSize().x;
    const float middle = finger < 0.75f - half / screen ? 0.75f : 0.25f;
    head.card->SetAnchors({middle, 0.5f}, {middle, 0.5f});
  }
  constexpr float exit = 56;  // stands out at the right
  const float middle = head.card->AnchorMin().x * screen, least = half + Beside(), most = screen - half - exit;
  // Keeps the card on the screen. With a width of 1000, half 200 and nothing beside it, the middle
  // 750 is limited to 744, an offset of -6. If both limits clash, the left one wins.
  head.card->SetAnchoredPosition({std::max(least, std::min(most, middle + Beside() / 2)) - middle, 0});
}

void TipsCard::OnUpdate() {
  if (shownAt_ == FrameClock::Frame()) return;  // he opened it by a double tap
  for (const Input::Touch& touch : Input::Touches()) {
    const bool isLifted = touch.phase == Input::Phase::Up;
    if (!isLifted && touch.phase != Input::Phase::Down) continue;
    // Climbs from the node that was hit; reaching this panel means the touch was on it.
    Ref<Node> hit = Pointers::At(touch.position);
    while (hit && hit != node) hit = hit->Parent();
    if (hit) continue;
    if (isLifted) return Close();
  }
}

void TipsCard::ShowHead(
    const ItemLook& look, const std::string& name, const std::string& kind, const std::string& level) {
  ShowItem(head.item_icon, look, "");
  SetText(head.item_name, name);
  Write(head.item_type, kind);
  Write(head.item_level, level);
}
void TipsCard::Write(const Ref<Text>& line, const std::string& text) {
  SetText(line, text);
  SetActive(line, !text.empty());
}

// The order of this list decides, not that of the captions. Returns the number of captions if none
// fits.
static size_t MainOf(const std::vector<std::string>& captions) {
  for (auto wanted : {BUTTON_CONTENT::Use, BUTTON_CONTENT::Equip, BUTTON_CONTENT::Wear, BUTTON_CONTENT::PutInto,
           BUTTON_CONTENT::TakeOut, BUTTON_CONTENT::Buy})
    if (auto found = std::ranges::find(captions, TipsUtil::GetButtonContent(wanted)); found != captions.end())
      return size_t(found - captions.begin());
  return captions.size();
}
// A pile is sold as a whole, so its button says that, and what it brings stands above.
void TipsCard::ShowWorth() {
  // A price given by the caller goes before the item's own value.
  if (tips.price.count > 0)
    return Write(head.worth,
        GameItemUtil::GetLanguageThenFormat(
            "tips_price", {tips.price.count, WithoutMarkup(GameItemUtil::GetItemName(tips.price.thing))}));
  const auto sells = std::ranges::find(tips.captions, TipsUtil::GetButtonContent(BUTTON_CONTENT::Sell));
  if (sells == tips.captions.end() || !tips.thing) return Write(head.worth, "");
  const int count = std::max(1, tips.thing->Get(prop::Amount, 1));
  // A pile of 5 worth 30 each shows 150.
  Write(head.worth,
      GameItemUtil::GetLanguageThenFormat(count > 1 ? "tips_all_sell_for" : "tips_sells_for",
          {count * tips.thing->GetPropLong(prop::SellValue), count}));
  if (count > 1) *sells = GameItemUtil::GetLanguageThenFormat("tips_sell_all", {count});
}
void TipsCard::ShowButtons() {
  const size_t count = tips.captions.size();
  main_ = MainOf(tips.captions);
  const bool hasMain = main_ < count;
  // A main button alone leaves the row empty, so the row is hidden.
  SetActive(head.btns, count > size_t(hasMain));
  const auto buttons = ShowChildren(head.btns->node, int(count));
  for (size_t i = 0; i < buttons.size(); ++i) {
    SetCaption(buttons[i], tips.captions[i]);
    // The main action keeps its hidden place in the row, so places still match the actions.
    buttons[i]->SetActive(i != main_);
  }
  SetActive(head.mainBtn, hasMain);
  if (hasMain) SetCaption(head.mainBtn, tips.captions[main_]);
}
void TipsCard::Do(size_t i) {
  if (TakesOver(i)) return Close();
  // Copied and its owner held, so that both outlast Close.
  const TipsCallBack action = i < tips.actions.size() ? tips.actions[i] : TipsCallBack();
  const Ref<Object> owner = action.Target();
  Close();
  action();
}
