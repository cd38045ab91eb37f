/*
 * Turns the widgets that a panel's class offers into the text of a sheet, and chooses the layout
 * by their roles and numbers. Arrange decides between a dialog and a book; below the head of a
 * book come lists with a foot, a row of two sides, tiles or a form. Take removes the offers that
 * it returns, so a step sees only what earlier steps have left, and another order of steps puts
 * widgets elsewhere. Lines go to `text` with a depth that nests them; parts that belong further
 * down are first written to a SheetLines of their own and appended later.
 */
#include "packer/sheets/arranging.h"

#include <ranges>

#include "base/join.h"
#include "base/text.h"
#include "packer/sheets/arranging_cells.h"
#include "packer/sheets/look.h"
#include "packer/sheets/words.h"

namespace {
// Returns true for a text to read, not just a single word.
bool IsLong(const Offer& offer) {
  // A story with one of these words in its name counts as short, and so does one that is named
  // just "text".
  return offer.role == Role::Story && !offer.Has("hint,tip,tips,prompt,notice") &&
      PartsOf(offer.name) != std::vector<std::string>{"text"};
}

// Estimates the width of buttons side by side.
size_t WidthOf(const Offers& buttons) {
  // Up to 6 letters the least width of 164 counts: "Buy" takes 16 + 164 = 180. A button with 10
  // letters takes 16 + 48 + 170 = 234. The 16 is the gap to the next one.
  size_t width = 0;
  for (const Offer& button : buttons) width += 16 + std::max<size_t>(164, 48 + 17 * button.words.size());
  return width;
}

// Arranges one panel. `text` only grows, and hasTabs_ must be set by Book before Inset reads it.
// The look and the bundle are kept as references, so they must outlive this object.
class PanelArranger : public SheetLines {
 public:
  PanelArranger(const Look& look, NewBundle& bundle) : look_(look), bundle_(bundle) {}
  void Arrange(const std::string& title, Offers offers, bool isPage);

 private:
  void AddUnseen(Offers& unseen);

  // Dialogs, and their parts from top to bottom.
  static bool FitsDialog(Offers offers);
  void Dialog(const std::string& title, Offers& offers);
  void Names(Offers& offers);  // with the item that they belong to
  void Values(const Offers& values, bool isAlone);
  void Fields(const Offers& fields);
  void Cross(const Offer& close);
  void Answers(Offers buttons);

  // Books, and their parts.
  void Book(const std::string& title, Offers& offers, Offers& unseen);
  void Tab(const Offer& tab, bool isDrawn);
  static bool FitsFoot(const Offers& offers);
  void RowOf(const Offers& lists, const Offers& figures, const Offers& others);
  void Tiles(int depth, const Offers& buttons);
  void Form(int depth, Offers& offers);
  void Lines(int depth, const Offers& controls);

  enum class Beside { Nothing, Inset, Text };  // what is next to the lists; a text to read needs more room than they do
  void Lists(int depth, const Offers& lists, Beside beside);
  void Captions(int depth, Offers cell);  // above a list that is a table
  void Foot(int depth, Offers offers, bool isPage);
  void Inset(int depth, Offers offers, const std::string& size, const Offers& figures = {});
  // Two side by side if they have no more letters than this.
  void InsetButtons(int depth, const Offers& buttons, size_t letters);

  std::string IconOf(const Offer& offer) const;  // returns "" if there is no picture for its meaning
  // A list without a cell class, or with an unknown one, gives no offers.
  Offers CellIn(const Offer& list) const {
    const ClassInfo* cell = list.cell.empty() ? nullptr : bundle_.Class(list.cell);
    return cell ? OffersOf(*cell, look_) : Offers();
  }

