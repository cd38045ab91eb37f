/*
 * Shows the questions of a quiz held in the open, and takes the answer from the place where the
 * player stands. A question reaches Show through OnQuestionRefresh, or through MiddleEnter for a
 * player who comes late, and Show resets the state that the other methods share. While
 * takesAnswers_ is true, OnUpdate calls FollowPlayer, which compares the player's position with
 * both areas and sends each change of choice. OnQuestionResult ends that and marks the chosen
 * button. OnQuestionPrize opens the result panel and then closes this one.
 */
#include "core/open_with.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "platform/device/random.h"
#include "properties/quiz.h"
#include "records/quiz.h"
#include "tables/questions.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct QuestionPanelManifest {
  WIDGET(Rect, module1, "module1");  // shown before the first question
  WIDGET(Text, count, "module1/count");
  WIDGET(Rect, module2, "module2");
  WIDGET(Text, time, "module2/time");
  WIDGET(Text, question_num, "module2/question_num");
  WIDGET(Text, msg, "module2/msg");
  WIDGET(Rect, Answers);  // contains a button for each area
  WIDGET(TriggerListener, left);
  WIDGET(TriggerListener, right);
  WIDGET(Rect, question_rank, "module2/question_rank");  // the ranking, and the player's own score
  // The marks for a right and a wrong answer. They move to its button.
  WIDGET(Rect, dui, "module2/question_rank/dui");
  WIDGET(Rect, cuo, "module2/question_rank/cuo");
};

// A quiz in the open. The server asks, and players answer by standing in the area of an answer.
class QuestionPanel : public UIBase {
  OPERATION(StartCount);
  OPERATION(MiddleEnter);
  HANDLER(OnQuestionQuit);

  static constexpr int shownRanks = 3;
  // EnterScene means that no place has been worked out yet for this question, None that the player
  // stands in neither area.
  enum class PlayerChoose { None, ChooseA, ChooseB, EnterScene };
  struct Answer {
    // answerList holds the answer numbers of the left and the right button, in that order. Number
    // 1 stands for AnswerA, so {2, 1} shows AnswerB on the left.
    int number = 0, questionId = 0, answerList[2] = {0, 0};
  };

  QuestionPanelManifest ui;
  Ref<NetObject> mainScene_ = NetObjectManager::Scene();
  Row<QuestionBankCfg> curQuestion_;
  Row<QuestionRuleCfg> curRule_;
  Answer answer_;
  PlayerChoose playerChoose_ = PlayerChoose::EnterScene;
  // True only while curRule_ is set, because FollowPlayer reads the rule unchecked.
  bool takesAnswers_ = false;                                 // answers are accepted
  // Seconds until the quiz starts, seconds left to answer, seconds until the next question.
  double count_ = 0, restTime_ = 0, waitTime_ = 0;
  Vec3 posA_{0}, posB_{0};

  void Init() override {
    ReadManifest(ui);
    for (auto& button : ui.Answers->node->Children()) SetBtnClick(button, {this, &QuestionPanel::OnChooseAnswer});
  }
  void OnStart() override { RefreshRank(); }
  void Register() override {
    Listen<QuizRanks>(mainScene_, {this, &QuestionPanel::RefreshRec});
    Listen<QuizOver>({this, [this] { Close(); }});
    Listen<QuestionAnswered>({this, &QuestionPanel::OnQuestionResult});
    Listen<QuizPrize>({this, &QuestionPanel::OnQuestionPrize});
    Listen<QuestionAsked>({this, &QuestionPanel::OnQuestionRefresh});
  }

  static Vec3 PlaceOf(const std::string& text) {  // reads a text like "42,1.2,48"
    // A text without exactly three parts gives the origin, so MoveToArea checks the text again
    // before it sends the player there.
    const auto parts = Split(text, ',');
    return parts.size() == 3 ? Vec3(ParseDouble(parts[0]), ParseDouble(parts[1]), ParseDouble(parts[2])) : Vec3(0);
  }
  Ref<TriggerListener> ButtonOf(PlayerChoose choice) const {
    return choice == PlayerChoose::ChooseA ? ui.left : choice == PlayerChoose::ChooseB ? ui.right : nullptr;
  }
  // The comparison gives index 0 or 1. None would also read the left answer, so callers rule it
  // out first.
  int AnswerOf(PlayerChoose choice) const { return answer_.answerList[choice == PlayerChoose::ChooseB]; }

