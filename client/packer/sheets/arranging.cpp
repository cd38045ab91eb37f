#include "packer/sheets/arranging.h"

#include "base/text.h"
#include "packer/sheets/look.h"
#include "packer/sheets/samples.h"
#include "packer/sheets/sheet_lines.h"
#include "packer/sheets/words.h"
#include "ui/lists/loop_view_pool.h"

namespace {
bool IsButton(const Offer& offer) { return offer.role == Role::Button; }
bool IsControl(const Offer& offer) { return offer.role >= Role::Field && offer.role <= Role::Choice; }
bool IsLong(const Offer& offer) {
  return offer.role == Role::Story && !offer.Has("hint,tip,tips,prompt,notice") &&
      PartsOf(offer.name) != std::vector<std::string>{"text"};
}
bool IsPartOfItem(const Offer& offer) { return offer.role >= Role::Icon && offer.role <= Role::Rank; }

enum class CellKind { Item, Message, Table, Entry };
CellKind KindOf(const Offers& offers) {
  const int texts = Count(offers, [](auto& offer) { return offer.IsText(); });
  if (Count(offers, IsPartOfItem) > 0 && texts == Count(offers, Role::Count) &&
      Count(offers, IsControl) + Count(offers, IsButton) == 0)
    return CellKind::Item;
  if (Count(offers, [](auto& offer) { return offer.role == Role::Story && offer.Has("content,msg,message"); }) == 1)
    return CellKind::Message;
  return texts > 3 ? CellKind::Table : CellKind::Entry;
}

// The texts of a line of a table, as they stand there and in the line of captions above it.
Offers TakeColumns(Offers& offers) {
  Offers columns = Take(offers, [](auto& offer) { return offer.IsText(); });
  std::ranges::stable_sort(
      columns, {}, [](auto& offer) { return offer.role == Role::Name || offer.role == Role::Title ? 0 : 1; });
  return columns;
}
std::string WidthOf(const Offer& column) { return column.role == Role::Name ? "width=1 grow=2" : "width=1 grow"; }

// About how wide buttons are beside one another.
size_t WidthOf(const Offers& buttons) {
  size_t width = 0;
  for (const Offer& button : buttons) width += 16 + std::max<size_t>(164, 48 + 17 * button.words.size());
  return width;
}

class PanelArranger : public SheetLines {
 public:
  PanelArranger(const Look& look, NewBundle& bundle) : look_(look), bundle_(bundle) {}
  void Arrange(const std::string& title, Offers offers, bool isPage);

 private:
  void AddUnseen(Offers& unseen);
  void Dialog(const std::string& title, Offers offers);
  void Book(const std::string& title, Offers& offers);  // and what every book has
  enum class Beside { Nothing, Inset, Text };  // a text to read has more room than the list
  void Lists(int depth, const Offers& lists, Beside beside);
  void Foot(int depth, Offers offers, bool isPage);
  void Inset(int depth, Offers offers, const std::string& size, const Offers& figures = {});
  void InsetButtons(int depth, const Offers& buttons, size_t letters);  // two beside each other when they have no more
  void Tiles(int depth, const Offers& buttons);
  void Form(int depth, Offers offers);

  std::string IconOf(const Offer& offer) const;  // when there is a picture of what it says
  Offers CellIn(const Offer& list) const {
    const ClassInfo* cell = list.cell.empty() ? nullptr : bundle_.Class(list.cell);
    return cell ? OffersOf(*cell, look_) : Offers();
  }

