#pragma once
#include <string>
#include <vector>

#include "things/things.h"

// The player's letters, as Letters has them, the newest one first.
struct E_Letter {
  int64_t letter_id = 0;
  std::string letter_sender, letter_title, letter_content, letter_appendix;  // texts as the server writes them
  int letter_apdix = 0;  // 1: what came with it has been taken
  std::string letter_date;
  int read_flag = 0;
  bool HasMore() const { return !letter_appendix.empty() && letter_apdix < 1; }  // something to take
};
std::vector<E_Letter> ReadLetters();

// "letter_welcome#Wen": a key and what fills its text; anything else is a text itself. In letters the arguments may be
// keys, too.
std::string LetterText(const std::string& text, bool translatesArguments);

// What came with a letter: a document <mail> with <obj cfg= amount=>, or what an auction sends, a <Table> of <Row ID=
// Cfg= Amount=>.
// None for anything else.
Things ReadAppendix(const std::string& document);
int MoneyLineOf(int thing);  // 0 to 2: the line of money that shows it; below 0: it stands in a slot