  // ---- a question

  void StartCount(double seconds) { count_ = seconds; }
  void MiddleEnter() {  // called when the player arrives during the quiz
    const int number = mainScene_->Get(prop::QuestionIndex), answers = mainScene_->Get(prop::QuestionAnswers);
    const int64_t since = mainScene_->Get(prop::QuesStartTime), now = ServerTimeManager::GetServerTime();
    if (number <= 0) {
      // No question has been asked yet, so only the start countdown is set. A start 5500 ms away
      // gives 5 seconds.
      count_ = double(std::abs(since - now) / 1000);
      return;
    }
    const auto rule = ConfigManager::Get<QuestionRuleCfgLoader>()->GetConfig(mainScene_->Get(prop::QuestionType));
    // The rest of the asking time for a late arrival: since 100000, AskTime 20000 and now 105500
    // leave 14500 ms, which gives 14 seconds.
    const int64_t left = (since + (rule ? rule->AskTime : 0) - now) / 1000;
    // The scene keeps both answer numbers in one: 21 becomes 2 for the left button and 1 for the
    // right.
    Show({number, mainScene_->Get(prop::QuestionID), {answers / 10, answers % 10}}, double(left));
  }
  void OnQuestionRefresh(const QuestionAsked& asked) {
    Show({asked.number, asked.question, {asked.left, asked.right}}, {});
  }
  void Show(const Answer& next, std::optional<double> seconds) {
    answer_ = next;
    // OnUpdate serves this countdown first, so it must be zero before the time to answer can run.
    count_ = 0;
    SetActive(ui.module1, false);
    SetActive(ui.module2, true);
    SetText(ui.question_num, GameItemUtil::GetLanguageThenFormat("QuestionPanel_1", {answer_.number}));
    curQuestion_ = ConfigManager::Get<QuestionBankCfgLoader>()->GetConfig(answer_.questionId);
    curRule_ = curQuestion_ ? ConfigManager::Get<QuestionRuleCfgLoader>()->GetConfig(curQuestion_->Type) : nullptr;
    takesAnswers_ = bool(curRule_);
    // Without the question or its rule there is nothing to ask, and the lines below would read a
    // null rule.
    if (!curRule_) return Close();
    posA_ = PlaceOf(curRule_->LocationA);
    posB_ = PlaceOf(curRule_->LocationB);
    SetText(ui.msg, GetLanguageText(curQuestion_->QuestionText));
    restTime_ = seconds.value_or(curRule_->AskTime / 1000);
    SetActive(ui.time, true);
    SetActive(ui.dui, false);
    SetActive(ui.cuo, false);
    // FollowPlayer never works out EnterScene, so its next run sees a change and sends the current
    // place, even if the player hasn't moved since the last question.
    playerChoose_ = PlayerChoose::EnterScene;
    for (int i = 0; i < 2; ++i) {
      const Ref<TriggerListener> button = i ? ui.right : ui.left;
      SetCaption(button, GetLanguageText(answer_.answerList[i] == 1 ? curQuestion_->AnswerA : curQuestion_->AnswerB));
      button->disabled = false;
    }
  }

  // ---- countdowns and the player's place

