/*
 * Keeps what wants to come by itself in a queue, sorted by kind, and starts an entry when Has
 * finds the player free for it. Has combines the player's state, the registered Occupations, the
 * visible panels and the open windows. What a panel stands for is looked up by its name among the
 * StandsAs objects, which enter themselves when they are constructed. Panels that are already open
 * can ask Has as well, and pass themselves so that they don't block themselves.
 */
#include "ui/panels/turns.h"

#include <map>

#include "base/registry.h"
#include "base/text.h"
#include "net/role_here.h"
#include "net/server_time_manager.h"
#include "platform/device/preferences.h"
#include "ui/look/book_frame.h"
#include "ui/pages/tab_host.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/panel_manager.h"

REGISTER(Turns);

// StandsAs objects are statics of many files, constructed in no fixed order between files, so the
// map is created at its first use.
static std::map<std::string, const StandsAs*, std::less<>>& Standing() {
  static std::map<std::string, const StandsAs*, std::less<>> panels;
  return panels;
}
// The map holds only a pointer, so a StandsAs must live as long as the program. If a name comes
// twice, the first one stays.
StandsAs::StandsAs(const char* panel, std::optional<Turn> kind) : turn(kind) { Standing().emplace(panel, this); }
const StandsAs* StandsAs::Find(std::string_view panel) {
  auto found = Standing().find(panel);
  return found == Standing().end() ? nullptr : found->second;
}

static bool IsOccupied(Turn kind) {
  static const std::vector<const ClassInfo*> classes = ClassesOf(typeid(Occupation));
  return std::ranges::any_of(
      classes, [&](const ClassInfo* info) { return info->Make().As<Occupation>()->Keeps(kind); });
}

// One a day, whatever it is for.
static bool BeginsFirstAdvertOfToday() {
  const std::string last = OfRole("advert"),
                    today = ServerTimeManager::GetCurrDateTime().ToString("yyyyMMdd");
  // Asking uses up the day, so call this only when an advert is about to begin.
  if (Preferences::GetString(last) == today) return false;
  Preferences::SetString(last, today);
  return true;
}

// Whether a panel is there that goes first. Hints may point into a talk as well, or at what is new.
static bool IsBehindAnother(Turn kind, const UIBase* asks) {
  const auto isFirst = [kind](Turn other, bool isLater) {
    const bool isWindow = other == Turn::Gift || other == Turn::Advert;
    // An open gift counts as an offer: it holds back a waiting offer, but not a chapter, which
    // comes earlier in Turn.
    if (isWindow) other = Turn::Offer;  // once it has come; a card beside the game waits behind it
    return other < kind || (other == kind && (isLater || isWindow));
  };
  // True while the loop is at panels opened before `asks`; these win among equals. Without `asks`
  // it stays true, so an open panel of the same kind blocks the queue.
  bool isLater = true;
  for (auto& panel : PanelManager::OpenPanels()) {
    if (panel.get() == asks) isLater = false;
    const StandsAs* other =
        panel && panel.get() != asks && panel->node->IsActive() ? StandsAs::Find(panel->uiName) : nullptr;
    // Of the panels, only a visible chapter card holds back a hint.
    if (kind == Turn::Hint && other && other->turn != Turn::Chapter) continue;
    if (other && other->turn && isFirst(*other->turn, isLater)) return true;
  }
  return false;
}

// Whoever he has walked up to speaks beside tips and messages, but not into a screen, a choice or what has just been
// reached.
static bool IsAnyScreenOpen() {
  auto isScreen = [](const Ref<UIBase>& panel) {
    return panel && panel->node->IsActive() && (panel.As<TabHost>() || panel->node->GetBelow<BookFrame>());
  };
  return PanelManager::HasPanelLevelOne() || PanelManager::IsOpen("ItemSelectPanel") ||
      PanelManager::IsOpen("TitleObtainUIPanel") || PanelManager::IsOpen("TransferSucceedPanel") ||
      std::ranges::any_of(PanelManager::OpenPanels(), isScreen);
}
static bool IsAtAWindow(Turn kind) {
  if (kind == Turn::Hint || kind == Turn::Gain) return false;
  if (kind != Turn::Talk) return GameItemUtil::IsAnyWindowOpen();
  return IsAnyScreenOpen() || Turns::Shows(Turn::Offer) || Turns::Shows(Turn::Gift) || Turns::Shows(Turn::Advert);
}

bool Turns::Has(Turn kind, const UIBase* asks) {
  Ref<NetObject> player = MainPlayer();
  if (!player || player->GetPropInt("Dead") != 0) return false;
  return !IsOccupied(kind) && !IsBehindAnother(kind, asks) && !IsAtAWindow(kind);
}

bool Turns::Shows(Turn kind) {
  return std::ranges::any_of(PanelManager::OpenPanels(), [kind](const Ref<UIBase>& panel) {
    const StandsAs* stands = panel && panel->node->IsActive() ? StandsAs::Find(panel->uiName) : nullptr;
    return stands && stands->turn == kind;
  });
}

void Turns::Add(Waiting asked) {
  auto& waiting = Instance()->waiting_;
  asked.whose = RoleHere();
  const auto isSame = [&](const Waiting& other) {
    if (other.whose != asked.whose) return false;
    // Entries from AskToOpen each carry a new lambda, so they are compared by the panel's name
    // instead.
    return asked.panel.empty() ? other.begin == asked.begin : other.panel == asked.panel;
  };
  if (std::ranges::any_of(waiting, isSame)) return;
  // upper_bound puts the new entry behind those of its kind, so equals begin in the order in which
  // they asked.
  waiting.insert(std::ranges::upper_bound(waiting, asked.kind, {}, &Waiting::kind), std::move(asked));
}
void Turns::Ask(Turn kind, Callback<void()> begin) { Add({kind, std::move(begin), {}}); }
void Turns::AskToOpen(const std::string& panel) {
  if (const StandsAs* stands = StandsAs::Find(panel); stands && stands->turn)
    Add({*stands->turn, {Instance().get(), [panel] { OpenPanel(panel); }}, panel});
}

// One a frame: what it opens is in the way of the next.
void Turns::OnUpdate() {
  std::erase_if(waiting_, [](const Waiting& entry) { return !entry.begin; });
  if (waiting_.empty()) return;
  const auto mayBegin = [now = RoleHere()](const Waiting& entry) {
    return (entry.whose == 0 || entry.whose == now) && Has(entry.kind);
  };
  // Not only the front is tried: while a window holds back an offer, a gain behind it may still
  // begin.
  auto next = std::ranges::find_if(waiting_, mayBegin);
  if (next == waiting_.end()) return;
  // Copied, and the entry erased before the call, because `begin` may ask for another turn and so
  // change waiting_.
  const Callback<void()> begin = next->begin;
  // An advert beyond the daily one is dropped, not kept for tomorrow.
  const bool mayCome = next->kind != Turn::Advert || BeginsFirstAdvertOfToday();
  waiting_.erase(next);
  if (mayCome) begin.OnItsOwn();
}
