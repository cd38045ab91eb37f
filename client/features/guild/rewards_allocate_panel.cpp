/*
 * Lists the guild's members, lets the player tap one, and sends GiveLeaguePrize for that member
 * after a confirmation. OnStart clears the choice and the list and asks for the guild's data,
 * which arrives as GuildInfo and fills the list. A tap sets chosen_, from which ShowMember marks
 * the row and TryAllocate takes the receiver.
 */
#include "features/guild/member_page.h"
#include "net/server_time_manager.h"
#include "properties/guild.h"
#include "ui/lists/list_rows.h"

struct RewardsAllocatePanelManifest {
  WIDGET(LoopVerticalScrollView, m_guildMemLVSV, FactionMemberCell);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, allocateBtn);
};

// Lets the leader of the champions give the winner's reward to one member.
class RewardsAllocatePanel : public UIBase {
  HANDLER(OnClickGuildMemItem);
  RewardsAllocatePanelManifest ui;
  ListRows<GuildMemItemInfo, &GuildMemItemInfo::m_roleGUID> members_;  // those online come first
  // A copy instead of a pointer into members_, so the choice outlives a new list that arrives in
  // the meantime.
  std::optional<GuildMemItemInfo> chosen_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.allocateBtn, {this, [this] { TryAllocate(); }});
    members_.Use(ui.m_guildMemLVSV, {this, &RewardsAllocatePanel::ShowMember});
  }
  void OnStart() override {
    chosen_.reset();
    members_.Open({});
    Send(SeeGuild{Guild::Own()});
  }
  void Register() override {
    Listen<GuildInfo>({this, [this](const GuildInfo& info) {
      if (info.members.empty()) return;
      auto all = info.members;
      std::ranges::stable_sort(all, std::greater(), &GuildMemItemInfo::m_roleOnline);
      members_.Show(std::move(all));
    }});
  }
  void ShowMember(Ref<LoopViewPoolCell> cell, const GuildMemItemInfo& member) {
    auto& its = cell.As<FactionMemberCell>()->ui;
    SetText(its.name, PlainText(member.m_roleName));
    SetText(its.position, Guild::PositionText(member.m_rolePosition));
    SetText(its.level, member.m_roleLevel);
    SetText(its.contribution, member.m_roleWeekContrb);
    SetText(its.time,
        member.m_roleOnline == 1
            ? GetLanguageText("FactionMember_6")
            : ServerTimeManager::ConvertDoubleToDateTime(member.m_roleOffLineTime).ToString("HH:mm:ss"));
    SetActive(its.select, chosen_ && chosen_->m_roleGUID == member.m_roleGUID);
    const bool isSelf = member.m_roleGUID == MainPlayer()->Get(prop::RGuid);
    // Color takes parts from 0 to 1, so 150 becomes about 0.59. The divisor must be a float,
    // because 150 / 255 in whole numbers is 0.
    const Color color = isSelf ? Color{0, 1, 0, 1} : Color{150 / 255.0f, 70 / 255.0f, 15 / 255.0f, 1};
    for (auto& text : {its.name, its.position, its.level, its.contribution, its.time}) SetTextColor(text, color);
  }
  void OnClickGuildMemItem(int, Ref<Node> cell) {
    const GuildMemItemInfo* member = Guild::Exists() ? members_.At(cell) : nullptr;
    // A tap that finds no member clears the earlier choice, after which TryAllocate does nothing.
    chosen_ = member ? std::optional(*member) : std::nullopt;
    members_.Show();
  }
  void TryAllocate() {
    if (!chosen_) return;
    const std::string question = "是否将奖励分配给?", translated = GetLanguageText(question);
    std::string text = translated.empty() ? question : translated;
    // Puts the name before the last '?', so "Reward for ?" asks "Reward for X?". In a translation
    // without this character rfind returns npos, and min turns that into the end of the text.
    text.insert(std::min(text.rfind('?'), text.size()), PlainText(chosen_->m_roleName));
    // The GUID is captured by value, so the confirmation still concerns the member named in the
    // question if chosen_ changes while it is open.
    GameItemUtil::CommonMessage({this, [role = chosen_->m_roleGUID] { Send(GiveLeaguePrize{role}); }}, {}, text);
  }
};
REGISTER(RewardsAllocatePanel);