  void OnUpdate() override {
    const double passed = double(FrameClock::FrameTime());
    auto show = [&](WidgetOf<Text> text, const char* key, double seconds) {
      SetText(text, GameItemUtil::GetLanguageThenFormat(key, {int(seconds)}));
    };
    // One countdown runs at a time: the start, then the answering, then the wait. waitTime_
    // shrinks only once the other two are at zero, and it isn't shown after the last question.
    if (count_ > 0) {
      show(ui.count, "QuestionPanel_6", count_ = std::max(0.0, count_ - passed));
    } else if (restTime_ > 0) {
      show(ui.time, "QuestionPanel_5", restTime_ = std::max(0.0, restTime_ - passed));
    } else if ((waitTime_ -= passed) > 0 && curRule_ && answer_.number < curRule_->QuestionNum) {
      show(ui.time, "QuestionPanel_9", waitTime_);
    }
    if (takesAnswers_) FollowPlayer();
  }
  void FollowPlayer() {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) return;
    auto isIn = [&](Vec3 area) { return glm::distance(player->Position(), area) <= curRule_->LocationRange; };
    // Where both areas overlap, A wins.
    const PlayerChoose now = isIn(posA_) ? PlayerChoose::ChooseA
        : isIn(posB_)                    ? PlayerChoose::ChooseB
                                         : PlayerChoose::None;
    // Only a change is sent, not the place in every frame. Leaving both areas sends 0.
    if (now == playerChoose_) return;
    playerChoose_ = now;
    ShowChoice();
    Send(AnswerQuestion{.question = curQuestion_->ID, .answer = now == PlayerChoose::None ? 0 : AnswerOf(now)});
  }
  void ShowChoice() {
    for (PlayerChoose each : {PlayerChoose::ChooseA, PlayerChoose::ChooseB})
      SetSelected(ButtonOf(each), each == playerChoose_);
  }

  // Sends the player to an answer's area. The answer counts when the player arrives. Until then the button of the
  // current area stays selected.
  void OnChooseAnswer(int, Ref<Node> button) {
    MoveToArea(PlaceInRow(ui.Answers, button));
    if (ButtonOf(playerChoose_)) ShowChoice();
  }
  void MoveToArea(int area) {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player || !curRule_ || curRule_->LocationA.empty() ||
        Split(area ? curRule_->LocationB : curRule_->LocationA, ',').size() != 3)
      return;
    const Vec3 centre = area ? posB_ : posA_;
    // The target circle is 0.3 smaller than the area, so the player ends up within the range that
    // FollowPlayer tests.
    const float radius = curRule_->LocationRange - 0.3f;
    if (glm::distance(player->Position(), centre) <= radius) return player->StopMove();
    // Picks a random direction and distance: with a radius of 3, a draw of 50 gives 1.5 from the
    // centre. The height stays that of the centre.
    const float angle = glm::radians(float(Random::Game().Int(0, 360))),
                way = radius * float(Random::Game().Int(0, 100)) / 100;
    player->MoveTo(centre + Vec3(std::cos(angle), 0, std::sin(angle)) * way);
  }

  // ---- results

  void OnQuestionResult(const QuestionAnswered& its) {
    // Stops FollowPlayer, so playerChoose_ keeps the judged choice even if the player walks on.
    takesAnswers_ = false;
    waitTime_ = curRule_ ? curRule_->IntervalTime / 1000 + 0.3 : 0;  // seconds until the next question
    for (auto& button : {ui.left, ui.right}) button->disabled = true;
    const Ref<TriggerListener> button = ButtonOf(playerChoose_);
    if (!button) return;
    const int given = AnswerOf(playerChoose_);
    const Ref<Rect>& mark = given == its.answer ? ui.dui : ui.cuo;
    // The mark gets its new parent first, because its position is relative to the parent.
    mark->node->SetParent(Ref<Node>(button->node));
    mark->SetAnchoredPosition({0, 0});
    SetActive(mark, true);
    if (given != 0) GameItemUtil::ShowSystemMessageByLanguage(given == its.answer ? "Answer_correct" : "Answer_wrong");
  }
  void OnQuestionPrize(const QuizPrize& prize) {
    const auto own = QuizRanks::Find(mainScene_, MainPlayer()->Get(prop::RGuid));
    // The order and types must match what the Init of ZhiDoujiesuanPanel unpacks. A player without
    // a row in the ranking gets 0 experience.
    OpenWith("ZhiDoujiesuanPanel", "Init", {prize.place, own ? own->exp : int64_t(0), prize.things});
    Close();
  }
  void OnQuestionQuit() { Send(LeaveQuiz()); }

  void RefreshRec(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
    if (row >= 0 && row < shownRanks) RefreshRank();
  }
  void RefreshRank() {
    const auto ranks = QuizRanks::Of(mainScene_);
    if (ranks.Count() == 0) return;
    SetActive(ui.question_rank, true);
    const Ref<Node> board(ui.question_rank->node);
    // Places count from 0 and the node names from 1, so ranks[0] fills "rank/1/name".
    for (int place = 0; place < std::min(shownRanks, ranks.Count()); ++place) {
      SetText({board, Format("rank/{0}/name", {place + 1})}, PlainText(ranks[place].name));
      SetText({board, Format("rank/{0}/integral", {place + 1})}, ranks[place].score);
    }
    const int own = ranks.IndexOf(MainPlayer()->Get(prop::RGuid));
    if (own < 0) return;
    SetText({board, "self/integral/value"}, ranks[own].score);
    SetText({board, "self/ranking/value"}, own + 1);
  }
};
REGISTER(QuestionPanel);
