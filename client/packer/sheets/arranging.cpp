#include "packer/sheets/arranging.h"

#include <algorithm>

#include "base/text.h"
#include "packer/sheets/offers.h"

namespace {
using Offers = std::vector<Offer>;

bool IsButton(const Offer& offer) { return offer.role == Role::Button; }
bool IsText(const Offer& offer) { return offer.role <= Role::Purse; }
bool Destroys(const Offer& offer) { return offer.Has("delete,destroy,discard,dissolve,leave,quit,logout,dismiss,kick,remove"); }
bool Confirms(const Offer& offer) {
  return offer.Has("confirm,yes,ok,sure,buy,get,take,receive,reward,start,enter,go,upgrade,use,save,send,submit,join,equip,wear,activate,compound,draw");
}

// Takes the offers out that are asked for.
template <class Wanted> Offers Take(Offers& from, const Wanted& wanted) {
  Offers taken;
  for (const Offer& offer : from) if (wanted(offer)) taken.push_back(offer);
  std::erase_if(from, wanted);
  return taken;
}
Offers Take(Offers& from, Role role) { return Take(from, [=](const Offer& offer) { return offer.role == role; }); }

class Arranger {
 public:
  explicit Arranger(NewBundle* bundle) : bundle_(bundle) {}
  std::string sheet;

  void Panel(const std::string& words, Offers offers);
  void Cell(Offers offers);

 private:
  void Line(int depth, const std::string& text) { sheet += std::string(size_t(depth), ' ') + text + "\n"; }
  // "take: button kind=TriggerListener", with what comes after it.
  void Widget(int depth, const Offer& offer, const std::string& part, const std::string& more = {}) {
    const std::string name = offer.name.empty() ? "" : offer.name + ": ", kind = offer.kind.empty() ? "" : " kind=" + offer.kind;
    Line(depth, name + part + kind + (more.empty() ? "" : " " + more));
  }
  static std::string Quoted(const std::string& words) { return "\"" + words + "\""; }
  static std::string Call(const char* event, const Offer& offer) { return offer.handler.empty() ? "" : std::string(event) + "=" + offer.handler; }

  // When there is a picture of what it says.
  std::string IconOf(const Offer& offer) const {
    const std::string icon = LowerCase(offer.words);
    return !bundle_ || bundle_->Find("Sprite", icon).empty() ? "" : " icon=" + Quoted(icon);
  }

  void Frame(const std::string& words, Offers& offers);
  void Lists(int depth, const Offers& lists, bool alone);
  void Inset(int depth, Offers offers, int width);
  void Form(int depth, Offers offers);
  void Dialog(const std::string& words, Offers offers);
  void Tiles(int depth, const Offers& buttons);

  void Control(int depth, const Offer& offer);
  void Slots(int depth, Offers& offers, const char* size);
  void Button(int depth, const Offer& offer, bool isPrimary, const std::string& more = {});
  static const Offer* PrimaryOf(const Offers& buttons);

