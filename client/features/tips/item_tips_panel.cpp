/*
 * Runs the card for items, equipment, souls, runes and skills. ShowTips stores the captions and
 * actions, lets Fill choose the filler for the kind, and then arranges the texts. A click finds
 * its action by its place in callBackList_. Leave empties that list and closes the card, so
 * whatever is needed afterwards has to be taken out first.
 */
#include "features/tips/item_tips_panel.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/language.h"
#include "features/tips/companion_food.h"
#include "platform/widgets/layout.h"
#include "ui/lists/ways.h"
#include "ui/openings/bag.h"

REGISTER(ItemTipsPanel);

void ItemTipsPanel::Init() {
  ReadManifest(ui);
  // MaskSet moves this edge later, so its original place is saved before any tips are shown.
  y_ = ui.bg->OffsetMin().y;
  const auto runs = [this](size_t action) { return [this, action] { Run(action); }; };
  SetBtnClick(ui.m_btnUse, {this, runs(0)});
  SetBtnClick(ui.m_btnResolve, {this, [this] { DoResolve(); }});
  SetBtnClick(ui.m_btnPuton, {this, runs(2)});
  SetBtnClick(ui.m_btnPutoff, {this, runs(3)});
  SetBtnClick(ui.m_btnUpgrade, {this, runs(4)});
  SetBtnClick(ui.m_btnExit, {this, [this] { Close(); }});
  SetBtnClick(ui.hrefEventTrigger, {this, [this] { DoHrefEvent(); }});
}
void ItemTipsPanel::OnClose() {
  nameList_.clear();
  callBackList_.clear();
}
void ItemTipsPanel::OnDisable() {
  isShowLink_ = true;
  for (auto& image : {ui.item_icon, ui.item_frame, ui.item_bg}) SetPhoto(image, "");
}

void ItemTipsPanel::ShowTips(const Tips& tips) {
  // Comes before Fill, because the fillers read both lists to decide on buttons, pages and ways.
  SetButtonCallBack(tips.captions, tips.actions);
  itemPos_ = tips.thing ? NetObjectManager::GetViewObjectIndex(tips.thing) : -1;
  Fill(tips);
  if (!ui.scrollContent) return;
  Layouts::Now(ui.scrollContent->node);
  ui.scrollContent->SortChild();
}
void ItemTipsPanel::Fill(const Tips& tips) {
  if (tips.thing) return InitTips(tips.thing, tips.kind, tips.argument, tips.warehouseScore);
  switch (tips.kind) {
    case ITEM_CLASSIFY::ITEM:
    case ITEM_CLASSIFY::Equip:
      // An id alone gets a temporary object, so that both cases can share InitTips.
      return InitTips(New<NetObject>(0, tips.id), tips.kind, tips.argument, tips.warehouseScore);
    case ITEM_CLASSIFY::SOUL: return InitSoulItem(tips.id);
    case ITEM_CLASSIFY::Rune: return InitRuneItem(tips.id);
    // Any other kind is taken as the id of a skill.
    default: return ShowSkill(tips.id);
  }
}

// ---- actions

void ItemTipsPanel::SetButtonCallBack(const std::vector<std::string>& names, const std::vector<TipsCallBack>& actions) {
  if (names.size() != actions.size()) return LogError("number wrong");
  nameList_ = names;
  callBackList_ = actions;
  const auto buttons = ui.btns->node->Children();
  for (size_t i = 0; i < names.size() && i < buttons.size(); ++i) SetText({buttons[i], "Text"}, names[i]);
}

void ItemTipsPanel::Leave() {
  callBackList_.clear();
  Close();
}
void ItemTipsPanel::Run(size_t index) {
  if (index >= callBackList_.size()) return;
  // Copied, because Leave clears the list that holds it. The owner is held as well, so that
  // closing the card can't release the target before the action runs.
  const TipsCallBack action = callBackList_[index];
  const Ref<Object> owner = action.Target();
  Leave();
  action();
}

// The second button. For some items it first offers to feed a companion, or opens the panel to change a name.
void ItemTipsPanel::DoResolve() {
  constexpr int namesCard = 3400;
  const auto item = GameItemUtil::GetItemMainCfg(ItemMainID_);
  // The first case that applies wins: companion, name card, the caller's second action, then the
  // item's own link. If none does, the click just closes the card.
  if (item && OfferToCompanion(ItemMainID_)) return Leave();
  if (item && item->Type == namesCard) {
    OpenPanel(ChooseName{.what = ParseInt(item->SubType), .card = itemPos_});
    return Leave();
  }
  if (callBackList_.size() >= 2 && callBackList_[1]) return Run(1);
  if (item && !item->UseHrefEvent.empty()) HyperlinkManager::BeginHyperlink(ParseInt(item->UseHrefEvent));
  Leave();
}

// ---- ways to get the item

void ItemTipsPanel::DoHrefEvent() {
  const auto item = GameItemUtil::GetItemMainCfg(ItemMainID_);
  if (!item || item->HrefEvent.empty()) return;
  hrefEventList_.clear();
  // Keeps the links in the order of the list on screen, since OnHrefEventClick finds a link by the
  // place of its row.
  for (std::string_view link : Split(item->HrefEvent, ',')) hrefEventList_.push_back(ParseInt(link));
  ListWays(ui.hrefEventContent, hrefEventList_);
  SetActive(ui.hrefEventPanel, true);
}
void ItemTipsPanel::OnHrefEventClick(int, Ref<Node> way) {
  // A negative place becomes a huge number in the cast, so the one comparison below rejects it
  // too.
  const auto place = size_t(PlaceInRow(ui.hrefEventContent, way));
  if (place >= hrefEventList_.size()) return;
  const int link = hrefEventList_[place];
  Leave();
  HyperlinkManager::BeginHyperlink(link);
}
