/*
 * Shows a banquet with its guests, drinks and quiz, and has a small panel whose button asks to
 * enter the other quiz. Numbers and times come from the scene object, while questions and results
 * arrive as messages. Each question goes through RefreshQuestion, with the full time when it is
 * asked or with the remaining time from MiddleEnter. There the answers are shuffled into
 * `answerDic_`, which then serves both ways: it turns a tapped place into the answer's number for
 * the server, and the number in a result into the place for the tick or cross. OnUpdate counts the
 * time for the question down.
 */
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "properties/quiz.h"
#include "records/quiz.h"
#include "tables/questions.h"
#include "tables/shops.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct FactionQuestionPanelManifest {
  WIDGET(TriggerListener, enterBtn);
};
// Opens the quiz for all players.
class FactionQuestionPanel : public UIBase {
  FactionQuestionPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.enterBtn, {this, [] { Send(EnterQuiz()); }});
  }
};
REGISTER(FactionQuestionPanel);

struct FactionBanquetPanelManifest {
  WIDGET(Text, playerCount);      // the number of players
  WIDGET(Text, bonus);            // the bonus on experience
  WIDGET(Text, bonusAll);         // the total bonus
  WIDGET(Text, drinks);           // how often the player has drunk
  WIDGET(Text, drinkExp);
  WIDGET(Rect, statue);           // shown during the questions
  WIDGET(Rect, finished);         // shown after the questions
  WIDGET(Text, totalTime);
  WIDGET(Text, closeTime);
  WIDGET(TriggerListener, questionBtn);
  WIDGET(TriggerListener, drinkBtn);
  WIDGET(Rect, question);         // the question; the player can hide it
  WIDGET(TriggerListener, questionExit);
  WIDGET(Text, number);
  WIDGET(Text, progress);
  WIDGET(Text, text);
  WIDGET(Text, restTime);
  WIDGET(Text, restTime2);
  WIDGET(Rect, answers);          // contains four answers
  WIDGET(Rect, tick);
  WIDGET(Rect, cross);
};

// The banquet of a guild. Players drink wine and answer questions. Each player sees the four answers in another order.
class FactionBanquetPanel : public UIBase {
  OPERATION(MiddleEnter);

  static constexpr int Rule = 2, WINE_STORE_ID = 2005;
  // `answer` is the number from 1 for AnswerA to 4 for AnswerD. It travels with its text through
  // the shuffle, so the server's numbering survives the order on the screen.
  struct Answer {
    int answer = 0;
    std::string language;
  };

  FactionBanquetPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  Row<QuestionBankCfg> curQuestion_;
  Row<QuestionRuleCfg> curRule_;
  // In seconds, unlike the times of the scene and the rules, which are in milliseconds. At 0 or
  // less OnUpdate hides the clock.
  double restTime_ = 0;
  int64_t finishTime_ = 0;
  std::array<Answer, 4> answerDic_;  // in the order on the screen

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.questionBtn, {this, &FactionBanquetPanel::OnQuestion});
    SetBtnClick(ui.drinkBtn, {this, &FactionBanquetPanel::OnDrink});
    SetBtnClick(ui.questionExit, {this, [this] { SetActive(ui.question, false); }});
    // `i` is the place on the screen and not the answer's number; OnChooseAnswer translates it.
    for (int i = 0; i < 4; ++i) SetBtnClick(ui.answers->node->Child(i), {this, [this, i] { OnChooseAnswer(i); }});
  }
  void OnStart() override {
    ShowGuests();
    ShowDrinks();
    SetFinishTime();
  }
  void Register() override {
    // The empty last argument stands for the full time of the question's rule.
    Listen<QuestionAsked>(
        {this, [this](const QuestionAsked& asked) { RefreshQuestion(asked.number, asked.question, {}); }});
    Listen<QuestionAnswered>({this, &FactionBanquetPanel::OnResult});
    Listen<QuizOver>({this, [this] {
      SetActive(ui.question, false);
      ShowFinished(true);
    }});
    Listen(scene_, prop::FinishTime, {this, &FactionBanquetPanel::ShowCloseTime});
    for (const char* property : {"PlayerCount", "ExpBonusRate"})
      Listen(scene_, property, {this, &FactionBanquetPanel::ShowGuests});
    Listen<Drinkers>(scene_, {this, &FactionBanquetPanel::ShowDrinks});
  }

  void ShowGuests() {
    SetText(ui.playerCount, scene_->Get(prop::PlayerCount));
    // The rate is in hundredths of the number shown, and the division drops the rest: 2550 gives a
    // bonus of 25 and a total of 125.
    const int bonus = scene_->Get(prop::ExpBonusRate) / 100;
    SetText(ui.bonus, bonus);
    SetText(ui.bonusAll, bonus + 100);
  }
  void ShowDrinks() {
    const auto own = Drinkers::Find(scene_, MainPlayer()->Get(prop::RGuid));
    // Without an entry for the player both texts stay as they are.
    if (!own) return;
    SetText(ui.drinks, own->drinks);
    SetText(ui.drinkExp, own->exp);
  }
  void ShowFinished(bool isOver) {
    SetActive(ui.finished, isOver);
    SetActive(ui.statue, !isOver);
  }
  void ShowCloseTime() {
    ShowTimeLeft(ui.closeTime, scene_->Get(prop::FinishTime), {.text = "FactionBanquetPanel_text_16"});
  }
  void SetFinishTime() {
    const auto rule = ConfigManager::Get<QuestionRuleCfgLoader>()->GetConfig(Rule);
    const int index = scene_->Get(prop::QuestionIndex), id = scene_->Get(prop::QuestionID);
    // The end is the start time plus a round, AskTime and IntervalTime together, for each question
    // that is left. With 10 questions, index 4 and a question ID set, that is 10 - 4 + 1 = 7
    // rounds, as the current one counts too; without an ID it is 6. If the rule is missing, or an
    // ID is set while the index is below 1, the end stays 0 and the quiz shows as finished.
    finishTime_ = 0;
    if (rule && (index >= 1 || id <= 0))
      finishTime_ = scene_->Get(prop::QuesStartTime) +
          int64_t(rule->AskTime + rule->IntervalTime) * (rule->QuestionNum - index + (id >= 1));
    ShowFinished(finishTime_ <= ServerTimeManager::GetServerTime());
    ShowTimeLeft(ui.totalTime, finishTime_);
    ShowCloseTime();
  }

  // ---- the question

  void MiddleEnter() {
    const auto rule = ConfigManager::Get<QuestionRuleCfgLoader>()->GetConfig(scene_->Get(prop::QuestionType));
    const int64_t left =
        scene_->Get(prop::QuesStartTime) + (rule ? rule->AskTime : 0) - ServerTimeManager::GetServerTime();
    // The division is between whole numbers, so 8700 milliseconds become 8 seconds. If the
    // question's time is over, the result is 0 or less and OnUpdate shows no countdown.
    RefreshQuestion(scene_->Get(prop::QuestionIndex), scene_->Get(prop::QuestionID), double(left / 1000));
    SetFinishTime();
  }
  void RefreshQuestion(int number, int question, std::optional<double> seconds) {
    const auto row = question < 1 ? nullptr : ConfigManager::Get<QuestionBankCfgLoader>()->GetConfig(question);
    const auto rule = row ? ConfigManager::Get<QuestionRuleCfgLoader>()->GetConfig(row->Type) : nullptr;
    // Both rows are looked up before anything is changed, so an unknown question or rule leaves
    // the previous question in place.
    if (!rule) return;
    curQuestion_ = row;
    curRule_ = rule;
    restTime_ = seconds.value_or(rule->AskTime / 1000);
    SetActive(ui.restTime, true);
    SetText(ui.number, GameItemUtil::GetLanguageThenFormat("QuestionPanel_1", {number}));
    SetText(ui.progress, std::to_string(number) + "/" + std::to_string(rule->QuestionNum));
    SetText(ui.text, GetLanguageText(row->QuestionText));
    answerDic_ = {{{1, row->AnswerA}, {2, row->AnswerB}, {3, row->AnswerC}, {4, row->AnswerD}}};
    // Goes from the last place down to the second and swaps each with a random place up to and
    // including itself. The + 1 is what lets an answer stay where it is; without it some orders
    // could not occur.
    for (size_t last = answerDic_.size() - 1; last > 0; --last)
      std::swap(answerDic_[last], answerDic_[size_t(Random::Game().Int(0, int(last) + 1))]);
    // The marks may still hang on answers of the question before, where Mark has put them.
    SetActive(ui.tick, false);
    SetActive(ui.cross, false);
    for (int i = 0; i < 4; ++i) {
      SetCaption(ui.answers->node->Child(i), GetLanguageText(answerDic_[size_t(i)].language));
    }
    // No place is -1, so this clears the selection on all four answers.
    ShowChosen(-1);
  }
  void ShowChosen(int place) {
    for (int i = 0; i < 4; ++i) SetSelected(ui.answers->node->Child(i), i == place);
  }
  void OnUpdate() override {
    if (restTime_ <= 0) return SetActive(ui.restTime, false);
    restTime_ -= double(FrameClock::FrameTime());
    // The last step can take the time below 0, hence the lower limit. Fractions are cut off, so
    // 4.9 seconds show as 4.
    const int seconds = int(std::max(0.0, restTime_));
    SetText(ui.restTime, GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {seconds}));
    SetText(ui.restTime2, GameItemUtil::GetLanguageThenFormat("FactionBanquetPanel_3", {seconds}));
  }
  // A new question does not open its window by itself. It is filled in the background, and this
  // button shows it.
  void OnQuestion() {
    if (curQuestion_) SetActive(ui.question, true);
    else GameItemUtil::ShowSystemMessageByLanguage("FactionBanquetPanel_4");
  }
  void OnChooseAnswer(int place) {
    if (!curQuestion_) return;
    ShowChosen(place);
    // Sends the answer's own number: if the shuffle has put answer 3 into the first place, a tap
    // there sends 3.
    Send(AnswerQuestion{.question = curQuestion_->ID, .answer = answerDic_.at(size_t(place)).answer});
  }
  void OnResult(const QuestionAnswered& its) {
    ShowChosen(-1);
    // A result without the value counts as wrong. If its answer is not one of the four, Mark
    // returns false and neither a mark nor a message appears.
    const bool isRight = its.isRight.value_or(0) != 0;
    if (!Mark(isRight ? ui.tick : ui.cross, its.answer)) return;
    GameItemUtil::ShowSystemMessageByLanguage(isRight ? "Answer_correct" : "Answer_wrong");
  }
  bool Mark(const Ref<Rect>& mark, int answer) const {  // returns false if there is no such answer
    const auto place = std::ranges::find(answerDic_, answer, &Answer::answer);
    if (place == answerDic_.end()) return false;
    // There is one tick and one cross for all four answers, so the mark is moved under the node of
    // the right place and then centred on its anchor.
    mark->node->SetParent(ui.answers->node->Child(int(place - answerDic_.begin())));
    mark->SetAnchoredPosition({0, 0});
    SetActive(mark, true);
    return true;
  }

  // The result is empty if the shop has no row for the wine, and OnDrink then stops without a
  // message.
  static Things PriceOfWine() {
    const auto wine = ConfigManager::Get<StoreCfgLoader>()->GetValue(WINE_STORE_ID);
    return wine ? Things{{CapitalType(wine->CapitalType), wine->SellValue}} : Things();
  }
  void OnDrink() {
    // An entry among the drinkers is enough to refuse, so a player who has one cannot order again
    // here.
    if (Drinkers::Has(scene_, MainPlayer()->Get(prop::RGuid)))
      return GameItemUtil::ShowSystemMessageByLanguage("FactionBanquetPanel_2");
    const Things price = PriceOfWine();
    if (price.empty()) return;
    // The request is in the handler given to the message, which also names the price; nothing is
    // sent by this method itself.
    GameItemUtil::CommonMessage({this, [] { Send(DrinkAtBanquet()); }}, {},
        GameItemUtil::GetLanguageThenFormat("FactionBanquetPanel_1", {price.front().count}));
  }
};
REGISTER(FactionBanquetPanel);