  NewBundle* bundle_;
};

// ---- single widgets

void Arranger::Button(int depth, const Offer& offer, bool isPrimary, const std::string& more) {
  Widget(depth, offer, isPrimary ? "button primary" : Destroys(offer) ? "button danger" : "button",
         Quoted(offer.words) + " " + Call("click", offer) + " " + more);
}

const Offer* Arranger::PrimaryOf(const Offers& buttons) {
  for (const Offer& button : buttons) if (Confirms(button) && !Destroys(button)) return &button;
  return buttons.size() == 1 && !Destroys(buttons[0]) ? &buttons[0] : nullptr;
}

void Arranger::Control(int depth, const Offer& offer) {
  switch (offer.role) {
    case Role::Field: return Widget(depth, offer, "field", Call("changed", offer));
    case Role::Toggle: return Widget(depth, offer, "toggle", Call("changed", offer));
    case Role::Slider: return Widget(depth, offer, "slider", Call("changed", offer));
    case Role::Choice: return Widget(depth, offer, "choice", Call("changed", offer));
    case Role::Bar: return Widget(depth, offer, "bar");
    case Role::Icon:
    case Role::Frame: return Line(depth, offer.name + ": icon large");
    case Role::Picture: return Line(depth, offer.name + ": picture size=164,92");
    case Role::Other:
      Line(depth, offer.name + ": node");
      if (offer.kind != "Rect") Line(depth + 1, "+ " + offer.kind);
      return;
    default: return Widget(depth, offer, "text value", Quoted(""));
  }
}

// Icons with their frames and counts, as far as they go together.
void Arranger::Slots(int depth, Offers& offers, const char* size) {
  const Offers icons = Take(offers, Role::Icon), frames = Take(offers, Role::Frame);
  Offers counts = icons.empty() ? Offers() : Take(offers, Role::Count);
  for (size_t i = 0; i < std::max(icons.size(), frames.size()); ++i) {
    Line(depth, std::string("slot") + size + (i < counts.size() ? " count=0" : ""));
    if (i < frames.size()) Line(depth + 1, "Frame: as=" + frames[i].name);
    if (i < icons.size()) Line(depth + 1, "Icon: as=" + icons[i].name);
    if (i < counts.size()) Line(depth + 1, "Count: as=" + counts[i].name);
  }
  if (counts.size() > icons.size()) offers.insert(offers.end(), counts.begin() + int(icons.size()), counts.end());
}

// ---- panels

// Title, way out, tabs and purses: what every book has.
void Arranger::Frame(const std::string& words, Offers& offers) {
  const Offers titles = Take(offers, Role::Title), tabs = Take(offers, Role::Tab), closes = Take(offers, Role::Close);
  const Offers purses = Take(offers, Role::Purse);
  Line(0, (tabs.empty() ? "book " : "book tabs ") + Quoted(words));
  if (!titles.empty()) Line(1, "Title: as=" + titles[0].name);
  if (!closes.empty()) Line(1, "Close: as=" + closes[0].name + (closes[0].handler.empty() ? "" : " TriggerListener.triggers=\"Click " + closes[0].handler + "\""));
  const bool drawn = std::ranges::all_of(tabs, [this](auto& tab) { return !IconOf(tab).empty(); });
  for (const Offer& tab : tabs)
    for (int i = 1; i <= (tab.many ? 4 : 1); ++i) {
      Offer one = tab;
      if (tab.many) one.name += std::to_string(i), one.words += " " + std::to_string(i);
      Widget(1, one, drawn ? "tab" : "tab plain", Quoted(one.words) + " " + Call("select", one) + (drawn ? IconOf(tab) : "") + (tab.many ? " as=" + tab.name : ""));
    }
  for (size_t i = 0; i < std::min<size_t>(3, purses.size()); ++i)
    Widget(1, purses[i], "purse", purses[i].Has("diamond,jade") ? "icon=diamond amount=0" : "icon=coins amount=0");
  for (auto* more : {&titles, &closes, &purses})
    for (size_t i = more == &purses ? 3 : 1; i < more->size(); ++i) offers.push_back((*more)[i]);
}

void Arranger::Lists(int depth, const Offers& lists, bool alone) {
  Line(depth, "column grow");
  for (const Offer& list : lists) {
    const bool isAcross = list.kind == "LoopHorizontalScrollView";
    Widget(depth + 1, list, isAcross ? "strip" : alone ? "list wide" : "list", std::string("cell=") + (list.cell.empty() ? "LoopViewPoolCell" : list.cell) + (isAcross ? "" : " grow"));
  }
}

void Arranger::Inset(int depth, Offers offers, int width) {
  Line(depth, "inset" + (width ? " width=" + std::to_string(width) : ""));
  const Offers buttons = Take(offers, IsButton), pictures = Take(offers, Role::Picture);
  const size_t lines = offers.size() + 4 * pictures.size() + buttons.size() / 2 * 2;
  const bool scrolls = lines > 13;
  const int inner = scrolls ? ++depth : depth;
  if (scrolls) Line(depth, "scroll grow");
  ++depth;
  for (const Offer& picture : pictures) Line(depth, picture.name + ": picture height=164");
  for (const Offer& name : Take(offers, Role::Name)) Widget(depth, name, "text heading", Quoted(name.words));
  for (const Offer& story : Take(offers, Role::Story)) Widget(depth, story, "text long", Quoted(story.words));
  const bool hasSlots = std::ranges::any_of(offers, [](auto& offer) { return offer.role == Role::Icon || offer.role == Role::Frame; });
  std::string slots;
  if (hasSlots) {
    std::string before = std::exchange(sheet, "");
    Line(depth, "rule");
    Line(depth, "row gap=10");
    Slots(depth + 1, offers, "");
    slots = std::exchange(sheet, before);
  }
  for (const Offer& text : Take(offers, IsText)) Widget(depth, text, "pair", Quoted(text.words));
  for (const Offer& offer : offers) {
    Line(depth, "row height=78");
    Line(depth + 1, "text soft grow " + Quoted(offer.words));
    Control(depth + 1, offer);
  }
  sheet += slots;
  depth = inner + (scrolls ? 0 : 1);
  if (!scrolls) Line(depth, "space");
  const Offer* primary = PrimaryOf(buttons);
  Offers others;
  for (const Offer& button : buttons) if (&button != primary) others.push_back(button);
  for (size_t i = 0; i < others.size(); i += 2) {
    Line(depth, "row");
    for (size_t n = i; n < std::min(i + 2, others.size()); ++n) Button(depth + 1, others[n], false, "width=1 grow");
  }
  if (primary) Button(depth, *primary, true);
}

void Arranger::Tiles(int depth, const Offers& buttons) {
  Line(depth, "grid fill cell=240,184 gap=24");
  for (const Offer& button : buttons) Widget(depth + 1, button, "tile", Quoted(button.words) + " " + Call("click", button) + IconOf(button));
}

void Arranger::Dialog(const std::string& words, Offers offers) {
  const Offers buttons = Take(offers, [](const Offer& offer) { return IsButton(offer) || offer.role == Role::Close; }), titles = Take(offers, Role::Title);
  Line(0, "dialog " + Quoted(words));
  if (!titles.empty()) Line(1, "Title: as=" + titles[0].name);
  for (const Offer& text : offers)
    text.role == Role::Story || offers.size() == 1 ? Widget(1, text, "text long", Quoted(text.words)) : Widget(1, text, "pair", Quoted(text.words));
  Line(1, "answers");
  const Offer* primary = PrimaryOf(buttons);
  for (const Offer& button : buttons) if (&button != primary) Button(2, button, false, button.role == Role::Close && button.handler.empty() ? "click=OnCloseEvent least=260,88" : "least=260,88");
  if (primary) Button(2, *primary, true, "least=260,96");
  if (buttons.empty()) Line(2, "button primary \"All right\" click=OnCloseEvent least=260,96");
}

void Arranger::Form(int depth, Offers offers) {
  const Offers buttons = Take(offers, IsButton), stories = Take(offers, Role::Story);
  const bool two = offers.size() > 6, scrolls = offers.size() > 12;
  Line(depth++, "column gap=24");
  for (const Offer& story : stories) Widget(depth, story, "text long", Quoted(story.words));
  const int foot = depth;
  if (scrolls) Line(depth++, "scroll grow");
  if (two) Line(depth++, "row gap=32");
  for (size_t i = 0; i < offers.size(); ++i) {
    if (i == 0 || (two && i == (offers.size() + 1) / 2)) Line(depth, two ? "column gap=12 width=1 grow" : "column gap=12");
    Line(depth + 1, "line " + Quoted(offers[i].words));
    Control(depth + 2, offers[i]);
  }
  if (!scrolls) Line(foot, "space");
  if (buttons.empty()) return;
  Line(foot, "row");
  const Offer* primary = PrimaryOf(buttons);
  for (const Offer& button : buttons) if (Destroys(button)) Button(foot + 1, button, false);
  Line(foot + 1, "space");
  for (const Offer& button : buttons) if (&button != primary && !Destroys(button)) Button(foot + 1, button, false);
  if (primary) Button(foot + 1, *primary, true, "least=280,96");
}

void Arranger::Panel(const std::string& words, Offers offers) {
  const auto count = [&](auto&& is) { return size_t(std::ranges::count_if(offers, is)); };
  const size_t buttons = count(IsButton), texts = count(IsText), others = offers.size() - buttons - texts - count([](auto& offer) { return offer.role == Role::Close; });
  if (others == 0 && texts <= 4 && buttons <= 3) return Dialog(words, offers);
  Frame(words, offers);
  const Offers lists = Take(offers, Role::List), figures = lists.empty() ? Take(offers, Role::Figure) : Offers();
  if (!lists.empty() || !figures.empty()) {
    Line(1, "row gap=26");
    if (!lists.empty()) Lists(2, lists, offers.empty());
    for (const Offer& figure : figures) Widget(2, figure, "stage grow");
    if (!offers.empty()) Inset(2, offers, figures.empty() ? 0 : 570);
  } else if (buttons > 6 && buttons == offers.size()) {
    Tiles(1, offers);
  } else {
    Form(1, offers);
  }
}

// ---- cells

void Arranger::Cell(Offers offers) {
  const size_t texts = size_t(std::ranges::count_if(offers, [](auto& offer) { return IsText(offer) && offer.role != Role::Count; }));
  const bool hasIcon = std::ranges::any_of(offers, [](auto& offer) { return offer.role == Role::Icon || offer.role == Role::Frame; });
  if (texts == 0 && hasIcon) {  // an item, in a grid of them
    Line(0, "cell size=128,128");
    Slots(0, offers, "");
    for (const Offer& offer : offers) Line(0, offer.name + ": node"), Line(1, "+ " + offer.kind);
    return;
  }
  Line(0, "cell height=132");
  const bool isTable = texts > 3;  // columns
  Line(0, isTable ? "line height=132" : "entry");
  Slots(1, offers, " small");
  Offers written = Take(offers, IsText);
  std::ranges::stable_sort(written, {}, [](auto& offer) { return offer.role == Role::Name || offer.role == Role::Title ? 0 : 1; });
  for (size_t i = 0; i < written.size(); ++i)
    Widget(1, written[i], i == 0 ? "text name" : isTable ? "text" : i == 1 ? "text note" : "text value", isTable ? "width=1 grow" : "");
  for (const Offer& offer : offers)
    IsButton(offer) || offer.role == Role::Tab || offer.role == Role::Close ? Button(1, offer, false) : Control(1, offer);
}
}  // namespace

std::string ArrangePanel(const ClassInfo& info, const std::string& panel, NewBundle& bundle) {
  Arranger arranger(&bundle);
  arranger.Panel(WordsOf(panel), OffersOf(info));
  return arranger.sheet;
}

std::string ArrangeCell(const ClassInfo& info) {
  Arranger arranger(nullptr);
  arranger.Cell(OffersOf(info));
  return arranger.sheet;
}
