#include "features/guild/member_page.h"

#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/server_time_manager.h"
#include "properties/guild.h"
#include "tables/functions.h"
#include "ui/red_points/red_points.h"

REGISTER(FactionMemberCell);

void GuildMemberPage::Init() {
  ReadManifest(page);
  FollowRedPoints(node);
  members.Use(page.m_guildMemLVSV, {this, &GuildMemberPage::ShowMember});
  auto setting = [](const char* key) { return ParseInt(SystemValue("Contribution", key)); };
  ContributionDifference = setting("LevelDifference");
  ContributionLimitTimes = setting("LimitTimes");
  if (auto function = FindFunction(setting("FunctionalOpenness"))) ContributionLevel = function->UnlockNum;
}
void GuildMemberPage::OnStart() {
  Ask();
  page.m_guildMemLVSV->Resume(0);
}
void GuildMemberPage::Register() {
  Listen<GuildInfo>({this, &GuildMemberPage::OnInfo});
  Listen<GuildMembersNow>({this, &GuildMemberPage::OnMembers});
  Listen<GuildNotice>({this, &GuildMemberPage::OnNotice});
  Listen<GuildMembersChanged>({this, [] { Send(SeeGuildMembers()); }});
  Listen(MainPlayer(), prop::GuildGuid, {this, &GuildMemberPage::Ask});
  Listen(MainPlayer(), prop::GuildPosition, {this, [this] { ShowRights(); }});
  Listen(GameEventTypes::ActivityStatusChange, {this, &GuildMemberPage::ShowMembers});
}
void GuildMemberPage::Ask() {
  ShowRights();
  if (Guild::Exists()) Send(SeeGuild{Guild::Own()});
}

void GuildMemberPage::ShowRights() {
  for (auto& text :
      {page.m_infoName, page.m_infoLevel, page.m_infoQuantity, page.m_infoCaptain, page.m_infoBuildup, page.m_infoText})
    SetActive(text, Guild::Exists());
  SetActive(page.m_guildMemLVSV, Guild::Exists());
  SetActive(page.m_infoModifyBtn, Guild::Leads());
}

void GuildMemberPage::OnInfo(const GuildInfo& info) {
  const GuildBaseInfo& card = info.card;
  if (card.m_guildGUID != Guild::Own()) return;  // it is the answer about another guild
  m_infoGuildBase = card;
  SetText(page.m_infoName, PlainText(card.m_guildName));
  SetText(page.m_infoCaptain, PlainText(card.m_guildCapName));
  SetTextFormat(page.m_infoQuantity, "{0}/{1}", {card.m_guildCurNum, card.m_guildMaxNum});
  SetText(page.m_infoLevel, card.m_guildLevel);
  SetText(page.m_infoBuildup, card.m_guildWeekContrb);
  SetText(page.m_infoText, PlainText(card.m_guildNotice));
  ShowCard();
  ReadMembers(info.members);
}
void GuildMemberPage::OnMembers(const GuildMembersNow& now) {
  std::vector<GuildMemItemInfo> all;
  for (const GuildMemberLine& line : now.members) {
    auto known = std::ranges::find(members.Rows(), line.m_roleGUID, &GuildMemItemInfo::m_roleGUID);
    GuildMemItemInfo& member = all.emplace_back(line);
    // The answer lacks role and profession, so they are copied from the old list.
    if (known != members.Rows().end()) {
      member.m_roleKey = known->m_roleKey;
      member.m_roleProf = known->m_roleProf;
    }
  }
  ReadMembers(std::move(all));
  if (members.Rows().empty()) return;
  SetTextFormat(page.m_infoQuantity, "{0}/{1}", {members.Count(), m_infoGuildBase.m_guildMaxNum});
  // The leader may have changed.
  if (auto leader = std::ranges::find(members.Rows(), int(guild_pos_leader), &GuildMemItemInfo::m_rolePosition);
      leader != members.Rows().end())
    SetText(page.m_infoCaptain, PlainText(leader->m_roleName));
}
void GuildMemberPage::OnNotice(const GuildNotice& notice) {
  m_infoGuildBase.m_guildNotice = notice.text;
  SetText(page.m_infoText, PlainText(notice.text));
}
void GuildMemberPage::ReadMembers(std::vector<GuildMemItemInfo> all) {
  if (all.empty()) return;  // the list stays unchanged
  std::ranges::stable_sort(all, std::greater(), [](auto& member) { return member.m_roleOnline == 1; });
  members.Show(std::move(all));
  ShowMembers();
}
void GuildMemberPage::ShowMembers() { members.Show(); }
const GuildMemItemInfo* GuildMemberPage::MemberAt(const Ref<Node>& button) const { return members.At(button); }

static std::string TimeAway(const GuildMemItemInfo& member) {
  if (member.m_roleOnline == 1) return GameItemUtil::GetLanguage("FactionMember_6");
  const DateTime since = ServerTimeManager::ConvertDoubleToDateTime(member.m_roleOffLineTime);
  const int64_t days = (ServerTimeManager::GetCurrDateTime().Date() - since.Date()).milliseconds / 86'400'000;
  if (days < 1) return since.ToString("HH:mm:ss");
  return GameItemUtil::GetLanguageThenFormat(days >= 30 ? "text_ui_guildoffline_4"
          : days >= 7                                   ? "text_ui_guildoffline_3"
                                                        : "text_ui_guildoffline_2",
      {days});
}
void GuildMemberPage::ShowMember(Ref<LoopViewPoolCell> cell, const GuildMemItemInfo& member, int index) {
  auto& ui = cell.As<FactionMemberCell>()->ui;
  SetText(ui.name, PlainText(member.m_roleName));
  SetText(ui.position, Guild::PositionText(member.m_rolePosition));
  ShowLevel(ui.level, {ui.level->node, "Image"}, member.m_roleLevel);
  SetText(ui.contribution, member.m_roleWeekContrb);
  SetActive(ui.bg_tra, index % 2 == 1);
  SetText(ui.time, TimeAway(member));
  SetActive(ui.select, IsChosen(member));
  SetActive(ui.ChuanGong, member.m_roleOnline == 1 && CanShowContributionBtn(member));
  Color color;
  Parse(GameItemUtil::GetLanguage(
            member.m_roleGUID == MainPlayer()->Get(prop::RGuid) ? "words_color_5" : "words_color_6"),
      color);
  for (auto& text : {ui.name, ui.position, ui.level, ui.contribution, ui.time}) SetTextColor(text, color);
}

void GuildMemberPage::ShowLevel(WidgetOf<Text> text, WidgetOf<Node> star, int level) {
  constexpr int top = 370;
  SetActive(star, level > top);
  SetText(text, level > top ? level - top : level);
}

bool GuildMemberPage::CanShowContributionBtn(const GuildMemItemInfo& member) const {
  const int own = MainPlayer()->Get(prop::Level);
  if (own < ContributionLevel || member.m_roleLevel < ContributionLevel ||
      member.m_roleGUID == MainPlayer()->Get(prop::RGuid))
    return false;
  return std::abs(own - member.m_roleLevel) >= ContributionDifference &&
      (member.m_contributionNum < ContributionLimitTimes || member.m_contributionedNum < ContributionLimitTimes);
}
void GuildMemberPage::OnClickChuanGong(int, Ref<Node> button) {
  const GuildMemItemInfo* member = MemberAt(button);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!member || !player || !Guild::Exists()) return;
  const bool receives = MainPlayer()->Get(prop::Level) < member->m_roleLevel;
  player->RequestContribution(
      member->m_roleGUID, receives ? ContributionEnum::Contributioned : ContributionEnum::Contribution);
}
