/*
 * Shows the card and the member list of the player's guild, and offers a transfer of strength with
 * suitable members. Ask sends the request; the data comes back as messages: GuildInfo fills the
 * card and the list, GuildMembersNow renews the list, and GuildNotice replaces the notice. Both
 * lists pass through ReadMembers, which sorts them and then has ShowMembers draw them. OnMembers
 * relies on what an earlier OnInfo left behind: the greatest number of members and the old rows.
 */
#include "features/guild/member_page.h"

#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/server_time_manager.h"
#include "properties/guild.h"
#include "services/team.h"
#include "tables/functions.h"
#include "ui/red_points/red_points.h"

REGISTER(FactionMemberCell);

void GuildMemberPage::Init() {
  ReadManifest(page_);
  FollowRedPoints(node);
  members_.Use(page_.m_guildMemLVSV, {this, &GuildMemberPage::ShowMember});
  auto setting = [](const char* key) { return ParseInt(SystemValue("Contribution", key)); };
  ContributionDifference_ = setting("LevelDifference");
  ContributionLimitTimes_ = setting("LimitTimes");
  // The setting is the ID of a function, and that function's UnlockNum becomes the lowest level
  // for a transfer. If the function isn't found, the level stays 0.
  if (auto function = FindFunction(setting("FunctionalOpenness"))) ContributionLevel_ = function->UnlockNum;
}
void GuildMemberPage::OnStart() {
  Ask();
  page_.m_guildMemLVSV->Resume(0);
}
void GuildMemberPage::Register() {
  Listen<GuildInfo>({this, &GuildMemberPage::OnInfo});
  Listen<GuildMembersNow>({this, &GuildMemberPage::OnMembers});
  Listen<GuildNotice>({this, &GuildMemberPage::OnNotice});
  Listen<GuildMembersChanged>({this, [] { Send(SeeGuildMembers()); }});
  // A change of guild starts the whole request again. Without a guild, Ask only updates which
  // widgets are visible and sends nothing.
  Listen(MainPlayer(), prop::GuildGuid, {this, &GuildMemberPage::Ask});
  Listen(MainPlayer(), prop::GuildPosition, {this, [this] { ShowRights(); }});
  Listen(GameEventTypes::ActivityStatusChange, {this, &GuildMemberPage::ShowMembers});
}
void GuildMemberPage::Ask() {
  ShowRights();
  if (Guild::Exists()) Send(SeeGuild{Guild::Own()});
}

void GuildMemberPage::ShowRights() {
  for (auto& text : {page_.m_infoName, page_.m_infoLevel, page_.m_infoQuantity, page_.m_infoCaptain,
           page_.m_infoBuildup, page_.m_infoText})
    SetActive(text, Guild::Exists());
  SetActive(page_.m_guildMemLVSV, Guild::Exists());
  SetActive(page_.m_infoModifyBtn, Guild::Leads());
}

void GuildMemberPage::OnInfo(const GuildInfo& info) {
  const GuildBaseInfo& card = info.card;
  if (card.m_guildGUID != Guild::Own()) return;  // it is the answer about another guild
  infoGuildBase_ = card;
  SetText(page_.m_infoName, PlainText(card.m_guildName));
  SetText(page_.m_infoCaptain, PlainText(card.m_guildCapName));
  SetTextFormat(page_.m_infoQuantity, "{0}/{1}", {card.m_guildCurNum, card.m_guildMaxNum});
  SetText(page_.m_infoLevel, card.m_guildLevel);
  SetText(page_.m_infoBuildup, card.m_guildWeekContrb);
  SetText(page_.m_infoText, PlainText(card.m_guildNotice));
  ShowCard();
  ReadMembers(info.members);
}
void GuildMemberPage::OnMembers(const GuildMembersNow& now) {
  // The new rows are gathered apart from members_, because the loop still looks up the old rows
  // there.
  std::vector<GuildMemItemInfo> all;
  for (const GuildMemberLine& line : now.members) {
    auto known = std::ranges::find(members_.Rows(), line.m_roleGUID, &GuildMemItemInfo::m_roleGUID);
    GuildMemItemInfo& member = all.emplace_back(line);
    // The answer lacks role and profession, so they are copied from the old list.
    if (known != members_.Rows().end()) {
      member.m_roleKey = known->m_roleKey;
      member.m_roleProf = known->m_roleProf;
    }
  }
  ReadMembers(std::move(all));
  // ReadMembers ignores an empty answer, so the rows used below may be the old ones. If there have
  // never been rows, the number and the leader's name stay as they are.
  if (members_.Rows().empty()) return;
  SetTextFormat(page_.m_infoQuantity, "{0}/{1}", {members_.Count(), infoGuildBase_.m_guildMaxNum});
  // The leader may have changed.
  if (auto leader = std::ranges::find(members_.Rows(), int(guild_pos_leader), &GuildMemItemInfo::m_rolePosition);
      leader != members_.Rows().end())
    SetText(page_.m_infoCaptain, PlainText(leader->m_roleName));
}
void GuildMemberPage::OnNotice(const GuildNotice& notice) {
  // The text is stored as it came, because the panel for editing the notice opens with it.
  // PlainText is applied only for display.
  infoGuildBase_.m_guildNotice = notice.text;
  SetText(page_.m_infoText, PlainText(notice.text));
}
void GuildMemberPage::ReadMembers(std::vector<GuildMemItemInfo> all) {
  if (all.empty()) return;  // the list stays unchanged
  // The projection gives true for those online, and greater puts true before false. The sort is
  // stable, so the order of the message remains within both groups: A, B, C with the states 1, 0,
  // 1 become A, C, B.
  std::ranges::stable_sort(all, std::greater(), [](auto& member) { return member.m_roleOnline == 1; });
  members_.Show(std::move(all));
  ShowMembers();
}
void GuildMemberPage::ShowMembers() { members_.Show(); }
const GuildMemItemInfo* GuildMemberPage::MemberAt(const Ref<Node>& button) const { return members_.At(button); }

