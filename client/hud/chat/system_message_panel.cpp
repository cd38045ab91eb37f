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

// ---- floating notices

// Adds a notice at the end. If all lines are in use, the oldest goes.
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
// Breaks a text that is too long into two lines of about the same length. Called again when the room changes, as when a
// book opens.
void SystemMessagePanel::Wrap(WidgetOf<Text> text) const {
  constexpr float beside = 160, share = 0.6f;
  if (!text) return;
  const float most = ui.lines->node->Parent()->GetRect()->Width() - beside, whole = text->PreferredWidth();
  text->wraps = whole > most;
  text->node->GetOrAdd<LayoutElement>()->preferred = Vec2(whole > most ? std::min(most, whole * share) : -1, -1);
}
void SystemMessagePanel::UpdateLines() {
  constexpr float shown = 2;  // seconds that a notice is shown
  if (!ui.lines) return;
  for (auto& line : ui.lines->node->Children()) {
    if (!line->IsActiveSelf()) continue;
    Wrap({line, "Text"});
    if ((shownFor_[&*line] += FrameClock::FrameTime()) >= shown) line->SetActive(false);
  }
}

// ---- scrolling tips

void SystemMessagePanel::UpdateTip() {
  constexpr float speed = 500;  // canvas units per second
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

// Kind 1 scrolls and kind 2 floats. Other kinds are not shown. The arguments may be language keys.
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
  // This message says that the rune bag is full, so the screen where the player can make room opens.
  if (key == "system_92001053" && values.empty()) OpenPanel(SeeRunes{.page = "RuneDecomposePanel"});
}
