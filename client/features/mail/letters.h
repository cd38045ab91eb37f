#pragma once
#include <string>
#include <vector>

#include "things/things.h"

// A letter of the player, from the record Letters. The newest one comes first.
struct E_Letter {
  int64_t letter_id = 0;
  std::string letter_sender, letter_title, letter_content, letter_appendix;  // texts as the server writes them
  int letter_apdix = 0;  // 1: the player has taken the attached items
  std::string letter_date;
  int read_flag = 0;
  bool HasMore() const { return !letter_appendix.empty() && letter_apdix < 1; }  // there are items to take
};
std::vector<E_Letter> ReadLetters();

// Translates a text like "letter_welcome#Wen", which is a language key and its arguments. Returns other texts
// unchanged. With `translatesArguments` the arguments may be keys, too, as in letters.
std::string LetterText(const std::string& text, bool translatesArguments);

// The items attached to a letter. The document is either <mail> with <obj cfg= amount=>, or for auctions a <Table> with
// <Row ID= Cfg= Amount=>. Returns none for anything else.
Things ReadAppendix(const std::string& document);
int MoneyLineOf(int thing);  // the line for this kind of money, from 0 to 2; below 0: the item is shown in a slot