static std::string TimeAway(const GuildMemItemInfo& member) {
  if (member.m_roleOnline == 1) return GameItemUtil::GetLanguage("FactionMember_6");
  const DateTime since = ServerTimeManager::ConvertDoubleToDateTime(member.m_roleOffLineTime);
  // Counts changes of the calendar date, not spans of 24 hours: offline since 23:50 and seen at
  // 00:10 gives 1 day after only 20 minutes.
  const int64_t days = (ServerTimeManager::GetCurrDateTime().Date() - since.Date()).milliseconds / 86'400'000;
  if (days < 1) return since.ToString("HH:mm:ss");
  // 1 to 6 days take the text ending in 2, 7 to 29 the one ending in 3, and 30 or more the one
  // ending in 4. So 12 days give text_ui_guildoffline_3.
  return GameItemUtil::GetLanguageThenFormat(days >= 30 ? "text_ui_guildoffline_4"
          : days >= 7                                   ? "text_ui_guildoffline_3"
                                                        : "text_ui_guildoffline_2",
      {days});
}
void GuildMemberPage::ShowMember(Ref<LoopViewPoolCell> cell, const GuildMemItemInfo& member, int index) {
  auto& ui = cell.As<FactionMemberCell>()->ui;
  SetText(ui.name, PlainText(member.m_roleName));
  SetText(ui.position, Guild::PositionText(member.m_rolePosition));
  Team::ShowLevel(ui.level, {ui.level->node, "Image"}, member.m_roleLevel);
  SetText(ui.contribution, member.m_roleWeekContrb);
  // The cells come from a pool, so states are set both ways; otherwise a cell could keep the look
  // of the member it showed before.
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

bool GuildMemberPage::CanShowContributionBtn(const GuildMemItemInfo& member) const {
  const int own = MainPlayer()->Get(prop::Level);
  if (own < ContributionLevel_ || member.m_roleLevel < ContributionLevel_ ||
      member.m_roleGUID == MainPlayer()->Get(prop::RGuid))
    return false;
  // The gap counts in both directions, as the player may give or receive. With a
  // ContributionDifference_ of 5, levels 50 and 42 pass and 50 and 46 don't. One counter below the
  // limit is enough: with a limit of 3, counts of 3 and 1 still pass.
  return std::abs(own - member.m_roleLevel) >= ContributionDifference_ &&
      (member.m_contributionNum < ContributionLimitTimes_ || member.m_contributionedNum < ContributionLimitTimes_);
}
void GuildMemberPage::OnClickChuanGong(int, Ref<Node> button) {
  const GuildMemItemInfo* member = MemberAt(button);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!member || !player || !Guild::Exists()) return;
  // The lower level receives: a player at 40 facing a member at 55 sends Contributioned, and one
  // at 55 facing 40 sends Contribution. Equal levels count as giving.
  const bool receives = MainPlayer()->Get(prop::Level) < member->m_roleLevel;
  player->RequestContribution(
      member->m_roleGUID, receives ? ContributionEnum::Contributioned : ContributionEnum::Contribution);
}
