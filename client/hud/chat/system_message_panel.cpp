#include "hud/chat/system_message_panel.h"

#include "platform/widgets/layout.h"
#include "ui/openings/guild.h"
#include "ui/openings/runes.h"
#include "ui/panels/panel_manager.h"

REGISTER(SystemMessagePanel);

void SystemMessagePanel::Init() {
  ReadManifest(ui);
  if (ui.lines)
    for (auto& line : ui.lines->node->Children()) line->SetActive(false);
  for (const Ref<Rect>& hidden : {ui.tipBox, ui.marquee}) SetActive(hidden, false);
  for (const Ref<TriggerListener>& button : {ui.invitations, ui.redPacket}) SetActive(button, false);
  SetBtnClick(ui.invitations, {this, [] { OpenPanel("TeamInvitePanel"); }});
  SetBtnClick(ui.requests, {this, [] { OpenPanel("FriendInvitePanel"); }});
  SetBtnClick(ui.redPacket, {this, [this] {
    SetActive(ui.redPacket, false);
    OpenPanel(VisitGuild{.place = "OnClickRedPacketBtn"});
  }});
}
void SystemMessagePanel::Register() {
  Listen<SystemNotice>({this, &SystemMessagePanel::ShowSysMessage});
  FollowNews();
}

// ---- notices that float

// The new line is the last one. When all are shown, the oldest makes room.
void SystemMessagePanel::ShowSystemMessage(const std::string& text) {
  if (!ui.lines || ui.lines->node->ChildCount() == 0) return;
  Ref<Node> line = ui.lines->node->Child(0);
  for (auto& other : ui.lines->node->Children())
    if (!other->IsActiveSelf()) line = other;
  shownFor_[&*line] = 0;
  SetText({line, "Text"}, text);
  Wrap({line, "Text"});
  line->SetAsLast();
  line->SetActive(true);
}
// What is too long for the place has two lines, about as long as one another. That may change: a book opens.
void SystemMessagePanel::Wrap(WidgetOf<Text> text) const {
  constexpr float beside = 160, share = 0.6f;
  if (!text) return;
  const float most = ui.lines->node->Parent()->GetRect()->Width() - beside, whole = text->PreferredWidth();
  text->wraps = whole > most;
  text->node->GetOrAdd<LayoutElement>()->preferred = Vec2(whole > most ? std::min(most, whole * share) : -1, -1);
}
void SystemMessagePanel::UpdateLines() {
  constexpr float shown = 2;  // seconds
  if (!ui.lines) return;
  for (auto& line : ui.lines->node->Children()) {
    if (!line->IsActiveSelf()) continue;
    Wrap({line, "Text"});
    if ((shownFor_[&*line] += FrameClock::FrameTime()) >= shown) line->SetActive(false);
  }
}

// ---- tips

void SystemMessagePanel::UpdateTip() {
  constexpr float speed = 500;  // canvas units a second
  if (!ui.tip || !ui.tipBox || (tipTime_ < 0 && tips_.empty())) return;
  if (tipTime_ < 0) {
    SetText(ui.tip, tips_.front());
    tips_.pop_front();
    tipTime_ = 0;
    SetActive(ui.tipBox, true);
  }
  const float way = tipTime_ * speed;
  ui.tip->node->SetLocalPosition({-way, ui.tip->node->LocalPosition().y, 0});
  tipTime_ += FrameClock::FrameTime();
  if (way <= ui.tip->PreferredWidth() + ui.tipBox->Width()) return;
  tipTime_ = -1;
  if (tips_.empty()) SetActive(ui.tipBox, false);
}

// Kind 1 scrolls, kind 2 floats; others are not for players. The arguments may be keys too.
void SystemMessagePanel::ShowSysMessage(const SystemNotice& notice) {
  const bool scrolls = notice.kind == SystemNotice::Scrolls;
  if (!scrolls && notice.kind != SystemNotice::Floats) return;
  const std::string& key = notice.key;
  std::vector<Variant> values;
  for (const Variant& each : notice.values) {
    const std::string value = each.ToString(), text = GetLanguageText(value);
    values.push_back(text.empty() ? value : text);
  }
  std::string text = GameItemUtil::FormatStringByLanguage(GetLanguageText(key), values);
  if (text.empty() && scrolls && !values.empty()) return;
  if (text.empty() && !scrolls) LogError("not found language:" + key);
  if (text.empty()) text = key;
  if (scrolls) return tips_.push_back(text);
  ShowSystemMessage(text);
  // this message says that the bag of runes is full: there is the place to make room
  if (key == "system_92001053" && values.empty()) OpenPanel(SeeRunes{.page = "RuneDecomposePanel"});
}
