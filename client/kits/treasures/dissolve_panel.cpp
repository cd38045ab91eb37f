/*
 * Lets the player tick things of a bag, shows what they turn into, and hands the choice to the
 * derived screen's Resolve. BagChoice holds what is offered and chosen, and gets Show as its
 * callback to redraw the list and the sums. It exists from OnStart to OnClose, so the methods that
 * may run outside that time check for it first.
 */
#include "kits/treasures/dissolve_panel.h"

#include "core/texts/markup.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"

REGISTER(DissolveCell);

void DissolvePanel::Init() {
  ReadManifest(ui_);
  ui_.goods->SetHandler({this, &DissolvePanel::ShowThing});
  SetBtnClick(ui_.dissolve, {this, &DissolvePanel::Dissolve});
}
void DissolvePanel::OnStart() {
  choice_ = New<BagChoice>(
      bag_, [this](const Thing& thing) { return Offers(thing); }, Callback<void()>{this, &DissolvePanel::Show});
  // dust comes last
  choice_->SortBy([](const Thing& thing) {
    // False sorts before true, so things below level 1 go to the end. The minus signs put high
    // values first, and colour outweighs level: colour 4 at level 3 stands before colour 3 at
    // level 9.
    return std::tuple(
        thing->Get(prop::Level) < 1, -thing->Get(prop::Color), -thing->ConfigID(), -thing->Get(prop::Level));
  });
  choice_->onBag = [this] {
    if (!rests_) ChooseAgain();
  };
  ui_.goods->Resume(0);
  ChooseAgain();
}
void DissolvePanel::ChooseAgain() {
  if (choice_) choice_->Choose([this](const Thing& thing) { return Chooses(thing); });
}

void DissolvePanel::Rest(bool rests) {
  // Chooses again just when a rest ends, to catch up with the bag. A second Rest(false) does
  // nothing.
  if (std::exchange(rests_, rests) && !rests) ChooseAgain();
}
void DissolvePanel::Show() {
  if (!choice_ || rests_) return;
  const int count = int(choice_->Offered().size());
  ui_.goods->ResumeInPlace(count);
  ShowWorth(choice_->Chosen());
}
void DissolvePanel::ShowWorth(const std::vector<Thing>& chosen) {
  // Adds up by kind, so that two things worth 30 and 50 of the same kind fill one slot with 80.
  std::map<int, int64_t> sums;
  for (const Thing& thing : chosen)
    for (auto& [what, amount] : WorthOf(thing)) sums[what] += amount;
  Things worth;
  for (auto [what, amount] : sums)
    if (amount > 0) worth.emplace_back(what, amount);
  SetActive(ui_.into, !worth.empty());
  ShowItems(ui_.worth, worth);
}
std::string DissolvePanel::NoteOf(const Thing& thing) const { return GameItemUtil::GainLines(thing, "   "); }
void DissolvePanel::ShowThing(Ref<LoopViewPoolCell> cell, int index) {
  auto& its = cell.As<DissolveCell>()->ui;
  const Thing& thing = choice_->Offered().at(size_t(index));
  const int level = thing->Get(prop::Level), amount = thing->Get(prop::Amount);
  // An amount above 1 takes precedence over the level: 5 pieces show 5, a single one of level 3
  // shows Lv.3, and a single one of level 0 shows nothing.
  ShowItem(its.item, FindLook(thing), amount > 1 ? std::to_string(amount) : level > 0 ? Format("Lv.{0}", {level}) : "");
  SetText(its.name, GameItemUtil::GetItemName(thing->ConfigID()));
  SetText(its.note, NoteOf(thing));
  SetActive(its.chosen, choice_->Has(index));
}

std::vector<ThingsOfAKind> DissolvePanel::TakeKinds(BagChoice& choice) {
  std::map<int, int> kinds;
  // An amount of 0 counts as one piece: entries of 3 and 0 of a kind make 4.
  for (const Thing& thing : choice.Chosen()) kinds[thing->ConfigID()] += std::max(1, thing->Get(prop::Amount));
  // Only after the counting, which reads the choice.
  choice.Clear();
  std::vector<ThingsOfAKind> all;
  for (auto [kind, count] : kinds) all.push_back({kind, count});
  return all;
}
void DissolvePanel::ToggleThing(int, Ref<Node> cell) {
  if (const int index = ui_.goods->GetIndex(cell); choice_ && index >= 0) choice_->Toggle(index);
}
void DissolvePanel::TellThing(int, Ref<Node> picture) {
  const int index = ui_.goods->GetIndex(picture);
  if (choice_ && index >= 0) TipsUtil::OnlyShowTipsByNetObj(choice_->Offered().at(size_t(index)));
}
void DissolvePanel::Dissolve(int, Ref<Node>) {
  if (!choice_ || choice_->Chosen().empty()) return;
  const auto good = std::ranges::find_if(choice_->Offered(), [this](const Thing& thing) { return AsksFor(thing); });
  // The player may answer the question much later. The callback therefore holds its own reference
  // to the choice, and checks again that something is still chosen.
  const Callback<void()> send{this, [this, choice = choice_] {
    if (!choice->Chosen().empty()) Resolve(*choice);
  }};
  if (good == choice_->Offered().end()) {
    send();
  } else {
    GameItemUtil::CommonMessage(send, {},
        GameItemUtil::GetLanguageThenFormat("system_91000075", {GameItemUtil::GetItemName((*good)->ConfigID())}));
  }
  OnSent();
}
