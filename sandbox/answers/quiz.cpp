/*
 * Runs a quiz as a chain of timed steps: Begin chooses the questions and plans the first Ask, Ask
 * plans CountAnswers, and that plans the next Ask, or End when no question is left. The steps
 * share the scene's Quiz state. The quiz for everybody is scored in CountAnswers from the latest
 * answers, a banquet as soon as an answer arrives. Both use Count, which keeps QuizRanks sorted by
 * score, and prizes and places are read from that order.
 */
#include <algorithm>

#include "properties/quiz.h"
#include "records/quiz.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/items.h"
#include "tables/questions.h"
#include "tables/shops.h"

namespace sandbox {

// Quizzes: one for everybody, and one at the banquet of a guild. Questions are asked one after the other. When the time
// is up the answers are counted, and the best players get better prizes.

constexpr int Everybody = 1, Banquet = 2;

struct Quiz {
  using EndsWithServer = void;
  Row<QuestionRuleCfg> rule;
  std::vector<Row<QuestionBankCfg>> questions;  // not asked yet
  Row<QuestionBankCfg> asked;
  bool isOpen = false;  // true while players may answer
  std::map<int64_t, int> answers;  // the latest answer of each player
  std::set<int64_t> early;  // players who were there in the first half
};
static Amounts PrizeOf(Scene& scene, Player& p, const RuleCfg&, bool) {
  const QuestionRuleCfg& rule = *scene.State<Quiz>().rule;
  const int place = QuizRanks::Of(scene).IndexOf(p.guid);
  // Places start at 0: with a RankPrize of 3, places 0 to 2 get ItemPrize. Lower places and
  // players without a rank get NoItemPrize.
  return GameItemUtil::AnalyseItemString(place >= 0 && place < rule.RankPrize ? rule.ItemPrize : rule.NoItemPrize);
}

static void Count(Scene& scene, Player& p, bool isRight) {
  const QuestionRuleCfg& rule = *scene.State<Quiz>().rule;
  auto ranks = QuizRanks::Of(scene);
  // The bonus is in hundredths of a percent: a prize of 10 at level 50 with a rate of 500 gives 10
  // * 50 * 10,500 / 10,000 = 525.
  const int64_t exp = int64_t(isRight ? rule.YesExpPrize : rule.NoExpPrize) * p.Get(prop::Level) *
      (10'000 + scene.Get(prop::ExpBonusRate)) / 10'000;
  GainExperience(p, exp);
  QuizRanks own = *ranks.Find(p.guid);
  own.name = p.name;
  own.score += isRight ? rule.Score : 0;
  own.exp += exp;
  std::vector<QuizRanks> all;
  for (const QuizRanks& each : ranks)
    if (each.role != p.guid) all.push_back(each);
  // Goes behind all with the same score: 20 points among 30, 20 and 10 land just before the 10.
  // The old row was left out above, so the player isn't listed twice.
  all.insert(std::ranges::find_if(all, [&](const QuizRanks& each) { return each.score < own.score; }), own);
  ShowRows(scene, all);
}

static void Ask(Scene& scene);
static void End(Scene& scene) {
  scene.Set(prop::QuestionID, 0);
  EndEvent(scene, true);
}
static void CountAnswers(Scene& scene) {
  Quiz& quiz = scene.State<Quiz>();
  if (IsOver(scene)) return;
  quiz.isOpen = false;
  if (quiz.rule->ID == Everybody) {
    scene.Send(QuestionAnswered{.answer = quiz.asked->RightAnswer});
    // A player without an answer reads as 0 and gets nothing, while a wrong answer still earns
    // NoExpPrize. Banquets were already scored in HearAnswer.
    for (auto& player : scene.Players())
      if (const int answer = quiz.answers[player->guid])
        Guarded([&] { Count(scene, *player, answer == quiz.asked->RightAnswer); });
  }
  scene.After(quiz.rule->IntervalTime / 1000.0, quiz.questions.empty() ? End : Ask);
}
static void Ask(Scene& scene) {
  Quiz& quiz = scene.State<Quiz>();
  if (IsOver(scene) || quiz.questions.empty()) return;
  const size_t next = size_t(Roll(0, int(quiz.questions.size()) - 1));
  quiz.asked = quiz.questions[next];
  quiz.questions.erase(quiz.questions.begin() + long(next));
  quiz.answers.clear();
  quiz.isOpen = true;
  const int left = Roll(1, 2), number = scene.Get(prop::QuestionIndex) + 1;  // the answer that is shown on the left
  for (auto& player : scene.Players()) {
    if (player->IsAway()) continue;
    // With 10 questions, players present at any of questions 1 to 6 count as early, and from
    // question 6 on UseEntry is called for early players who are still there.
    if ((number - 1) * 2 <= quiz.rule->QuestionNum) quiz.early.insert(player->guid);
    if (number * 2 > quiz.rule->QuestionNum && quiz.early.contains(player->guid)) Guarded([&] { UseEntry(*player); });
  }
  // QuestionAnswers holds both answers as digits, the left one first: 12 or 21. QuesStartTime
  // changes from the start of the quiz to that of this question.
  scene.Set({{"QuestionID", quiz.asked->ID}, {"QuestionAnswers", left * 10 + 3 - left}, {"QuestionIndex", number},
      {"QuesStartTime", scene.world.Now()}});
  scene.Send(QuestionAsked{.number = number, .question = quiz.asked->ID, .left = left, .right = 3 - left});
  scene.After(quiz.rule->AskTime / 1000.0, CountAnswers);
}

static void Begin(Scene& scene, int type) {
  scene.goesOn = true;  // the quiz goes on even if all players have left for a moment
  Quiz& quiz = scene.State<Quiz>();
  quiz.rule = ConfigManager::Get<QuestionRuleCfgLoader>()->GetConfig(type);
  for (auto& [id, question] : ConfigManager::Get<QuestionBankCfgLoader>()->GetData())
    if (question.Type == type) quiz.questions.push_back(&question);
  // Drops random questions until QuestionNum are left; a smaller bank is used whole.
  while (int(quiz.questions.size()) > quiz.rule->QuestionNum)
    quiz.questions.erase(quiz.questions.begin() + Roll(0, int(quiz.questions.size()) - 1));
  // OpenTime is in seconds, AskTime and IntervalTime in milliseconds. With 60, 20,000, 5,000 and
  // 10 questions, the quiz starts in 60,000 ms and finishes 250,000 ms later. After takes seconds,
  // so it gets OpenTime undivided.
  const int64_t start = scene.world.Now() + quiz.rule->OpenTime * 1000;
  const int64_t each = quiz.rule->AskTime + quiz.rule->IntervalTime;
  scene.Set({{"QuestionType", type}, {"QuesStartTime", start}, {"FinishTime", start + each * quiz.rule->QuestionNum}});
  scene.After(quiz.rule->OpenTime, Ask);
}
static void MarkAnswers(Scene& scene) {  // puts a person with a lantern at the place of each answer
  constexpr int first = 24061, second = 24062;
  const QuestionRuleCfg& rule = *scene.State<Quiz>().rule;
  for (const auto& [who, text] : {std::pair(first, rule.LocationA), {second, rule.LocationB}})
    if (const auto at = Split(text, ','); at.size() == 3)
      scene.Add(who, Vec3(ParseDouble(at[0]), ParseDouble(at[1]), ParseDouble(at[2])));
}
// A player who is leaving may still be among the scene's players, so `leaves` is taken out of the
// count.
static void CountGuests(Scene& scene, const Player* leaves = nullptr) {
  const auto stays = [leaves](auto& player) { return player.get() != leaves; };
  scene.Set(prop::PlayerCount, int(std::ranges::count_if(scene.Players(), stays)));
}

static void HearAnswer(Player& p, const AnswerQuestion& said) {
  if (!p.scene || !EventOf(*p.scene.Get())) return;
  Quiz& quiz = p.scene->State<Quiz>();
  // `asked` is empty before the first question, so isOpen must be tested first. Comparing the IDs
  // drops late answers to an earlier question.
  if (!quiz.isOpen || quiz.asked->ID != said.question) return;
  const bool isFirst = quiz.answers.emplace(p.guid, said.answer).second;
  // Players answer by where they stand, so they can change their mind.
  if (quiz.rule->ID == Everybody) quiz.answers[p.guid] = said.answer;
  // At a banquet the first answer is final and scored at once; later ones to the same question are
  // ignored.
  if (quiz.rule->ID != Banquet || !isFirst) return;
  const bool isRight = said.answer == quiz.asked->RightAnswer;
  Count(*p.scene.Get(), p, isRight);
  p.Send(QuestionAnswered{.answer = said.answer, .isRight = isRight});
}
static void Drink(Player& p) {
  constexpr int Wine = 2005;  // ID in the shop
  const auto goods = ConfigManager::Get<StoreCfgLoader>()->GetValue(Wine);
  if (!p.scene || p.scene->Get(prop::QuestionType) != Banquet || !goods || Drinkers::Has(*p.scene.Get(), p.guid))
    return;
  if (HasLearnedAll(p)) return p.Notice("experience_highest");
  // Paid only after the other checks, so a guest who has already drunk or can't learn more isn't
  // charged.
  if (!Pay(p, {{CapitalType(goods->CapitalType), goods->SellValue}})) return p.Notice("system_91000011");
  constexpr int greatTask = 3;  // a cup of wine gives as much experience
  const int64_t exp = std::max<int64_t>(100 * p.Get(prop::Level), Experience(p, greatTask));
  GainExperience(p, exp);
  Drinkers::Of(*p.scene.Get()).Put({.role = p.guid, .drinks = 1, .exp = exp});
  constexpr int More = 500, Most = 5000;  // more experience for all guests, in hundredths of a percent
  // Count applies this rate to later answers. From 0, ten cups bring it to 5000, which is 50%, and
  // further cups leave it there.
  p.scene->Set(prop::ExpBonusRate, std::min(Most, p.scene->Get(prop::ExpBonusRate) + More));
}

ANSWERS {
  const auto came = [](Player& p, const RuleCfg&) {
    CountGuests(*p.scene.Get());
    const int64_t left = p.scene->Get(prop::QuesStartTime) - p.world.Now();
    // Only before the first question is QuesStartTime the planned start of the quiz, and `left`
    // the wait for it.
    if (p.scene->Get(prop::QuestionIndex) == 0 && p.scene->Get(prop::QuestionType) == Everybody)
      p.Send(QuizBegins{.seconds = int(std::max<int64_t>(0, left / 1000))});
  };
  const auto told = [](Scene& scene, Player& p, const RuleCfg& event, bool won) {
    if (scene.Get(prop::QuestionType) == Banquet) return p.Send(QuizOver());
    const int place = QuizRanks::Of(scene).IndexOf(p.guid);
    // Index 0 is shown as place 1. A player without a rank is shown behind the last: 13 after 12
    // ranked ones.
    p.Send(QuizPrize{.place = place < 0 ? QuizRanks::Of(scene).Count() + 1 : place + 1,
        .things = PrizeOf(scene, p, event, won).Text()});
  };
  // players who came for the second half get a prize, too
  const auto ended = [](Scene&, Player& p, const RuleCfg&, bool won) {
    if (won) UseEntry(p);
  };
  Event(24001, {.way = Way::Shared, .countsLater = true, .began = [](Scene& scene, const RuleCfg&) {
    Begin(scene, Everybody);
    // Needs the rule that Begin has just stored.
    MarkAnswers(scene);
  }, .came = came, .prizes = PrizeOf, .ended = ended, .told = told});
  Event(24002, {.way = Way::Shared, .countsLater = true, .isForGuilds = true, .mayCome = [](Player& p, const RuleCfg&) {
    return p.Get(prop::GuildGuid) != 0;
  }, .whose = [](Player& p) { return p.Get(prop::GuildGuid); }, .began = [](Scene& scene, const RuleCfg&) {
    Begin(scene, Banquet);
  }, .came = came, .prizes = PrizeOf, .ended = ended, .told = told});

  When(SceneLeft, [](Player& p, Scene& scene) {
    // Begin sets the type to 1 or 2, so scenes without a quiz are left alone.
    if (scene.Get(prop::QuestionType) > 0) CountGuests(scene, &p);
  });

  On<EnterQuiz>([](Player& p) { EnterEvent(p, 24001); });
  On<EnterBanquet>([](Player& p) { EnterEvent(p, 24002); });
  On<AnswerQuestion>(HearAnswer);
  On<DrinkAtBanquet>(Drink);
  On<LeaveQuiz>([](Player& p) {
    if (p.scene && p.scene->Get(prop::QuestionType) > 0) p.Back();
  });
}

}  // namespace sandbox
