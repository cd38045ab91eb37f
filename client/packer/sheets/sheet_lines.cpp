/*
 * Writes the text of a sheet from offers, each of which describes a widget with its name, class,
 * path, role and handler. Lines are only ever appended to `text`, so the order of calls is the
 * order of the nodes, and the depth alone decides what lies inside what. The role of an offer
 * chooses its part, and the words it has choose between variants. Functions that get a changeable
 * list take out the offers they write, so that a caller can hand the rest to the next function
 * without showing a widget twice.
 */
#include "packer/sheets/sheet_lines.h"

#include "base/text.h"
#include "packer/sheets/samples.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"

// A path makes a column for each of its nodes but the last, which is the widget itself. With depth
// 1, path "Top/Row/btn", name "m_take" and part "button", it writes "Top" at 1, "Row" at 2 and
// "btn: button as=m_take" at 3, and returns 4. Callers must use the returned depth for nodes
// inside, because depth + 1 would be wrong after a path.
int SheetLines::Widget(int depth, const Offer& offer, const std::string& part, const std::string& more) {
  const std::string kind = offer.kind.empty() || offer.kind == "Rect" ? "" : " kind=" + offer.kind;
  std::string name = offer.name;
  if (!offer.path.empty()) {
    std::vector<std::string_view> nodes = Split(offer.path, '/');
    // The columns around a widget that grows must grow too, or it would have no room to take. The
    // added spaces make "grow" match only as a whole word, also at the start or end of `more`.
    for (size_t i = 0; i + 1 < nodes.size(); ++i)
      Line(depth++,
          std::string(nodes[i]) + ": column gap=0 align=0,0.5" +
              ((" " + more + " ").find(" grow ") == std::string::npos ? "" : " grow"));
    name = nodes.back();
  }
  // needed because a node of the part may have the same name
  const std::string as = offer.name.empty() || more.find("as=") != std::string::npos ? "" : " as=" + offer.name;
  // The part "text value" becomes "rich value" for such a class: "rich" replaces the first four
  // letters and the styles stay.
  const bool hasFaces = part.starts_with("text") && IsA(FindClass(offer.kind), "UGUIRichText");
  Line(depth,
      (name.empty() ? "" : name + ": ") + (hasFaces ? "rich" + part.substr(4) : part) + kind + as +
          (more.empty() ? "" : " " + more));
  return depth + 1;
}

// ---- buttons

bool SheetLines::Destroys(const Offer& offer) {
  // PrimaryOf skips offers that match here, even if they also have a confirming word.
  return offer.Has("delete,destroy,discard,dissolve,leave,quit,logout,dismiss,kick,remove,clear");
}

// Returns a pointer into `buttons`, so it is only valid until that list changes.
const Offer* SheetLines::PrimaryOf(const Offers& buttons) {
  constexpr std::string_view first = "confirm,yes,ok,sure,buy,start,enter,login,go,send,submit,save,accept",
                             then =
                                 "get,take,receive,reward,upgrade,use,join,equip,wear,puton,activate,compound,draw,"
                                 "open,apply,found,create,intensify,trigger";
  // The whole list is searched for the stronger words first: of "get" and "confirm", the second is
  // chosen although "get" comes earlier. Within one group of words the first button wins.
  for (std::string_view confirming : {first, then})
    for (const Offer& button : buttons)
      if (button.Has(confirming) && !Destroys(button)) return &button;
  // A single button is primary without any known word, unless it destroys something or only leads
  // back, resets or helps.
  return buttons.size() == 1 && !Destroys(buttons[0]) && !buttons[0].Has("reset,cancel,back,help") ? &buttons[0]
                                                                                                   : nullptr;
}

void SheetLines::Button(int depth, const Offer& offer, bool isPrimary, const std::string& more) {
  Widget(depth, offer,
      isPrimary             ? "button primary"
          : Destroys(offer) ? "button danger"
                            : "button",
      Quoted(offer.words) + " " + Call("click", offer) + " " + more);
}

// ---- single widgets

void SheetLines::Control(int depth, const Offer& offer) {
  // Icons and pictures get a new offer with only name and path, so that no kind= is written for
  // them. The other roles pass on their class.
  switch (offer.role) {
    case Role::Field: {
      // A field that matches both lists is a password, because `secret` is tested first below.
      const bool secret = offer.Has("password,pwd,passwd"), number = offer.Has("count,num,number,amount,price");
      Widget(depth, offer, "field",
          Call("changed", offer) +
              (secret          ? " content=Password"
                      : number ? " content=Digits"
                               : ""));
      return;
    }
    case Role::Toggle: Widget(depth, offer, "toggle", Call("changed", offer)); return;
    case Role::Slider: Widget(depth, offer, "slider", Call("changed", offer)); return;
    case Role::Choice: Widget(depth, offer, "choice", Call("changed", offer)); return;
    case Role::Bar: Widget(depth, offer, "bar"); return;
    case Role::Icon: Widget(depth, {.name = offer.name, .path = offer.path}, "icon large"); return;
    case Role::Frame:
    case Role::Ground:
    case Role::Picture: Widget(depth, {.name = offer.name, .path = offer.path}, "picture size=164,92"); return;
    default: Widget(depth, offer, "text value", Quoted("")); return;
  }
}

