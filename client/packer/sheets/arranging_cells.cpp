/*
 * Sorts the offers of a class into one of four kinds of cell and writes the sheet lines for that
 * kind. ArrangeCell collects the offers, KindOf chooses from their counts, and one of the Arrange
 * functions then takes groups of offers from the same list and adds their lines to one SheetLines.
 * KindOf has to see the list before anything is taken from it.
 */
#include "packer/sheets/arranging_cells.h"

#include "packer/sheets/arranging.h"

// The order of the tests matters: a class with exactly one message text stays a message even if it
// has more than three texts.
CellKind KindOf(const Offers& offers) {
  const int texts = Count(offers, &Offer::IsText);
  const bool hasControls = Count(offers, &Offer::IsControl) + Count(offers, &Offer::IsButton) > 0;
  // The texts may only be counts. A further text, such as a name, makes the two numbers differ and
  // rules out an item; no texts at all still fit, as 0 equals 0.
  if (Count(offers, &Offer::IsPartOfItem) > 0 && texts == Count(offers, Role::Count) && !hasControls)
    return CellKind::Item;
  if (Count(offers, [](auto& offer) { return offer.role == Role::Story && offer.Has("content,msg,message"); }) == 1)
    return CellKind::Message;
  return texts > 3 ? CellKind::Table : CellKind::Entry;
}

Offers TakeColumns(Offers& offers) {
  Offers columns = Take(offers, &Offer::IsText);
  // Names and titles move to the front, and both groups keep their order: count, name, note, title
  // becomes name, title, count, note.
  std::ranges::stable_partition(
      columns, [](auto& offer) { return offer.role == Role::Name || offer.role == Role::Title; });
  return columns;
}
// A title comes first like a name, but grows no more than the other columns.
std::string WidthOf(const Offer& column) { return column.role == Role::Name ? "width=1 grow=2" : "width=1 grow"; }

static void ArrangeItem(SheetLines& sheet, Offers& offers) {
  sheet.Line(0, "cell size=128,128");
  sheet.Slots(0, offers, "");
  sheet.Unseen(0, offers);
}

static void ArrangeMessage(SheetLines& sheet, Offers& offers) {
  sheet.Line(0, "cell");
  sheet.Line(0, "+ VerticalLayout expandWidth=yes controlWidth=yes controlHeight=yes");
  sheet.Line(0, "message");
  sheet.Marks(1, offers, false);
  sheet.Slots(1, offers, " small");
  sheet.Line(1, "column gap=4 grow");
  // Stories are taken before the other texts, though written after them, so that they get the
  // style for long texts.
  const Offers stories = Take(offers, Role::Story);
  for (const Offer& text : Take(offers, &Offer::IsText)) sheet.Widget(2, text, "text note");
  for (const Offer& story : stories) sheet.Widget(2, story, "text long");
  for (const Offer& button : Take(offers, &Offer::IsButton)) sheet.Button(1, button, false);
  sheet.Unseen(1, offers);
}

// Arranges the row of a table, or an entry: marks and pictures, texts, then buttons.
static void ArrangeLine(SheetLines& sheet, Offers& offers, bool isTable) {
  const Offers columns = TakeColumns(offers);
  // a single text needs less height
  const bool isShort = columns.size() == 1 && Count(offers, &Offer::IsPartOfItem) == 0;
  // An entry without any text isn't short, so it gets 132.
  const std::string height = isTable || isShort ? "100" : "132";
  sheet.Line(0, "cell height=" + height);
  sheet.Line(0, (isTable ? "table_line height=" : "entry height=") + height);
  sheet.Marks(1, offers, false);
  sheet.Slots(1, offers, " small");
  for (size_t i = 0; i < columns.size(); ++i) {
    // KindOf leaves an entry at most three texts, so these are name, note and value in turn.
    const char* later = isTable ? "text soft" : i == 1 ? "text note" : "text value";
    sheet.Widget(1, columns[i], i == 0 ? "text name" : later, isTable ? WidthOf(columns[i]) : "");
  }
  const auto isPressed = [](const Offer& offer) {
    return offer.IsButton() || offer.role == Role::Tab || offer.role == Role::Close;
  };
  for (const Offer& button : Take(offers, isPressed)) sheet.Button(1, button, false);
  for (const Offer& control : Take(offers, &Offer::IsControl)) sheet.Control(1, control);
  for (const Offer& figure : Take(offers, Role::Figure)) sheet.Widget(1, figure, "stage", "size=84,84");
  sheet.Items(1, offers);
  sheet.Unseen(1, offers);
}

std::string ArrangeCell(const ClassInfo& info, const Look& look) {
  SheetLines sheet;
  Offers offers = OffersOf(info, look);
  const CellKind kind = KindOf(offers);
  switch (kind) {
    case CellKind::Item: ArrangeItem(sheet, offers); break;
    case CellKind::Message: ArrangeMessage(sheet, offers); break;
    case CellKind::Table:
    case CellKind::Entry: ArrangeLine(sheet, offers, kind == CellKind::Table); break;
  }
  return sheet.text;
}
