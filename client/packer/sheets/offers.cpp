#include "packer/sheets/offers.h"

#include <algorithm>

#include "base/text.h"
#include "packer/sheets/binding.h"
#include "packer/sheets/samples.h"
#include "platform/text/input_field.h"
#include "platform/widgets/dropdown.h"
#include "platform/widgets/toggle.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/models/figure_widget.h"
#include "ui/pictures/simage.h"

namespace {
// "m_upgradeBtn2" -> m, upgrade, btn
std::vector<std::string> Parts(std::string_view name) {
  std::vector<std::string> parts(1);
  for (size_t i = 0; i < name.size(); ++i) {
    const char c = name[i];
    const bool upper = c >= 'A' && c <= 'Z', lowerBefore = i > 0 && name[i - 1] >= 'a' && name[i - 1] <= 'z';
    const bool wordBegins = upper && i > 0 && (lowerBefore || (i + 1 < name.size() && name[i + 1] >= 'a' && name[i + 1] <= 'z'));
    if (wordBegins || c == '_' || c == ' ' || (c >= '0' && c <= '9')) parts.emplace_back();
    if ((c >= 'a' && c <= 'z') || upper || uint8_t(c) >= 128) parts.back() += upper ? char(c + 'a' - 'A') : c;
  }
  std::erase(parts, "");
  return parts;
}

bool IsAny(std::string_view word, std::string_view list) {
  auto words = Split(list, ',');
  return std::ranges::find(words, word) != words.end();
}

// Says what the widget is, not what it is for.
constexpr const char* kindWords = "m,ui,btn,button,txt,text,label,lbl,img,image,icon,panel,obj,go,slider,toggle,input,on,click,handler,cell,view,scroll,tab,tabs";

Role RoleOf(const Offer& offer) {
  const ClassInfo* kind = FindClass(offer.kind);
  if (IsA<LoopScrollView>(kind)) return Role::List;
  if (IsA<InputField>(kind)) return Role::Field;
  if (IsA<Text>(kind)) {
    if (offer.Has("title,toptext,caption") && !offer.many) return Role::Title;
    if (offer.Has("gold,coin,coins,silver,diamond,jade,money,currency")) return Role::Purse;
    if (offer.Has("name")) return Role::Name;
    if (offer.Has("desc,description,story,message,msg,content,tip,tips,info,rule,rules,help,explain,detail")) return Role::Story;
    return offer.Has("count,num,number,amount") ? Role::Count : Role::Value;
  }
  if (IsA<Toggle>(kind)) return Role::Toggle;
  if (IsA<Dropdown>(kind)) return Role::Choice;
  if (IsA<Slider>(kind)) return offer.Has("progress,bar,exp,hp,mp,time,loading,blood") ? Role::Bar : Role::Slider;
  if (IsA<Selectable>(kind)) {
    if (offer.Has("close,exit,esc,back,return") && !offer.many) return Role::Close;
    return offer.many || offer.Has("tab,tabs,page,pages") ? Role::Tab : Role::Button;
  }
  if (IsA<SRawImage>(kind) || IsA<RawImage>(kind) || IsA<FigureWidget>(kind) || offer.Has("model,figure")) return Role::Figure;
  if (IsA<SImage>(kind) || IsA<Image>(kind))
    return offer.Has("frame,quality,border,kuang") ? Role::Frame : offer.Has("bg,background,banner,picture,map") ? Role::Picture : Role::Icon;
  return Role::Other;
}

Role RoleFor(SheetEvent event) {
  switch (event) {
    case SheetEvent::Number: return Role::Slider;
    case SheetEvent::Switch: return Role::Toggle;
    case SheetEvent::Text: return Role::Field;
    default: return Role::Button;
  }
}

// "OnClickTake" belongs to the button "take", or else to one that is made for it.
void GiveHandlers(std::vector<Offer>& offers, const ClassInfo& info) {
  for (const SheetHandler& handler : HandlersForSheet(info)) {
    const std::string words = WordsOf(handler.name), call = handler.name + (handler.event == SheetEvent::Argument ? "(0)" : "");
    auto takes = [&](const Offer& offer) {
      const bool clicks = offer.role == Role::Button || offer.role == Role::Close || offer.role == Role::Tab;
      return offer.handler.empty() && offer.words == words && (clicks ? RoleFor(handler.event) == Role::Button : offer.role == RoleFor(handler.event));
    };
    auto offer = std::ranges::find_if(offers, takes);
    if (offer != offers.end()) offer->handler = call;
    else offers.push_back({.role = RoleFor(handler.event), .words = words, .handler = call});
  }
}
}  // namespace

bool Offer::Has(std::string_view any) const {
  return std::ranges::any_of(Parts(name + " " + handler), [&](auto& part) { return IsAny(part, any); });
}

std::string WordsOf(std::string_view name) {
  const std::vector<std::string> parts = Parts(name);
  std::string words;
  for (auto& part : parts) if (!IsAny(part, kindWords)) words += (words.empty() ? "" : " ") + part;
  for (auto& part : parts) if (words.empty() && part != "m") words = part;
  if (!words.empty() && words[0] >= 'a' && words[0] <= 'z') words[0] += 'A' - 'a';
  return words;
}

std::vector<Offer> OffersOf(const ClassInfo& info) {
  std::vector<Offer> offers;
  for (const Widget& widget : info.Declared().widgets) {
    Offer& offer = offers.emplace_back(Offer{.name = std::string(widget.name), .kind = std::string(widget.kind),
                                             .cell = std::string(widget.cell), .many = widget.many, .words = WordsOf(widget.name)});
    offer.role = RoleOf(offer);
    if (IsA<FigureWidget>(FindClass(offer.kind))) offer.kind.clear();  // it comes by itself beside its picture
  }
  GiveHandlers(offers, info);
  return offers;
}
