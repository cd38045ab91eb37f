/*
 * Sorts the widgets and handlers of a class by purpose, judging by the widget's class first and
 * then by the words in its names. OffersOf makes an offer for each declared widget and gives it a
 * role with RoleOf. FindItems then compares the pictures with each other and corrects their roles,
 * so it needs the roles of all widgets. GiveHandlers comes last, because it matches handlers by
 * role and adds offers that have no widget. IsPage is separate and searches the classes of all
 * panels.
 */
#include "packer/sheets/offers.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "figures/figure_widget.h"
#include "packer/sheets/binding.h"
#include "packer/sheets/samples.h"
#include "packer/sheets/words.h"
#include "platform/text/dropdown.h"
#include "platform/text/input_field.h"
#include "platform/widgets/toggle.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/ui_base.h"
#include "ui/pictures/simage.h"

namespace {
// Lists for Offer::Has, where one matching word is enough. Some words are in several lists, such
// as "reward" in `spent` and `items`, so the order of the tests below decides.
constexpr std::string_view
    money = "gold,coin,coins,silver,sliver,diamond,jade,money,currency,silvercoin",
    spent = "cost,price,need,reward,prize,get,award,consume,value,exp,add",
    told =
        "desc,des,describe,description,story,message,msg,content,tip,tips,info,rule,rules,help,explain,detail,"
        "introduce,notice,prompt,hint,announcement",
    counted = "count,num,number,amount,itemval,times", progress = "progress,bar,exp,hp,mp,time,loading,blood,stauw",
    items =
        "item,items,prop,props,goods,reward,rewards,award,prize,drop,drops,equip,equips,need,cost,material,materials",
    news = "red,redpoint,dot,new,news",
    marks =
        "select,selected,xuanzhong,chosen,choose,lock,locked,lockt,rise,fall,up,down,max,ok,tick,done,finish,"
        "discrepancy,wear,worn,mark,complete,"
        "collect,release,open,close,hot,best,own,self,dead,online,offline,outline,light,tween";

// The first match wins. A text with "gold" in its name is a Purse, but with "cost" as well it goes
// on to the later tests, and becomes a Value if none of them fits.
Role RoleOfText(const Offer& offer) {
  if (offer.Has("title,toptext,caption,headline") && !offer.many)
    return offer.kind == "Text" ? Role::Title : Role::Name;
  if (offer.Has("rank,jie") && offer.Has("level,num,text,lable,equip")) return Role::Rank;
  if (offer.Has(money) && !offer.Has(spent)) return Role::Purse;
  if (offer.Has("name")) return Role::Name;
  // "text" counts only if it is the whole name, because as a part of a longer name it says nothing
  // about the content. The same goes for "value" in the next test.
  if (offer.Has(told) || PartsOf(offer.name) == std::vector<std::string>{"text"}) return Role::Story;
  return offer.Has(counted) || PartsOf(offer.name) == std::vector<std::string>{"value"} ? Role::Count : Role::Value;
}

// Returns the role of a picture. The widget's name tells what it shows.
Role RoleOfPicture(const Offer& offer) {
  // Comes first, so that a red dot whose name also has "icon" or "bg" is still a Mark.
  if (offer.Has(news) || offer.Has("mask")) return Role::Mark;
  if (offer.Has("frame,quality,border,kuang,photoframe")) return Role::Frame;
  // A plain "bg" is a Ground at once. Another name with "bg" becomes a Picture below, until
  // FindItems sees whether it has partners.
  if (offer.Has("photobg,photobj") || PartsOf(offer.name) == std::vector<std::string>{"bg"}) return Role::Ground;
  if (offer.Has("icon,photo,head")) return Role::Icon;
  if (offer.Has("bg,background,banner,picture,map")) return Role::Picture;
  return offer.Has(marks) ? Role::Mark : Role::Icon;
}

Role RoleOfNode(const Offer& offer) {
  if (offer.Has("star,stars")) return Role::Stars;
  if (offer.Has("jie,rank")) return Role::Rank;
  if (offer.Has(news) || offer.Has(marks)) return Role::Mark;
  if (offer.Has("model,figure")) return Role::Figure;
  if (offer.Has("effect,mask,pos,target,size,fitter")) return Role::Unseen;
  // One node named "reward" is an Item. With "list" in its name too, or as a list of widgets, it
  // is Items.
  if (offer.Has(items))
    return offer.many || offer.Has("items,rewards,drops,props,equips,materials,list,trans") ? Role::Items : Role::Item;
  return offer.Has("content,list,parent,group,pool") ? Role::Room : Role::Unseen;
}

// Special classes are tested before general ones. Selectable comes after the toggles, choices and
// sliders, so that those that are Selectable too don't end up as buttons.
Role RoleOf(const Offer& offer) {
  const ClassInfo* kind = FindClass(offer.kind);
  if (IsA<LoopScrollView>(kind)) return Role::List;
  if (IsA<ScrollRect>(kind)) return Role::Room;
  if (IsA<TriggerListenerGroup>(kind)) return Role::Tabs;
  if (IsA<InputField>(kind)) return Role::Field;
  if (IsA<Text>(kind)) return RoleOfText(offer);
  if (IsA<Toggle>(kind)) return Role::Toggle;
  if (IsA<Dropdown>(kind)) return Role::Choice;
  if (IsA<Slider>(kind))
    return offer.Has(progress) || LowerCase(offer.name).ends_with("slider") ? Role::Bar : Role::Slider;
  if (IsA<Selectable>(kind)) {
    if (offer.Has("close,exit,esc,quit,back,return") && !offer.many) return Role::Close;
    if (offer.Has("bg,mask")) return Role::Unseen;
    // Several buttons under one widget name are taken as tabs, whatever they are called.
    return offer.many || offer.Has("tab,tabs,page,pages") ? Role::Tab : Role::Button;
  }
  if (IsA<SRawImage>(kind) || IsA<RawImage>(kind) || IsA<FigureWidget>(kind) || offer.Has("uimodel"))
    return Role::Figure;
  if (IsA<SImage>(kind) || IsA<Image>(kind)) return RoleOfPicture(offer);
  if (offer.kind == "Rect") return RoleOfNode(offer);
  return offer.Has("tween") && offer.Has("prompt,red,new") ? Role::Mark : Role::Unseen;
}

Role RoleFor(SheetEvent event) {
  switch (event) {
    case SheetEvent::Number: return Role::Slider;
    case SheetEvent::Switch: return Role::Toggle;
    case SheetEvent::Text: return Role::Field;
    default: return Role::Button;
  }
}

// Gives each handler to its button: "OnClickTake" to "take". If there is none, adds a button.
void GiveHandlers(std::vector<Offer>& offers, const ClassInfo& info, const Look& look) {
  for (const SheetHandler& handler : HandlersForSheet(info)) {
    // A handler with a fixed argument needs a value in its call, so "OnClickTab" is written as
    // "OnClickTab(0)".
    const std::string words = WordsOf(handler.name, look),
                      call = handler.name + (handler.event == SheetEvent::Argument ? "(0)" : "");
    auto takes = [&](const Offer& offer) {
      // Close buttons and tabs take clicks as buttons do, though their roles differ. Other offers
      // must have exactly the role of the event. An offer that has a handler is passed over, so a
      // second handler with the same words gets another offer.
      const bool clicks = offer.role == Role::Button || offer.role == Role::Close || offer.role == Role::Tab;
      return offer.handler.empty() && offer.words == words &&
          (clicks ? RoleFor(handler.event) == Role::Button : offer.role == RoleFor(handler.event));
    };
    auto offer = std::ranges::find_if(offers, takes);
    // The new offer gets the role of the event, so a handler for a number adds a Slider and not a
    // button.
    if (offer != offers.end()) offer->handler = call;
    else offers.push_back({.role = RoleFor(handler.event), .words = words, .handler = call});
  }
}

bool IsPicture(const Offer& offer) {
  return offer.role == Role::Icon || offer.role == Role::Frame || offer.role == Role::Ground;
}

// Finds items: "nowIcon", "nowFrame" and "nowBg" belong together. One of the pictures is the frame; "photobg" is, if no
// other is. A picture without others is no item.
void FindItems(std::vector<Offer>& offers) {
  // Cuts the last place of the first matching part out of the name: "nowIcon" and "nowFrame" both
  // leave "now". Longer parts must come before those they contain, or "photobg" would lose only
  // "photo" and keep "bg".
  for (Offer& offer : offers) {
    offer.item = LowerCase(offer.name);
    for (std::string_view part : {"photoframe", "photobg", "photobj", "photo", "image", "img", "icon", "frame",
             "quality", "stars", "star", "ranklevel", "rank", "bg"})
      if (size_t at = offer.item.rfind(part); at != std::string::npos) {
        offer.item.erase(at, part.size());
        break;
      }
  }
  auto partner = [&](const Offer& of, auto&& fits) {
    return std::ranges::any_of(
        offers, [&](auto& other) { return &other != &of && other.item == of.item && IsPicture(other) && fits(other); });
  };
  // With "nowIcon" beside it, the Picture "nowBg" becomes a Ground. A Ground without a partner
  // becomes a Picture.
  for (Offer& offer : offers) {
    const bool isGround =
        offer.role == Role::Ground || (offer.role == Role::Picture && LowerCase(offer.name).ends_with("bg"));
    if (isGround) offer.role = partner(offer, [](auto&) { return true; }) ? Role::Ground : Role::Picture;
  }
  // Needs the final grounds of the loop above. Once a ground has become the frame, the others of
  // its item find that frame and stay grounds.
  for (Offer& offer : offers)
    if (offer.role == Role::Ground && !offer.Has("photobj") &&
        !partner(offer, [](auto& other) { return other.role == Role::Frame; }))
      offer.role = Role::Frame;
}
}  // namespace

