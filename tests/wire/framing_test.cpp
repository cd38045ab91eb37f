#include "net/wire/framing.h"

#include <gtest/gtest.h>

#include <random>

#include "tests/wire/bytes.h"

namespace {
std::vector<std::string> Cut(MessageCutter& cutter, std::span<const uint8_t> received) {
  std::vector<std::string> messages;
  while (cutter.Next(received)) messages.push_back(ToHex(cutter.Message()));
  return messages;
}

TEST(Framing, CutsMessagesHoweverTheyArrive) {
  struct Case {
    const char* received;
    std::vector<std::string> messages;
  } cases[] = {
      {"6D 01 EE EE", {"6D 01"}},
      {"6D 01 EE 00 02 EE EE", {"6D 01 EE 02"}},
      {"6D EE 00 EE EE", {"6D EE"}},
      {"6D EE 00 EE 00 EE EE EE EE 07 EE EE", {"6D EE EE", "", "07"}},
      {"6D EE 05 00 EE EE", {"6D EE 05 00"}},  // this isn't an escape, so both bytes stay
      {"EE 00 EE EE", {"EE"}},
      {"6D EE", {}},
  };
  for (auto& [received, messages] : cases) {
    SCOPED_TRACE(received);
    Bytes bytes = Hex(received);
    MessageCutter atOnce, byByte;
    EXPECT_EQ(Cut(atOnce, bytes), messages);
    std::vector<std::string> found;
    for (uint8_t& byte : bytes)
      for (auto& message : Cut(byByte, {&byte, 1})) found.push_back(message);
    EXPECT_EQ(found, messages);
  }
}

TEST(Framing, WhatIsFramedIsCutAgain) {
  std::mt19937 random(1);
  Bytes stream;
  std::vector<std::string> sent, received;
  for (int i = 0; i < 200; ++i) {
    Bytes message(1 + random() % 300);
    for (uint8_t& byte : message) byte = random() % 3 ? 0xEE : uint8_t(random() % 2);
    sent.push_back(ToHex(message));
    AppendFramed(message, stream);
  }
  MessageCutter cutter;
  for (std::span<const uint8_t> rest = stream; !rest.empty();) {
    size_t piece = std::min<size_t>(rest.size(), 1 + random() % 100);
    for (auto& message : Cut(cutter, rest.first(piece))) received.push_back(message);
    rest = rest.subspan(piece);
  }
  EXPECT_EQ(received, sent);
}

TEST(Framing, AnOverlongMessageIsToldAndTheNextOneIsWhole) {
  for (size_t size : {MaxBody + 1, MaxBody + 2, MaxBody + 3, 40 * MaxBody}) {
    Bytes stream(size, 7);
    for (uint8_t byte : {0xEE, 0xEE, 0x6D, 0x01, 0xEE, 0xEE}) stream.push_back(byte);
    MessageCutter cutter;
    std::span<const uint8_t> rest = stream;
    ASSERT_TRUE(cutter.Next(rest));
    EXPECT_EQ(cutter.Message().size(), std::min(size, MaxBody + 2));
    ASSERT_TRUE(cutter.Next(rest));
    EXPECT_EQ(ToHex(cutter.Message()), "6D 01");
  }
}
}  // namespace