  const Look& look_;
  NewBundle& bundle_;
  bool hasTabs_ = false;
};

std::string PanelArranger::IconOf(const Offer& offer) const {
  const std::string* known = look_.FindWord("icon_" + Joined(PartsOf(offer.words), "_"));
  const std::string icon = known ? *known : LowerCase(offer.words);
  return bundle_.Find("Sprite", icon).empty() ? "" : " icon=" + Quoted(icon);
}

void PanelArranger::Arrange(const std::string& title, Offers offers, bool isPage) {
  Offers unseen = Take(offers, Role::Unseen);
  SheetLines number;
  Offers others = offers;
  number.Stepper(0, others);
  const int buttons = Count(others, IsButton), closes = Count(others, Role::Close),
            texts = Count(others, [](auto& offer) { return offer.IsText(); }),
            fields = Count(others, Role::Field) + Count(others, Role::Choice) + Count(others, Role::Slider),
            checks = Count(others, Role::Toggle);
  const int items = Count(others, IsPartOfItem) + Count(others, Role::Item) + Count(others, Role::Items);
  // what there is to say of one thing
  const bool isCard = items > 0 && Count(others, Role::Name) > 0 && texts <= 10 && buttons <= 4 && fields + checks <= 1;
  const bool isSmall = texts <= 5 && buttons <= 3 && fields <= 3 && checks <= 2 && items <= 6;
  if (!isPage && (isSmall || isCard) &&
      buttons + closes + texts + fields + checks + items + Count(others, Role::Mark) == int(others.size())) {
    Dialog(title, offers);
    return AddUnseen(unseen);
  }
  Offers groups = Take(offers, Role::Tabs);
  Book(title, offers);
  if (!groups.empty()) Line(1, "Tabs: as=" + groups[0].name);
  for (size_t i = 1; i < groups.size(); ++i) unseen.push_back(groups[i]);
  Offers lists = Take(offers, Role::List), figures = Take(offers, Role::Figure);
  // a room around a list only holds it, and isn't seen
  if (!lists.empty())
    for (const Offer& room : Take(offers, Role::Room)) unseen.push_back(room);
  // Buttons in the rows of a list want more room than what is read beside it.
  const bool isRead = Count(offers, IsLong) > 0 &&
      std::ranges::none_of(lists, [&](auto& list) { return Count(CellIn(list), IsButton) > 0; });
  const bool isLine = Count(offers, IsLong) == 0 && figures.empty() && Count(offers, IsButton) <= 5 &&
      Count(offers, Role::Field) <= 1 &&
      Count(offers, [](auto& offer) { return offer.IsText() && offer.role != Role::Name; }) <= 3 &&
      Count(offers, [](auto& offer) {
    return !offer.IsText() && !IsButton(offer) && offer.role != Role::Field && offer.role != Role::Mark &&
        offer.role != Role::Toggle;
  }) == 0;
  if (!lists.empty() && isLine) {
    Line(1, "column gap=24");
    Lists(2, lists, Beside::Nothing);
    if (!offers.empty()) Foot(2, offers, true);
  } else if (!lists.empty() || !figures.empty()) {
    Line(1, "row gap=26");
    const bool isSeen = !lists.empty() && !figures.empty();  // then the figure stands above the rest
    if (!lists.empty()) Lists(2, lists, isRead || isSeen ? Beside::Text : Beside::Inset);
    if (!isSeen || offers.empty()) for (const Offer& figure : figures) Widget(2, figure, "stage", "grow");
    if (isSeen && !offers.empty()) Inset(2, offers, " grow", figures);
    else if (!offers.empty()) Inset(2, offers, !figures.empty() ? " width=570" : isRead ? " grow" : "");
  } else if (buttons > 6 && buttons == int(offers.size())) {
    Tiles(1, offers);
  } else {
    Form(1, offers);
  }
  AddUnseen(unseen);
}

// Before all others: paths find their nodes first, whatever the parts of the look call their own.
void PanelArranger::AddUnseen(Offers& unseen) {
  SheetLines nodes;
  nodes.Unseen(1, unseen);
  text.insert(text.find('\n') + 1, nodes.text);
}

// Title, way out, tabs and purses.
void PanelArranger::Book(const std::string& title, Offers& offers) {
  const Offers titles = Take(offers, Role::Title), tabs = Take(offers, Role::Tab), closes = Take(offers, Role::Close);
  const Offers purses = Take(offers, Role::Purse);
  hasTabs_ = !tabs.empty();
  Line(0, (hasTabs_ ? "book tabs " : "book ") + Quoted(title));
  if (!titles.empty()) Line(1, "Title: as=" + titles[0].name);
  if (!closes.empty())
    Line(1,
        "Close: as=" + closes[0].name +
            (closes[0].handler.empty() ? "" : " TriggerListener.triggers=\"Click " + closes[0].handler + "\""));
  const bool drawn = std::ranges::all_of(tabs, [this](auto& tab) { return !IconOf(tab).empty(); });
  for (const Offer& tab : tabs)
    for (int i = 1; i <= (tab.many ? 4 : 1); ++i) {
      Offer one = tab;
      if (tab.many) {
        one.name += std::to_string(i);
        one.words += " " + std::to_string(i);
      }
      Widget(1, one, drawn ? "tab" : "tab plain",
          Quoted(one.words) + " " + Call("select", one) + (drawn ? IconOf(tab) : "") +
              (tab.many ? " as=" + tab.name : ""));
    }
  for (size_t i = 0; i < std::min<size_t>(3, purses.size()); ++i)
    Widget(1, purses[i], "purse",
        purses[i].Has("diamond,jade")        ? "icon=jade"
            : purses[i].Has("silver,sliver") ? "icon=silver"
                                             : "icon=coins");
  for (auto* more : {&titles, &closes, &purses})
    for (size_t i = more == &purses ? 3 : 1; i < more->size(); ++i) {
      offers.push_back((*more)[i]);
      if (offers.back().role == Role::Close) offers.back().role = Role::Button;
    }
}

// Those with rows stand beside one another, those from left to right below them.
void PanelArranger::Lists(int depth, const Offers& lists, Beside beside) {
  const auto isAcross = [](const Offer& list) { return list.kind == "LoopHorizontalScrollView"; };
  const int down = int(lists.size()) - Count(lists, isAcross);
  Line(depth++, beside == Beside::Text ? "column gap=24 width=560 narrow.width=460" : "column gap=24 grow");
  if (down > 1) Line(depth, "row gap=24 grow");
  auto cell = [](const Offer& list) {
    return "cell=" + (list.cell.empty() ? std::string("LoopViewPoolCell") : list.cell);
  };
  if (down > 1) ++depth;
  for (const Offer& list : lists) {
    if (isAcross(list)) continue;
    Offers shown = CellIn(list);
    const CellKind kind = KindOf(shown);
    const std::string part = kind == CellKind::Item                         ? "list grid"
        : kind == CellKind::Entry && beside == Beside::Nothing && down == 1 ? "list wide"
                                                                            : "list";
    const bool hasCaptions = kind == CellKind::Table;
    if (hasCaptions) {
      Line(depth, "column gap=4 grow");
      Line(depth + 1, "row height=44 pad=0,42,0,28");
      for (const Offer& column : TakeColumns(shown))
        Line(depth + 2, "text note " + Quoted(column.words) + " " + WidthOf(column));
      for (const Offer& button : Take(shown, IsButton))
        Line(depth + 2, "node width=" + std::to_string(WidthOf(Offers{button}) - 16));
    }
    Widget(depth + hasCaptions, list, part, cell(list) + " grow" + (down > 1 ? " width=1" : ""));
  }
  if (down > 1) --depth;
  for (const Offer& list : lists) if (isAcross(list)) Widget(depth, list, "strip", cell(list));
}

// One line: what is to be known and typed on the left, buttons on the right.
void PanelArranger::Foot(int depth, Offers offers, bool isPage) {
  const Offers buttons = Take(offers, IsButton), fields = Take(offers, Role::Field),
               checks = Take(offers, Role::Toggle);
  if (offers.empty() && buttons.empty() && fields.empty() && checks.empty()) return;
  Line(depth++, isPage ? "row height=100 gap=24" : "row gap=16");
  const Offer* primary = PrimaryOf(buttons);
  for (const Offer& button : buttons) if (Destroys(button)) Button(depth, button, false);
  for (const Offer& text : Take(offers, [](auto& offer) { return offer.IsText(); })) {
    if (text.role != Role::Story) Line(depth, "text soft " + Quoted(text.words));
    Widget(
        depth, text, text.role == Role::Story ? "text soft" : "text", text.role == Role::Story ? "grow" : "least=80,0");
  }
  for (const Offer& check : checks) {
    Widget(depth, check, "check", Call("changed", check));
    Line(depth, "text " + Quoted(check.words));
  }
  for (const Offer& field : fields)
    Widget(depth, field, "field", "grow hint=" + Quoted(field.words) + " " + Call("submit", field));
  if (fields.empty()) Line(depth, "space");
  for (const Offer& button : buttons) if (&button != primary && !Destroys(button)) Button(depth, button, false);
  if (primary) Button(depth, *primary, true, isPage ? "least=240,96" : "least=200,96");
  Marks(depth, offers, false);
}

void PanelArranger::InsetButtons(int depth, const Offers& buttons, size_t letters) {
  const Offer* primary = PrimaryOf(buttons);
  auto isShort = [&](size_t i) {
    return i < buttons.size() && &buttons[i] != primary && buttons[i].words.size() <= letters;
  };
  for (size_t i = 0; i < buttons.size(); ++i) {
    if (&buttons[i] == primary) continue;
    const size_t next = &buttons[std::min(i + 1, buttons.size() - 1)] == primary ? i + 2 : i + 1;
    if (!isShort(i) || !isShort(next)) {
      Button(depth, buttons[i], false);
      continue;
    }
    Line(depth, "row");
    for (size_t each : {i, next}) Button(depth + 1, buttons[each], false, "width=1 grow pad=0,12,7,12");
    i = next;
  }
  if (primary) Button(depth, *primary, true);
}

// Beside the list or figure: picture, heading, text, pairs, items, buttons at the foot.
void PanelArranger::Inset(int depth, Offers offers, const std::string& size, const Offers& figures) {
  Line(depth++, "inset" + size);
  for (const Offer& figure : figures) Widget(depth, figure, "stage", "grow=3");
  SheetLines number;  // at the foot, above the buttons
  number.Stepper(depth, offers);
  Offers buttons = Take(offers, IsButton), pictures = Take(offers, Role::Picture), rooms = Take(offers, Role::Room);
  Line(depth, "scroll grow");
  const int foot = depth++;
  for (const Offer& picture : pictures)
    Widget(depth, {.name = picture.name, .path = picture.path}, "picture", "height=164");
  for (const Offer& name : Take(offers, Role::Name)) Widget(depth, name, "text heading fleeting", Quoted(""));
  for (const Offer& story : Take(offers, Role::Story)) Widget(depth, story, "text long fleeting", Quoted(""));
  if (Count(offers, IsPartOfItem) > 0) {
    Line(depth, "row gap=10");
    Slots(depth + 1, offers, " small");
  }
  for (const Offer& value : Take(offers, [](auto& offer) { return offer.IsText(); }))
    Widget(depth, value, "pair", Quoted(value.words));
  for (const Offer& offer : Take(offers, IsControl)) {
    Line(depth, offer.role == Role::Toggle ? "row height=78" : "column gap=4");
    Line(depth + 1, std::string("text soft ") + (offer.role == Role::Toggle ? "grow " : "") + Quoted(offer.words));
    Control(depth + 1, offer);
  }
  if (Count(offers, Role::Item) + Count(offers, Role::Items) > 0) Line(depth, "rule");
  Items(depth, offers);
  Offers none;
  for (const Offer& room : rooms) Room(depth, room, none);
  Marks(foot, offers, false);
  Unseen(foot, offers);
  text += number.text;
  if (size == " grow" && WidthOf(buttons) <= (hasTabs_ ? 520 : 660)) return Foot(foot, buttons, false);
  if (buttons.size() > 6) Line(foot, "scroll height=420");
  InsetButtons(foot + (buttons.size() > 6), buttons, size.empty() ? 10 : 14);
}

void PanelArranger::Tiles(int depth, const Offers& buttons) {
  Line(depth, "scroll");
  Line(depth + 1, "grid fill cell=240,184 gap=24");
  for (const Offer& button : buttons)
    Widget(depth + 2, button, "tile", Quoted(button.words) + " " + Call("click", button) + IconOf(button));
}

void PanelArranger::Dialog(const std::string& title, Offers offers) {
  SheetLines number;
  number.Stepper(1, offers);
  Offers buttons = Take(offers, [](const Offer& offer) { return IsButton(offer) || offer.role == Role::Close; }),
         titles = Take(offers, Role::Title);
  const Offers stories = Take(offers, Role::Story), fields = Take(offers, IsControl);
  Line(0, "dialog " + Quoted(title));
  if (!titles.empty()) Line(1, "Title: as=" + titles[0].name);
  for (size_t i = 1; i < titles.size(); ++i) Widget(1, titles[i], "text heading");
  const Offers names = Take(offers, Role::Name);
  if (Count(offers, IsPartOfItem) > 0) {  // the item, and beside it what it is
    Line(1, "row gap=24");
    const bool isOne = Slots(2, offers, "") == 1;
    if (isOne) Line(2, "column gap=4 grow");
    if (isOne && !names.empty()) {
      Widget(3, names[0], "text heading");
      for (const Offer& note :
          Take(offers, [](auto& offer) { return offer.Has("type,kind,quality,level") && offer.IsText(); }))
        Widget(3, note, "text note");
    }
    for (size_t i = isOne ? 1 : 0; i < names.size(); ++i) Widget(1, names[i], "text soft");
  } else {
    for (const Offer& name : names) Widget(1, name, "text heading");
  }
  for (const Offer& story : stories) Widget(1, story, "text long fleeting");
  Items(1, offers);
  const Offers values = Take(offers, [](auto& offer) { return offer.IsText(); });
  for (const Offer& value : values) {
    if (values.size() == 1 && stories.empty() && fields.empty()) {
      Widget(1, value, "text long");
    } else {
      Widget(1, value, "pair", Quoted(value.words));
    }
  }
  for (const Offer& field : fields) {
    Line(1, "row height=88 gap=24");
    const bool isWide = field.role != Role::Toggle;
    Line(2, std::string("text soft ") + (isWide ? "width=240 " : "grow ") + Quoted(field.words));
    if (isWide) {
      Line(2, "column grow");
      Control(3, field);
    } else Control(2, field);
  }
  Marks(1, offers, false);
  text += number.text;
  auto close = std::ranges::find(buttons, Role::Close, &Offer::role);
  if (close != buttons.end() && buttons.size() > 3) {
    Line(1,
        "close at=topright x=16 y=16 as=" + close->name + (close->handler.empty() ? "" : " click=" + close->handler));
    buttons.erase(close);
  }
  Line(1, "answers");
  const Offer* primary = PrimaryOf(buttons);
  const std::string least = buttons.size() > 3 ? "" : " least=220,88";
  for (const Offer& button : buttons)
    if (&button != primary)
      Button(2, button, false,
          button.role == Role::Close && button.handler.empty() ? "click=OnCloseEvent" + least : least);
  if (primary) Button(2, *primary, true, buttons.size() > 3 ? "least=200,96" : "least=260,96");
  if (buttons.empty()) Line(2, "button primary \"All right\" click=OnCloseEvent least=260,96");
}

void PanelArranger::Form(int depth, Offers offers) {
  Offers rooms = Take(offers, Role::Room);
  SheetLines number;
  number.Stepper(depth + 1, offers);
  SheetLines read;  // a view to scroll, with the texts in it
  for (const Offer& room : rooms) read.Room(depth + 1, room, offers);
  const Offers buttons = Take(offers, IsButton), stories = Take(offers, Role::Story),
               pictures = Take(offers, Role::Picture);
  Offers parts = Take(offers, [](auto& offer) {
    return IsPartOfItem(offer) || offer.role == Role::Item || offer.role == Role::Items || offer.role == Role::Mark;
  });
  const bool two = offers.size() > 6 || (offers.size() > 3 && Count(offers, Role::Toggle) == int(offers.size())),
             scrolls = offers.size() + stories.size() + 2 * pictures.size() > 11 || !parts.empty();
  Line(depth++, "column gap=24");
  const int foot = depth;
  if (scrolls) Line(depth++, "scroll gap=24 grow");
  for (const Offer& picture : pictures)
    Widget(depth, {.name = picture.name, .path = picture.path}, "picture", "height=240");
  for (const Offer& story : stories) Widget(depth, story, "text long");
  if (Count(parts, IsPartOfItem) > 0) {
    Line(depth, "row gap=16");
    Slots(depth + 1, parts, "");
  }
  Items(depth, parts);
  Marks(depth, parts, false);
  if (two) Line(depth++, "row gap=32");
  for (size_t i = 0; i < offers.size(); ++i) {
    if (i == 0 || (two && i == (offers.size() + 1) / 2))
      Line(depth, two ? "column gap=12 width=1 grow" : "column gap=12");
    Line(depth + 1, "line " + Quoted(offers[i].words));
    Control(depth + 2, offers[i]);
  }
  if (!scrolls) Line(foot, "space");
  text += read.text + number.text;
  if (!buttons.empty()) Foot(foot, buttons, false);
}
}  // namespace