// Works only with all three offers. If one is missing it returns before it writes or removes
// anything, so the others can still be shown in another way.
void SheetLines::Stepper(int depth, Offers& offers) {
  auto find = [&](auto&& fits) { return std::ranges::find_if(offers, fits); };
  auto isButton = [](const Offer& offer, std::string_view any) {
    return offer.role == Role::Button && !offer.many && offer.Has(any);
  };
  constexpr std::string_view less = "minus,sub,reduce,cut,decrease,less", more = "plus,add,increase,more";
  auto minus = find([&](auto& offer) { return isButton(offer, less); }),
       plus = find([&](auto& offer) { return isButton(offer, more); });
  auto number = find([](auto& offer) {
    return (offer.role == Role::Count || offer.role == Role::Field || offer.role == Role::Value) &&
        offer.Has("count,num,number,amount");
  });
  if (minus == offers.end() || plus == offers.end() || number == offers.end()) return;
  Line(depth, "row center gap=16");
  Widget(depth + 1, *minus, "step", "sign=minus " + Call("click", *minus));
  Widget(depth + 1, *number, number->role == Role::Field ? "field" : "text heading center",
      number->role == Role::Field ? "content=Digits width=240" : "width=200");
  Widget(depth + 1, *plus, "step", "sign=plus " + Call("click", *plus));
  // The keys are copied before the removal, because erase_if moves the offers that the three
  // iterators point to. Name and handler together are the key, so a further offer that has both in
  // common with one of these goes too.
  const std::string taken[] = {
      minus->name + minus->handler, number->name + number->handler, plus->name + plus->handler};
  std::erase_if(
      offers, [&](auto& offer) { return std::ranges::find(taken, offer.name + offer.handler) != std::end(taken); });
}

// Adds items: icons with their frames, backgrounds and amounts, as far as they belong together.
int SheetLines::Slots(int depth, Offers& offers, const std::string& styles) {
  const Offers pictures = Take(offers,
      [](auto& offer) { return offer.role == Role::Icon || offer.role == Role::Frame || offer.role == Role::Ground; });
  std::vector<std::string> items;
  // Keeps each item once, in the order in which its first picture appears.
  for (const Offer& picture : pictures)
    if (std::ranges::find(items, picture.item) == items.end()) items.push_back(picture.item);
  for (const std::string& item : items) {
    const Offers parts = [&] {
      Offers of;
      for (const Offer& picture : pictures)
        if (picture.item == item) of.push_back(picture);
      return of;
    }();
    // A lone icon without a word for goods or persons is a plain symbol and gets no slot around
    // it. It still counts in the returned number.
    if (parts.size() == 1 && parts[0].role == Role::Icon &&
        !parts[0].Has("photo,head,item,prop,goods,reward,award,prize,equip") && parts[0].name != "icon") {
      Widget(depth, {.name = parts[0].name, .path = parts[0].path}, "icon", "size=64,64");  // an icon, not an item
      continue;
    }
    Line(depth, "slot" + styles);
    for (const Offer& picture : parts)
      Line(depth + 1,
          (picture.role == Role::Icon           ? "icon: as="
                  : picture.role == Role::Frame ? "frame: as="
                                                : "bg: as=") +
              picture.name);
    // Each slot gets at most one offer of each of these roles. The search starts anew after each
    // erase, which makes the older iterators invalid.
    for (auto [role, part] :
        {std::pair(Role::Stars, "star: as="), {Role::Rank, "JieNum: as="}, {Role::Count, "num: as="}}) {
      // With a single item, stars, rank and amount belong to it whatever their own `item` says.
      // With several, it must be the same.
      auto mine = std::ranges::find_if(
          offers, [&](auto& offer) { return offer.role == role && (items.size() == 1 || offer.item == item); });
      if (mine == offers.end()) continue;
      Line(depth + 1, part + mine->name);
      offers.erase(mine);
    }
    // Marks takes all marks out of the list, so they can only go to one slot, that of the first
    // item.
    if (&item == &items[0]) Marks(depth + 1, offers, true);
  }
  // Stars and ranks that no slot took become widgets of their own. Amounts that are left stay in
  // `offers` for the caller.
  for (const Offer& star : Take(offers, Role::Stars)) Widget(depth, star, "item_stars");
  for (const Offer& rank : Take(offers, Role::Rank)) {
    if (rank.kind == "Rect") {
      Widget(depth, rank, "tag");
    } else {
      Widget(depth, rank, "text value");
    }
  }
  return int(items.size());
}

