#include "net/wire/said.h"

#include <gtest/gtest.h>

using Values = std::vector<Variant>;

struct Gift {
  int32_t thing = 0, count = 1;
  WIRE(thing, count);
};
struct SendGifts {
  int64_t to = 0;
  bool isSecret = false;
  Listed<Gift> gifts;
  std::string card;
  std::optional<int32_t> paper, ribbon;
  COMMAND(60001, to, isSecret, gifts, card, paper, ribbon);
};
struct OpenGift {
  int32_t gift = 0;
  SUBCOMMAND(60002, 7, gift);
};
struct GiftsLeft {
  std::vector<int32_t> gifts;
  MESSAGE(60003, gifts);
};

// Other servers and clients know each value by its place and type.
TEST(SaidTest, ValuesTravelInTheirOrder) {
  const SendGifts sent{.to = 5, .isSecret = true, .gifts = {{20, 1}, {30, 2}}, .card = "for you", .ribbon = 4};
  const Values values = ValuesOf(sent);
  EXPECT_EQ(values, (Values{int64_t(5), 1, 2, 20, 1, 30, 2, "for you", 0, 4}));
  EXPECT_EQ(values[0].type(), VariantType::INT64);
  EXPECT_EQ(values[1].type(), VariantType::INT32);
  EXPECT_EQ(ValuesOf(ReadSaid<SendGifts>(values)), values);

  EXPECT_EQ(ValuesOf(SendGifts{}), (Values{int64_t(0), 0, 0, ""}));
  EXPECT_EQ(ValuesOf(OpenGift{3}), (Values{7, 3}));
  EXPECT_EQ(ReadSaid<OpenGift>(Values{7, 3}).gift, 3);
  EXPECT_EQ(ReadSaid<GiftsLeft>(Values{1, 2, 3}).gifts, (std::vector{1, 2, 3}));
}

TEST(SaidTest, WhatIsLeftOutKeepsItsValue) {
  // Nine gifts are announced, but only half of the first one follows.
  const SendGifts read = ReadSaid<SendGifts>(Values{int64_t(5), 0, 9, 20});
  ASSERT_EQ(read.gifts.size(), 1u);
  EXPECT_EQ(read.gifts[0].count, 1);
  EXPECT_FALSE(read.paper);
}

// Other servers may send other types. Their messages must still be read.
TEST(SaidTest, AnotherKindBecomesTheOneThatIsMeant) {
  const SendGifts read = ReadSaid<SendGifts>(Values{"12", 2, 1.0, 20.7f, "x", 7, int64_t(1) << 40 | 3, MivoPoint()});
  EXPECT_EQ(read.to, 12);
  EXPECT_FALSE(read.isSecret);  // only 1 means true
  ASSERT_EQ(read.gifts.size(), 1u);
  EXPECT_EQ(read.gifts[0].thing, 20);
  EXPECT_EQ(read.gifts[0].count, 0);
  EXPECT_EQ(read.card, "");
  EXPECT_EQ(read.paper, 3);
  EXPECT_EQ(read.ribbon, 0);
}

struct GiftsNear {
  std::vector<Gift> gifts;
  MESSAGE(60005, gifts);
};
struct Guest {
  static constexpr size_t Least = 1;
  std::string name;
  int32_t seat = 0;
  WIRE(name, seat);
};
struct GuestsNear {
  std::vector<Guest> guests;
  MESSAGE(60006, guests);
};
TEST(SaidTest, AGroupComesWholeOrNotAtAllUnlessItSaysHowMuchIsEnough) {
  EXPECT_EQ(ReadSaid<GiftsNear>(Values{1, 2, 3, 4}).gifts.size(), 2u);
  EXPECT_EQ(ReadSaid<GiftsNear>(Values{1}).gifts.size(), 0u);
  EXPECT_EQ(ReadSaid<GuestsNear>(Values{"Wen", 1, "Li"}).guests.size(), 2u);
}

TEST(SaidTest, TwoForTheSameNumberAreTold) {
  said::Know(CLIENT_CUSTOM_MESSAGE_ENUM(60004), 1, std::source_location::current());
  said::Know(CLIENT_CUSTOM_MESSAGE_ENUM(60004), 2, std::source_location::current());
  EXPECT_EQ(said::Doubles(), "");
  said::Know(CLIENT_CUSTOM_MESSAGE_ENUM(60004), 1, std::source_location::current());
  EXPECT_NE(said::Doubles().find("two commands have the number 60004 1, at "), std::string::npos) << said::Doubles();
}