  const Look& look_;
  NewBundle& bundle_;
  bool hasTabs_ = false;
};

// The look may name a picture for these words; otherwise the words themselves in lower case are
// tried. The result begins with a space, so callers can append it to other values as it is.
std::string PanelArranger::IconOf(const Offer& offer) const {
  const std::string* known = look_.FindWord("icon_" + Joined(PartsOf(offer.words), "_"));
  const std::string icon = known ? *known : LowerCase(offer.words);
  return bundle_.Find("Sprite", icon).empty() ? "" : " icon=" + Quoted(icon);
}

void PanelArranger::Arrange(const std::string& title, Offers offers, bool isPage) {
  // Taken first, because FitsDialog refuses offers of a role that it doesn't count.
  Offers unseen = Take(offers, Role::Unseen);
  if (!isPage && FitsDialog(offers)) {
    Dialog(title, offers);
    return AddUnseen(unseen);
  }
  // Takes title, close button, tabs and currencies out of `offers` and puts the surplus back, so
  // the choices below see only what the page itself must hold.
  Book(title, offers, unseen);
  const Offers lists = Take(offers, Role::List);
  if (!lists.empty())  // a node around a list is invisible
    for (const Offer& room : Take(offers, Role::Room)) unseen.push_back(room);
  if (!lists.empty() && FitsFoot(offers)) {
    Line(1, "column gap=24");
    Lists(2, lists, Beside::Nothing);
    if (!offers.empty()) Foot(2, offers, true);
    return AddUnseen(unseen);
  }
  const Offers figures = Take(offers, Role::Figure);
  // Seven or more widgets become tiles if all of them are buttons. Six buttons, or a single text
  // among them, lead to a form.
  if (!lists.empty() || !figures.empty()) RowOf(lists, figures, offers);
  else if (offers.size() > 6 && std::ranges::all_of(offers, &Offer::IsButton)) Tiles(1, offers);
  else Form(1, offers);
  AddUnseen(unseen);
}

// Adds nodes without a look of their own. They come first, so that paths find them before nodes of parts with the same
// name.
void PanelArranger::AddUnseen(Offers& unseen) {
  SheetLines nodes;
  nodes.Unseen(1, unseen);
  // The first line is the dialog or book itself, and the nodes go right behind it. So this must
  // run after the layout is written.
  text.insert(text.find('\n') + 1, nodes.text);
}

// ---- a dialog

// Returns true if the content fits a dialog: a few widgets of each kind, or the facts about one item.
bool PanelArranger::FitsDialog(Offers offers) {
  // Removes a number and its buttons from `offers`, because together they need only the room of a text.
  SheetLines().Stepper(0, offers);
  const int texts = Count(offers, &Offer::IsText), buttons = Count(offers, &Offer::IsButton);
  const int fields = Count(offers, Role::Field) + Count(offers, Role::Choice) + Count(offers, Role::Slider);
  const int checks = Count(offers, Role::Toggle);
  const int items = Count(offers, &Offer::IsPartOfItem) + Count(offers, Role::Item) + Count(offers, Role::Items);
  const int marks = Count(offers, Role::Mark), closes = Count(offers, Role::Close);
  // A widget of any other role, such as a list, a tab or a picture, makes the sum too small and
  // leads to a book.
  if (texts + buttons + fields + checks + items + marks + closes != int(offers.size())) return false;
  // Six texts and two buttons are too much for a small dialog, but they fit a card if there is
  // also an item with a name.
  const bool isSmall = texts <= 5 && buttons <= 3 && fields <= 3 && checks <= 2 && items <= 6;
  const bool isCard = items > 0 && Count(offers, Role::Name) > 0 && texts <= 10 && buttons <= 4 && fields + checks <= 1;
  return isSmall || isCard;
}

void PanelArranger::Dialog(const std::string& title, Offers& offers) {
  SheetLines number;
  // Goes first, so that the buttons of the number don't become answers. Its lines are added
  // further down, above the answers.
  number.Stepper(1, offers);
  const Offers answers = Take(offers, [](auto& offer) { return offer.IsButton() || offer.role == Role::Close; });
  const Offers titles = Take(offers, Role::Title), stories = Take(offers, Role::Story);
  const Offers fields = Take(offers, &Offer::IsControl);
  Line(0, "dialog " + Quoted(title));
  if (!titles.empty()) Line(1, "Title: as=" + titles[0].name);
  for (size_t i = 1; i < titles.size(); ++i) Widget(1, titles[i], "text heading");
  Names(offers);
  for (const Offer& story : stories) Widget(1, story, "text long fleeting");
  Items(1, offers);
  Values(Take(offers, &Offer::IsText), stories.empty() && fields.empty());
  Fields(fields);
  Marks(1, offers, false);
  text += number.text;
  Answers(answers);
}

void PanelArranger::Names(Offers& offers) {
  const Offers names = Take(offers, Role::Name);
  if (Count(offers, &Offer::IsPartOfItem) == 0) {
    for (const Offer& name : names) Widget(1, name, "text heading");
    return;
  }
  Line(1, "row gap=24");  // the item, and its description next to it
  // Only a single slot leaves room for a name and notes next to it. With more slots, or none, all
  // names go below the row, so the loop at the end starts at 0 instead of 1.
  const bool isOne = Slots(2, offers, "") == 1;
  if (isOne) Line(2, "column gap=4 grow");
  if (isOne && !names.empty()) {
    Widget(3, names[0], "text heading");
    const auto isNote = [](auto& offer) { return offer.Has("type,kind,quality,level") && offer.IsText(); };
    for (const Offer& note : Take(offers, isNote)) Widget(3, note, "text note");
  }
  for (size_t i = isOne ? 1 : 0; i < names.size(); ++i) Widget(1, names[i], "text soft");
}

void PanelArranger::Values(const Offers& values, bool isAlone) {
  if (isAlone && values.size() == 1) {
    Widget(1, values[0], "text long");
    return;
  }
  for (const Offer& value : values) Widget(1, value, "pair", Quoted(value.words));
}

void PanelArranger::Fields(const Offers& fields) {
  for (const Offer& field : fields) {
    // A toggle stands directly in the row after its growing caption. Other controls get a column
    // that takes the rest of the width, so they are one level deeper.
    const bool isWide = field.role != Role::Toggle;
    Line(1, "row height=88 gap=24");
    Line(2, std::string("text soft ") + (isWide ? "width=240 " : "grow ") + Quoted(field.words));
    if (isWide) Line(2, "column grow");
    Control(isWide ? 3 : 2, field);
  }
}

// Uses the close button that every window has.
void PanelArranger::Cross(const Offer& close) {
  const std::string click = close.handler.empty() ? "" : " TriggerListener.triggers=\"Click " + close.handler + "\"";
  Line(1, "Close: as=" + close.name + click);
}

// Adds the buttons at the bottom. If there are many, the close button goes to the corner.
void PanelArranger::Answers(Offers buttons) {
  const auto close = std::ranges::find(buttons, Role::Close, &Offer::role);
  // Four buttons with a close button among them leave three answers, which then count as few and
  // get the larger least width.
  if (close != buttons.end() && buttons.size() > 3) {
    Cross(*close);
    buttons.erase(close);
  }
  Line(1, "answers");
  // Must come after the erase, which moves the buttons that this pointer refers to.
  const Offer* primary = PrimaryOf(buttons);
  const bool areFew = buttons.size() <= 3;
  for (const Offer& button : buttons) {
    if (&button == primary) continue;
    // A close button without a handler would do nothing, so it gets the event that closes the
    // window.
    const bool onlyCloses = button.role == Role::Close && button.handler.empty();
    Button(2, button, false, std::string(onlyCloses ? "click=OnCloseEvent" : "") + (areFew ? " least=220,88" : ""));
  }
  if (primary) Button(2, *primary, true, areFew ? "least=260,96" : "least=200,96");
  // Without any button the dialog still gets one to close it.
  if (buttons.empty()) Line(2, "button primary \"All right\" click=OnCloseEvent least=260,96");
}

// ---- a book

// Adds title, close button, tabs and currencies. Surplus ones are handled like all other widgets.
void PanelArranger::Book(const std::string& title, Offers& offers, Offers& unseen) {
  Offers titles = Take(offers, Role::Title), closes = Take(offers, Role::Close), purses = Take(offers, Role::Purse);
  const Offers tabs = Take(offers, Role::Tab), groups = Take(offers, Role::Tabs);
  hasTabs_ = !tabs.empty();
  Line(0, (hasTabs_ ? "book tabs " : "book ") + Quoted(title));
  if (!titles.empty()) Line(1, "Title: as=" + titles[0].name);
  if (!closes.empty()) Cross(closes[0]);
  // One tab without a picture makes all of them plain, so that the tabs look alike.
  const bool areDrawn = std::ranges::all_of(tabs, [this](auto& tab) { return !IconOf(tab).empty(); });
  for (const Offer& tab : tabs) Tab(tab, areDrawn);
  constexpr size_t mostPurses = 3;
  for (const Offer& purse : purses | std::views::take(mostPurses)) {
    const char* icon = purse.Has("diamond,jade") ? "icon=jade"
        : purse.Has("silver,sliver")             ? "icon=silver"
                                                 : "icon=coins";
    Widget(
        // Without its path, because the book puts it elsewhere.
        1, {.name = purse.name, .kind = purse.kind}, "purse", icon);
  }
  if (!groups.empty()) Line(1, "Tabs: as=" + groups[0].name);

  // Only the first one becomes the cross, the others are ordinary buttons of the page.
  for (Offer& close : closes) close.role = Role::Button;
  // Of five purses, three are at the top and the last two go to `offers`. The comparison keeps
  // begin() + used within the list if there are fewer.
  const auto addRest = [](Offers& to, const Offers& from, size_t used) {
    if (from.size() > used) to.insert(to.end(), from.begin() + long(used), from.end());
  };
  addRest(offers, titles, 1);
  addRest(offers, closes, 1);
  addRest(offers, purses, mostPurses);
  addRest(unseen, groups, 1);
}

// Adds a tab. A name for several tabs gets four of them.
void PanelArranger::Tab(const Offer& tab, bool isDrawn) {
  const std::string part = isDrawn ? "tab" : "tab plain", icon = isDrawn ? IconOf(tab) : "";
  if (!tab.many) {
    Widget(1, tab, part, Quoted(tab.words) + " " + Call("select", tab) + icon);
    return;
  }
  for (const char* number : {"1", "2", "3", "4"}) {
    // From "sheetTab" with the words "Sheet" come "sheetTab1" to "sheetTab4" with "Sheet 1" to
    // "Sheet 4". They all share as=sheetTab.
    Offer one = tab;
    one.name += number;
    one.words = one.words + " " + number;
    Widget(1, one, part, Quoted(one.words) + " " + Call("select", one) + icon + " as=" + tab.name);
  }
}

// Returns true if everything except the list fits a line below it.
bool PanelArranger::FitsFoot(const Offers& offers) {
  // A name doesn't count as a value, so three values and a name still fit. Any role that isLarge
  // doesn't know as small, such as a picture or an item, rules out the foot.
  const auto isValue = [](auto& offer) { return offer.IsText() && offer.role != Role::Name; };
  const auto isLarge = [](auto& offer) {
    const bool isSmall = offer.IsText() || offer.IsButton() || offer.role == Role::Field || offer.role == Role::Mark ||
        offer.role == Role::Toggle;
    return !isSmall || IsLong(offer);
  };
  return Count(offers, isLarge) == 0 && Count(offers, isValue) <= 3 && Count(offers, &Offer::IsButton) <= 5 &&
      Count(offers, Role::Field) <= 1;
}

// Puts lists and characters on the left, everything else next to them. If there are both, the character is above the
// other widgets.
void PanelArranger::RowOf(const Offers& lists, const Offers& figures, const Offers& others) {
  Line(1, "row gap=26");
  // One side is missing here: either lists stand next to figures alone, or there are no lists and
  // the figures grow beside an inset of fixed width.
  if (lists.empty() || others.empty()) {
    if (!lists.empty()) Lists(2, lists, figures.empty() ? Beside::Inset : Beside::Text);
    for (const Offer& figure : figures) Widget(2, figure, "stage", "grow");
    if (!others.empty()) Inset(2, others, " width=570");
    return;
  }
  // Lists with buttons need more room than the text next to them.
  const bool hasButtons =
      std::ranges::any_of(lists, [&](auto& list) { return Count(CellIn(list), &Offer::IsButton) > 0; });
  // The inset grows if it has a figure, or a long text while no cell of the lists has buttons.
  // Otherwise the lists get the room. The figures go into the inset here, above its widgets.
  const bool isWide = !figures.empty() || (Count(others, IsLong) > 0 && !hasButtons);
  Lists(2, lists, isWide ? Beside::Text : Beside::Inset);
  Inset(2, others, isWide ? " grow" : "", figures);
}

void PanelArranger::Tiles(int depth, const Offers& buttons) {
  Line(depth, "scroll");
  Line(depth + 1, "grid fill cell=240,184 gap=24");
  for (const Offer& button : buttons)
    Widget(depth + 2, button, "tile", Quoted(button.words) + " " + Call("click", button) + IconOf(button));
}

// Arranges pictures, texts and items, then one line for each value or control, and buttons at the bottom.
void PanelArranger::Form(int depth, Offers& offers) {
  const Offers rooms = Take(offers, Role::Room);
  SheetLines number;
  number.Stepper(depth + 1, offers);
  SheetLines read;  // the scrolling texts
  for (const Offer& room : rooms) read.Room(depth + 1, room, offers);
  const Offers buttons = Take(offers, &Offer::IsButton), stories = Take(offers, Role::Story);
  const Offers pictures = Take(offers, Role::Picture);
  Offers parts = Take(offers, [](auto& offer) {
    return offer.IsPartOfItem() || offer.role == Role::Item || offer.role == Role::Items || offer.role == Role::Mark;
  });
  // `offers` holds only the remaining texts and controls by now. Six of them with 2 stories and 2
  // pictures count as 6 + 2 + 2 * 2 = 12 and scroll. Parts of items and marks scroll in any case.
  const bool scrolls = offers.size() + stories.size() + 2 * pictures.size() > 11 || !parts.empty();
  const int foot = depth + 1, body = scrolls ? depth + 2 : depth + 1;
  Line(depth, "column gap=24");
  if (scrolls) Line(foot, "scroll gap=24 grow");
  for (const Offer& picture : pictures)
    Widget(body, {.name = picture.name, .path = picture.path}, "picture", "height=240");
  for (const Offer& story : stories) Widget(body, story, "text long");
  if (Count(parts, &Offer::IsPartOfItem) > 0) {
    Line(body, "row gap=16");
    Slots(body + 1, parts, "");
  }
  Items(body, parts);
  Marks(body, parts, false);
  Lines(body, offers);
  // Fills the column, so that the buttons stay at the bottom. A scrolling area grows by itself.
  if (!scrolls) Line(foot, "space");
  // These lines were written for the level of the column, so they must come after the whole body
  // and before the foot.
  text += read.text + number.text;
  if (!buttons.empty()) Foot(foot, buttons, false);
}

// Uses two columns if there are many controls, or several short ones.
void PanelArranger::Lines(int depth, const Offers& controls) {
  const bool areShort = Count(controls, Role::Toggle) == int(controls.size());
  // Four toggles are enough for two columns, but a mixture needs seven controls. With seven, the
  // second column begins at (7 + 1) / 2 = 4, so there are four on the left and three on the right.
  const bool isHalved = controls.size() > (areShort ? 3 : 6);
  if (isHalved) Line(depth++, "row gap=32");
  for (size_t i = 0; i < controls.size(); ++i) {
    const bool begins = i == 0 || (isHalved && i == (controls.size() + 1) / 2);
    if (begins) Line(depth, isHalved ? "column gap=12 width=1 grow" : "column gap=12");
    Line(depth + 1, "line " + Quoted(controls[i].words));
    Control(depth + 2, controls[i]);
  }
}

// ---- parts of a book

// Puts vertical lists side by side, and horizontal ones below them.
void PanelArranger::Lists(int depth, const Offers& lists, Beside beside) {
  Offers down = lists;
  const Offers across = Take(down, [](auto& list) { return list.kind == "LoopHorizontalScrollView"; });
  const auto cellOf = [](const Offer& list) {
    return "cell=" + (list.cell.empty() ? std::string("LoopViewPoolCell") : list.cell);
  };
  Line(depth, beside == Beside::Text ? "column gap=24 width=560 narrow.width=460" : "column gap=24 grow");
  const bool areSeveral = down.size() > 1;
  if (areSeveral) Line(depth + 1, "row gap=24 grow");
  for (const Offer& list : down) {
    int inner = depth + (areSeveral ? 2 : 1);
    const Offers cell = CellIn(list);
    const CellKind kind = KindOf(cell);
    const bool isWide = kind == CellKind::Entry && beside == Beside::Nothing && !areSeveral;
    // Captions opens a column at this depth, and the list goes one level deeper to be in the same
    // column, below its captions.
    if (kind == CellKind::Table) Captions(inner++, cell);
    const char* part = kind == CellKind::Item ? "list grid" : isWide ? "list wide" : "list";
    // Lists side by side all start with the same small width and grow, so none is wider because of
    // its content.
    Widget(inner, list, part, cellOf(list) + " grow" + (areSeveral ? " width=1" : ""));
  }
  for (const Offer& list : across) Widget(depth + 1, list, "strip", cellOf(list));
}

void PanelArranger::Captions(int depth, Offers cell) {
  Line(depth, "column gap=4 grow");
  Line(depth + 1, "row height=44 pad=0,42,0,28");
  for (const Offer& column : TakeColumns(cell))
    Line(depth + 2, "text note " + Quoted(column.words) + " " + ::WidthOf(column));
  // Empty nodes as wide as the buttons of the cell keep the captions above their columns. The gap
  // that WidthOf includes is taken off again: "Buy" gives 180 - 16 = 164.
  for (const Offer& button : Take(cell, &Offer::IsButton))
    Line(depth + 2, "node width=" + std::to_string(WidthOf(Offers{button}) - 16));
}

// Adds a line with texts and fields on the left and buttons on the right.
void PanelArranger::Foot(int depth, Offers offers, bool isPage) {
  const Offers buttons = Take(offers, &Offer::IsButton), fields = Take(offers, Role::Field),
               checks = Take(offers, Role::Toggle);
  if (offers.empty() && buttons.empty() && fields.empty() && checks.empty()) return;
  Line(depth++, isPage ? "row height=100 gap=24" : "row gap=16");
  const Offer* primary = PrimaryOf(buttons);
  // Buttons that destroy something come first, so they are at the far end from the primary one.
  for (const Offer& button : buttons)
    if (Destroys(button)) Button(depth, button, false);
  for (const Offer& text : Take(offers, &Offer::IsText)) {
    if (text.role == Role::Story) {
      Widget(depth, text, "text soft", "grow");
    } else {
      Line(depth, "text soft " + Quoted(text.words));
      Widget(depth, text, "text", "least=80,0");
    }
  }
  for (const Offer& check : checks) {
    Widget(depth, check, "check", Call("changed", check));
    Line(depth, "text " + Quoted(check.words));
  }
  for (const Offer& field : fields)
    Widget(depth, field, "field", "grow hint=" + Quoted(field.words) + " " + Call("submit", field));
  // A field grows and pushes the buttons to the right. Without one, the space has to do it.
  if (fields.empty()) Line(depth, "space");
  for (const Offer& button : buttons)
    if (&button != primary && !Destroys(button)) Button(depth, button, false);
  if (primary) Button(depth, *primary, true, isPage ? "least=240,96" : "least=200,96");
  Marks(depth, offers, false);
}

// Adds characters, then a scrolling area with pictures, heading, text, values and items, and buttons at the bottom.
void PanelArranger::Inset(int depth, Offers offers, const std::string& size, const Offers& figures) {
  Line(depth, "inset" + size);
  const int foot = depth + 1, body = depth + 2;
  for (const Offer& figure : figures) Widget(foot, figure, "stage", "grow=3");
  SheetLines number;  // at the bottom, above the buttons
  // Must run before the buttons are taken, because it removes those that belong to the number.
  number.Stepper(foot, offers);
  const Offers buttons = Take(offers, &Offer::IsButton), pictures = Take(offers, Role::Picture);
  const Offers rooms = Take(offers, Role::Room);
  Line(foot, "scroll grow");
  for (const Offer& picture : pictures)
    Widget(body, {.name = picture.name, .path = picture.path}, "picture", "height=164");
  for (const Offer& name : Take(offers, Role::Name)) Widget(body, name, "text heading fleeting", Quoted(""));
  for (const Offer& story : Take(offers, Role::Story)) Widget(body, story, "text long fleeting", Quoted(""));
  if (Count(offers, &Offer::IsPartOfItem) > 0) {
    Line(body, "row gap=10");
    Slots(body + 1, offers, " small");
  }
  // Names and stories are gone by now, so these are the plain values.
  for (const Offer& value : Take(offers, &Offer::IsText)) Widget(body, value, "pair", Quoted(value.words));
  for (const Offer& control : Take(offers, &Offer::IsControl)) {
    const bool isToggle = control.role == Role::Toggle;
    Line(body, isToggle ? "row height=78" : "column gap=4");
    Line(body + 1, (isToggle ? "text soft grow " : "text soft ") + Quoted(control.words));
    Control(body + 1, control);
  }
  if (Count(offers, Role::Item) + Count(offers, Role::Items) > 0) Line(body, "rule");
  Items(body, offers);
  Offers none;
  // The rooms get an empty list, because the texts and controls are already placed above.
  for (const Offer& room : rooms) Room(body, room, none);
  Marks(foot, offers, false);
  // What no step has taken still gets a node, though without a look. So this must stay behind all
  // the others.
  Unseen(foot, offers);
  text += number.text;

  // Three buttons with up to 6 letters need 3 * 180 = 540. They fit one line in a book without
  // tabs, but not in one with tabs. A narrow inset never uses a line.
  const size_t line = hasTabs_ ? 520 : 660;
  if (size == " grow" && WidthOf(buttons) <= line) return Foot(foot, buttons, false);
  const bool scrolls = buttons.size() > 6;
  if (scrolls) Line(foot, "scroll height=420");
  InsetButtons(scrolls ? foot + 1 : foot, buttons, size.empty() ? 10 : 14);
}

void PanelArranger::InsetButtons(int depth, const Offers& buttons, size_t letters) {
  const Offer* primary = PrimaryOf(buttons);
  auto isShort = [&](size_t i) {
    return i < buttons.size() && &buttons[i] != primary && buttons[i].words.size() <= letters;
  };
  for (size_t i = 0; i < buttons.size(); ++i) {
    if (&buttons[i] == primary) continue;
    // Skips the primary button, which comes last on its own. For A, primary, B this is 2 at i = 0,
    // so A and B share a row. At the last button it is past the end, where isShort returns false
    // and the button stands alone.
    const size_t next = &buttons[std::min(i + 1, buttons.size() - 1)] == primary ? i + 2 : i + 1;
    if (!isShort(i) || !isShort(next)) {
      Button(depth, buttons[i], false);
      continue;
    }
    Line(depth, "row");
    for (size_t each : {i, next}) Button(depth + 1, buttons[each], false, "width=1 grow pad=0,12,7,12");
    // The partner is done, too, and the loop goes on behind it.
    i = next;
  }
  if (primary) Button(depth, *primary, true);
}
}  // namespace

// The panel's name gives the title and tells whether it is a page, which never becomes a dialog.
// Each panel needs a new arranger, because the text and hasTabs_ of the last one would remain.
std::string ArrangePanel(const ClassInfo& info, const std::string& panel, const Look& look, NewBundle& bundle) {
  PanelArranger arranger(look, bundle);
  arranger.Arrange(WordsOf(panel, look), OffersOf(info, look), IsPage(panel));
  return arranger.text;
}