// A list is filled with four slots. If `many` is set, each slot is a widget for the same name:
// "m_items" gives "m_items1" to "m_items4", all with as=m_items. Otherwise the name belongs to the
// row, and its slots have no names.
void SheetLines::Items(int depth, Offers& offers) {
  const Offers single = Take(offers, Role::Item), several = Take(offers, Role::Items);
  if (!single.empty()) Line(depth, "row gap=10");
  for (const Offer& item : single) Widget(depth + 1, item, "slot");
  for (const Offer& items : several) {
    const int inner = items.many ? (Line(depth, "row gap=10"), depth + 1) : Widget(depth, items, "row gap=10");
    for (int i = 0; i < 4; ++i)
      Line(inner, items.many ? items.name + std::to_string(i + 1) + ": slot as=" + items.name : "slot");
  }
}

// Adds marks that are only shown at times on a slot or row: chosen, locked, better.
void SheetLines::Marks(int depth, Offers& offers, bool inSlot) {
  for (const Offer& mark : Take(offers, Role::Mark)) {
    auto any = [&](std::string_view names) { return mark.Has(names); };
    // The first match wins, so the order of these tests decides for a mark with words from several
    // groups. The class is only looked at when no word helps.
    std::string part = any("select,selected,xuanzhong,chosen,choose,outline,light")
        ? (inSlot ? "image sprite=slot_chosen margin=-4" : "chosen")
        : any("lock,locked,lockt")                   ? "icon sprite=locked at=center"
        : any("rise,up,max")                         ? "icon sprite=better at=topright size=28,28 x=8 y=8"
        : any("fall,down")                           ? "icon sprite=worse at=topright size=28,28 x=8 y=8"
        : any("red,redpoint,dot,new,news,tween,hot") ? "dot"
        : any("ok,tick,done,finish,wear,worn,complete,own,collect,best")
        ? "icon sprite=sign_tick color=jade at=topleft size=40,40 x=24 y=4"
        : any("discrepancy") ? "icon sprite=sign_cross color=seal at=center size=56,56"
        : IsA<PictureByName>(FindClass(mark.kind)) || IsA<Image>(FindClass(mark.kind)) ? "icon"
                                                                                       : "node";
    // Only the name is passed on, so neither path nor kind= is written; the class follows below as
    // a component where it is needed.
    Widget(depth, {.name = mark.name}, part, "hidden");
    const ClassInfo* kind = FindClass(mark.kind);
    // Pictures and other graphics need no such line, and a "Rect" is a node without a component.
    if (mark.kind != "Rect" && !IsA<PictureByName>(kind) && !IsA<Graphic>(kind)) Line(depth + 1, "+ " + mark.kind);
  }
}

void SheetLines::Room(int depth, const Offer& room, Offers& texts, const std::string& more) {
  const bool scrolls = room.kind == "ScrollRect";
  const int inner = Widget(depth, {.name = room.name, .path = room.path}, scrolls ? "scroll" : "column",
      scrolls ? "grow " + more : "gap=12 " + more);
  // A plain column leaves `texts` untouched, so the caller still has to show them.
  if (!scrolls) return;
  for (const Offer& text :
      Take(texts, [](auto& offer) { return offer.role == Role::Story || offer.role == Role::Value; }))
    Widget(inner, text, "text long fleeting");
}

// Gives a node to offers that show nothing themselves, so that the class still finds them. They
// have no size, and their class is added as a component.
void SheetLines::Unseen(int depth, Offers& offers) {
  for (const Offer& offer : offers) {
    // A pool also needs the node that it repeats, so its cell is written inside it. The pool is
    // hidden, and with it that cell. A pool without a known cell is treated like other classes.
    const bool isPool = IsA<LoopViewPool>(FindClass(offer.kind)) && !offer.cell.empty();
    const int inner = Widget(depth, {.name = offer.name, .path = offer.path}, "node",
        isPool ? "at=center size=0,0 hidden" : "at=center size=0,0");
    if (offer.kind != "Rect") Line(inner, "+ " + offer.kind + (isPool ? " cell=" + offer.cell : ""));
    if (isPool) Line(inner, "cell of=" + offer.cell);
  }
  offers.clear();
}