std::string ArrangePanel(const ClassInfo& info, const std::string& panel, const Look& look, NewBundle& bundle) {
  PanelArranger arranger(look, bundle);
  arranger.Arrange(WordsOf(panel, look), OffersOf(info, look), IsPage(panel));
  return arranger.text;
}

static void ArrangeMessage(SheetLines& sheet, Offers offers) {
  sheet.Line(0, "cell");
  sheet.Line(0, "+ VerticalLayout expandWidth=yes controlWidth=yes controlHeight=yes");
  sheet.Line(0, "message");
  sheet.Marks(1, offers, false);
  sheet.Slots(1, offers, " small");
  sheet.Line(1, "column gap=4 grow");
  const Offers stories = Take(offers, Role::Story);
  for (const Offer& text : Take(offers, [](auto& offer) { return offer.IsText(); })) sheet.Widget(2, text, "text note");
  for (const Offer& story : stories) sheet.Widget(2, story, "text long");
  for (const Offer& button : Take(offers, IsButton)) sheet.Button(1, button, false);
  sheet.Unseen(1, offers);
}

std::string ArrangeCell(const ClassInfo& info, const Look& look) {
  SheetLines sheet;
  Offers offers = OffersOf(info, look);
  const CellKind kind = KindOf(offers);
  if (kind == CellKind::Message) return ArrangeMessage(sheet, offers), sheet.text;
  if (kind == CellKind::Item) {
    sheet.Line(0, "cell size=128,128");
    sheet.Slots(0, offers, "");
    sheet.Unseen(0, offers);
    return sheet.text;
  }
  const Offers columns = TakeColumns(offers);
  // a single text, such as a word to choose, needs less height
  const bool isTable = kind == CellKind::Table, isShort = columns.size() == 1 && Count(offers, IsPartOfItem) == 0;
  const std::string height = isTable || isShort ? "100" : "132";
  sheet.Line(0, "cell height=" + height);
  sheet.Line(0, (isTable ? "table_line height=" : "entry height=") + height);
  sheet.Marks(1, offers, false);
  sheet.Slots(1, offers, " small");
  for (size_t i = 0; i < columns.size(); ++i)
    sheet.Widget(1, columns[i],
        i == 0        ? "text name"
            : isTable ? "text soft"
            : i == 1  ? "text note"
                      : "text value",
        isTable ? WidthOf(columns[i]) : "");
  for (const Offer& offer :
      Take(offers, [](auto& offer) { return IsButton(offer) || offer.role == Role::Tab || offer.role == Role::Close; }))
    sheet.Button(1, offer, false);
  for (const Offer& offer : Take(offers, IsControl)) sheet.Control(1, offer);
  for (const Offer& figure : Take(offers, Role::Figure)) sheet.Widget(1, figure, "stage", "size=84,84");
  sheet.Items(1, offers);
  sheet.Unseen(1, offers);
  return sheet.text;
}