bool Offer::Has(std::string_view any) const {
  // The handler is still empty while RoleOf and FindItems run, so the roles of widgets depend on
  // their path and name alone.
  return std::ranges::any_of(PartsOf(path + " " + name + " " + handler), [&](auto& part) { return IsAny(part, any); });
}

std::vector<Offer> OffersOf(const ClassInfo& info, const Look& look) {
  std::vector<Offer> offers;
  for (const Widget& widget : info.Declared().widgets) {
    Offer& offer = offers.emplace_back(Offer{.name = std::string(widget.name),
        .path = std::string(PathOf(widget)),
        .kind = std::string(widget.kind),
        .cell = std::string(CellIn(widget)),
        .many = widget.many,
        .words = WordsOf(widget.name, look)});
    offer.role = RoleOf(offer);
    // Must follow RoleOf, which recognizes a Figure by this kind.
    if (IsA<FigureWidget>(FindClass(offer.kind))) offer.kind.clear();  // the packer adds it next to its picture
  }
  FindItems(offers);
  GiveHandlers(offers, info, look);
  return offers;
}

bool IsPage(std::string_view panel) {
  // Collected at the first call and kept, so classes registered later don't count. The views point
  // into the texts of the registered widgets, which must live as long as the set.
  static const std::set<std::string_view> pages = [] {
    std::set<std::string_view> all;
    for (const ClassInfo* info : ClassesOf(typeid(UIBase)))
      for (const Widget& widget : info->Declared().widgets)
        if (IsA<TriggerListener>(FindClass(widget.kind)))
          for (std::string_view page : Split(widget.cell, ',')) all.insert(Trim(page));
    return all;
  }();
  return pages.contains(panel);
}
